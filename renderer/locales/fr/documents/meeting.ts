import type en from '../../en/documents/meeting.ts'

const texts: Record<keyof typeof en, string> = {
  'meetingDocumentActions.mergeHint': 'Donne le même nom à deux intervenants pour n’en faire qu’un.',
  'meetingDocumentActions.participants': 'Participants',
  'meetingDocumentActions.report': 'Réécrire le compte rendu',
  'meetingDocumentActions.reportMessage':
    'Ce que des personnes ont écrit dans ce document est remplacé par un nouveau compte rendu.',
  'meetingDocumentActions.reportTitle': 'Remplacer le compte rendu ?',
  'meetingDocumentActions.segments_one': '{{count}} prise de parole',
  'meetingDocumentActions.segments_other': '{{count}} prises de parole',
  'meetingDocumentActions.unsavedEdits':
    'Tes derniers changements n’ont pas pu être enregistrés. Enregistre-les d’abord.',
  'meetingModal.confirmCloseRecording': 'Ce qui a été dit depuis le début est perdu définitivement.',
  'meetingModal.confirmCloseRecordingAction': 'Jeter',
  'meetingModal.confirmCloseRecordingTitle': 'Jeter cet enregistrement ?',
  'meetingModal.defaultTitle': '{{projectName}}, {{date}}',
  'meetingModal.documentCreated': 'La réunion est mise par écrit.',
  'meetingModal.errorFinalPartTooLarge':
    'La dernière partie est trop volumineuse pour être gardée. L’enregistrement s’arrête ici.',
  'meetingModal.errorMicrophoneUnavailable':
    'Le micro est inutilisable. Vérifie qu’il est branché et que Quillon peut s’en servir.',
  'meetingModal.errorRecordingInterrupted':
    'L’enregistrement s’est interrompu, par exemple parce que le micro a disparu.',
  'meetingModal.errorTooManyParts': 'Après {{maxParts}} parties, un enregistrement est plein. Il s’arrête ici.',
  'meetingModal.errorTotalTooLarge': 'On peut mettre par écrit jusqu’à {{maxSize}}. Cet enregistrement s’arrête ici.',
  'meetingModal.errorUnsupported': 'Cet ordinateur ne peut pas enregistrer de son.',
  'meetingModal.finalization': 'Mise par écrit de ce qui a été dit…',
  'meetingModal.limitLabel': 'Enregistré',
  'meetingModal.limitValue': '{{parts}} / {{maxParts}} parties · {{size}} / {{maxSize}}',
  'meetingModal.limitWarning': 'L’enregistrement sera bientôt plein. Termine-le et commence-en un autre.',
  'meetingModal.liveDelayed': 'En retard',
  'meetingModal.liveLabel': 'Transcription',
  'meetingModal.liveOk': 'À jour',
  'meetingModal.liveSync': 'À l’écoute',
  'meetingModal.liveTranscriptPlaceholder': 'Ce qui est dit apparaît ici pendant que tu parles.',
  'meetingModal.microphone': 'En attente du micro…',
  'meetingModal.open': 'Ouvrir',
  'meetingModal.partsLabel': 'Parties',
  'meetingModal.privacyNote':
    'Préviens tout le monde que tu enregistres. Le cloud met la réunion par écrit, dans un document de ce projet.',
  'meetingModal.start': 'Commencer l’enregistrement',
  'meetingModal.statusDelayed': 'Enregistrement, la transcription est en retard',
  'meetingModal.statusDone': 'Mise par écrit',
  'meetingModal.statusFinalizing': 'Mise par écrit en cours',
  'meetingModal.statusKept': 'Gardé, pas encore mis par écrit',
  'meetingModal.statusReady': 'Prêt',
  'meetingModal.statusRecording': 'Enregistrement',
  'meetingModal.stop': 'Arrêter et mettre par écrit',
  'meetingModal.title': 'Réunion',
  'meetingModal.titlePlaceholder': 'Nom de la réunion',
  'meetingModal.transcript': 'Ce qui a été dit',
}
export default texts
