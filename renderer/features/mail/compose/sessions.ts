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
  if (known?.hasUnsaved()) {
    known.reopen()
    return known
  }
  const session = createDraftSession(place, draft, tell)
  sessions.set(draft.id, session)
  return session
}

/** A draft that was deleted elsewhere on the page must not come back with its next save. */
export const endDraftSession = (draftId: string) => sessions.get(draftId)?.end()
