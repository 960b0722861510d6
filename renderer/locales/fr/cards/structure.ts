import type en from '../../en/cards/structure.ts'

const texts: Record<keyof typeof en, string> = {
  'cardModal.structureApplied': 'La carte est structurée.',
  'cardModal.structureError': 'Tout n’a pas pu être écrit dans la carte.',
}
export default texts
