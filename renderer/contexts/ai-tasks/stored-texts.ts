/*
 * Lists the known texts under their keys, so that a stored label can be traced back to its key and
 * shown in the present language. The label code builds a map from every text to its key, after
 * trimming and evening out apostrophes and ellipses: "Reconnexion..." still finds the reconnecting
 * key. Upper and lower case do count there. Were two keys to share a text, the later one would
 * win. Labels with a variable part, such as a title or a number of steps, are matched by patterns
 * instead.
 */
import type { TextKey } from '../../core/texts.ts'

/**
 * Labels are stored as they were shown, and the language may have changed since. These are the texts by which they
 * are recognized, English then French; a test holds them to the tables, which are too large to load for this.
 */
export const STORED_TEXTS = {
  'aiTasks.pipelineTestRunning': ['Testing the workflow', 'Test du workflow en cours'],
  'aiTasks.pipelineTestCompleted': ['Workflow test completed', 'Test du workflow terminé'],
  'aiTasks.pipelineTestFailed': ['Workflow test failed', 'Échec du test du workflow'],
  'aiTasks.pipelineTestCancelled': ['Workflow test stopped', 'Test du workflow arrêté'],
  'aiTasks.pipelinePhaseExecuting': ['Working on a step', 'Étape en cours'],
  'aiTasks.pipelinePhaseApproval': ['Waiting for an approval', 'En attente d’une approbation'],
  'aiTasks.pipelinePhaseNotifying': ['Sending notifications', 'Envoi des notifications'],
  'aiTasks.pipelinePhaseCompleted': ['All steps are done', 'Toutes les étapes sont terminées'],
  'aiTasks.pipelinePhaseFailed': ['A step failed', 'Une étape a échoué'],
  'aiTasks.pipelinePhaseCancelled': ['Stopped before the end', 'Arrêté avant la fin'],
  'aiTasks.pipelineNeedsInput': ['The workflow needs your input', 'Le workflow a besoin de toi'],
  'aiTasks.projectCreated': ['Project created', 'Projet créé'],
  'aiTasks.phaseUnlocked': ['Next phase unlocked', 'Phase suivante débloquée'],
  'aiTasks.structureGenerated': ['Card structured', 'Carte structurée'],
  'aiTasks.missionCompleted': ['Mission completed', 'Mission terminée'],
  'aiTasks.missionPipelineDelegated': ['Workflow run started', 'Exécution du workflow lancée'],
  'aiTasks.missionPipelineRunning': [
    'Follow progress in the workflow run',
    'Suis l’avancement dans l’exécution du workflow',
  ],
  'aiTasks.missionFailed': ['The mission failed.', 'La mission a échoué.'],
  'aiTasks.missionCancelled': ['The mission was stopped.', 'La mission a été arrêtée.'],
  'aiTasks.missionQueued': ['Waiting for its turn', 'En attente de son tour'],
  'aiTasks.phasePlanning': ['Planning', 'Planification'],
  'aiTasks.phaseReconnecting': ['Reconnecting…', 'Reconnexion…'],
  'aiTasks.phaseReviewing': ['Reviewing the result', 'Vérification du résultat'],
  'aiTasks.phasePostingResult': ['Posting the result', 'Publication du résultat'],
  'aiTasks.completedDefault': ['AI work completed', 'Travail de l’IA terminé'],
  'wizard.exec.creatingProject': ['Creating the project…', 'Création du projet…'],
} satisfies Partial<Record<TextKey, [string, string]>>

/**
 * Matched as the start of a label, whatever its case: "Structurer avec l'IA : Budget" yields
 * "Budget". The label's apostrophes are made curly before comparing but these titles are not, so
 * they must be written with the curly one.
 */
export const STRUCTURE_TITLE = ['Structure with AI', 'Structurer avec l’IA']
