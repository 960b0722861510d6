const texts = {
  'desktop.setup.missionsAccepted':
    'Agents can now work on this computer. You can pause that in the top bar, under “This computer”.',
  'desktopIdentity.api.cloud': 'cloud',
  'desktopIdentity.api.custom': 'other cloud',
  'desktopIdentity.api.local': 'local cloud',
  'desktopIdentity.app.development': 'Development',
  'desktopIdentity.app.local': 'Local build',
  'desktopIdentity.app.production': 'Quillon',
  'desktopIdentity.detail': 'Version {{version}}: {{app}}, {{api}}',
  'desktopUpdate.available': 'A new version is available',
  'desktopUpdate.bannerDismiss': 'Hide this notice',
  'desktopUpdate.bannerTitle': 'Quillon {{version}} is here',
  'desktopUpdate.check': 'Check for updates',
  'desktopUpdate.checking': 'Checking for updates…',
  'desktopUpdate.download': 'Download {{version}}',
  'desktopUpdate.downloading': 'Downloading the update: {{percent}}%',
  'desktopUpdate.error': 'The last check failed',
  'desktopUpdate.install': 'Restart and install',
  'desktopUpdate.retry': 'Check again',
  'desktopUpdate.upToDate': 'up to date',
  'desktopUpdate.version': 'Version {{version}}',
  'processes.commandLabel': 'Command',
  'processes.empty': 'Nothing has run yet. Commands run in the first folder of this computer.',
  'processes.label': 'Commands on this computer, running: {{n}}',
  'processes.noFolder': 'Add a folder under “This computer” first: commands run in it.',
  'processes.noOutput': 'No output yet',
  'processes.output': 'Output',
  'processes.placeholder': 'npm test',
  'processes.restart': 'Run again',
  'processes.restartNamed': 'Run “{{command}}” again',
  'processes.run': 'Run',
  'processes.runningCount': 'Running: {{n}}',
  'processes.status.exited': 'Done',
  'processes.status.failed': 'Failed',
  'processes.status.killed': 'Stopped',
  'processes.status.running': 'Running',
  'processes.stop': 'Stop',
  'processes.stopNamed': 'Stop “{{command}}”',
  'processes.title': 'Commands',
  'processes.unlisted': 'Agents need approval for this command',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
