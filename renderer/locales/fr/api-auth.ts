import type en from '../en/api-auth.ts'

const texts: Record<keyof typeof en, string> = {
  'api.auth.acceptInvitationFailed': 'L’invitation n’a pas pu être acceptée.',
  'api.auth.changePasswordFailed': 'Le mot de passe n’a pas pu être modifié.',
  'api.auth.deleteAccountFailed': 'Le compte n’a pas pu être supprimé.',
  'api.auth.disable2faFailed': 'La double authentification n’a pas pu être désactivée.',
  'api.auth.forgotPasswordFailed': 'L’e-mail n’a pas pu être envoyé.',
  'api.auth.gdprExportFailed': 'Impossible d’exporter les données',
  'api.auth.invalidCredentials': 'E-mail ou mot de passe incorrect.',
  'api.auth.loginFailed': 'La connexion a échoué.',
  'api.auth.regenerateBackupCodesFailed': 'Les nouveaux codes de secours n’ont pas pu être créés.',
  'api.auth.registerFailed': 'Le compte n’a pas pu être créé.',
  'api.auth.resendEmailFailed': 'L’e-mail n’a pas pu être renvoyé.',
  'api.auth.resetPasswordFailed': 'Le nouveau mot de passe n’a pas pu être enregistré.',
  'api.auth.setup2faFailed': 'La double authentification n’a pas pu être configurée.',
  'api.auth.updatePreferencesFailed': 'Tes préférences n’ont pas pu être enregistrées.',
  'api.auth.updateProfileFailed': 'Ton profil n’a pas pu être enregistré.',
  'api.billing.completeOnboardingError': 'La configuration n’a pas pu être terminée.',
}
export default texts
