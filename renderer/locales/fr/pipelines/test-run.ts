import type en from '../../en/pipelines/test-run.ts'

const texts: Record<keyof typeof en, string> = {
  'pipelines.testRun.agentReviewing': 'L’agent relit son travail',
  'pipelines.testRun.agentStepCompleted': 'Étape de l’agent terminée',
  'pipelines.testRun.agentStepStarted': 'Étape de l’agent commencée',
  'pipelines.testRun.completed': 'Terminé',
  'pipelines.testRun.eventAction': 'Action',
  'pipelines.testRun.eventAgentPlanning': 'L’agent fait un plan',
  'pipelines.testRun.eventApproval': 'Approbation automatique',
  'pipelines.testRun.eventApprovalApproved': 'Approuvé',
  'pipelines.testRun.eventApprovalRejected': 'Refusé',
  'pipelines.testRun.eventApprovalRequested': 'Approbation demandée',
  'pipelines.testRun.eventCondition': 'Condition vérifiée',
  'pipelines.testRun.eventLlmResponse': 'Réponse du modèle',
  'pipelines.testRun.eventLoop': 'Tour suivant',
  'pipelines.testRun.eventNotification': 'Notification',
  'pipelines.testRun.eventPromptSent': 'Prompt envoyé',
  'pipelines.testRun.eventStarted': 'Démarré',
  'pipelines.testRun.eventToolCall': 'Outil appelé',
  'pipelines.testRun.eventToolResult': 'Réponse de l’outil',
  'pipelines.testRun.llmCall': 'Appel au modèle ({{phase}})',
  'pipelines.testRun.reviewPhase': 'Bilan de l’agent',
  'pipelines.testRun.skipped': 'Ignorée',
  'pipelines.testRun.statusFailed': 'Échec',
  'pipelines.testRun.unknownError': 'Le test a échoué, et le cloud n’a pas dit pourquoi.',
  'pipelines.testRun.waitingInput': 'Attend une réponse',
}
export default texts
