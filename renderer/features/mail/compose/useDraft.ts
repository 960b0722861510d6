import { useEffect, useEffectEvent, useState } from 'react'
import type { MailDraft } from '../../../api/mail-records.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useMail } from '../view/useMail.ts'
import type { DraftSession } from './session.ts'
import { openDraftSession } from './sessions.ts'

type Opened = { kind: 'loading' } | { kind: 'failed'; error: string } | { kind: 'open'; session: DraftSession }

/** Opens a draft for as long as its composer is on the screen. `begin` puts in what it shows from the start. */
export function useDraft(load: () => Promise<MailDraft>, begin?: (session: DraftSession, draft: MailDraft) => void) {
  const t = useText()
  const { place, beginWriting, draftSaved, draftGone } = useMail()
  const [attempt, setAttempt] = useState(0)
  const [opened, setOpened] = useState<Opened>({ kind: 'loading' })
  const read = useEffectEvent(() => load())
  const enter = useEffectEvent((draft: MailDraft) => {
    draftSaved(draft)
    const session = openDraftSession(place, draft, { saved: draftSaved, gone: draftGone })
    const leave = session.open()
    begin?.(session, draft)
    setOpened({ kind: 'open', session })
    const end = beginWriting(session.close)
    return () => {
      end()
      leave()
    }
  })
  const fail = useEffectEvent((failure: unknown) =>
    setOpened({ kind: 'failed', error: safeErrorMessage(failure, t('mail.draftLoadError')) }),
  )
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
    retry() {
      setOpened({ kind: 'loading' })
      setAttempt(attempt + 1)
    },
  }
}
