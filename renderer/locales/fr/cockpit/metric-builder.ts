import type en from '../../en/cockpit/metric-builder.ts'

const texts: Record<keyof typeof en, string> = {
  'cockpit.metricBuilder.groupedViz': 'Réparti en groupes',
  'cockpit.metricBuilder.livePreview': 'Avec les chiffres du jour',
  'cockpit.metricBuilder.recipeFilter': 'Statut : {{status}}',
  'cockpit.metricBuilder.recipeGroup': 'Groupé par : {{group}}',
  'cockpit.metricBuilder.recipeSource': 'Données : {{source}}',
  'cockpit.metricBuilder.recipeViz': 'Affiché en : {{viz}}',
  'cockpit.metricBuilder.singleViz': 'Une seule valeur',
  'cockpit.metricBuilder.sourceDesc.agents': 'Ceux qui travaillent ici avec toi',
  'cockpit.metricBuilder.sourceDesc.cards': 'Le travail des tableaux',
  'cockpit.metricBuilder.sourceDesc.documents': 'Ce qui a été mis par écrit',
  'cockpit.metricBuilder.sourceDesc.missions': 'Les objectifs de l’équipe',
  'cockpit.metricBuilder.sourceDesc.pipelines': 'Chaque exécution d’un workflow',
  'cockpit.metricBuilder.sourceMeta.agents': 'Par statut ou autonomie',
  'cockpit.metricBuilder.sourceMeta.cards': 'Par statut, priorité ou personne',
  'cockpit.metricBuilder.sourceMeta.documents': 'Par type, relecture ou indexation',
  'cockpit.metricBuilder.sourceMeta.missions': 'Par statut ou module',
  'cockpit.metricBuilder.sourceMeta.pipelines': 'Par statut ou workflow',
  'cockpit.metricBuilder.sourceProjectLocked': 'N’appartient à aucun projet',
  'cockpit.metricBuilder.stepDataDesc': 'Ce dont parle le chiffre',
  'cockpit.metricBuilder.stepRefine': 'Les détails',
  'cockpit.metricBuilder.stepRefineDesc': 'Son nom, ce qu’il laisse de côté et son objectif',
  'cockpit.metricBuilder.stepVizDesc': 'Une valeur, ou sa répartition',
}
export default texts
