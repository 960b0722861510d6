const texts = {
  'pell.fairy.explain.forgot': 'A link by e-mail. Type your address, and you can choose a new password from there.',
  'pell.fairy.explain.invite':
    'An invitation. Accept it with the address that it was sent to, and the workspace joins your list.',
  'pell.fairy.explain.login':
    'Sign in. The browser button uses the session that you have there; the form takes your address and password.',
  'pell.fairy.explain.register':
    'Create an account. You get a workspace of your own, and can join others when somebody invites you.',
  'pell.fairy.explain.reset': 'A new password, twice. From then on the old one is worth nothing.',
  'pell.fairy.explain.tunnel:assistants_review': 'Your agents. Rename them, or leave out those you don’t need.',
  'pell.fairy.explain.tunnel:autonomy_scope':
    'How much agents decide alone. You can set it differently for each of them later.',
  'pell.fairy.explain.tunnel:brief':
    'What you work on. A few sentences are enough; your first project starts from them, and you can leave it empty.',
  'pell.fairy.explain.tunnel:business_domain': 'Your field. It decides which agents and which workflow I propose.',
  'pell.fairy.explain.tunnel:connection_queue':
    'Your connections. Each one lets agents see a source; you can add them later too.',
  'pell.fairy.explain.tunnel:done': 'Ready. Your workspace is set up, and your first project can begin.',
  'pell.fairy.explain.tunnel:handoff': 'How work continues. It decides when one agent passes a card to the next.',
  'pell.fairy.explain.tunnel:nav_modules':
    'Your menu. What you leave out is only hidden, and can come back at any time.',
  'pell.fairy.explain.tunnel:preview': 'Everything at a glance. Nothing changes before you apply it.',
  'pell.fairy.explain.tunnel:review': 'What waits for you. Only this stops until a person has looked at it.',
  'pell.fairy.explain.tunnel:routing': 'Who gets which card. By the rule that you choose, new work finds its agent.',
  'pell.fairy.explain.tunnel:work_intake': 'Where work comes from. Your agents will look there for work and answers.',
  'pell.fairy.explain.verify': 'The link proves that the address is yours. If it is too old, ask for another one.',
  'pell.fairy.login.action': 'Sign in',
  'pell.fairy.login.intro': 'Good to see you. Sign in, or create your account.',
  'pell.fairy.menu.chatLater': 'Chat, once you are signed in',
  'pell.fairy.menu.chatShort': 'Chat',
  'pell.fairy.menu.explain': 'Explain this screen',
  'pell.fairy.menu.explainEmpty': 'Nothing to explain here',
  'pell.fairy.menu.explainShort': 'Explain',
  'pell.fairy.menu.gotIt': 'Got it',
  'pell.fairy.menu.open': 'Pell’s menu',
  'pell.fairy.menu.silence': 'Send her to the chat',
  'pell.fairy.menu.silenceShort': 'Silence',
  'pell.fairy.menu.title': 'What can Pell do for you?',
  'pell.fairy.menu.tryEmpty': 'Nothing to try here',
  'pell.fairy.menu.tryShort': 'Try',
  'pell.fairy.name': 'Pell',
  'pell.fairy.register.action': 'Begin',
  'pell.fairy.register.intro': 'Nice to meet you. A name, an address and a password are all it takes.',
  'pell.fairy.status.answered': 'Pell opened the question: {{question}}',
  'pell.fairy.status.delivered': 'Pell delivered the card',
  'pell.fairy.status.waiting': 'Pell waits for your approval',
  'pell.fairy.status.written': 'Pell filled in the example of the demonstration',
  'pell.fairy.tunnel.action': 'Begin',
  'pell.fairy.tunnel.intro': 'Let’s set up your workspace. Tell me what you work on, and I propose the rest.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
