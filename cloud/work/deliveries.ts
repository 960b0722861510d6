import type { DelegationDelivery } from '../../renderer/api/delegation.ts'
import { runnerHosts } from '../agents/desktop-hosts.ts'
import type { MissionRow } from '../agents/missions.ts'
import { documentLinks, documents } from '../documents/documents.ts'
import type { Cloud } from '../server/cloud.ts'
import { now } from '../server/input.ts'

export interface DeliveryRow extends Omit<
  DelegationDelivery,
  'projectName' | 'latestDelivery' | 'canRequestCorrection'
> {
  workspaceId: string
}

export const deliveries = (cloud: Cloud) => cloud.table<DeliveryRow>('deliveries')

/** The newest version of what was delivered on a card. */
export const latestDelivery = (cloud: Cloud, cardId: string): DeliveryRow | undefined =>
  deliveries(cloud)
    .filter((row) => row.cardId === cardId)
    .toSorted((one, other) => other.version - one.version)[0]

/** The newest version, when somebody has asked for another one. */
export function toCorrect(cloud: Cloud, cardId: string) {
  const latest = latestDelivery(cloud, cardId)
  const [feedback] = latest?.feedback ?? []
  return latest && feedback?.outcome === 'changes_requested' ? { latest, note: feedback.note } : undefined
}

/** The documents that an agent wrote or changed during a run on a card. */
const documentsOf = (cloud: Cloud, { card, agentUserId, createdAt }: MissionRow) =>
  documentLinks(cloud)
    .filter(({ cardId }) => cardId === card?.id)
    .flatMap(({ documentId }) => documents(cloud).get(documentId) ?? [])
    .filter(({ updatedById, updatedAt }) => updatedById === agentUserId && updatedAt >= createdAt)
    .map(({ id, title, content, contentFormat }) => ({ id, title, content, contentFormat }))

/** A run that has ended on a card for whose work somebody asked a correction leaves the next version. */
export function deliverAgain(cloud: Cloud, mission: MissionRow) {
  const asked = mission.card && toCorrect(cloud, mission.card.id)
  if (!asked) return
  const { id: _, snapshot, ...before } = asked.latest
  const { completion, summaryText, hostId } = mission
  const written = documentsOf(cloud, mission)
  const kept = snapshot.documents.filter(({ id }) => written.every((document) => document.id !== id))
  const host = runnerHosts(cloud).find(({ desktopHostId }) => desktopHostId === hostId)
  deliveries(cloud).add({
    ...before,
    version: before.version + 1,
    createdAt: now(),
    feedback: [],
    snapshot: {
      title: snapshot.title,
      summary: summaryText ?? '',
      documents: [...written, ...kept],
      files: snapshot.files,
      captureWarnings: [],
      remainingWork: completion?.remainingWork ?? [],
      verification: completion?.verification ?? { status: 'not_required', summary: '' },
      filesChanged: completion?.filesChanged ?? [],
      ...(completion?.diffSummary && { diffSummary: completion.diffSummary }),
      ...(host && { localHostName: host.displayName }),
    },
  })
}
