const texts = {
  'mobileShell.closeNav': 'Close the navigation',
  'mobileShell.menu.account': 'Your settings',
  'mobileShell.menu.admin': 'Administration',
  'mobileShell.menu.knowledge': 'Knowledge',
  'mobileShell.menu.logout': 'Sign out',
  'mobileShell.menu.newProject': 'New project',
  'mobileShell.menu.noProjects': 'No projects yet',
  'mobileShell.menu.pipelines': 'Workflows',
  'mobileShell.menu.plugins': 'Plugins',
  'mobileShell.menu.projectsSection': 'Projects',
  'mobileShell.menu.skills': 'Skills',
  'mobileShell.menu.team': 'Team',
  'mobileShell.menu.workspaceSection': 'Workspace',
  'mobileShell.menu.workspaceSettings': 'Workspace settings',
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
