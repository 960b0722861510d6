const texts = {
  'agent.instructions.import.githubLoadError': 'The GitHub repositories could not be loaded.',
  'agent.instructions.import.previewError': 'The instructions of this repository could not be read.',
  'discord.workspacePanel.channelsLoadError': 'The Discord channels could not be loaded.',
  'discord.workspacePanel.removeError': 'The Discord server could not be removed.',
  'discord.workspacePanel.saveError': 'The Discord server could not be saved.',
  'email.workspaceStatus.loadError': 'The e-mail accounts could not be loaded.',
  'email.workspaceStatus.removeError': 'The e-mail account could not be removed.',
  'email.workspaceStatus.saveError': 'The e-mail account could not be saved.',
  'github.workspacePanel.connectError': 'GitHub could not be connected.',
  'github.workspacePanel.finishError': 'GitHub did not finish the connection.',
  'github.workspacePanel.popupBlocked':
    'The browser blocked the GitHub window. Allow windows of this page, then try again.',
  'plugins.errors.fetchAvailable': 'The plugins could not be loaded.',
  'plugins.errors.fetchInstalled': 'The integrations could not be loaded.',
  'plugins.errors.install': 'The plugin could not be installed.',
  'plugins.errors.testConnection': 'The connection could not be tested.',
  'plugins.errors.toggle': 'The plugin could not be switched.',
  'plugins.errors.uninstall': 'The plugin could not be uninstalled.',
  'plugins.errors.updateConfig': 'The settings could not be saved.',
  'x.workspacePanel.loadError': 'The X accounts could not be loaded.',
  'x.workspacePanel.removeError': 'The X account could not be removed.',
  'x.workspacePanel.retryError': 'The post could not be published again.',
  'x.workspacePanel.saveError': 'The X account could not be saved.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
