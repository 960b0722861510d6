import { call, callJson, callList, workspaceApiPath } from './client.ts'

/** A named prompt of the workspace's library, which agents take into their instructions. */
export interface Skill {
  id: string
  name: string
  /** Unique in the workspace. It never changes: importers know a skill by it. */
  slug: string
  description: string
  prompt: string
  /** `code`, `review`, `research`, `communication`, `imported`, or another word. */
  category: string | null
  /** Comes with the platform. */
  isBuiltin: boolean
  /** How many agents hold it. */
  agentCount: number
}

export interface NewSkill extends Pick<Skill, 'name' | 'slug' | 'description' | 'prompt'> {
  category?: string
}
export type SkillChanges = Pick<Skill, 'name' | 'description' | 'prompt' | 'category'>

export const listSkills = (org: string, ws: string) =>
  callList<Skill>('GET', workspaceApiPath(org, ws)`/skills`, 'api.skills.fetchError', {
    texts: ['prompt'],
  })

export const createSkill = (org: string, ws: string, skill: NewSkill) =>
  callJson<Skill>('POST', workspaceApiPath(org, ws)`/skills`, 'api.skills.createError', { json: skill })

export const updateSkill = (org: string, ws: string, skillId: string, changes: Partial<SkillChanges>) =>
  callJson<Skill>('PUT', workspaceApiPath(org, ws)`/skills/${skillId}`, 'api.skills.updateError', { json: changes })

export const deleteSkill = (org: string, ws: string, skillId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/skills/${skillId}`, 'api.skills.deleteError')

export const listAgentSkills = (org: string, ws: string, agentId: string) =>
  callList<Skill>('GET', workspaceApiPath(org, ws)`/agents/${agentId}/skills`, 'api.skills.fetchError')

export const assignSkillToAgent = (org: string, ws: string, agentId: string, skillId: string) =>
  call('POST', workspaceApiPath(org, ws)`/agents/${agentId}/skills/${skillId}`, 'api.skills.assignError')

export const unassignSkillFromAgent = (org: string, ws: string, agentId: string, skillId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/agents/${agentId}/skills/${skillId}`, 'api.skills.unassignError')
