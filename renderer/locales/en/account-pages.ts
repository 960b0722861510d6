const texts = {
  'api.unsubscribeError': 'The subscription could not be ended.',
  'api.unsubscribeLoadError': 'The subscription could not be read.',
  'invite.acceptedMessage': 'You are now a member of <strong>{{name}}</strong>.',
  'invite.acceptedTitle': 'Welcome',
  'invite.accepting': 'Joining…',
  'invite.alreadyMemberMessage': '<strong>{{name}}</strong> is already one of your workspaces.',
  'invite.alreadyMemberTitle': 'You are already a member',
  'invite.backToDashboard': 'Back to my workspaces',
  'invite.cannotAccept': 'The invitation could not be accepted. Reload the page to try again.',
  'invite.clickToAccept': 'Join the workspace to see its projects and work on them.',
  'invite.createAccount': 'Create an account',
  'invite.expiredHint': 'Ask whoever invited you for a new one.',
  'invite.expiredHintFrom': 'Ask {{name}} for a new one.',
  'invite.expiredTitle': 'This invitation has expired',
  'invite.invalidTitle': 'This invitation doesn’t work',
  'invite.joinWorkspace': 'Join the workspace',
  'invite.mismatchHint': 'It only works with the address it was sent to. Sign in with that one.',
  'invite.notFoundHint': 'It may have been withdrawn, or the link was not copied in full.',
  'invite.openWorkspace': 'Open the workspace',
  'invite.otherAddressTitle': 'This invitation is for another address',
  'invite.receivedMessage':
    'Whoever sent you this link would like to work with you. Sign in or create an account to join them.',
  'invite.redirecting': 'Opening it now…',
  'invite.signIn': 'Sign in',
  'invite.signedInAs': 'You are signed in as <strong>{{email}}</strong>.',
  'invite.switchAccount': 'Use another account',
  'invite.usedHint': 'If you accepted it with another account, sign in with that one.',
  'invite.usedTitle': 'This invitation has already been used',
  'invite.youAreInvited': 'You are invited',
  'mail.connectFailed': 'The mailbox could not be connected. Start again from the Quillon window.',
  'mail.desktopConnected.description': 'Your mailbox is connected. Continue in the Quillon window.',
  'mail.desktopConnected.errorTitle': 'The mailbox is not connected',
  'mail.desktopConnected.title': 'Mailbox connected',
  'notFound.description': 'There’s nothing here. The link may be old or incomplete.',
  'notFound.home': 'Back to my workspace',
  'unsubscribe.confirm': 'Unsubscribe',
  'unsubscribe.description':
    'You’ll no longer get news about Quillon by e-mail. Messages about your account and your work will still reach you.',
  'unsubscribe.error': 'This link doesn’t work. You can change what you receive in your settings.',
  'unsubscribe.success': 'Done. You’ll no longer get news about Quillon by e-mail.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
