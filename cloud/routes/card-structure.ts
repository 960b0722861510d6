/*
 * Plays the AI that structures a card: it previews the documents to be used, proposes a
 * description, checklist and subtasks, and runs the rounds of questions before that. The request
 * is read and checked first, and then the proposal and refine routes answer with an event log that
 * is filled while it is being served. The texts come from fixed lists in the language of the
 * workspace, so no model is called. The card itself is never changed here.
 */
import type {
  CardStructureContext,
  CardStructureProposal,
  StructureDocumentSelection,
  StructureContextPreview,
  StructureProposalRequest,
  StructureRefineRequest,
} from '../../renderer/api/card-structure.ts'
import { Refusal, type Routes, type WorkspaceCall } from '../server/api.ts'
import { documentsAround } from '../documents/documents.ts'
import { EventLog } from '../server/event-log.ts'
import { fieldsOf } from '../server/input.ts'
import { nextRound } from '../work/prepared-plan.ts'
import { cardOf } from './cards.ts'

const STEPS = {
  en: [
    'Write down what "done" means',
    'Build the smallest version',
    'Check it on a phone',
    'Tell whoever asked for it',
  ],
  fr: [
    'Écrire ce que « terminé » veut dire',
    'Construire la plus petite version',
    'Vérifier sur un téléphone',
    "Prévenir qui l'a demandé",
  ],
}
const PARTS = { en: ['Draft', 'Review', 'Publish'], fr: ['Ébauche', 'Relecture', 'Publication'] }

/** What a model would propose, as detailed as it was asked to be. */
function propose(context: CardStructureContext, language: 'fr' | 'en', feedback = ''): CardStructureProposal {
  // A blank description falls back to the title, so the goal has text whenever the card has a
  // title.
  const goal = context.description.trim() || context.title
  const heading = language === 'fr' ? ['Objectif', 'Remarque'] : ['Goal', 'Note']
  const note = feedback.trim() ? `\n\n## ${heading[1]}\n\n${feedback.trim()}` : ''
  // At least two steps, and at most the four there are: depth 0 gives two, 3 gives three, 9 gives
  // four.
  const items = STEPS[language].slice(0, Math.max(2, context.depth))
  // The ids come from the position, so they repeat from one proposal to the next. An item is new
  // unless the checklist holds exactly the same text.
  return {
    description: `## ${heading[0]}\n\n${goal}${note}`,
    checklist: items.map((title, at) => ({ id: `item-${at}`, title, isNew: !context.checklist.includes(title) })),
    subtasks: PARTS[language].map((part, at) => ({
      id: `subtask-${at}`,
      title: `${part}${language === 'fr' ? ' :' : ':'} ${context.title}`,
      description: '',
    })),
  }
}

const MOST_SOURCES = 6
const SELECTION = { mode: ['auto', 'custom'], documentIds: 'texts' } as const

const routes: Routes = (api, cloud) => {
  const at = '/projects/:projectId/cards/:cardId/structure'
  // One set of rules for all three routes; each of them picks the fields it needs from the result.
  const RULES = {
    context: 'record',
    documentSelection: 'record',
    feedback: 'text',
    refinementRounds: 'records',
    forceGenerate: 'flag',
    answers: 'record',
  } as const
  const CONTEXT = {
    title: 'text',
    description: 'text',
    checklist: 'texts',
    subtasks: 'texts',
    depth: 'number',
    scopeId: 'text?',
    columnId: 'text?',
    columnName: 'text?',
  } as const
  // Starts from the saved title and description and lets the context of the request win, so
  // unsaved edits count. The address must still name a card of the project.
  const contextOf = (call: WorkspaceCall): CardStructureContext => {
    const { title, description } = cardOf(call)
    const plain = {
      title,
      description,
      checklist: [],
      subtasks: [],
      depth: 3,
      scopeId: null,
      columnId: null,
      columnName: null,
    }
    const { context = {} } = fieldsOf<{ context: Record<string, unknown> }>(call.body, RULES)
    return { ...plain, ...fieldsOf<CardStructureContext>(context, CONTEXT) }
  }

  /** The documents that the AI may use: the chosen ones, or what lies nearest. */
  const sourcesOf = (call: WorkspaceCall) => {
    const levels = documentsAround(cloud, cardOf(call), call.workspace.id, call.user.id)
    // Flattens the groups into one list and notes on each row the group it came from. The order of
    // the groups decides which documents survive the cut in the preview.
    const near = Object.entries(levels).flatMap(([reason, rows]) => rows.map((row) => ({ ...row, reason })))
    const { documentSelection = {} } = fieldsOf<{ documentSelection: Record<string, unknown> }>(call.body, RULES)
    const { mode, documentIds = [] } = fieldsOf<StructureDocumentSelection>(documentSelection, SELECTION)
    if (mode !== 'custom') return { found: near, missing: false }
    const found = near.filter(({ id }) => documentIds.includes(id))
    // Chosen documents are looked up among the near ones only. Three chosen with two found means
    // that one is missing.
    return { found, missing: found.length < documentIds.length }
  }

  api.workspace.post(`${at}/context-preview`, 'ai.use', (call): StructureContextPreview => {
    if (!contextOf(call).title.trim()) throw new Refusal(400, 'CARD_TITLE_REQUIRED', 'A card has a title.')
    const { found, missing } = sourcesOf(call)
    const documents = found.slice(0, MOST_SOURCES).map(({ reason, id: documentId, title, description }) => {
      return { documentId, title, reason, snippet: description ?? '' }
    })
    // Counts what the cut left out: nine found show six and omit three.
    return { documents, omittedCount: found.length - documents.length, fallbackUsed: missing }
  })

  api.workspace.post(at, 'ai.use', (call) => {
    const context = contextOf(call)
    const { feedback } = fieldsOf<StructureProposalRequest>(call.body, RULES)
    const log = new EventLog()
    log.add('started')
    // A stale choice is told as an event in the log, not as a refusal, and the log is ended at
    // once so that the reader doesn't wait for more.
    if (sourcesOf(call).missing) {
      log.add('error', { code: 'STRUCTURE_DOCUMENT_SELECTION_STALE', message: 'A chosen document has gone.' })
      log.end()
      return log.serve(call.response)
    }
    // Nothing awaits this work, so the log can be served while the events are still being added.
    // The context was read beforehand, and later edits of the card don't reach this proposal.
    cloud.play(async () => {
      for (let part = 0; part < 4; part++) {
        await cloud.pause(0.6)
        log.add('chunk', { part })
      }
      log.add('complete', { proposal: propose(context, call.workspace.locale, feedback) })
      log.end()
    })
    return log.serve(call.response)
  })

  api.workspace.post(`${at}/refine`, 'ai.use', (call) => {
    // Called only for its refusal: the card must exist in the project, though its fields aren't
    // used.
    cardOf(call)
    const body = fieldsOf<StructureRefineRequest>(call.body, RULES)
    // New answers belong to the last round, which is copied with them; earlier rounds stay as
    // sent. Without rounds the answers have no place to go.
    const rounds = (body.refinementRounds ?? []).map((round, index, all) =>
      body.answers && index === all.length - 1 ? { ...round, answers: body.answers } : round,
    )
    const log = new EventLog()
    cloud.play(async () => {
      await cloud.pause(1.5)
      const round = nextRound(rounds, call.workspace.locale, Boolean(body.forceGenerate))
      const isReady = round.readiness?.readiness === 'ready'
      // A ready verdict isn't added as another round, unless there were none before. Two rounds
      // and an unready one give three; two rounds and a ready one stay two.
      log.add('complete', {
        status: isReady ? 'ready_for_proposal' : 'refining',
        refinementRounds: isReady && rounds.length ? rounds : [...rounds, round],
        currentReadiness: round.readiness,
        recommendedRounds: 3,
      })
      log.end()
    })
    return log.serve(call.response)
  })
}
export default routes
