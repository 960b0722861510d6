/*
 * Manages the skills of a workspace and which agents hold them. An agent refers to a skill by its
 * slug, not its id, so the slug has to be unique within the workspace and stays fixed once the
 * skill is made. Deleting a skill therefore also means taking its slug away from the agents.
 */
import type { Skill } from '../../renderer/api/skills.ts'
import { agents } from '../agents/agents.ts'
import { skills, toSkill, type SkillRow } from '../agents/skills.ts'
import { freeSlug } from '../people/new-workspace.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { fieldsOf, rowOf, rowsOf, textOf } from '../server/input.ts'

const MANAGE_AGENTS = 'workspace.manage_members'

const skillOf = (call: WorkspaceCall): SkillRow =>
  rowOf(call, skills(call.cloud), call.params['skillId'], 'SKILL_NOT_FOUND')
const agentOf = (call: WorkspaceCall) => rowOf(call, agents(call.cloud), call.params['agentId'], 'AGENT_NOT_FOUND')

/**
 * Serves both adding and updating. On an update a description or category that isn't sent doesn't
 * stay: it becomes '' or null. The slug is deliberately absent from the result, so a renamed skill
 * stays with its agents.
 */
function changesOf({ body }: WorkspaceCall) {
  const name = requiredText(body, 'name')
  const prompt = requiredText(body, 'prompt')
  const { description = '', category = null } = fieldsOf<Skill>(body, { description: 'text', category: 'text?' })
  return { name, prompt, description, category }
}

/** Gives an agent a skill or takes it away; either may be done already. */
function hold(call: WorkspaceCall, isHeld: boolean) {
  const agent = agentOf(call)
  const { slug } = skillOf(call)
  // Removing the slug first keeps it from appearing twice. Giving 'a' to an agent with ['a', 'b']
  // results in ['b', 'a'], and taking away one that isn't held changes nothing.
  const others = (agent.skills ?? []).filter((held) => held !== slug)
  agents(call.cloud).change(agent.id, { skills: isHeld ? [...others, slug] : others })
}

const routes: Routes = (api) => {
  api.workspace.get('/skills', 'workspace.read', (call) =>
    rowsOf(call, skills(call.cloud)).map((row) => toSkill(call.cloud, row)),
  )
  api.workspace.post('/skills', 'skill.create', (call) => {
    const { cloud, workspace, body } = call
    const fields = changesOf(call)
    const isTaken = (slug: string) => rowsOf(call, skills(cloud)).some((row) => row.slug === slug)
    const asked = textOf(body['slug'])
    // A slug that somebody asks for is refused when taken. Only one derived from the name is
    // varied until it is free.
    if (isTaken(asked)) throw new Refusal(409, 'SKILL_SLUG_ALREADY_EXISTS', 'Another skill has this slug.')
    const slug = asked || freeSlug(fields.name, isTaken)
    return toSkill(cloud, skills(cloud).add({ ...fields, slug, isBuiltin: false, workspaceId: workspace.id }))
  })
  api.workspace.put('/skills/:skillId', 'skill.update', (call) =>
    toSkill(call.cloud, skills(call.cloud).change(skillOf(call).id, changesOf(call))),
  )
  api.workspace.delete('/skills/:skillId', 'skill.delete', (call) => {
    const { id, slug, isBuiltin } = skillOf(call)
    if (isBuiltin) throw new Refusal(403, 'SKILL_BUILTIN', 'This skill belongs to the platform.')
    // The agents let go of the slug before the skill disappears. Otherwise a later skill with the
    // same slug would at once belong to agents nobody gave it to.
    for (const agent of rowsOf(call, agents(call.cloud)))
      if (agent.skills?.includes(slug)) agent.skills = agent.skills.filter((held) => held !== slug)
    skills(call.cloud).remove(id)
  })

  api.workspace.get('/agents/:agentId/skills', 'workspace.read', (call) => {
    const held = agentOf(call).skills ?? []
    // Starting from the skill rows means that the answer follows their order, not the agent's
    // list, and that a held slug without a row is passed over.
    return rowsOf(call, skills(call.cloud))
      .filter(({ slug }) => held.includes(slug))
      .map((row) => toSkill(call.cloud, row))
  })
  api.workspace.post('/agents/:agentId/skills/:skillId', MANAGE_AGENTS, (call) => hold(call, true))
  api.workspace.delete('/agents/:agentId/skills/:skillId', MANAGE_AGENTS, (call) => hold(call, false))
}
export default routes
