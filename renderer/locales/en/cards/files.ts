const texts = {
  'attachments.deleteConfirmMessage': '“{{name}}” is deleted for everybody. This cannot be undone.',
  'attachments.deleteConfirmTitle': 'Delete this file?',
  'attachments.deleteNamed': 'Delete “{{name}}”',
  'attachments.download': 'Download',
  'attachments.pasteImageUploaded_one': 'The picture is among the files of the card.',
  'attachments.pasteImageUploaded_other': 'The pictures are among the files of the card.',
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
