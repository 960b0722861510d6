const texts = {
  'meetingDocumentActions.mergeHint': 'Give two speakers the same name to make one of them.',
  'meetingDocumentActions.participants': 'Participants',
  'meetingDocumentActions.report': 'Rewrite the report',
  'meetingDocumentActions.reportMessage': 'What people have written in this document is replaced by a new report.',
  'meetingDocumentActions.reportTitle': 'Replace the report?',
  'meetingDocumentActions.segments_one': 'spoke once',
  'meetingDocumentActions.segments_other': 'spoke {{count}} times',
  'meetingDocumentActions.unsavedEdits': 'Your last changes could not be saved. Save them first.',
  'meetingModal.confirmCloseRecording': 'What was said since the beginning is lost for good.',
  'meetingModal.confirmCloseRecordingAction': 'Throw away',
  'meetingModal.confirmCloseRecordingTitle': 'Throw this recording away?',
  'meetingModal.defaultTitle': '{{projectName}}, {{date}}',
  'meetingModal.documentCreated': 'The meeting is written up.',
  'meetingModal.errorFinalPartTooLarge': 'The last part was too large to be kept. The recording ends here.',
  'meetingModal.errorMicrophoneUnavailable':
    'The microphone can’t be used. Check that it is plugged in, and that Quillon may use it.',
  'meetingModal.errorRecordingInterrupted': 'The recording broke off, for instance because the microphone went away.',
  'meetingModal.errorTooManyParts': 'After {{maxParts}} parts, a recording is full. It ends here.',
  'meetingModal.errorTotalTooLarge': 'Recordings of up to {{maxSize}} can be written up. This one ends here.',
  'meetingModal.errorUnsupported': 'This computer can’t record sound.',
  'meetingModal.finalization': 'Writing up what was said…',
  'meetingModal.limitLabel': 'Recorded',
  'meetingModal.limitValue': '{{parts}} / {{maxParts}} parts · {{size}} / {{maxSize}}',
  'meetingModal.limitWarning': 'The recording will soon be full. End it, and begin another one.',
  'meetingModal.liveDelayed': 'Behind',
  'meetingModal.liveLabel': 'Transcript',
  'meetingModal.liveOk': 'Up to date',
  'meetingModal.liveSync': 'Listening',
  'meetingModal.liveTranscriptPlaceholder': 'What is said appears here while you speak.',
  'meetingModal.microphone': 'Waiting for the microphone…',
  'meetingModal.open': 'Open',
  'meetingModal.partsLabel': 'Parts',
  'meetingModal.privacyNote':
    'Tell everybody that you are recording. The cloud writes the meeting up as a document of this project.',
  'meetingModal.start': 'Start recording',
  'meetingModal.statusDelayed': 'Recording, the transcript is behind',
  'meetingModal.statusDone': 'Written up',
  'meetingModal.statusFinalizing': 'Being written up',
  'meetingModal.statusKept': 'Kept, not written up yet',
  'meetingModal.statusReady': 'Ready',
  'meetingModal.statusRecording': 'Recording',
  'meetingModal.stop': 'Stop and write it up',
  'meetingModal.title': 'Meeting',
  'meetingModal.titlePlaceholder': 'Name of the meeting',
  'meetingModal.transcript': 'What was said',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
