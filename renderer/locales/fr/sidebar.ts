import type en from '../en/sidebar.ts'

const texts: Record<keyof typeof en, string> = {
  'realtime.joinDenied': "Les changements des autres n'apparaissent pas d'eux-mêmes pour l'instant.",
  'sidebar.menu': 'Ouvrir la navigation',
}
export default texts
