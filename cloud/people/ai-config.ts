import type {
  AiDefaultSetting,
  AiModelRole,
  AiModelSlots,
  AiProviderProfile,
  AiRoute,
} from '../../renderer/api/ai-config.ts'
import type { Cloud } from '../server/cloud.ts'

/** What a workspace uses of the platform's AI, under the workspace's own id. */
export interface AiConfigRow {
  id: string
  models: AiModelSlots
  standard: AiDefaultSetting
  routes: AiRoute[]
}

export interface AiProfileRow extends Omit<AiProviderProfile, 'apiKeyHint'> {
  workspaceId: string
  /** Never leaves the cloud. */
  apiKey: string
}

export const AI_PURPOSES = ['main', 'fast', 'economic', 'image', 'vision', 'image_edit', 'transcription'] as const

/** Which model serves a purpose; the main one does the others. */
const ROLE_OF: Record<string, AiModelRole> = {
  fast: 'mini',
  economic: 'nano',
  image: 'image',
  image_edit: 'image',
  transcription: 'transcription',
}
export const modelRoleOf = (purpose: string) => ROLE_OF[purpose] ?? 'main'

export const SERVER_MODELS = {
  mainModel: 'quillon-large',
  miniModel: 'quillon-medium',
  nanoModel: 'quillon-small',
  imageModel: 'quillon-picture',
  transcriptionModel: 'quillon-ear',
} as const

const aiConfigs = (cloud: Cloud) => cloud.table<AiConfigRow>('aiConfigs')
export const aiProfiles = (cloud: Cloud) => cloud.table<AiProfileRow>('aiProfiles')

export const aiConfigOf = (cloud: Cloud, workspaceId: string): AiConfigRow =>
  aiConfigs(cloud).get(workspaceId) ??
  aiConfigs(cloud).add({ id: workspaceId, models: { ...SERVER_MODELS }, standard: { mode: 'server' }, routes: [] })

/** The key is told by its end. */
export function toAiProfile({ workspaceId: _, apiKey, ...profile }: AiProfileRow): AiProviderProfile {
  return { ...profile, ...(apiKey && { apiKeyHint: `…${apiKey.slice(-4)}` }) }
}
