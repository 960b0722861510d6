const texts = {
  'mobileShell.closeNav': 'Close the navigation',
  'mobileShell.menu.logout': 'Sign out',
  'mobileShell.menu.newProject': 'New project',
  'mobileShell.menu.noProjects': 'No projects yet',
  'mobileShell.menu.projectsSection': 'Projects',
  'mobileShell.menu.workspaceSection': 'Workspace',
  'mobileShell.openNav': 'Open the navigation',
  'mobileShell.openSearch': 'Search',
  'mobileShell.primaryNavAria': 'Navigation',
  'mobileShell.tabs.activity': 'Activity',
  'mobileShell.tabs.chat': 'Chat',
  'mobileShell.tabs.cockpit': 'Cockpit',
  'mobileShell.tabs.projects': 'Projects',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
