const texts = {
  'activation.agent': 'Agent',
  'activation.agentName': 'Local developer',
  'activation.apps': 'Coding apps',
  'activation.changeServed': 'Change it',
  'activation.chooseFolder': 'Choose a folder',
  'activation.chooseProject': 'Choose a project',
  'activation.computer': 'Computer',
  'activation.connect': 'Connect',
  'activation.connected': 'Connected',
  'activation.connectionPending': 'Your computer is working on it. This can take a moment.',
  'activation.createAgent': 'Create the agent',
  'activation.created': '“{{name}}” was created. Assign it to a card, then start it in the card’s activity.',
  'activation.description':
    'An agent works with a coding app on your computer, in a folder that you choose. Your code stays there.',
  'activation.download': 'Download',
  'activation.enable': 'Allow missions',
  'activation.expired': 'The computer did not answer in time. Try again.',
  'activation.findApps': 'Find apps',
  'activation.firstMission': 'Open the project',
  'activation.folderNeeded': 'The project needs a folder with its code on this computer.',
  'activation.folderReady': 'The agent works in the folder “{{name}}”.',
  'activation.host.offline': 'Offline',
  'activation.host.online': 'Online',
  'activation.host.paused': 'Paused',
  'activation.loginUnconfirmed': 'The sign-in was not finished. Connect the app again.',
  'activation.model': 'Model',
  'activation.needAdmin': 'Only people who manage members can create agents.',
  'activation.noApps': 'No coding app was found on this computer.',
  'activation.noDesktop': 'No computer is connected to this workspace yet.',
  'activation.noReadyModels': 'No model is ready yet. Sign in to the app on this computer, then refresh.',
  'activation.offline': 'This computer is offline. Open Quillon Desktop on it.',
  'activation.openDesktop': 'Open Quillon Desktop there and sign in, then refresh.',
  'activation.paused': 'This computer does not take missions.',
  'activation.permissions': 'It may read and change files in this folder and run commands there.',
  'activation.project': 'Project',
  'activation.reviewNeeded': 'The agent lacks a right that coding needs. Look at its tools.',
  'activation.signInNeeded': 'You have to sign in',
  'activation.verify': 'Check again',
  'activation.wrongComputer': 'You chose another computer. Do this on that one.',
  'activation.wrongSession':
    'Quillon on this computer serves another account or workspace. Change it in the panel of this computer.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
