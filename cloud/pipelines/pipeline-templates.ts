/*
 * Builds ready-made workflows in English or French: the templates on offer, the questions of the
 * wizard and the draft that follows from the answers. No model is called; `wizardDraft` picks one
 * of three fixed step lists by complexity and by whether anybody is to check the result. Steps
 * refer to each other by their index in the list, so adding, removing or moving one means
 * renumbering the references. The language is bound once in `say`, which the builders receive and
 * use for each text.
 */
import { DEFAULT_PIPELINE_DEFINITION, type PipelineStep } from '../../renderer/api/pipeline-steps.ts'
import type {
  AiWizardQuestion,
  AiWorkflowDraftRequest,
  AiWorkflowDraftResult,
  PipelineTemplate,
} from '../../renderer/api/pipelines.ts'
import { sayIn } from '../server/words.ts'

type Language = 'en' | 'fr'
/**
 * English comes first, French second. Both are required, so a text can't lack its translation.
 */
type Say = (en: string, fr: string) => string
/**
 * Despite the names, `column` moves a step down and `row` moves it to the right: `at(3, 1)` gives
 * x 300 + 320 = 620 and y 120 + 510 = 630.
 */
const at = (column: number, row = 0) => ({ x: 300 + row * 320, y: 120 + column * 170 })

/** The usual way of a card: an agent works on it, a person looks at it, then it moves on. */
export function deliverySteps(say: Say, approverIds: string[]): PipelineStep[] {
  // Step 0 leads to the condition at 1. If the objective is met, the approval at 2 follows, else
  // the notice at 4. Approval leads to the move at 3, and a refusal to the notice as well. Steps 3
  // and 4 point to -1, which is no place in the list. Placeholders such as `{{card.title}}` stay
  // in the text as they are and must be spelled alike in both languages.
  return [
    {
      type: 'agent_execution',
      label: say('Carry out the card', 'Réaliser la carte'),
      objective: say('Do what {{card.title}} asks for.', 'Fais ce que demande {{card.title}}.'),
      agentMode: 'assigned_agent',
      nextSteps: [1],
      position: at(0),
      _isStartTarget: true,
    },
    {
      type: 'condition',
      label: say('Is the objective met?', "L'objectif est-il atteint ?"),
      field: 'summary.objectiveMet',
      operator: 'eq',
      value: 'true',
      onTrueSteps: [2],
      onFalseSteps: [4],
      position: at(1),
    },
    {
      type: 'approval_gate',
      label: say('Somebody looks at it', "Quelqu'un relit"),
      message: say('Please check {{card.title}}.', 'Merci de vérifier {{card.title}}.'),
      approverIds,
      onApprovedSteps: [3],
      onRejectedSteps: [4],
      position: at(2),
    },
    {
      type: 'action',
      label: say('Move to Done', 'Passer à Terminé'),
      actionType: 'move_card',
      targetColumnIntent: 'done',
      nextSteps: [-1],
      position: at(3),
    },
    {
      type: 'notification',
      label: say('Tell the team', "Prévenir l'équipe"),
      channels: ['in_app'],
      severity: 'warning',
      message: say('{{card.title}} needs another look.', '{{card.title}} doit être revue.'),
      nextSteps: [-1],
      position: at(3, 1),
    },
  ]
}

/** Works until it is right, five rounds at most. */
const carefulSteps = (say: Say, approverIds: string[]): PipelineStep[] => [
  {
    type: 'loop',
    label: say('Until it is right', "Jusqu'à ce que ce soit juste"),
    maxIterations: 5,
    onLoopSteps: [1],
    onDoneSteps: [2],
    position: at(0),
    _isStartTarget: true,
  },
  {
    type: 'agent_execution',
    label: say('Work on the card', 'Travailler sur la carte'),
    objective: say('Improve {{card.title}}.', 'Améliore {{card.title}}.'),
    agentMode: 'assigned_agent',
    nextSteps: [0],
    position: at(1, 1),
  },
  {
    type: 'approval_gate',
    label: say('Somebody looks at it', "Quelqu'un relit"),
    message: say('Please check {{card.title}}.', 'Merci de vérifier {{card.title}}.'),
    approverIds,
    onApprovedSteps: [3],
    onRejectedSteps: [-1],
    position: at(1),
  },
  {
    type: 'action',
    label: say('Move to Done', 'Passer à Terminé'),
    actionType: 'move_card',
    targetColumnIntent: 'done',
    nextSteps: [-1],
    position: at(2),
  },
]

/** Three steps without a gate, for small things. */
export function noteSteps(say: Say): PipelineStep[] {
  // The comment takes its text from `{{previous.summary}}`, so the agent's step has to come right
  // before it.
  return [
    {
      type: 'agent_execution',
      label: say('Read and sum up', 'Lire et résumer'),
      objective: say('Sum up {{card.title}} in three sentences.', 'Résume {{card.title}} en trois phrases.'),
      agentMode: 'assigned_agent',
      nextSteps: [1],
      position: at(0),
      _isStartTarget: true,
    },
    {
      type: 'action',
      label: say('Write it below the card', "L'écrire sous la carte"),
      actionType: 'add_card_comment',
      commentTemplate: '{{previous.summary}}',
      nextSteps: [-1],
      position: at(1),
    },
  ]
}

/** As older versions of the program wrote them: numbered names, one step a branch, another word for the agent. */
export const oldSteps = (say: Say): PipelineStep[] => [
  {
    type: 'agent_execution',
    label: say('#1 Review the card', '#1 Relire la carte'),
    objective: say('Say what is missing in {{card.title}}.', 'Dis ce qui manque dans {{card.title}}.'),
    agentMode: 'card_assignee',
    nextSteps: [1],
  },
  {
    type: 'condition',
    label: say('#2 Anything missing?', '#2 Manque-t-il quelque chose ?'),
    field: 'summary.objectiveMet',
    operator: 'eq',
    value: 'false',
    onTrue: 2,
    onFalse: -1,
  },
  {
    type: 'action',
    label: say('#3 Write it below the card', "#3 L'écrire sous la carte"),
    actionType: 'add_card_comment',
    commentTemplate: '{{previous.summary}}',
    nextSteps: [-1],
  },
]

/**
 * The approver goes into the first template alone; the second has no approval step and brings no
 * `startConfig`.
 */
export function pipelineTemplates(language: Language, approverId: string): PipelineTemplate[] {
  const say = sayIn(language)
  return [
    {
      name: say('Do, check, deliver', 'Faire, vérifier, livrer'),
      description: say('An agent works, a person approves.', 'Un agent travaille, une personne valide.'),
      steps: deliverySteps(say, [approverId]),
      startConfig: DEFAULT_PIPELINE_DEFINITION,
    },
    {
      name: say('Short summary', 'Bref résumé'),
      description: say('Sums up a card for whoever comes late.', 'Résume une carte pour les retardataires.'),
      steps: noteSteps(say),
    },
  ]
}

/**
 * Option ids are the same in both languages, so answers can be read without knowing the language.
 * `wizardDraft` looks for the id `nobody`; rename it in both places or the short workflow is no
 * longer chosen for it.
 */
export const wizardQuestions = (language: Language): AiWizardQuestion[] => {
  const say = sayIn(language)
  // Questions differ in shape: some have no options and are answered in free words, and
  // `allowCustom: false` is set just where the approver is chosen.
  return [
    {
      id: 'approver',
      question: say('Who should look at the result?', 'Qui doit relire le résultat ?'),
      options: [
        { id: 'me', label: say('I do', 'Moi'), recommended: true },
        { id: 'nobody', label: say('Nobody', 'Personne') },
      ],
      allowCustom: false,
    },
    {
      id: 'end',
      question: say('What happens at the end?', 'Que se passe-t-il à la fin ?'),
      options: [
        { id: 'move', label: say('The card moves to Done', 'La carte passe à Terminé'), recommended: true },
        { id: 'comment', label: say('The result stands below the card', 'Le résultat figure sous la carte') },
      ],
      placeholder: say('Something else', 'Autre chose'),
    },
    {
      id: 'trigger',
      question: say('What starts the workflow?', 'Qu’est-ce qui déclenche le workflow ?'),
      options: [
        { id: 'manual', label: say('Manual start', 'Démarrage manuel') },
        { id: 'card', label: say('Card created', 'Carte créée') },
      ],
    },
    {
      id: 'project',
      question: say(
        'Which cards does the project keep for people?',
        'Quelles cartes le projet garde-t-il pour ses membres ?',
      ),
    },
    {
      id: 'failure',
      question: say('What happens when it fails?', 'Que se passe-t-il en cas d’échec ?'),
      options: [
        {
          id: 'again',
          label: say('Try again', 'Réessayer'),
          description: say('Twice at most', 'Deux fois au plus'),
          recommended: true,
        },
        { id: 'tell', label: say('Tell the team', 'Prévenir l’équipe') },
      ],
    },
    { id: 'tone', question: say('In which tone should agents write?', 'Sur quel ton les agents doivent-ils écrire ?') },
  ]
}

/** What a model is not sure of in a long workflow. The first two have a known kind, the others words of their own. */
const doubts = (say: Say) => [
  { code: 'LOOP_WITHOUT_LIMIT', message: say('A loop may go on for long.', 'Une boucle peut durer longtemps.') },
  { code: 'APPROVER_MISSING', message: say('An approval lacks a person.', 'Une validation n’a personne.') },
  ...[
    say('No agent is assigned to new cards.', 'Aucun agent n’est attribué aux nouvelles cartes.'),
    say('The column “Done” may have another name here.', 'La colonne « Terminé » a peut-être un autre nom ici.'),
    say('Each round costs as much as the first.', 'Chaque tour coûte autant que le premier.'),
    say('Nobody is told when the approval is refused.', 'Personne n’est prévenu si la validation est refusée.'),
    say('The objective is short.', 'L’objectif est court.'),
  ].map((message, at) => ({ code: `NOTE_${at + 1}`, message })),
]

/** The workflow that a model would write for the answers. */
export function wizardDraft(
  language: Language,
  request: Pick<AiWorkflowDraftRequest, 'prompt'> & Partial<AiWorkflowDraftRequest>,
  userId: string,
): AiWorkflowDraftResult {
  const say = sayIn(language)
  // Looks through the answers to all questions, which works because no other question offers an
  // option with this id. Without answers it is undefined and counts as no.
  const isAlone = request.answers?.some(({ selectedOptionId }) => selectedOptionId === 'nobody')
  const isCareful = request.complexity === 'advanced'
  const isShort = isAlone || request.complexity === 'simple'
  // `advanced` is tested first and gives the loop with up to five rounds. Then `simple`, or the
  // answer `nobody`, gives the two steps without an approval. Everything else, also a request
  // without a complexity, gets the five delivery steps. In the first and last case the user who
  // asks becomes the approver.
  const steps = isCareful ? carefulSteps(say, [userId]) : isShort ? noteSteps(say) : deliverySteps(say, [userId])
  // Handed back unchanged, and undefined where the request lacks them.
  const { recipeId, complexity, availabilityMode, projectIds, scopeIds } = request
  // The name is the current one, else the first 60 characters of the prompt, else a default; `||`
  // makes empty texts fall through too. The summary is counted from the chosen steps: the short
  // workflow gives `stepCount` 2, the types `agent_execution` and `action`, and the one action
  // `add_card_comment`. Types are listed once each, while actions may repeat. Only the advanced
  // workflow has warnings, seven of them: two with known codes and `NOTE_1` to `NOTE_5`.
  return {
    name: request.currentName || request.prompt.slice(0, 60) || say('New workflow', 'Nouveau workflow'),
    description: request.prompt || say('Made from your answers.', 'Composé à partir de tes réponses.'),
    steps,
    startConfig: DEFAULT_PIPELINE_DEFINITION,
    availabilityMode,
    projectIds,
    scopeIds,
    recipeId,
    complexity,
    summary: {
      stepCount: steps.length,
      nodeTypes: [...new Set(steps.map(({ type }) => type))],
      actionTypes: steps.flatMap((step) => (step.type === 'action' && step.actionType ? [step.actionType] : [])),
    },
    warnings: isCareful ? doubts(say) : [],
  }
}
