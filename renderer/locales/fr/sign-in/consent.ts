import type en from '../../en/sign-in/consent.ts'

const texts: Record<keyof typeof en, string> = {
  'mcpOAuth.action.approve': 'Autoriser l’accès',
  'mcpOAuth.action.approving': 'Autorisation…',
  'mcpOAuth.action.deny': 'Refuser',
  'mcpOAuth.action.denying': 'Refus…',
  'mcpOAuth.description':
    'Choisis où cette application peut travailler et au nom de qui. Tu peux reprendre l’accès à tout moment dans les réglages de l’espace de travail.',
  'mcpOAuth.error.answered':
    'Ta réponse est arrivée, mais le retour vers l’application s’est perdu. Recommence depuis l’application.',
  'mcpOAuth.error.expired': 'Elle est restée ouverte trop longtemps. Recommence depuis l’application.',
  'mcpOAuth.error.identityRequired': 'Choisis au moins une identité.',
  'mcpOAuth.error.invalidRequest':
    'Elle est inconnue ici, ou a déjà reçu une réponse. Recommence depuis l’application.',
  'mcpOAuth.error.noWorkspace': 'Choisis d’abord un espace de travail.',
  'mcpOAuth.error.permission': 'Tu ne peux pas prêter un de ces agents. Retire-le, ou demande à qui gère les agents.',
  'mcpOAuth.error.selectionChanged': 'L’espace de travail ou ses agents ont changé. Vérifie ton choix et réessaie.',
  'mcpOAuth.error.title': 'Impossible de répondre à cette demande',
  'mcpOAuth.error.unsafeRedirect':
    'Ta réponse est enregistrée, mais le retour vers l’application n’est pas sûr. Tu peux fermer cette page.',
  'mcpOAuth.executionMode.cloud': 'Dans le cloud',
  'mcpOAuth.executionMode.external_mcp': 'À l’extérieur',
  'mcpOAuth.executionMode.local_desktop': 'Sur un ordinateur',
  'mcpOAuth.eyebrow': 'Accès externe',
  'mcpOAuth.footer': 'L’application ne voit jamais ton mot de passe.',
  'mcpOAuth.identities.description': 'Elle ne voit et ne fait que ce qui leur est permis.',
  'mcpOAuth.identities.managerOnly': 'Seuls les gestionnaires des agents de cet espace peuvent les prêter.',
  'mcpOAuth.identities.self': '{{name}} (toi)',
  'mcpOAuth.identities.title': 'Elle agit au nom de',
  'mcpOAuth.identities.toggleAgent': 'La laisser agir au nom de {{name}}',
  'mcpOAuth.identities.toggleSelf': 'La laisser agir en ton nom, {{name}}',
  'mcpOAuth.loading': 'Lecture de la demande…',
  'mcpOAuth.noWorkspace.description':
    'Demande une invitation ou crée un espace de travail, puis recommence depuis l’application.',
  'mcpOAuth.noWorkspace.title': 'Tu n’as aucun espace de travail à partager',
  'mcpOAuth.rights.priority': 'Ce que ton rôle interdit reste interdit.',
  'mcpOAuth.rights.title': 'Elle pourra',
  'mcpOAuth.scope.offlineAccess': 'Rester connectée jusqu’à ce que tu reprennes l’accès',
  'mcpOAuth.scope.pilotageRead': 'Lire le cockpit et ses chiffres',
  'mcpOAuth.scope.pilotageWrite': 'Modifier le cockpit',
  'mcpOAuth.scope.projectsRead': 'Lire les projets, les cartes et les documents',
  'mcpOAuth.scope.projectsWrite': 'Créer et modifier des projets, des cartes et des documents',
  'mcpOAuth.title': '{{client}} demande un accès',
  'mcpOAuth.workspace.label': 'Espace de travail',
}
export default texts
