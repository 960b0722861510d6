import type en from '../en/mobile-shell.ts'

const texts: Record<keyof typeof en, string> = {
  'mobileShell.closeNav': 'Fermer la navigation',
  'mobileShell.primaryNavAria': 'Navigation',
}
export default texts
