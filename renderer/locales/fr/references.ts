import type en from '../en/references.ts'

const texts: Record<keyof typeof en, string> = {
  'contextMenu.copyLink': 'Copier le lien',
  'toolbar.moreActions': 'Autres actions',
}
export default texts
