import { useNotifications } from '../../contexts/notifications.tsx'
import { useText } from '../../core/i18n.ts'
import { copyToClipboard } from '../behaviour/clipboard.ts'

interface Contested<Text> {
  text(): Text
  settle(keepsMine: boolean): Promise<boolean>
  standing: { get(): { state: string } }
}

/** Settles which text of a working copy stays. Own words that go are on the clipboard before. */
export function useSettling<Text>(copy: Contested<Text>, wordsOf: (text: Text) => string) {
  const t = useText()
  const { addNotification } = useNotifications()
  return async (keepsMine: boolean) => {
    // At once: the clipboard answers to a click, not to what comes of it later.
    const copied = keepsMine ? null : copyToClipboard(wordsOf(copy.text())).then(() => true, () => false) // prettier-ignore
    const isSaved = await copy.settle(keepsMine)
    if (copied)
      addNotification({
        type: 'info',
        message: t((await copied) ? 'docView.conflict.reloadedCopied' : 'docView.conflict.reloaded'),
      })
    else if (!isSaved && copy.standing.get().state !== 'contested')
      addNotification({ type: 'error', message: t('docView.conflict.saveFailed') })
  }
}
