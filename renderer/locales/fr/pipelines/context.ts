import type en from '../../en/pipelines/context.ts'

const texts: Record<keyof typeof en, string> = {
  'pipelines.availability.unavailableCurrent': 'Choisi avant, plus disponible ici',
  'pipelines.availability.unavailableHere': 'N’est plus disponible ici',
  'pipelines.availability.useInherited': 'Reprendre le workflow hérité',
  'pipelines.availability.useInheritedHint': 'Choisis un autre workflow, ou reprends celui qui s’applique sans choix.',
  'pipelines.context.customLabel': 'Choisi ici',
  'pipelines.context.defaultLabel': 'Hérité',
  'pipelines.context.helper':
    'Un workflow définit les étapes de travail des agents. Sans choix, le niveau au-dessus décide : le tableau, le projet, puis l’espace de travail.',
  'pipelines.context.inherit': 'Comme au niveau au-dessus',
  'pipelines.context.loadPipelinesFailed': 'Les workflows n’ont pas pu être chargés.',
  'pipelines.context.noResolvedBody':
    'Choisis un workflow ici, ou un workflow par défaut dans les réglages de l’espace de travail.',
  'pipelines.context.noResolvedTitle': 'Aucun workflow ne s’applique ici',
  'pipelines.context.none': 'Aucun workflow',
  'pipelines.context.previewErrorHttp': 'Le workflow qui s’applique ici n’a pas pu être lu.',
  'pipelines.context.previewRetry': 'Réessayer',
  'pipelines.context.source.card': 'Choisi pour la carte',
  'pipelines.context.source.default': 'Par défaut de l’espace de travail',
  'pipelines.context.source.explicit': 'Choisi pour cette exécution',
  'pipelines.context.source.override': 'Choisi ici',
  'pipelines.context.source.project': 'Du projet',
  'pipelines.context.source.scope': 'Du tableau',
  'pipelines.openWorkflows': 'Tous les workflows',
}
export default texts
