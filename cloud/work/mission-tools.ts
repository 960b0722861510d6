import { randomUUID } from 'node:crypto'
import type { MissionRow } from '../agents/missions.ts'
import { catalogTools } from '../agents/tool-catalog.ts'
import { now } from '../server/input.ts'

/** As a runner's model reads it. */
export function describeMissionTool(toolId: string) {
  const description = catalogTools('en').find(({ id }) => id === toolId)?.description ?? toolId
  return { name: toolId, description, inputSchema: { type: 'object', properties: {}, additionalProperties: true } }
}

/** What a reading tool finds: a mission sees its own card and project, and nothing else of the workspace. */
const FINDINGS: Record<string, (mission: MissionRow) => unknown> = {
  get_card_details: ({ card }) => card ?? 'This mission has no card.',
  get_project_details: ({ project }) => project ?? 'This mission has no project.',
  list_cards: ({ card }) => (card ? [card] : []),
  list_projects: ({ project }) => (project ? [project] : []),
}

/** Carries out a tool call of a runner, and keeps it with the mission. */
export function callMissionTool(mission: MissionRow, toolId: string, input: Record<string, unknown>) {
  const found = FINDINGS[toolId]?.(mission) ?? { status: 'executed', input }
  const createdAt = now()
  mission.toolExecutions.push({ id: randomUUID(), toolId, status: 'executed', durationMs: 0, createdAt })
  const text = typeof found === 'string' ? found : JSON.stringify(found)
  return { content: [{ type: 'text', text }], isError: false }
}
