import type en from '../../en/tool-access/editor.ts'

const texts: Record<keyof typeof en, string> = {
  'agent.toolAccess.dirty': 'Non enregistré',
  'agent.toolAccess.discardConfirm': 'Abandonner',
  'agent.toolAccess.discardMessage': 'Ce que tu as modifié ici n’est pas enregistré.',
  'agent.toolAccess.discardTitle': 'Abandonner tes modifications ?',
  'agent.toolAccess.errorDeleteProfile': 'Le profil n’a pas pu être supprimé.',
  'agent.toolAccess.errorImpact': 'Impossible de compter les agents concernés.',
  'agent.toolAccess.errorImpactPending': 'Attends de savoir qui cette modification concerne.',
  'agent.toolAccess.errorLoad': 'Les outils n’ont pas pu être chargés.',
  'agent.toolAccess.errorOvertaken':
    'Quelqu’un d’autre vient de modifier les outils de cet agent, et cela ne va pas avec ta modification. Rien n’a été enregistré. Recharge pour voir ce qui vaut maintenant.',
  'agent.toolAccess.errorPartialAcceptance':
    'Accepte d’abord les applications de code marquées « En partie » : ces règles utilisent des outils qu’elles ne contrôlent pas entièrement.',
  'agent.toolAccess.errorSave': 'Les modifications n’ont pas pu être enregistrées. Elles sont toujours là.',
  'agent.toolAccess.introTooltip':
    'Chaque outil peut être autorisé, demander d’abord à une personne, ou être coupé. Les missions reçoivent exactement ce que tu vois ici.',
  'agent.toolAccess.profileNameRequired': 'Il faut un nom au profil.',
  'agent.toolAccess.profileSaved': '« {{name}} » est enregistré',
  'agent.toolAccess.refresh': 'Recharger',
  'agent.toolAccess.reviewCount_one': '{{count}} outil modifié à revoir',
  'agent.toolAccess.reviewCount_other': '{{count}} outils modifiés à revoir',
  'agent.toolAccess.saveProfile': 'Enregistrer le profil',
  'agent.toolAccess.title': 'Accès aux outils',
  'agent.toolAccess.viewMode.easy': 'Rapide',
  'agent.toolAccess.viewMode.expert': 'Chaque outil',
  'agent.toolAccess.viewMode.simple': 'Par usage',
  'agent.toolAccess.viewModeHint.easy': 'Une réponse sur quatre pour tous les outils.',
  'agent.toolAccess.viewModeHint.expert': 'Jusqu’à chaque outil, et ce que deviennent les nouveaux.',
  'agent.toolAccess.viewModeHint.simple': 'Des règles partagées, et un niveau par type d’usage.',
  'agent.toolAccess.viewModeLabel': 'Vue',
}
export default texts
