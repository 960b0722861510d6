import { agents, type AgentRow } from '../agents/agents.ts'
import { addToProject, projects, type ProjectRow } from '../projects/projects.ts'
import type { Cloud } from '../server/cloud.ts'

/** Agents can be given work in every open project. Into a restricted one nobody comes unasked. */
function join(cloud: Cloud, project: ProjectRow, { userId }: AgentRow) {
  if (project.accessMode !== 'restricted') addToProject(cloud, project, userId, 'member')
}

export function joinNewProject(cloud: Cloud, project: ProjectRow) {
  for (const agent of agents(cloud).filter((row) => row.workspaceId === project.workspaceId && !row.archivedAt))
    join(cloud, project, agent)
}

export function sendNewAgent(cloud: Cloud, agent: AgentRow) {
  for (const project of projects(cloud).filter((row) => row.workspaceId === agent.workspaceId))
    join(cloud, project, agent)
}
