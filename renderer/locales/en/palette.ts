const texts = {
  'cmdPalette.accountSettings': 'Your settings',
  'cmdPalette.actions': 'Actions',
  'cmdPalette.close': 'close',
  'cmdPalette.favorites': 'Favourites',
  'cmdPalette.filterBoards': 'Find a board',
  'cmdPalette.filterCalendar': 'Find a calendar',
  'cmdPalette.filterLists': 'Find a list',
  'cmdPalette.filterMindmaps': 'Find a mind map',
  'cmdPalette.filterPipelineViews': 'Find a workflow view',
  'cmdPalette.forActions': 'for quick actions.',
  'cmdPalette.logout': 'Sign out',
  'cmdPalette.navigate': 'choose',
  'cmdPalette.navigation': 'Go to',
  'cmdPalette.newProject': 'New project',
  'cmdPalette.noResults': 'Nothing matches “{{query}}”',
  'cmdPalette.noResultsHint': 'Try other words, or type',
  'cmdPalette.open': 'open',
  'cmdPalette.previewCards': 'Cards',
  'cmdPalette.previewDueSoon': 'Due soon',
  'cmdPalette.previewHighPriority': 'High priority',
  'cmdPalette.previewOnTrack': 'On track',
  'cmdPalette.previewOverdue': 'Overdue',
  'cmdPalette.projects': 'Projects and views',
  'cmdPalette.quickActions': 'Quick actions',
  'cmdPalette.recent': 'Recent',
  'cmdPalette.searchPlaceholder': 'Search, or type / for actions',
  'cmdPalette.title': 'Search and commands',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
