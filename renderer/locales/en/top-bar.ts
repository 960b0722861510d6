const texts = {
  'appChat.close': 'Close the chat',
  'appChat.open': 'Open the chat',
  'appChat.workspaceFallback': 'Workspace',
  'breadcrumb.noProjectFound': 'No project has this name',
  'breadcrumb.searchProject': 'Find a project',
  'dashboard.caseCreated': 'Case created',
  'dashboard.projectCreated': 'Project created',
  'docSidebar.clearSearch': 'Clear the search',
  'sidebar.breadcrumb': 'Where you are',
  'sidebar.closeSearch': 'Close the search',
  'sidebar.dismissEmailBanner': 'Hide this for a day',
  'sidebar.emailNotVerified': 'Your e-mail address isn’t confirmed yet.',
  'sidebar.filters': 'Filter',
  'sidebar.resendEmail': 'Resend the e-mail',
  'sidebar.search': 'Search',
  'sidebar.searchApplied': 'The board shows what matches.',
  'sidebar.searchInScope': 'Search this board',
  'sidebar.searchMatches_one': '1 card matches.',
  'sidebar.searchMatches_other': '{{count}} cards match.',
  'sidebar.searchNoMatch': 'No card matches.',
  'sidebar.showResults': 'Show them',
  'sidebar.typeToSearch': 'Type a word to find in the cards.',
  'sidebar.visibleStatuses': 'Columns to show',
  'supportAccess.banner.exit': 'Leave',
  'supportAccess.banner.exitAria': 'Leave the support access',
  'supportAccess.banner.expiresAt': 'Until {{time}}',
  'supportAccess.banner.readOnly': 'Read only',
  'supportAccess.banner.title': 'Support access',
  'supportAccess.banner.workspace': '{{org}} / {{workspace}}',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
