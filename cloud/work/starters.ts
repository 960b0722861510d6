/*
 * Fills a project with labels, relations between its cards, one automation and a brief, and logs a
 * count after each kind. The cards have to be there before this runs, since the relations are
 * drawn from them; a project without cards gets none.
 */
import { cardsOf } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { addDocument } from '../documents/documents.ts'
import type { EventLog } from '../server/event-log.ts'
import { automations, labels } from '../projects/project-settings.ts'
import { columnsOfScope, defaultScopeOf, type ProjectRow } from '../projects/projects.ts'
import { relations } from '../projects/relations.ts'

const TEXTS = {
  en: { labels: ['Must have', 'Customers', 'Later'], rule: 'Finished checklist: move to done', brief: 'Project brief' },
  fr: {
    labels: ['Indispensable', 'Clients', 'Plus tard'],
    rule: 'Liste terminée : déplacer vers terminé',
    brief: 'Brief du projet',
  },
}
/**
 * Matched to the labels by position, so each language may have at most as many labels as there are
 * colours here.
 */
const COLORS = ['#d2453b', '#2f6fde', '#8a8f98']

/** Gives a new project what its team would add next, and reports how much of each. */
export function addStarters(cloud: Cloud, log: EventLog, project: ProjectRow, language: 'en' | 'fr', userId: string) {
  const { id: projectId, workspaceId, name, description } = project
  const texts = TEXTS[language]
  const report = (event: string, rows: unknown[]) => log.add(event, { count: rows.length })
  const labelled = texts.labels.map((label, at) => labels(cloud).add({ projectId, name: label, color: COLORS[at]! }))
  report('labels_created', labelled)
  // Each card of a deliverable waits for the one before it.
  const pairs = cardsOf(cloud, projectId).flatMap((card, at, all) => {
    // Compares neighbours only, so the cards of a deliverable must follow each other in the list.
    // Cards A1, A2, A3, B1 give the pairs A1-A2 and A2-A3; A3 and B1 differ in their deliverable
    // and stay unrelated.
    const next = all[at + 1]
    return next && next.roadmapDeliverableId === card.roadmapDeliverableId ? [[card.id, next.id] as const] : []
  })
  const related = pairs.map(([fromCardId, toCardId]) =>
    relations(cloud).add({ projectId, fromCardId, toCardId, type: 'blocks' }),
  )
  report('relations_created', related)
  const done = columnsOfScope(cloud, defaultScopeOf(cloud, projectId)?.id).at(-1)
  // Where the default scope has no column, the action goes without a `columnId`.
  const action = { type: 'move_card', ...(done && { columnId: done.id }) } as const
  const rule = {
    projectId,
    name: texts.rule,
    enabled: true,
    trigger: 'checklist_complete',
    condition: {},
    action,
  } as const
  report('automations_created', [automations(cloud).add(rule)])
  const place = { contextType: 'project', contextId: projectId, projectId, workspaceId } as const
  const content = `# ${name}\n\n${description ?? ''}`
  report('documents_created', [addDocument(cloud, { ...place, ownerId: userId, title: texts.brief, content })])
}
