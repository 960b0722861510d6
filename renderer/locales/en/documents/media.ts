const texts = {
  'mediaLibrary.copied': 'Copied',
  'mediaLibrary.copyLink': 'Copy the link',
  'mediaLibrary.count_one': '1 picture',
  'mediaLibrary.count_other': '{{count}} pictures',
  'mediaLibrary.deleteMessage': '“{{title}}” leaves the library for good, for everybody.',
  'mediaLibrary.deleteTitle': 'Delete this picture?',
  'mediaLibrary.empty': 'No pictures yet',
  'mediaLibrary.emptyDescription': 'Uploaded pictures come together here, and those that agents draw.',
  'mediaLibrary.insert': 'Put it into the text',
  'mediaLibrary.insertTitle': 'Choose a picture',
  'mediaLibrary.loadMore': 'Show more',
  'mediaLibrary.loadMoreCount_one': 'Show 1 more',
  'mediaLibrary.loadMoreCount_other': 'Show {{count}} more',
  'mediaLibrary.loadingMore': 'Loading…',
  'mediaLibrary.noResults': 'No picture matches',
  'mediaLibrary.preview': 'Show full size',
  'mediaLibrary.search': 'Search pictures',
  'mediaLibrary.sidebarHint': 'The pictures are on the right.',
  'mediaLibrary.title': 'Media library',
  'mediaLibrary.upload': 'Upload pictures',
  'mediaLibrary.uploadFailed_one': '1 picture did not arrive',
  'mediaLibrary.uploadFailed_other': '{{count}} pictures did not arrive',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
