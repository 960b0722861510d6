const texts = {
  'agent.localRunner.aider': 'Aider',
  'agent.localRunner.amp': 'Amp',
  'agent.localRunner.antigravity': 'Antigravity CLI',
  'agent.localRunner.anythingllm': 'AnythingLLM',
  'agent.localRunner.claude': 'Claude Code',
  'agent.localRunner.cline': 'Cline',
  'agent.localRunner.codex': 'Codex',
  'agent.localRunner.continue': 'Continue',
  'agent.localRunner.copilot': 'GitHub Copilot CLI',
  'agent.localRunner.cursor': 'Cursor Agent',
  'agent.localRunner.gemini': 'Gemini CLI',
  'agent.localRunner.goose': 'Goose',
  'agent.localRunner.lmstudio': 'LM Studio',
  'agent.localRunner.model.availableMany': 'Ready on {{count}} computers',
  'agent.localRunner.model.availableOne': 'Ready on one computer',
  'agent.localRunner.model.currentUnavailable': 'Chosen before',
  'agent.localRunner.model.currentUnavailable.hint': 'No computer of the team shares this model now.',
  'agent.localRunner.model.groupDescription': 'Computers that offer it: {{count}}',
  'agent.localRunner.model.readyOnMachine': 'Ready on {{machine}}',
  'agent.localRunner.model.responseOnly': 'answers only, changes no files',
  'agent.localRunner.model.sharedBy': 'Shared by {{name}}',
  'agent.localRunner.ollama': 'Ollama',
  'agent.localRunner.opencode': 'OpenCode',
  'agent.localRunner.qwen': 'Qwen Code',
  'agent.localRunner.reason.connectionRequired': 'Sign in to it on that computer',
  'agent.localRunner.reason.offline': 'The computer is off',
  'agent.localRunner.reason.paused': 'The computer takes no missions now',
  'agent.localRunner.reason.repoMissing': 'No folder is linked there',
  'agent.localRunner.reason.setupRequired': 'It has to be set up first',
  'agent.localRunner.reason.unavailable': 'Not available now',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
