import type { PipelineDraft } from '../../../api/pipelines.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { isRecord, parsePipelineStartConfig, parsePipelineSteps } from '../model/parse.ts'
import { BLANK, placesOf, type PipelineEditorState } from './content.ts'

/** What was edited and not published, from the cloud or from this computer. */
export interface KeptDraft {
  content: PipelineEditorState
  updatedAt: string
  source: 'local' | 'server'
  /** What was published when it was begun, where that is known. */
  base?: PipelineEditorState | undefined
}

/** Whose draft it is: of a workflow, or of one that was never published. Each board has one of those to itself. */
export interface DraftOwner {
  orgSlug: string
  wsSlug: string
  pipelineId: string | null
  scopeId?: string | undefined
}

const texts = (value: unknown): string[] | undefined =>
  Array.isArray(value) ? value.filter((entry) => typeof entry === 'string') : undefined
const textOr = (value: unknown, other: string) => (typeof value === 'string' ? value : other)

/** Older drafts don't say where the workflow may be used: they leave it where it is. */
export function normalizePipelineDraft(
  raw: unknown,
  source: KeptDraft['source'],
  places = placesOf(BLANK),
): KeptDraft | null {
  if (!isRecord(raw) || !Array.isArray(raw['steps'])) return null
  const mode = (['workspace', 'projects', 'scopes'] as const).find((known) => known === raw['availabilityMode'])
  return {
    content: {
      name: textOr(raw['name'], ''),
      description: textOr(raw['description'], ''),
      steps: parsePipelineSteps(raw['steps']),
      startConfig: parsePipelineStartConfig(raw['startConfig']),
      availabilityMode: mode ?? places.availabilityMode,
      projectIds: texts(raw['projectIds']) ?? places.projectIds,
      scopeIds: texts(raw['scopeIds']) ?? places.scopeIds,
    },
    updatedAt: textOr(raw['updatedAt'], new Date(0).toISOString()),
    source,
    base: normalizePipelineDraft(raw['base'], source, places)?.content,
  }
}

export const pipelineDraftKey = ({ orgSlug, wsSlug, pipelineId, scopeId }: DraftOwner) =>
  `quillon:pipeline-draft:${orgSlug}:${wsSlug}:${pipelineId ?? (scopeId ? `__new__:${scopeId}` : '__new__')}` as const

export const loadLocalPipelineDraft = (owner: DraftOwner, places?: ReturnType<typeof placesOf>) =>
  normalizePipelineDraft(readLocalDraft('local', pipelineDraftKey(owner), isRecord), 'local', places)

export const saveLocalPipelineDraft = (
  owner: DraftOwner,
  content: PipelineEditorState,
  updatedAt: string,
  base?: PipelineEditorState | null,
) =>
  writeLocalDraft('local', pipelineDraftKey(owner), {
    ...content,
    base,
    pipelineId: owner.pipelineId,
    updatedAt,
    source: 'local',
  })

export const removeLocalPipelineDraft = (owner: DraftOwner) => writeLocalDraft('local', pipelineDraftKey(owner), null)

/** The cloud's, unless this computer has something later. */
export const pickNewerPipelineDraft = (server: KeptDraft | null, local: KeptDraft | null) =>
  local && (!server || Date.parse(local.updatedAt) > Date.parse(server.updatedAt)) ? local : server

/** What the cloud is sent. */
export const toDraft = (content: PipelineEditorState, pipelineId: string | null): PipelineDraft => ({
  ...(pipelineId && { pipelineId }),
  ...content,
  steps: [...content.steps],
  projectIds: [...content.projectIds],
  scopeIds: [...content.scopeIds],
})
