/*
 * A small icon button that copies a text and reports the outcome. The text is built at the click,
 * passed to copy from useCopied, and the hook's copied and failed states then choose icon, label
 * and tooltip on the next render.
 */
import { Check, Copy, X } from 'lucide-react'
import { useOptionalNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { useCopied } from './useCopied.ts'

interface Props {
  /** Made when it is asked for: it can be long. */
  textOf(): string
  label: string
  /** What the console calls it when the clipboard refuses. */
  name: string
  className?: string
}

export function CopyButton({ textOf, label, name, className = '' }: Props) {
  const t = useText()
  const notifications = useOptionalNotifications()
  const { copied, failed, copy } = useCopied()
  const send = async () => {
    const refusal = await copy(textOf())
    // copy resolves with null on success and with the refusal otherwise. The notification is
    // optional, as the button may stand where no notifications context exists.
    if (refusal === null) return
    console.warn(`[Quillon] ${name} copy failed`, refusal)
    notifications?.addNotification({ type: 'error', message: t('common.copyFailed') })
  }
  const [icon, said] =
    failed !== undefined
      ? [<X key="failed" className="text-error" />, t('common.copyFailed')]
      : copied === undefined
        ? [<Copy key="copy" />, label]
        : [<Check key="copied" className="text-success" />, label]
  return (
    <IconButton
      size="sm"
      icon={icon}
      label={said}
      tooltip={copied === undefined ? said : t('common.copied')}
      className={className}
      onClick={(event) => {
        // Keeps the click from also reaching a clickable parent, such as a row that would fold.
        event.stopPropagation()
        void send()
      }}
    />
  )
}
