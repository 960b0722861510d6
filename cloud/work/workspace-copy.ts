import { addAgent, agents, newAgentToken } from '../agents/agents.ts'
import { skills } from '../agents/skills.ts'
import { toolAccessProfiles } from '../agents/tool-access.ts'
import { pipelines } from '../pipelines/pipelines.ts'
import { setStatuses, workspaceStatuses } from '../projects/progress-statuses.ts'
import type { Cloud } from '../server/cloud.ts'
import { roles, workspaces, type WorkspaceRow } from '../server/directory.ts'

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
  for (const workflow of pipelines(cloud).filter((row) => isThere(row) && row.availabilityMode === 'workspace')) {
    const copied = copy(workflow)
    const steps = copied.steps.map((step) =>
      step.type === 'approval_gate' ? { ...step, approverIds: step.approverIds?.filter((id) => id === ownerId) } : step,
    )
    pipelines(cloud).add({ ...copied, steps })
  }
  workspaces(cloud).change(workspaceId, { defaultPipelineId: ids.get(from.defaultPipelineId ?? '') ?? null })
}
