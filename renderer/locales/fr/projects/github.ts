import type en from '../../en/projects/github.ts'

const texts: Record<keyof typeof en, string> = {
  'github.projectPanel.badge.connected': 'Connecté',
  'github.projectPanel.badge.needsAttention': 'À vérifier',
  'github.projectPanel.changeRepository': 'Changer de dépôt',
  'github.projectPanel.chooseRepoDesc': 'Les agents travaillent pour ce projet dans le dépôt que tu choisis.',
  'github.projectPanel.chooseRepoTitle': 'Choisir un dépôt',
  'github.projectPanel.currentBadge': 'Lié',
  'github.projectPanel.desc.linkedReady': 'Ce projet est lié au dépôt.',
  'github.projectPanel.desc.pickRepoNonOwner':
    'Aucun dépôt n’est encore lié. C’est au propriétaire du projet d’en choisir un.',
  'github.projectPanel.desc.pickRepoOwner': 'L’espace de travail est connecté à GitHub. Choisis le dépôt ci-dessous.',
  'github.projectPanel.desc.repoUnreachable': 'Quillon n’a plus accès à ce dépôt.',
  'github.projectPanel.heading.chooseRepo': 'Aucun dépôt lié',
  'github.projectPanel.keepCurrentRepo': 'Garder le dépôt lié',
  'github.projectPanel.manageAccess': 'Gérer l’accès sur GitHub',
  'github.projectPanel.noRepoAvailable': 'L’espace de travail n’a accès à aucun dépôt',
  'github.projectPanel.noRepoMatch': 'Aucun dépôt ne correspond',
  'github.projectPanel.openGitHubAgain': 'Rouvrir GitHub',
  'github.projectPanel.ownerOnlyDesc': 'Demande-lui d’en lier un.',
  'github.projectPanel.ownerOnlyTitle': 'Seul le propriétaire du projet choisit son dépôt',
  'github.projectPanel.repositoryLabel': 'Dépôt',
  'github.projectPanel.repoUnreachableBanner':
    'Redonne l’accès sur GitHub, ou lie un autre dépôt. D’ici là, les agents ne peuvent pas y travailler.',
  'github.projectPanel.searchPlaceholder': 'Chercher par nom',
  'github.projectPanel.title': 'Dépôt GitHub',
  'github.projectPanel.tryAgain': 'Ouvrir GitHub',
  'github.projectPanel.unlink': 'Délier',
  'github.projectPanel.visibilityPrivate': 'Privé',
  'github.projectPanel.visibilityPublic': 'Public',
  'github.projectPanel.waitingDesc': 'Termine dans la fenêtre de GitHub. Ce panneau suit tout seul.',
  'github.projectPanel.waitingTitle': 'En attente de GitHub',
  'github.projectPanel.workspaceAccess': 'Accès de l’espace de travail :',
  'github.toolbar.ariaOpenConnection': 'Dépôt GitHub du projet',
  'github.toolbar.chooseRepoShort': 'Lier un dépôt GitHub',
}
export default texts
