const texts = {
  'api.unsubscribeError': 'The subscription could not be ended.',
  'api.unsubscribeLoadError': 'The subscription could not be read.',
  'invite.acceptedMessage': 'You are now a member of <strong>{{name}}</strong>.',
  'invite.acceptedTitle': 'Welcome',
  'invite.accepting': 'Joining…',
  'invite.alreadyMemberMessage': '<strong>{{name}}</strong> is one of your workspaces already.',
  'invite.alreadyMemberTitle': 'You are a member already',
  'invite.backToDashboard': 'Back to my workspaces',
  'invite.cannotAccept': 'The invitation could not be accepted. Reload the page to try again.',
  'invite.clickToAccept': 'Join the workspace to see its projects and work on them.',
  'invite.createAccount': 'Create an account',
  'invite.expiredHint': 'Ask whoever invited you for a new one.',
  'invite.expiredHintFrom': 'Ask {{name}} for a new one.',
  'invite.expiredTitle': 'This invitation has expired',
  'invite.invalidTitle': 'This invitation does not work',
  'invite.joinWorkspace': 'Join the workspace',
  'invite.mismatchHint': 'It works only with the address to which it was sent. Sign in with that one.',
  'invite.notFoundHint': 'It may have been withdrawn, or the link was not copied whole.',
  'invite.openWorkspace': 'Open the workspace',
  'invite.otherAddressTitle': 'This invitation is for another address',
  'invite.receivedMessage': 'Somebody would like to work with you in Quillon. Sign in or create an account to join.',
  'invite.redirecting': 'It opens in a moment.',
  'invite.signIn': 'Sign in',
  'invite.signedInAs': 'You are signed in as <strong>{{email}}</strong>.',
  'invite.switchAccount': 'Use another account',
  'invite.usedHint': 'If you accepted it with another account, sign in with that one.',
  'invite.usedTitle': 'This invitation was used already',
  'invite.youAreInvited': 'You are invited',
  'mail.connectFailed': 'The mailbox could not be connected. Start again from the window of Quillon.',
  'mail.desktopConnected.description': 'Your mailbox is connected. Go on in the window of Quillon.',
  'mail.desktopConnected.errorTitle': 'The mailbox is not connected',
  'mail.desktopConnected.title': 'Mailbox connected',
  'notFound.description': 'Nothing is here. The link may be old, or a letter of it is missing.',
  'notFound.home': 'Back to my workspace',
  'unsubscribe.confirm': 'Unsubscribe',
  'unsubscribe.description':
    'You will get no more news of Quillon by e-mail. Messages about your account and your work still reach you.',
  'unsubscribe.error': 'This link does not work. You can change what you receive in your settings.',
  'unsubscribe.success': 'Done. You get no more news of Quillon by e-mail.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
