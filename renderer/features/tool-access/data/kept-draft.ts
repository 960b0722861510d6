import { isToolAccessPolicy } from '../../../../shared/tool-access/parse.ts'
import { readUnsavedText, useKeptOnLeave } from '../../../ui/editor/unsaved-text.ts'
import type { Work } from '../logic/types.ts'
import { profileOf, resumeDraft } from '../logic/work.ts'

type Draft = Pick<Work, 'profileId' | 'name' | 'description' | 'draft'>

/** Keeps what was changed of a shared profile while its screen is left or loaded anew. */
export const useKeptDraft = (key: string | undefined, work: Work | undefined, isDirty: boolean) =>
  useKeptOnLeave(work && key, () => {
    if (!work || !isDirty) return null
    const { profileId, name, description, draft } = work
    const text = JSON.stringify({ profileId, name, description, draft } satisfies Draft)
    return { text, base: String(profileOf(work)?.revision) }
  })

/** The work as it was left. A draft of a profile that somebody has saved since could only be refused. */
export function resumeWork(key: string, work: Work): Work {
  const kept = readUnsavedText(key)
  if (!kept) return work
  const { profileId, name, description, draft } = JSON.parse(kept.text) as Partial<Draft>
  const profile = work.profiles.find(({ id, revision }) => id === profileId && String(revision) === kept.base)
  if (!profile || !isToolAccessPolicy(draft)) return work
  return resumeDraft(work, profile, { name: name ?? '', description: description ?? '', draft })
}
