const texts = {
  'voiceDictation.errorEmpty': 'Nothing was heard',
  'voiceDictation.errorGeneric': 'Dictation didn’t work',
  'voiceDictation.errorPermission': 'No access to the microphone',
  'voiceDictation.errorRetry': 'Not transcribed. Try again',
  'voiceDictation.recording': 'Listening',
  'voiceDictation.start': 'Dictate',
  'voiceDictation.stop': 'Stop and transcribe',
  'voiceDictation.targetLost': 'The text field is gone',
  'voiceDictation.transcribing': 'Transcribing…',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
