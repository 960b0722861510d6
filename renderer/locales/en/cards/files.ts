const texts = {
  'attachments.deleteConfirmMessage': '“{{name}}” is deleted for everybody. This cannot be undone.',
  'attachments.deleteConfirmTitle': 'Delete this file?',
  'attachments.deleteNamed': 'Delete “{{name}}”',
  'attachments.download': 'Download',
  'attachments.uploading': 'Adding…',
  'attachments.viewImage': 'View the picture',
  'resources.emptyDescription': 'Pictures, PDFs, texts and office files can be added here.',
  'resources.uploadFile': 'Add files',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
