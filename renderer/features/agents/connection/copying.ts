/*
 * Puts a text on the clipboard, reports the outcome as a notification where notifications are
 * available, and keeps the key of the last success until a timer clears it.
 */
import { useEffect, useRef, useState } from 'react'
import { useOptionalNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { copyToClipboard } from '../../../ui/behaviour/clipboard.ts'

/** Copies one of several texts, says how it went, and marks the last one that was copied for a moment. */
export function useCopying<Target extends string>(markedMs = 2000) {
  const t = useText()
  const notifications = useOptionalNotifications()
  const [copied, setCopied] = useState<Target | null>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])
  const copy = async (target: Target, text: string) => {
    try {
      await copyToClipboard(text)
    } catch {
      notifications?.addNotification({ type: 'error', message: t('agent.notification.copyFailed') })
      return false
    }
    // Without this the earlier timer would take the new mark away too soon: at 2000 ms, copies at
    // 0 and 1500 keep a mark until 3500, not 2000.
    clearTimeout(timer.current)
    timer.current = setTimeout(() => setCopied(null), markedMs)
    setCopied(target)
    notifications?.addNotification({ type: 'success', message: t('agent.notification.copied') })
    return true
  }
  return { copied, copy }
}
