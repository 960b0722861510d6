import type en from '../en/settings.ts'

const texts: Record<keyof typeof en, string> = {
  'settings.nameRequired': 'Un nom est nécessaire.',
}
export default texts
