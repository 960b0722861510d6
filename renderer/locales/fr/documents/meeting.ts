import type en from '../../en/documents/meeting.ts'

const texts: Record<keyof typeof en, string> = {
  'meetingDocumentActions.mergeHint': 'Donne le même nom à deux intervenants pour n’en faire qu’un.',
  'meetingDocumentActions.participants': 'Participants',
  'meetingDocumentActions.report': 'Réécrire le compte rendu',
  'meetingDocumentActions.reportMessage': 'Ce que des personnes ont écrit dans ce document est remplacé par un nouveau compte rendu.',
  'meetingDocumentActions.reportTitle': 'Remplacer le compte rendu ?',
  'meetingDocumentActions.segments_one': '1 prise de parole',
  'meetingDocumentActions.segments_other': '{{count}} prises de parole',
  'meetingDocumentActions.unsavedEdits': 'Tes derniers changements n’ont pas pu être enregistrés. Enregistre-les d’abord.',
}
export default texts
