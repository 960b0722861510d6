import type { PipelineStep } from '../../renderer/api/pipeline-steps.ts'
import { addAgent, agents, newAgentToken } from '../agents/agents.ts'
import { skills } from '../agents/skills.ts'
import { toolAccessProfiles } from '../agents/tool-access.ts'
import { pipelines } from '../pipelines/pipelines.ts'
import { setStatuses, workspaceStatuses } from '../projects/progress-statuses.ts'
import type { Cloud } from '../server/cloud.ts'
import { roles, workspaces, type WorkspaceRow } from '../server/directory.ts'

/** Through whose account a step tells something, and whom. */
const ADDRESSES = /^(email(Account|To|Cc|Bcc|Recipient)|xAccount|xMedia|discord(Guild|Channel)|chatConversation)/

/** A step as it is where the people, accounts and conversations of the other workspace aren't. */
function withoutOthers(step: PipelineStep, isHere: (id: string) => boolean, ownerId: string): PipelineStep {
  if (step.type === 'approval_gate') {
    const approverIds = step.approverIds?.filter(isHere) ?? []
    // Where nobody may approve, no card ever comes through.
    return { ...step, approverIds: approverIds.length ? approverIds : [ownerId] }
  }
  if (step.type === 'action' && step.assigneeUserIds)
    return { ...step, assigneeUserIds: step.assigneeUserIds.filter(isHere) }
  if (step.type !== 'notification') return step
  return Object.fromEntries(Object.entries(step).filter(([name]) => !ADDRESSES.test(name))) as typeof step
}

/**
 * Gives a new workspace what another one works with: roles, statuses, skills, agents and workflows. Its projects, its people
 * and whatever is secret stay there.
 */
export function copySetUp(cloud: Cloud, from: WorkspaceRow, { id: workspaceId, ownerId }: WorkspaceRow) {
  const isThere = (row: { workspaceId: string }) => row.workspaceId === from.id
  /** What was copied, by its id there: the copies name each other. */
  const ids = new Map<string, string>()
  const renew = (id: string) => {
    ids.set(id, crypto.randomUUID())
    return id
  }
  const copy = <Row extends { id: string }>(row: Row): Row => {
    renew(row.id)
    const known = [...ids].reduce((text, [id, own]) => text.replaceAll(`"${id}"`, `"${own}"`), JSON.stringify(row))
    return { ...(JSON.parse(known) as Row), workspaceId }
  }
  const statuses = workspaceStatuses(cloud, from.id)
  const place = (id: string) => id.replace(new RegExp(`-${from.id.slice(-2)}$`), `-${workspaceId.slice(-2)}`)
  setStatuses(
    cloud,
    workspaceId,
    statuses.map((status) => ({ ...status, id: place(status.id) })),
  )
  for (const role of roles(cloud).filter((row) => isThere(row) && !row.isSystem)) roles(cloud).add(copy(role))
  for (const profile of toolAccessProfiles(cloud).filter(isThere)) toolAccessProfiles(cloud).add(copy(profile))
  for (const skill of skills(cloud).filter(isThere)) skills(cloud).add(copy(skill))
  for (const agent of agents(cloud).filter((row) => isThere(row) && !row.archivedAt && !row.isSystem)) {
    renew(agent.userId)
    const { localRunner, ...fields } = copy(agent)
    // Neither its computer nor its AI account belongs to the new workspace.
    const runner = localRunner && {
      localRunner: { ...localRunner, targetMode: 'any_compatible', hostId: null } as const,
    }
    addAgent(cloud, { ...fields, ...runner, aiProfileMode: 'inherit', aiProfileId: null, token: newAgentToken() })
  }
  const here = new Set([ownerId, ...ids.values()])
  const isHere = (id: string) => here.has(id)
  for (const workflow of pipelines(cloud).filter((row) => isThere(row) && row.availabilityMode === 'workspace')) {
    const copied = copy(workflow)
    pipelines(cloud).add({ ...copied, steps: copied.steps.map((step) => withoutOthers(step, isHere, ownerId)) })
  }
  workspaces(cloud).change(workspaceId, { defaultPipelineId: ids.get(from.defaultPipelineId ?? '') ?? null })
}
