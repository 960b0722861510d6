import { registerSignOutReset } from '../../../core/sign-out.ts'
import { pipelineDraftKey, type DraftOwner } from './drafts.ts'
import type { Editing } from './editing.ts'

const MOST = 5
const recent = new Map<string, Editing>()
registerSignOutReset(() => recent.clear())

/** Remembers a workflow as it was left: whoever comes back finds it at once, with the way back to what was before. */
export function rememberEditing(editing: Editing) {
  const owner = editing.owner()
  if (!owner?.pipelineId) return
  const key = pipelineDraftKey(owner)
  recent.delete(key)
  recent.set(key, editing)
  if (recent.size > MOST) recent.delete(recent.keys().next().value!)
}

export const recentEditing = (owner: DraftOwner) =>
  owner.pipelineId === null ? undefined : recent.get(pipelineDraftKey(owner))
