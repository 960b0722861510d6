import type en from '../en/workspace.ts'

const texts: Record<keyof typeof en, string> = {
  'activation.errors.request': 'La configuration n’a pas répondu comme prévu. Réessaie.',
  'activation.resume': 'Reprendre',
  'activation.savedBrief': 'Ton brief pour « {{name}} » est enregistré.',
  'activation.untitledProject': 'projet sans titre',
  'api.admin.beginSupportAccessError': 'L’accès d’assistance n’a pas pu être ouvert.',
  'api.admin.endSupportAccessError': 'L’accès d’assistance n’a pas pu être terminé. Réessaie.',
  'api.admin.fetchSupportAccessCurrentError': 'L’accès d’assistance ne peut pas être vérifié pour le moment.',
  'api.ai.transcribeAudioError': 'L’enregistrement n’a pas pu être transcrit. Réessaie.',
  'auth.desktop.registerInBrowser': 'Ton navigateur est ouvert : crée ton compte là-bas, puis connecte-toi ici.',
  'auth.sessionUnreachable.description':
    'Ta session ne peut pas être vérifiée pour le moment. Tu es toujours connecté ; nous réessayons automatiquement.',
  'auth.sessionUnreachable.retrying': 'Nouvelle tentative…',
  'loader.screen': 'C’est plus long que d’habitude.',
  'loader.session': 'Nous demandons à Quillon Cloud si tu es connecté. Il n’a pas encore répondu.',
  'loader.workspace': 'Nous demandons ton espace de travail à Quillon Cloud. Il n’a pas encore répondu.',
  'orgSettings.address.error.invalid': 'Utilise des minuscules, des chiffres et des traits d’union isolés.',
  'orgSettings.address.error.tooLong': 'Utilise au plus 60 caractères.',
  'orgSettings.address.error.tooShort': 'Utilise au moins 2 caractères.',
  'pell.actions.create_first_project': 'Créer un premier projet',
  'rootResolver.emptyDescription': 'Dès que quelqu’un t’invite, ton espace de travail s’ouvre ici.',
  'rootResolver.emptyTitle': 'Tu ne fais encore partie d’aucune organisation',
  'rootResolver.errorDescription': 'Vérifie ta connexion et réessaie.',
  'rootResolver.errorTitle': 'Tes espaces de travail ne peuvent pas être chargés',
  'rootResolver.loading': 'Ouverture de ton espace de travail…',
  'team.members.role.admin': 'Administrateur',
  'team.members.role.member': 'Membre',
  'team.members.role.owner': 'Propriétaire',
  'team.members.role.viewer': 'Lecteur',
  'workspace.noOrgDescription': 'Crée une organisation dans tes réglages, ou demande une invitation.',
  'workspace.noOrgTitle': 'Tu ne fais encore partie d’aucune organisation',
  'workspace.noWorkspaceDescription':
    'Cette organisation n’a aucun espace de travail que tu puisses ouvrir. Crée-en un dans ses réglages.',
  'workspace.noWorkspaceTitle': 'Pas encore d’espace de travail ici',
  'workspace.outOfReach':
    'Cet endroit n’existe pas ou ne t’est pas ouvert. Te voici dans un autre de tes espaces de travail.',
  'workspace.retry': 'Réessayer',
  'workspace.settings': 'Ouvrir les réglages',
  'workspace.signOut': 'Se déconnecter',
  'workspace.unreachableDescription':
    'Tes espaces de travail ne peuvent pas être chargés pour le moment. Vérifie ta connexion et réessaie.',
  'workspace.unreachableTitle': 'Quillon est injoignable',
}
export default texts
