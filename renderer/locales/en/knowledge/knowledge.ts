const texts = {
  'knowledge.clearFilters': 'Clear',
  'knowledge.contextLabel': 'Where',
  'knowledge.docCountOf': 'of {{total}}',
  'knowledge.docCount_one': '1 document',
  'knowledge.docCount_other': '{{count}} documents',
  'knowledge.document': 'Document',
  'knowledge.empty.emptyBase': 'What the team writes down here, people and agents can look up.',
  'knowledge.empty.noResults': 'No document matches',
  'knowledge.empty.selectDoc': 'Choose a document on the left to read it.',
  'knowledge.empty.title': 'No document open',
  'knowledge.empty.titleNone': 'No documents yet',
  'knowledge.error.referencesLoadFailed': 'The projects could not be loaded: documents don’t name theirs.',
  'knowledge.filter': 'Filter',
  'knowledge.filter.all': 'All',
  'knowledge.filter.org': 'Organization',
  'knowledge.filter.project': 'Project',
  'knowledge.filter.scope': 'Board',
  'knowledge.filter.workspace': 'Workspace',
  'knowledge.list': 'Documents',
  'knowledge.newDoc': 'New document',
  'knowledge.reviewBadge.approved': 'Approved',
  'knowledge.reviewBadge.changes': 'Changes requested',
  'knowledge.reviewBadge.pending': 'To review',
  'knowledge.searchPlaceholder': 'Search titles and tags',
  'knowledge.showArchive': 'Show the archive',
  'knowledge.sortLabel': 'Sort by',
  'knowledge.sortTitle': 'Title',
  'knowledge.sortType': 'Type',
  'knowledge.sortUpdated': 'Last change',
  'knowledge.title': 'Knowledge',
  'knowledge.toggleFilters': 'Hide the filters',
  'knowledge.typeLabel': 'Type',
  'knowledge.untitled': 'Untitled',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
