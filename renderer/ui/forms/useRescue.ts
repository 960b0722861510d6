import { useOptionalNotifications } from '../../contexts/notifications.tsx'
import { text } from '../../core/i18n.ts'
import { copyToClipboard } from '../behaviour/clipboard.ts'

/** For words whose field went away, mostly because somebody else was quicker: they go to the clipboard, and their writer hears of it. */
export function useRescue() {
  const notifications = useOptionalNotifications()
  return async (words: string, isOvertaken = true) => {
    if (!words.trim()) return
    const isCopied = await copyToClipboard(words).then(
      () => true,
      () => false,
    )
    const [copied, lost] = isOvertaken
      ? (['forms.overtakenCopied', 'forms.overtaken'] as const)
      : (['forms.notSavedCopied', 'forms.notSaved'] as const)
    notifications?.addNotification({ type: 'info', message: text(isCopied ? copied : lost) })
  }
}
