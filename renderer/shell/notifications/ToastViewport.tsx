import { CircleAlert, CircleCheck, Info, OctagonAlert, TriangleAlert, X } from 'lucide-react'
import { useNotifications } from '../../contexts/notifications.tsx'
import { usePlatform } from '../../contexts/platform.tsx'
import { useText } from '../../core/i18n.ts'
import { URGENT_TOAST_TYPES, type Toast, type ToastType } from '../../core/toasts.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import { useToastHold } from './toast-hold.ts'

const MOST_SHOWN = 3

const ERROR = { Icon: CircleAlert, tone: 'border-error/35 [&>svg]:text-error' }
const LOOKS: Record<ToastType, { Icon: typeof Info; tone: string }> = {
  success: { Icon: CircleCheck, tone: 'border-line-strong [&>svg]:text-success' },
  info: { Icon: Info, tone: 'border-line-strong [&>svg]:text-sky' },
  warning: { Icon: TriangleAlert, tone: 'border-warning/35 [&>svg]:text-warning' },
  error: ERROR,
  danger: ERROR,
  critical: { Icon: OctagonAlert, tone: 'border-error bg-error-fill! text-white [&>svg]:text-white' },
}

function ToastRow({ toast: { id, type, message, action }, onDismiss }: { toast: Toast; onDismiss(id: string): void }) {
  const t = useText()
  const { Icon, tone } = LOOKS[type]
  return (
    <div
      className={`flex animate-toast-in items-start gap-2.5 rounded-lg border bg-overlay py-2.5 pr-2 pl-3.5 shadow-float ${tone}`}
    >
      <Icon size={16} aria-hidden className="mt-1.5 shrink-0" />
      <p className="min-w-0 flex-1 py-1 leading-5 wrap-anywhere select-text">{message}</p>
      {action && (
        <button
          type="button"
          className="shrink-0 rounded-md px-2 py-1 leading-5 font-medium text-accent-text hover:bg-hover"
          onClick={() => {
            onDismiss(id)
            action.onAction()
          }}
        >
          {action.label}
        </button>
      )}
      <IconButton icon={<X />} label={t('common.close')} size="sm" tooltip={false} onClick={() => onDismiss(id)} />
    </div>
  )
}

/** The short messages on the screen: the newest three, those that can't wait lowest, where the eye is. */
export function ToastViewport() {
  const { notifications, dismissNotification, holdNotifications } = useNotifications()
  const isPhone = usePlatform()?.isMobile
  const hold = useToastHold(notifications, holdNotifications)
  const shown = notifications.slice(-MOST_SHOWN)
  const urgent = shown.filter(({ type }) => URGENT_TOAST_TYPES.has(type))
  const calm = shown.filter(({ type }) => !URGENT_TOAST_TYPES.has(type))
  const rows = (toasts: Toast[]) =>
    toasts.map((toast) => <ToastRow key={toast.id} toast={toast} onDismiss={dismissNotification} />)
  return (
    <div
      data-toasts
      className={`pointer-events-none fixed inset-x-4 z-9999 flex justify-end pb-(--quillon-action-toast-offset,0px) sm:inset-x-5 sm:bottom-5 ${isPhone ? 'bottom-[calc(5.75rem+env(safe-area-inset-bottom))]' : 'bottom-4'}`}
    >
      <div
        {...hold}
        className={`pointer-events-auto flex w-full flex-col sm:max-w-85 ${calm.length && urgent.length ? 'gap-2' : ''}`}
      >
        <div aria-live="polite" className="grid gap-2">
          {rows(calm)}
        </div>
        <div aria-live="assertive" className="grid gap-2">
          {rows(urgent)}
        </div>
      </div>
    </div>
  )
}
