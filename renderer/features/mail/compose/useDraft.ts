import { useEffect, useEffectEvent, useState } from 'react'
import type { MailDraft } from '../../../api/mail-records.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { copyAction } from '../../../ui/behaviour/copy-action.ts'
import { expectNothing } from '../../../ui/behaviour/expect-field.ts'
import type { DraftSession } from '../drafts/session.ts'
import { openDraftSession } from '../drafts/sessions.ts'
import { useMailPlace } from '../place.ts'
import { useDraftList } from '../view/drafts.tsx'
import { useWriting } from '../view/writing.tsx'

const LEFT = { deleted: 'mail.leftDeleted', deletedOrSent: 'mail.leftGone' } as const

type Opened =
  | { kind: 'loading' }
  | { kind: 'failed'; error: string }
  | { kind: 'open'; session: DraftSession; attempt: number }

/**
 * Opens a draft for as long as its composer is on the screen. `load` hears whether that is for the first time, `begin`
 * puts in what it shows from the start.
 */
export function useDraft(
  load: (isFirst: boolean) => Promise<MailDraft>,
  begin?: (session: DraftSession, draft: MailDraft) => void,
) {
  const t = useText()
  const place = useMailPlace()
  const { beginWriting } = useWriting()
  const { draftSaved, draftGone } = useDraftList()
  const { addNotification } = useNotifications()
  const [attempt, setAttempt] = useState(0)
  const [opened, setOpened] = useState<Opened>({ kind: 'loading' })
  const read = useEffectEvent(() => load(attempt === 0))
  const enter = useEffectEvent((draft: MailDraft) => {
    draftSaved(draft)
    const session = openDraftSession(place, draft, {
      saved: draftSaved,
      gone: draftGone,
      left({ subject, bodyText }, { isGone, isLocked, contest }) {
        const kept = contest ? 'mail.leftContested' : 'mail.leftUnsaved'
        const message = isLocked ? 'mail.leftSent' : isGone ? LEFT[isGone] : kept
        addNotification({
          type: 'error',
          message: t(message, { subject: subject || t('mail.noSubject') }),
          action: copyAction(() => bodyText),
          // The words are nowhere else.
          stays: message !== kept,
        })
      },
    })
    const leave = session.open()
    begin?.(session, draft)
    setOpened({ kind: 'open', session, attempt })
    const end = beginWriting(session.close)
    return () => {
      end()
      leave()
    }
  })
  const fail = useEffectEvent((failure: unknown) => {
    expectNothing()
    setOpened({ kind: 'failed', error: safeErrorMessage(failure, t('mail.draftLoadError')) })
  })
  useEffect(() => {
    let isGone = false
    let leave: (() => void) | undefined
    read().then(
      (draft) => {
        if (!isGone) leave = enter(draft)
      },
      (failure: unknown) => {
        if (!isGone) fail(failure)
      },
    )
    return () => {
      isGone = true
      leave?.()
    }
  }, [attempt])
  return {
    opened,
    /** After a failure, or for another text of the same draft. */
    reopen() {
      setOpened({ kind: 'loading' })
      setAttempt(attempt + 1)
    },
  }
}
