/*
 * Shows a text beside a button that copies it. A press waits for the clipboard, then turns the
 * icon into a check, calls `onCopied` and sends a notification. The notifications are optional:
 * without them the check alone tells of success.
 */
import { Check, Copy } from 'lucide-react'
import { useState } from 'react'
import { useOptionalNotifications } from '../contexts/notifications.tsx'
import { useText } from '../core/i18n.ts'
import { copyToClipboard } from './behaviour/clipboard.ts'
import { IconButton } from './IconButton.tsx'

interface Props {
  /** A link or a key: one click selects it whole. */
  text: string
  /** What the button copies: "Copy the link". */
  label: string
  /**
   * Called after each copy that succeeded, never after one that failed.
   */
  onCopied?(): void
}

/** A text to be taken elsewhere. */
export function CopyBox({ text, label, onCopied }: Props) {
  const t = useText()
  const notifications = useOptionalNotifications()
  const [isCopied, setCopied] = useState(false)
  const copy = async () => {
    try {
      await copyToClipboard(text)
    } catch {
      notifications?.addNotification({ type: 'error', message: t('common.copyFailed') })
      // Leaves before the check and `onCopied`, so neither speaks of a copy that was not made.
      return
    }
    setCopied(true)
    onCopied?.()
    notifications?.addNotification({ type: 'success', message: t('common.copiedToClipboard') })
  }
  return (
    <div className="flex items-start gap-2 rounded-lg border border-line bg-base py-1.5 pr-1.5 pl-3">
      <code className="min-w-0 flex-1 py-1.25 font-mono text-xs leading-4.5 break-all select-all">{text}</code>
      <IconButton
        size="sm"
        icon={isCopied ? <Check className="text-success" /> : <Copy />}
        label={label}
        onClick={() => void copy()}
      />
    </div>
  )
}
