const texts = {
  'colorPicker.custom': 'Custom colour',
  'colorPicker.current': 'Current colour',
  'colorPicker.hue': 'Hue',
  'oauthConnect.browserMismatch': 'The connection was finished in another browser. Start again from here.',
  'oauthConnect.gmailApiDisabled':
    'Gmail access is switched off for this account. Ask its administrator to switch it on.',
  'oauthConnect.gmailCancelled': 'The Gmail connection was cancelled. Nothing was connected.',
  'oauthConnect.gmailScopeMissing':
    'Gmail needs every permission on its page. Start again and leave all of them ticked.',
  'oauthConnect.signInRequired': 'Sign in to Quillon in the browser first, then connect the account again.',
  'secret.backToSecret': 'Back to the secret',
  'secret.closeAnyway': 'Close without it',
  'secret.closeUncopiedMessage': 'It is shown only once. If you close now, you will have to create a new one.',
  'secret.closeUncopiedTitle': 'You haven’t copied the secret',
  'sortable.cancelled': '“{{name}}” is back in its place.',
  'sortable.dragHandle': 'Drag to move “{{name}}”',
  'sortable.dropped': '“{{name}}” dropped at position {{position}} of {{total}}.',
  'sortable.instructions':
    'To change the order, press Space on the handle, move with the arrows, then press Space to drop or Escape to cancel.',
  'sortable.moved': '“{{name}}” at position {{position}} of {{total}}.',
  'sortable.picked': '“{{name}}” picked up.',
  'ui.translate.empty': 'There is no text to translate yet',
  'ui.translate.failed': 'The translation came back empty. Try again.',
  'ui.translate.from': 'Translate from {{language}}',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
