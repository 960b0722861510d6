import { deletePipelineDraft, getPipeline, getPipelineDraft, type Pipeline } from '../../../api/pipelines.ts'
import { warnOnFailure } from '../../../core/warnings.ts'
import { contentOf, isSameContent, placesOf, type PipelineEditorState } from './content.ts'
import {
  loadLocalPipelineDraft,
  normalizePipelineDraft,
  pickNewerPipelineDraft,
  removeLocalPipelineDraft,
  saveLocalPipelineDraft,
  type DraftOwner,
  type KeptDraft,
} from './drafts.ts'
import { draftTurn } from './turns.ts'

export interface OpenedPipeline {
  owner: DraftOwner
  pipeline: Pipeline | null
  base: PipelineEditorState
  /** What was edited and never published, if it says anything else. */
  draft: KeptDraft | null
  /** Nobody has published since. */
  isDraftNewer: boolean
  /** False for a draft of another computer: the cloud keeps its words, not what they were begun from. */
  isBaseKnown: boolean
  /** What was published when the draft was begun; null where nobody knows, and somebody has published since. */
  draftBase: PipelineEditorState | null
}

export async function discardPipelineDrafts(owner: DraftOwner) {
  const { orgSlug, wsSlug, pipelineId } = owner
  removeLocalPipelineDraft(owner)
  // The next draft is not to be forgotten with it.
  await draftTurn(owner, () => deletePipelineDraft(orgSlug, wsSlug, pipelineId ?? undefined)).catch(
    warnOnFailure('forgetting a draft'),
  )
}

/** Whether a half-made workflow was begun elsewhere: for another board, or for one while this is the page of all. */
function isOfOther(owner: DraftOwner, { availabilityMode, scopeIds }: PipelineEditorState) {
  if (owner.scopeId) return !scopeIds.includes(owner.scopeId)
  const [scopeId, ...others] = availabilityMode === 'scopes' ? scopeIds : []
  return scopeId !== undefined && !others.length && loadLocalPipelineDraft({ ...owner, scopeId }) !== null
}

/**
 * The cloud has one draft for all workflows that were never published. Another board's is put aside on this computer, where
 * that board finds it again.
 */
function putAside(owner: DraftOwner, { content, updatedAt }: KeptDraft) {
  const [scopeId, ...others] = content.availabilityMode === 'scopes' ? content.scopeIds : []
  const its = { ...owner, scopeId: others.length ? undefined : scopeId }
  const kept = loadLocalPipelineDraft(its)
  if (!kept || Date.parse(kept.updatedAt) < Date.parse(updatedAt)) saveLocalPipelineDraft(its, content, updatedAt)
}

/** Reads a workflow with what was not published of it. Without a right to edit there are no drafts. */
export async function openPipeline(
  owner: DraftOwner,
  blank: PipelineEditorState,
  canEdit: boolean,
): Promise<OpenedPipeline> {
  const { orgSlug, wsSlug, pipelineId } = owner
  const [pipeline, raw] = await Promise.all([
    pipelineId === null ? null : getPipeline(orgSlug, wsSlug, pipelineId),
    canEdit ? getPipelineDraft(orgSlug, wsSlug, pipelineId ?? undefined) : null,
  ])
  const base = pipeline ? contentOf(pipeline) : blank
  const opened = { owner, pipeline, base }
  const without = { ...opened, draft: null, isDraftNewer: false, isBaseKnown: true, draftBase: null }
  if (!canEdit) return without

  const places = placesOf(base)
  const found = normalizePipelineDraft(raw, 'server', places)
  const isOther = found && pipelineId === null && isOfOther(owner, found.content)
  if (isOther) putAside(owner, found)
  const kept = loadLocalPipelineDraft(owner, places)
  const draft = pickNewerPipelineDraft(isOther ? null : found, kept)
  if (draft && isSameContent(draft.content, base)) {
    void discardPipelineDrafts(owner)
    return without
  }
  const isLater = !pipeline || Date.parse(draft?.updatedAt ?? '') > Date.parse(pipeline.updatedAt)
  const isKept = draft && kept && isSameContent(draft.content, kept.content)
  const draftBase = (isKept && kept.base) || (isLater ? base : null)
  // Typed later, but begun before: a clock alone doesn't tell. Where it may be used is merged, not asked about.
  const isDraftNewer = !pipeline || (draftBase !== null && isSameContent({ ...draftBase, ...places }, base))
  const isBaseKnown = !pipeline || (kept?.base !== undefined && (isKept || isSameContent(kept.base, base)))
  return { ...opened, draft, isDraftNewer, isBaseKnown, draftBase }
}
