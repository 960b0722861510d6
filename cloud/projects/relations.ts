import type { CardRelation } from '../../renderer/api/card-relations.ts'
import type { Cloud } from '../server/cloud.ts'

export interface RelationRow extends Omit<CardRelation, 'fromCardTitle' | 'toCardTitle'> {
  projectId: string
}

export const relations = (cloud: Cloud) => cloud.table<RelationRow>('relations')

/** The cards that have to be finished before this one. */
export const blockersOf = (cloud: Cloud, cardId: string) =>
  relations(cloud)
    .all()
    .flatMap(({ type, fromCardId, toCardId }) => {
      if (type === 'blocks' && toCardId === cardId) return [fromCardId]
      return type === 'blocked_by' && fromCardId === cardId ? [toCardId] : []
    })

/** Whether a card waits for another one, however far back. */
export function waitsFor(cloud: Cloud, cardId: string, otherId: string): boolean {
  const seen = new Set<string>()
  const open = [cardId]
  for (let id = open.pop(); id !== undefined; id = open.pop()) {
    if (id === otherId) return true
    if (seen.has(id)) continue
    seen.add(id)
    open.push(...blockersOf(cloud, id))
  }
  return false
}
