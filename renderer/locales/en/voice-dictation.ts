const texts = {
  'voiceDictation.errorEmpty': 'Nothing was heard',
  'voiceDictation.errorGeneric': 'Dictation did not work',
  'voiceDictation.errorPermission': 'No access to the microphone',
  'voiceDictation.errorRetry': 'Not written down. Try again',
  'voiceDictation.recording': 'Listening',
  'voiceDictation.start': 'Dictate',
  'voiceDictation.stop': 'Stop and write it down',
  'voiceDictation.targetLost': 'The text field is gone',
  'voiceDictation.transcribing': 'Writing it down…',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
