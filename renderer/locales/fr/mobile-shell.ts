import type en from '../en/mobile-shell.ts'

const texts: Record<keyof typeof en, string> = {
  'mobileShell.closeNav': 'Fermer la navigation',
  'mobileShell.menu.logout': 'Se déconnecter',
  'mobileShell.menu.newProject': 'Nouveau projet',
  'mobileShell.menu.noProjects': 'Aucun projet pour le moment',
  'mobileShell.menu.projectsSection': 'Projets',
  'mobileShell.menu.workspaceSection': 'Espace de travail',
  'mobileShell.openNav': 'Ouvrir la navigation',
  'mobileShell.openSearch': 'Rechercher',
  'mobileShell.primaryNavAria': 'Navigation',
  'mobileShell.tabs.activity': 'Activité',
  'mobileShell.tabs.chat': 'Chat',
  'mobileShell.tabs.cockpit': 'Cockpit',
  'mobileShell.tabs.projects': 'Projets',
}
export default texts
