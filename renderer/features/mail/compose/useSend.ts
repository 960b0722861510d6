import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import type { Sending } from '../view/sending.ts'
import { useMail, type Writing } from '../view/useMail.ts'
import type { DraftSession } from './session.ts'

interface Composer {
  session: DraftSession
  sending: Sending
  title: string
  fallback: TextKey
  onProblem(problem: string): void
}

/** Sends what a composer shows. A mail that stays behind is spoken of also when its composer is no longer there. */
export function useSend({ session, sending, title, fallback, onProblem }: Composer) {
  const t = useText()
  const { writing, setWriting, refresh } = useMail()
  const tellProblem = useFailureNews(onProblem, title)
  // The composer itself shows why its text can't be saved.
  const tellUnsaved = useFailureNews(() => {}, title)
  return async (scheduledFor: string | null, from: Writing) => {
    onProblem('')
    try {
      const item = await session.send(scheduledFor)
      if (!item) return tellUnsaved(session.state.get().error || t('mail.draftSaveError'))
      sending.follow({ item, from })
      // The answer may have been long in coming.
      setWriting((now) => (now === writing ? null : now))
      refresh()
    } catch (failure) {
      tellProblem(safeErrorMessage(failure, t(fallback)))
    }
  }
}
