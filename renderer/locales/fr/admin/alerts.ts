import type en from '../../en/admin/alerts.ts'

const texts: Record<keyof typeof en, string> = {
  'admin.alerts.allClear': 'Tout est en ordre',
  'admin.alerts.moreItems_one': '+ {{count}} autre…',
  'admin.alerts.moreItems_other': '+ {{count}} autres…',
  'admin.alerts.noAlerts': 'Aucune alerte à signaler pour le moment',
  'admin.alerts.typePluginConfigNeedsReconnect': 'Plugins à reconnecter',
  'admin.alerts.typeUnverifiedEmail': 'Emails non vérifiés',
}
export default texts
