import { MailRefusedError } from '../../../api/errors.ts'
import { discardMailDraft } from '../../../api/mail-drafts.ts'
import type { MailDraft } from '../../../api/mail-records.ts'
import { registerSignOutReset } from '../../../core/sign-out.ts'
import { createDraftSession, type DraftSession } from './session.ts'

/** By the id of the draft. */
const sessions = new Map<string, DraftSession>()
registerSignOutReset(() => {
  for (const session of sessions.values()) session.end()
  sessions.clear()
})

/** The text of a draft as this window has it: one that is still being saved is newer than what the cloud answers. */
export function openDraftSession(
  place: Parameters<typeof createDraftSession>[0],
  draft: MailDraft,
  tell: Parameters<typeof createDraftSession>[2],
): DraftSession {
  const known = sessions.get(draft.id)
  if (known?.hasUnsaved()) return known
  const session = createDraftSession(place, draft, tell)
  sessions.set(draft.id, session)
  return session
}

/** Deletes a draft; one that somebody else deleted already is as good as that. It doesn't come back with its next save. */
export async function discardDraft({ orgSlug, wsSlug }: Parameters<typeof createDraftSession>[0], draftId: string) {
  try {
    await discardMailDraft(orgSlug, wsSlug, draftId)
  } catch (failure) {
    if (!(failure instanceof MailRefusedError) || failure.status !== 404) throw failure
  }
  sessions.get(draftId)?.end()
}
