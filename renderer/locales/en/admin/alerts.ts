const texts = {
  'admin.alerts.allClear': 'All clear',
  'admin.alerts.moreItems_one': '+ {{count}} more…',
  'admin.alerts.moreItems_other': '+ {{count}} more…',
  'admin.alerts.noAlerts': 'No alerts to report at this time',
  'admin.alerts.typePluginConfigNeedsReconnect': 'Plugins to reconnect',
  'admin.alerts.typeUnverifiedEmail': 'Unverified emails',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
