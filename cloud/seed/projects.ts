/*
 * Turns the bilingual project lines into rows of the cloud: projects, boards, cards, comments,
 * relations and history. For each place the default seed sows four projects through sowProject,
 * which creates the board and the labels before the cards that refer to them, and the relations
 * last. The result for WEB goes on to sowExtras, which adds what the other projects lack. A second
 * seed, `large`, generates its lines and reuses sowProject, then rearranges the board. Texts are
 * picked by the place's language, while lookups between cards use the English title.
 */
import { attachments, attentions, comments, recordEvent } from '../projects/card-talk.ts'
import { addCard, cards, type CardRow } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { files } from '../server/files.ts'
import { missions } from '../agents/missions.ts'
import { automations, customFields, labels } from '../projects/project-settings.ts'
import { addProject, addToProject, columnsOfScope, defaultScopeOf, type ProjectRow } from '../projects/projects.ts'
import { progressStatusId, type ProgressStep } from '../projects/progress-statuses.ts'
import { relations } from '../projects/relations.ts'
import { columns, scopes, scopeTasks, scopeViews } from '../projects/scopes.ts'
import type { Seed } from '../server/seeds.ts'
import { agentUserId } from './agents.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { CARDS, PLACES, type SeedPlace, type SeedProject } from './plan.ts'
import { APP, CUSTOMERS, DISPUTE, WEB, type Both, type CardLine, type ProjectLines, type Who } from './project-lines.ts'
import { pickIn } from '../server/words.ts'

/**
 * The order of the keys is the order of the columns, and several places rely on it: addBoard
 * numbers the columns by it, sowCard finds a column by the index of its step, and sowExtras takes
 * the last column as done and the one before as review.
 */
const STEPS: Record<ProgressStep, Both> = {
  todo: ['To do', 'À faire'],
  doing: ['In progress', 'En cours'],
  review: ['Review', 'En relecture'],
  done: ['Done', 'Terminé'],
}
/**
 * Compares with undefined so that 0 still means today. The slice keeps the date part of the
 * timestamp and drops the time.
 */
const day = (days: number | undefined) => (days === undefined ? null : daysFromNow(days).slice(0, 10))

/**
 * Agents are looked up per place, so the same agent key can lead to a different user in each,
 * whereas people come from one shared table.
 */
const idOf = (place: SeedPlace, who: Who) =>
  who in PEOPLE ? PEOPLE[who as keyof typeof PEOPLE] : agentUserId(place, who as never)

const phaseId = (phase: number) => `phase-${phase + 1}`
/**
 * Counts from 1 in the id and from 0 in the data: [1, 0] becomes deliverable-2-1. The roadmap and
 * the cards both build their ids here, which is what makes them match.
 */
const deliverableId = ([phase, at]: readonly [number, number]) => `deliverable-${phase + 1}-${at + 1}`

/** Adds a board with a column for each progress status. */
function addBoard(
  cloud: Cloud,
  { id: projectId, workspaceId }: ProjectRow,
  scopeId: string,
  say: (text: Both) => string,
) {
  // Columns get the orders 0 to 3. Only the one for work in progress has a limit, of six cards.
  for (const [order, step] of (Object.keys(STEPS) as ProgressStep[]).entries())
    columns(cloud).add({
      projectId,
      scopeId,
      order,
      name: say(STEPS[step]),
      progressStatusId: progressStatusId(workspaceId, step),
      wipLimit: step === 'doing' ? 6 : null,
    })
}

/**
 * Returns the project so that the caller can add to it. The spread of `seeded` comes first in the
 * new project, so the fields written after it win.
 */
function sowProject(cloud: Cloud, place: SeedPlace, seeded: SeedProject, lines: ProjectLines) {
  const isFrench = place.language === 'fr'
  const say = pickIn(place.language)
  const project = addProject(
    cloud,
    {
      ...seeded,
      description: say(lines.text),
      deadline: day(lines.deadline ?? undefined),
      githubRepoFullName: lines.repository ?? null,
      createdAt: daysFromNow(-60),
      updatedAt: daysFromNow(-1),
      briefUpdatedAt: daysFromNow(-1, 7),
      knowledge: lines.knowledge.map(([key, ...insight], at) => ({
        key,
        insight: say(insight),
        source: at % 2 ? 'manual' : 'wizard-refinement',
        updatedAt: daysFromNow(-20 + at),
      })),
      roadmap: {
        revision: 3,
        phases: lines.phases.map((phase, at) => ({
          id: phaseId(at),
          name: say(phase.name),
          description: say(phase.text),
          estimatedDuration: isFrench ? `${phase.weeks} semaines` : `${phase.weeks} weeks`,
          deliverables: phase.deliverables.map((title, number) => ({
            id: deliverableId([at, number]),
            title: say(title),
            priority: number ? 'medium' : 'high',
          })),
        })),
      },
      tracking: { currentPhaseIndex: 0, executedPhases: lines.phases.length ? [0] : [] },
    },
    PEOPLE.ada,
    isFrench,
  )
  for (const who of lines.members) addToProject(cloud, project, idOf(place, who), 'member')
  const scope = defaultScopeOf(cloud, project.id)!
  addBoard(cloud, project, scope.id, say)
  // Kept in the order of the lines, because cards name their labels by place in this list.
  const labelIds = lines.labels.map(
    ([color, ...name]) => labels(cloud).add({ projectId: project.id, color, name: say(name) }).id,
  )

  const board = columnsOfScope(cloud, scope.id)
  // The next free position in each column, by column id. A column that is not in here yet starts
  // at 0.
  const sizes: Record<string, number> = {}
  const sowCard = (line: CardLine, at: number) => {
    // Other seeds can refer to a card by a fixed id from CARDS. The match needs the title in the
    // place's language and the same project, since each place has its own copy of the card.
    const known = Object.values(CARDS).find((card) => card.title === say(line.title) && card.project.id === project.id)
    const createdAt = daysFromNow(-40 + at, 10)
    // The last update follows a curve that repeats every nine cards. The card at place 2 was
    // touched 1 day ago, as 2 squared / 4 is 1, and the one at place 8 was touched 16 days ago, as
    // 64 / 4 is 16; it was created 32 days ago.
    const card = addCard(cloud, {
      ...(known && { id: known.id }),
      projectId: project.id,
      creatorId: PEOPLE.ada,
      title: say(line.title),
      description: line.text ? say(line.text) : '',
      status: line.status ?? 'open',
      archived: line.archived ?? false,
      accepted: line.accepted ?? false,
      priority: line.priority ?? null,
      dueDate: day(line.due),
      startDate: day(line.start),
      assigneeIds: (line.who ?? []).map((who) => idOf(place, who)),
      labelIds: (line.labels ?? []).map((label) => labelIds[label]!),
      checklist: (line.checklist ?? []).map((title, order) => ({
        id: crypto.randomUUID(),
        title: say(title),
        done: order < (line.checked ?? 0),
        order,
      })),
      roadmapDeliverableId: line.serves ? deliverableId(line.serves) : null,
      createdAt,
      // Most were touched lately, and a few lie idle.
      updatedAt: daysFromNow(-Math.min(Math.round((at % 9) ** 2 / 4), 39 - at), 15),
    })
    const column = board[Object.keys(STEPS).indexOf(line.step)]!
    const order = sizes[column.id] ?? 0
    // An archived card takes the next position without using it up. After two visible cards at 0
    // and 1 it gets 2, and so does the visible card that follows it, which leaves no gap on the
    // board.
    sizes[column.id] = order + (line.archived ? 0 : 1)
    scopeTasks(cloud).add({ scopeId: scope.id, taskId: card.id, columnId: column.id, order })
    // Subtasks get no row in scopeTasks, so they belong to their parent and have no column of
    // their own.
    for (const [number, title] of (line.subtasks ?? []).entries())
      addCard(cloud, {
        projectId: project.id,
        parentTaskId: card.id,
        creatorId: PEOPLE.ada,
        title: say(title),
        status: number ? 'open' : 'done',
      })
    const event = { projectId: project.id, cardId: card.id, summary: card.title }
    recordEvent(cloud, { ...event, actorId: PEOPLE.ada, type: 'task_created', createdAt })
    // Dated like the card's last update, so the history agrees with the date on the card.
    if (line.status)
      recordEvent(cloud, {
        ...event,
        actorId: card.assigneeIds[0] ?? PEOPLE.ada,
        type: 'task_status_changed',
        createdAt: card.updatedAt,
      })
    sowTalk(cloud, place, card, line, say)
    return card
  }
  // Sows the cards in order while building the map. The key is the English title in both
  // languages, because `after` is written in English only.
  const sown = new Map(lines.cards.map((line, at) => [line.title[0], sowCard(line, at)]))
  // A second pass, since a card may wait for one further down the list. The earlier card blocks
  // the later one, and a title in `after` that matches no card stops the seed with an error.
  for (const { title, after } of lines.cards)
    if (after)
      relations(cloud).add({
        projectId: project.id,
        fromCardId: sown.get(after)!.id,
        toCardId: sown.get(title[0])!.id,
        type: 'blocks',
      })
  return project
}

function sowTalk(cloud: Cloud, place: SeedPlace, card: CardRow, line: CardLine, say: (text: Both) => string) {
  for (const [at, [who, ...text]] of (line.comments ?? []).entries()) {
    const authorId = idOf(place, who)
    // With four comments the days are -4, -3, -2 and -1.
    const createdAt = daysFromNow(-(line.comments!.length - at), 11 + at)
    comments(cloud).add({
      taskId: card.id,
      authorId,
      content: say(text),
      replyToId: null,
      mentionedUserIds: [],
      reactions: at
        ? []
        : [
            { emoji: '👍', userId: PEOPLE.ada },
            { emoji: '👍', userId: PEOPLE.marc },
          ],
      createdAt,
    })
    const event = { projectId: card.projectId, cardId: card.id, summary: card.title }
    recordEvent(cloud, { ...event, actorId: authorId, type: 'comment_added', createdAt })
  }
  // Comments are already stored at this point; only the request for help is skipped.
  if (!line.attention) return
  const { kind, title, details, answers = [] } = line.attention
  // Ties the request to the mission that works on this card, if there is one. This only finds
  // something when the missions have been sown earlier.
  const runId = missions(cloud).find((mission) => mission.card?.id === card.id)?.id ?? null
  attentions(cloud).add({
    cardId: card.id,
    kind,
    title: say(title),
    details: say(details),
    proposedAnswers: answers.map(say),
    status: 'open',
    resolutionText: null,
    lastMissionRunId: runId,
    originMissionRunId: runId,
    createdAt: daysFromNow(0, 8),
  })
}

/** What only the largest project has: every kind of view, a second board, own fields, an automation, a file. */
function sowExtras(cloud: Cloud, place: SeedPlace, project: ProjectRow) {
  const say = pickIn(place.language)
  const projectId = project.id
  const scope = defaultScopeOf(cloud, projectId)!
  const views: [type: 'calendar' | 'mindmap' | 'stats' | 'pipeline', ...name: Both][] = [
    ['calendar', 'Calendar', 'Calendrier'],
    ['mindmap', 'Mind map', 'Carte mentale'],
    ['stats', 'Figures', 'Chiffres'],
    ['pipeline', 'Workflow', 'Workflow'],
  ]
  for (const [type, ...name] of views)
    scopeViews(cloud).add({ scopeId: scope.id, name: say(name), type, isDefault: false, settings: {} })
  // A second board needs its own columns and a default view. No cards are placed on it.
  const launch = scopes(cloud).add({
    projectId,
    name: say(['Launch week', 'Semaine du lancement']),
    isDefault: false,
    type: 'kanban',
  })
  scopeViews(cloud).add({
    scopeId: launch.id,
    name: say(['Board', 'Tableau']),
    type: 'board',
    isDefault: true,
    settings: {},
  })
  scopeViews(cloud).add({ scopeId: launch.id, name: 'Workflow', type: 'pipeline', isDefault: false, settings: {} })
  addBoard(cloud, project, launch.id, say)

  const effort = customFields(cloud).add({
    projectId,
    key: 'effort',
    name: say(['Effort (days)', 'Charge (jours)']),
    type: 'number',
    required: false,
  })
  // Translated once and reused below, so the value stored on a card is exactly one of the options
  // of the field.
  const options = [say(['Shop', 'Boutique']), say(['Help', 'Aide']), say(['Prices', 'Tarifs'])]
  const area = customFields(cloud).add({
    projectId,
    key: 'area',
    name: say(['Area', 'Domaine']),
    type: 'select',
    required: true,
    options,
  })
  // Subtasks are cards of the same project too and have to be left out, or they would shift the
  // places used below.
  const own = cards(cloud).filter((card) => card.projectId === projectId && !card.parentTaskId)
  // Every third card stays without values. The card at place 4 gets an effort of 5 and options[1],
  // the one at place 5 an effort of 1 and options[2].
  for (const [at, card] of own.entries())
    if (at % 3) card.customFields = { [effort.id]: (at % 5) + 1, [area.id]: options[at % 3]! }

  const done = columnsOfScope(cloud, scope.id).at(-1)!
  automations(cloud).add({
    projectId,
    name: say(['Finished checklist: move to done', 'Liste terminée : déplacer vers terminé']),
    enabled: true,
    trigger: 'checklist_complete',
    condition: {},
    action: { type: 'move_card', columnId: done.id },
  })
  automations(cloud).add({
    projectId,
    name: say(['In review: ask Léa', 'En relecture : demander à Léa']),
    enabled: false,
    trigger: 'task_moved',
    condition: { toColumnId: columnsOfScope(cloud, scope.id).at(-2)!.id },
    action: { type: 'assign_user', userId: PEOPLE.lea },
  })
  // Links the cards at places 0 and 4, 1 and 5, and 2 and 6, one pair for each type.
  for (const [at, type] of (['related_to', 'duplicates', 'parent_of'] as const).entries())
    relations(cloud).add({ projectId, fromCardId: own[at]!.id, toCardId: own[at + 4]!.id, type })
  const text = say([
    'Step,Visitors\nCart,1200\nAddress,830\nPayment,790\n',
    'Étape,Visiteurs\nPanier,1200\nAdresse,830\nPaiement,790\n',
  ])
  // The size is taken from the bytes and not from the text, because accented letters take more
  // than one byte in UTF-8.
  const bytes = Buffer.from(text)
  const name = say(['checkout-steps.csv', 'etapes-panier.csv'])
  const file = files(cloud).add({ name, type: 'text/csv', bytes })
  attachments(cloud).add({
    cardId: own[0]!.id,
    commentId: null,
    fileId: file.id,
    originalName: name,
    mimeType: 'text/csv',
    size: bytes.length,
  })
}

const VERBS = ['Check', 'Move', 'Translate', 'Photograph', 'Merge', 'Rename', 'Price', 'Describe', 'Measure']
const THINGS = [
  'spring jackets',
  'running shoes',
  'tents',
  'maps',
  'lamps',
  'ropes',
  'stoves',
  'bottles',
  'gloves',
  'boots',
]

/**
 * Four of the five columns come from STEPS; the seed adds the fifth.
 */
export const LARGE_PROJECT = { id: '7c0f4a52-3b1e-4d6a-9001-0000000001c2', cards: 5000, subtasks: 1000, columns: 5 }

/** A project that is too large to show at once. */
export const large: Seed = (cloud) => {
  const [place] = PLACES
  const { id, cards: count, columns: columnCount } = LARGE_PROJECT
  const lines = Array.from({ length: count }, (_, at): CardLine => {
    // Nine verbs and ten things give 90 pairs before they repeat, so the number at the end keeps
    // titles unique, as the map in sowProject needs. Place 10 gives "Move the running shoes (11)".
    const title = `${VERBS[at % VERBS.length]} the ${THINGS[Math.floor(at / VERBS.length) % THINGS.length]} (${at + 1})`
    const step = (Object.keys(STEPS) as ProgressStep[])[at % columnCount] ?? 'todo'
    return {
      title: [title, title],
      step,
      due: (at % 60) - 20,
      ...(step === 'done' && { status: 'done' }),
      labels: [at % 5],
    }
  })
  const project = { id, name: 'Catalogue move', workspaceId: place.workspaceId }
  sowProject(cloud, place, project, { ...WEB, phases: [], cards: lines })
  const scopeId = defaultScopeOf(cloud, id)!.id
  // The added column shares the progress status of the first one, so cards in it still count as to
  // do.
  const progressStatusId = columnsOfScope(cloud, scopeId)[0]!.progressStatusId
  const later = { name: 'Later', order: columnCount - 1, progressStatusId, wipLimit: null }
  const { id: columnId } = columns(cloud).add({ projectId: id, scopeId, ...later })
  const placed = scopeTasks(cloud).filter((task) => task.scopeId === scopeId)
  // Deals the cards out in rows of five: places 0 to 4 get order 0, places 5 to 9 order 1. Each
  // column ends up with 1000 cards, and the fifth of each row goes to the new column.
  for (const [at, task] of placed.entries()) {
    task.order = Math.floor(at / columnCount)
    if (at % columnCount === later.order) task.columnId = columnId
  }
}

export const needs = ['agents', 'directory', 'missions']

/**
 * Only the WEB project gets the extras, once for each place.
 */
const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    sowExtras(cloud, place, sowProject(cloud, place, place.web, WEB))
    sowProject(cloud, place, place.app, APP)
    sowProject(cloud, place, place.customers, CUSTOMERS)
    sowProject(cloud, place, place.dispute, DISPUTE)
  }
}
export default seed
