import type en from '../en/desktop-window.ts'

const texts: Record<keyof typeof en, string> = {
  'desktop.window.close': 'Fermer',
  'desktop.window.label': 'Fenêtre',
  'desktop.window.maximize': 'Agrandir',
  'desktop.window.minimize': 'Réduire',
}
export default texts
