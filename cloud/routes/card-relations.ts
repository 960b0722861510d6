/*
 * Lists, adds and deletes the relations between cards of one project. A relation is one stored row
 * with a direction, and the titles of both cards are looked up when it is read. Adding checks the
 * other card, then duplicates, then circles of waiting, before anything is stored. Adding and
 * deleting both end by touching the two cards.
 */
import type { CardRelation } from '../../renderer/api/card-relations.ts'
import { Refusal, type Routes } from '../server/api.ts'
import { cards, changeCard } from '../projects/cards.ts'
import { fieldsOf } from '../server/input.ts'
import { projectOf } from '../projects/projects.ts'
import { relations, waitsFor, type RelationRow } from '../projects/relations.ts'
import { cardOf } from './cards.ts'

const TYPES = ['blocks', 'blocked_by', 'related_to', 'duplicates', 'parent_of'] as const
/**
 * The same fact told from the other card: A blocks B is B blocked_by A. The types left out have no
 * mirror, so deleting one of them removes just its own row.
 */
const MIRRORS: Partial<Record<CardRelation['type'], CardRelation['type']>> = {
  blocks: 'blocked_by',
  blocked_by: 'blocks',
  related_to: 'related_to',
}

const routes: Routes = (api, cloud) => {
  const titleOf = (id: string) => cards(cloud).get(id)?.title ?? ''
  // Takes projectId out of the answer and adds the current titles, so a renamed card shows its new
  // name. A card that is gone gets an empty title.
  const toRelation = ({ projectId: _, ...row }: RelationRow): CardRelation => ({
    ...row,
    fromCardTitle: titleOf(row.fromCardId),
    toCardTitle: titleOf(row.toCardId),
  })
  /** Both ends may depend on each other differently now. */
  const tellBoth = ({ fromCardId, toCardId }: RelationRow) => {
    for (const id of [fromCardId, toCardId]) if (cards(cloud).get(id)) changeCard(cloud, id, {})
  }

  api.workspace.get('/projects/:projectId/relations', 'task.read', (call) => {
    const project = projectOf(call)
    return relations(cloud)
      .filter(({ projectId }) => projectId === project.id)
      .map(toRelation)
  })
  api.workspace.get('/projects/:projectId/cards/:cardId/relations', 'task.read', (call) => {
    const { id } = cardOf(call)
    return relations(cloud)
      .filter(({ fromCardId, toCardId }) => fromCardId === id || toCardId === id)
      .map(toRelation)
  })
  api.workspace.post('/projects/:projectId/cards/:cardId/relations', 'task.update', (call) => {
    const { id: fromCardId, projectId } = cardOf(call)
    const { toCardId, type } = fieldsOf<CardRelation>(call.body, { toCardId: 'text', type: TYPES })
    const other = cards(cloud).get(toCardId ?? '')
    if (!type || other?.projectId !== projectId || other.id === fromCardId)
      throw new Refusal(400, 'INVALID_REQUEST_BODY', 'A relation names another card of the project.')
    // Only the same direction and type count as a duplicate. B blocked_by A can therefore be
    // stored beside A blocks B, which is why deleting looks for mirrors.
    const same = (row: RelationRow) => row.fromCardId === fromCardId && row.toCardId === other.id && row.type === type
    if (relations(cloud).find(same)) throw new Refusal(409, 'UNIQUE_CONSTRAINT_VIOLATION', 'They are related already.')
    // Puts the blocking card first, whichever side the relation was told from. A blocked_by B
    // gives B, A, and is refused if B already waits for A.
    const [first, second] = type === 'blocked_by' ? [other.id, fromCardId] : [fromCardId, other.id]
    if (type.startsWith('block') && waitsFor(cloud, first, second))
      throw new Refusal(409, 'CARD_DEPENDENCY_CYCLE', 'The cards would wait for each other.')
    const row = relations(cloud).add({ projectId, fromCardId, toCardId: other.id, type })
    tellBoth(row)
    return toRelation(row)
  })
  api.workspace.delete('/projects/:projectId/relations/:relationId', 'task.update', (call) => {
    const row = relations(cloud).get(call.params['relationId'] ?? '')
    // An unknown id leaves projectId undefined, so it gets the same 404 as a relation of another
    // project.
    if (row?.projectId !== projectOf(call).id) throw new Refusal(404, 'NOT_FOUND', 'There is no such relation.')
    const isMirror = ({ fromCardId, toCardId, type }: RelationRow) =>
      fromCardId === row.toCardId && toCardId === row.fromCardId && type === MIRRORS[row.type]
    // The other card may say the same from its side.
    for (const { id } of [row, ...relations(cloud).filter(isMirror)]) relations(cloud).remove(id)
    tellBoth(row)
  })
}
export default routes
