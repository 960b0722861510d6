/*
 * Stores skills by workspace and counts their holders among the unarchived agents at each read, so
 * no stored number has to be kept in step.
 */
import type { Skill } from '../../renderer/api/skills.ts'
import type { Cloud } from '../server/cloud.ts'
import { agents } from './agents.ts'

export interface SkillRow extends Omit<Skill, 'agentCount'> {
  workspaceId: string
}

export const skills = (cloud: Cloud) => cloud.table<SkillRow>('skills')

/** The agents that hold a skill: they name it by its slug. */
export const holdersOf = (cloud: Cloud, { workspaceId, slug }: SkillRow) =>
  agents(cloud).filter(
    (agent) => agent.workspaceId === workspaceId && !agent.archivedAt && agent.skills?.includes(slug) === true,
  )

export function toSkill(cloud: Cloud, row: SkillRow): Skill {
  // The workspace id isn't passed on, but holdersOf gets the whole row because it matches agents
  // by it.
  const { workspaceId: _, ...skill } = row
  return { ...skill, agentCount: holdersOf(cloud, row).length }
}
