const texts = {
  'api.auth.acceptInvitationFailed': 'The invitation could not be accepted.',
  'api.auth.changePasswordFailed': 'The password could not be changed.',
  'api.auth.deleteAccountFailed': 'The account could not be deleted.',
  'api.auth.disable2faFailed': 'Two-factor sign-in could not be turned off.',
  'api.auth.forgotPasswordFailed': 'The e-mail could not be sent.',
  'api.auth.gdprExportFailed': 'Your data could not be exported.',
  'api.auth.invalidCredentials': 'E-mail or password is wrong.',
  'api.auth.loginFailed': 'Signing in failed.',
  'api.auth.regenerateBackupCodesFailed': 'New backup codes could not be created.',
  'api.auth.registerFailed': 'The account could not be created.',
  'api.auth.resendEmailFailed': 'The e-mail could not be sent again.',
  'api.auth.resetPasswordFailed': 'The new password could not be saved.',
  'api.auth.setup2faFailed': 'Two-factor sign-in could not be set up.',
  'api.auth.updatePreferencesFailed': 'Your preferences could not be saved.',
  'api.auth.updateProfileFailed': 'Your profile could not be saved.',
  'api.billing.completeOnboardingError': 'The set-up could not be finished.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
