const texts = {
  'meetingDocumentActions.mergeHint': 'Give two speakers the same name to make one of them.',
  'meetingDocumentActions.participants': 'Participants',
  'meetingDocumentActions.report': 'Write the report anew',
  'meetingDocumentActions.reportMessage': 'What people have written in this document is replaced by a new report.',
  'meetingDocumentActions.reportTitle': 'Replace the report?',
  'meetingDocumentActions.segments_one': 'spoke once',
  'meetingDocumentActions.segments_other': 'spoke {{count}} times',
  'meetingDocumentActions.unsavedEdits': 'Your last changes could not be saved. Save them first.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
