import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import { useRefresh } from '../data/threads.ts'
import type { DraftSession } from '../drafts/session.ts'
import { useMailPlace } from '../place.ts'
import { sends, type Send } from '../sends/sends.ts'
import { useWords } from '../view/words.tsx'
import { useWriting } from '../view/writing.tsx'

interface Composer {
  session: DraftSession
  title: string
  fallback: TextKey
  onProblem(problem: string): void
}

/** Sends what a composer shows. A mail that stays behind is spoken of also when its composer is no longer there. */
export function useSend({ session, title, fallback, onProblem }: Composer) {
  const t = useText()
  const words = useWords()
  const { writing, setWriting } = useWriting()
  const refresh = useRefresh(useMailPlace())
  const tellProblem = useFailureNews(onProblem, title)
  // The composer itself shows why its text can't be saved.
  const tellUnsaved = useFailureNews(() => {}, title)
  return async (scheduledFor: string | null, answers: Send['answers']) => {
    onProblem('')
    try {
      if (!(await session.send(scheduledFor, answers)))
        return tellUnsaved(session.state.get().error || t('mail.draftSaveError'))
      words.clear()
      const isTaken = sends.get().some(({ draftId, item }) => draftId === session.id && item)
      if (isTaken && !scheduledFor) words.setNotice(t('mail.sendQueued'))
      // The answer may have been long in coming.
      setWriting((now) => (now === writing ? null : now))
      refresh()
    } catch (failure) {
      tellProblem(safeErrorMessage(failure, t(fallback)))
    }
  }
}
