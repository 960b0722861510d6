import type { ToolAccessProfile } from '../../renderer/api/tool-access.ts'
import type { Cloud } from '../server/cloud.ts'

export interface ToolAccessProfileRow extends Omit<ToolAccessProfile, 'linkedAgentCount'> {
  workspaceId: string
}

export const toolAccessProfiles = (cloud: Cloud) => cloud.table<ToolAccessProfileRow>('toolAccessProfiles')
