import { discardMailDraft } from '../../../api/mail-drafts.ts'
import type { MailDraft } from '../../../api/mail-records.ts'
import { meaningOf, UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { registerSignOutReset } from '../../../core/sign-out.ts'
import { forgetSendsOf } from '../sends/sends.ts'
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
    const meaning = meaningOf(failure)
    if (meaning === 'overtaken') throw new UserFacingError(text('mail.draftPlannedDelete'))
    if (meaning !== 'gone') throw failure
  }
  sessions.get(draftId)?.end()
  forgetSendsOf(draftId)
}
