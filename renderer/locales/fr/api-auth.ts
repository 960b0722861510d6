import type en from '../en/api-auth.ts'

const texts: Record<keyof typeof en, string> = {
  'api.auth.acceptInvitationFailed': 'L’invitation n’a pas pu être acceptée.',
  'api.auth.changePasswordFailed': 'Le mot de passe n’a pas pu être modifié.',
  'api.auth.deleteAccountFailed': 'Impossible de supprimer le compte',
  'api.auth.disable2faFailed': 'La double authentification n’a pas pu être désactivée.',
  'api.auth.forgotPasswordFailed': 'L’e-mail n’a pas pu être envoyé.',
  'api.auth.gdprExportFailed': 'Impossible d’exporter les données',
  'api.auth.invalidCredentials': 'E-mail ou mot de passe incorrect.',
  'api.auth.loginFailed': 'La connexion a échoué.',
  'api.auth.regenerateBackupCodesFailed': 'Impossible de créer de nouveaux codes de secours.',
  'api.auth.registerFailed': 'Le compte n’a pas pu être créé.',
  'api.auth.resendEmailFailed': 'L’e-mail n’a pas pu être renvoyé.',
  'api.auth.resetPasswordFailed': 'Le nouveau mot de passe n’a pas pu être enregistré.',
  'api.auth.setup2faFailed': 'La double authentification n’a pas pu être configurée.',
  'api.auth.updatePreferencesFailed': 'Impossible de mettre à jour les préférences',
  'api.auth.updateProfileFailed': 'Ton profil n’a pas pu être enregistré.',
  'api.billing.completeOnboardingError': 'La configuration n’a pas pu être terminée.',
}
export default texts
