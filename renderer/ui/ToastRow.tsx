/*
 * Draws one toast: its type picks an icon and colours from a table, and the message stands beside
 * a close button and, if given, an action button. It holds no state; both buttons report the
 * toast's id to the owner, which has to take it away.
 */
import { CircleAlert, CircleCheck, Info, OctagonAlert, TriangleAlert, X } from 'lucide-react'
import { useText } from '../core/i18n.ts'
import type { Toast, ToastType } from '../core/toasts.ts'
import { IconButton } from './IconButton.tsx'

const ERROR = { Icon: CircleAlert, tone: 'border-error/35 [&>svg]:text-error' }
/**
 * The record type makes the compiler demand a look for each toast type. The critical fill is
 * marked important because the row sets a background of its own.
 */
const LOOKS: Record<ToastType, { Icon: typeof Info; tone: string }> = {
  success: { Icon: CircleCheck, tone: 'border-line-strong [&>svg]:text-success' },
  info: { Icon: Info, tone: 'border-line-strong [&>svg]:text-sky' },
  warning: { Icon: TriangleAlert, tone: 'border-warning/35 [&>svg]:text-warning' },
  error: ERROR,
  danger: ERROR,
  critical: {
    Icon: OctagonAlert,
    tone: 'border-error bg-error-fill! text-white [&_button]:text-white [&>svg]:text-white',
  },
}

interface Props {
  toast: Toast
  onDismiss(id: string): void
}

/** A short message that goes by itself. */
export function ToastRow({ toast: { id, type, message, action }, onDismiss }: Props) {
  const t = useText()
  const { Icon, tone } = LOOKS[type]
  return (
    <div
      className={`flex animate-toast-in items-start gap-2.5 rounded-lg border bg-overlay py-2.5 pr-2 pl-3.5 shadow-float ${tone}`}
    >
      <Icon size={16} aria-hidden className="mt-1.5 shrink-0" />
      <div className="min-w-0 flex-1">
        <p className="py-1 leading-5 wrap-anywhere select-text">{message}</p>
        {action && (
          <button
            type="button"
            className="-ml-2 rounded-md px-2 py-1 text-left leading-5 font-medium text-accent-text hover:bg-hover"
            onClick={() => {
              // Dismissed first, so the request to remove the toast goes out even if the action
              // throws.
              onDismiss(id)
              action.onAction()
            }}
          >
            {action.label}
          </button>
        )}
      </div>
      <IconButton icon={<X />} label={t('common.close')} size="sm" tooltip={false} onClick={() => onDismiss(id)} />
    </div>
  )
}
