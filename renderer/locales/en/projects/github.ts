const texts = {
  'github.projectPanel.badge.connected': 'Connected',
  'github.projectPanel.badge.needsAttention': 'Needs attention',
  'github.projectPanel.changeRepository': 'Change repository',
  'github.projectPanel.chooseRepoDesc': 'Agents work on this project in the repository that you choose.',
  'github.projectPanel.chooseRepoTitle': 'Choose a repository',
  'github.projectPanel.currentBadge': 'Linked',
  'github.projectPanel.desc.linkedReady': 'This project is linked with the repository.',
  'github.projectPanel.desc.pickRepoNonOwner': 'No repository is linked yet. The owner of the project chooses one.',
  'github.projectPanel.desc.pickRepoOwner': 'The workspace is connected to GitHub. Choose the repository below.',
  'github.projectPanel.desc.repoUnreachable': 'Quillon has no access to this repository any more.',
  'github.projectPanel.heading.chooseRepo': 'No repository linked',
  'github.projectPanel.keepCurrentRepo': 'Keep the linked one',
  'github.projectPanel.linkedRepoDesc': 'Agents work on this project in it.',
  'github.projectPanel.linkedRepoLabel': 'Linked repository',
  'github.projectPanel.manageAccess': 'Manage access on GitHub',
  'github.projectPanel.noRepoAvailable': 'The workspace has access to no repository',
  'github.projectPanel.noRepoMatch': 'No repository matches',
  'github.projectPanel.openGitHubAgain': 'Open GitHub again',
  'github.projectPanel.ownerOnlyDesc': 'Ask the owner to link one.',
  'github.projectPanel.ownerOnlyTitle': 'Only the owner of the project chooses its repository',
  'github.projectPanel.repositoryLabel': 'Repository',
  'github.projectPanel.repoUnreachableBanner':
    'Give access back on GitHub, or link another repository. Until then agents cannot work in it.',
  'github.projectPanel.searchPlaceholder': 'Search by name',
  'github.projectPanel.statusUnavailable': 'The link with GitHub could not be read',
  'github.projectPanel.title': 'GitHub repository',
  'github.projectPanel.tryAgain': 'Open GitHub',
  'github.projectPanel.unlink': 'Unlink',
  'github.projectPanel.visibilityPrivate': 'Private',
  'github.projectPanel.visibilityPublic': 'Public',
  'github.projectPanel.waitingDesc': 'Finish in the GitHub window. This panel follows by itself.',
  'github.projectPanel.waitingTitle': 'Waiting for GitHub',
  'github.projectPanel.workspaceAccess': 'Access of the workspace:',
  'github.toolbar.ariaOpenConnection': 'GitHub repository of the project',
  'github.toolbar.chooseRepoShort': 'Link a GitHub repository',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
