import type en from '../../en/creation/framing-build.ts'

const texts: Record<keyof typeof en, string> = {
  'wizard.exec.automationsCreated_one': '{{count}} automatisation',
  'wizard.exec.automationsCreated_other': '{{count}} automatisations',
  'wizard.exec.degradedCards':
    'Certaines cartes n’ont pas pu être créées. Ajoute-les à la main, ou depuis la feuille de route.',
  'wizard.exec.degradedLabels': 'Les étiquettes n’ont pas pu être créées.',
  'wizard.exec.documentsCreated_one': '{{count}} document',
  'wizard.exec.documentsCreated_other': '{{count}} documents',
  'wizard.exec.exploreBoard': 'Ouvrir le tableau',
  'wizard.exec.exploreBoardHint': 'Les cartes de la première phase y attendent.',
  'wizard.exec.failedDescription': 'Ce qui a été planifié est gardé.',
  'wizard.exec.firstPhase': 'Phase 1 : {{name}}',
  'wizard.exec.generating': 'Ton projet prend forme',
  'wizard.exec.generatingDescription':
    'Tu peux quitter cette page : la liste des travaux de l’IA te dira quand il est prêt.',
  'wizard.exec.generationDetails': 'Ce qui a été créé ({{count}})',
  'wizard.exec.initializing': 'Les premières colonnes arrivent…',
  'wizard.exec.labelsCreated_one': '{{count}} étiquette',
  'wizard.exec.labelsCreated_other': '{{count}} étiquettes',
  'wizard.exec.log': 'Ce qui a été créé',
  'wizard.exec.phaseGenerated': 'Cartes créées',
  'wizard.exec.phaseNext': 'Ensuite',
  'wizard.exec.progress': 'Avancement',
  'wizard.exec.projectReady': 'Ton projet est prêt',
  'wizard.exec.projectReadyDescription': 'Commence où tu veux.',
  'wizard.exec.relationsCreated_one': '{{count}} lien entre cartes',
  'wizard.exec.relationsCreated_other': '{{count}} liens entre cartes',
  'wizard.exec.roadmap': 'Feuille de route',
  'wizard.exec.statusesCreated_one': '{{count}} colonne : {{names}}',
  'wizard.exec.statusesCreated_other': '{{count}} colonnes : {{names}}',
  'wizard.exec.tipLabel': 'Phases suivantes :',
  'wizard.exec.tipText': 'la feuille de route les ouvre l’une après l’autre, avec leurs cartes.',
  'wizard.exec.viewRoadmap': 'Voir la feuille de route',
  'wizard.exec.viewRoadmapHint': 'Toutes les phases, et où elles en sont.',
  'wizard.projectGenerated': 'Le projet est prêt.',
}
export default texts
