import type en from '../en/voice-dictation.ts'

const texts: Record<keyof typeof en, string> = {
  'voiceDictation.errorEmpty': 'Rien n’a été entendu',
  'voiceDictation.errorGeneric': 'La dictée n’a pas fonctionné',
  'voiceDictation.errorPermission': 'Pas d’accès au micro',
  'voiceDictation.errorRetry': 'Pas transcrit. Réessayer',
  'voiceDictation.recording': 'Écoute en cours',
  'voiceDictation.start': 'Dicter',
  'voiceDictation.stop': 'Arrêter et transcrire',
  'voiceDictation.targetLost': 'Le champ de texte a disparu',
  'voiceDictation.transcribing': 'Transcription…',
}
export default texts
