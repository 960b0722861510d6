/*
 * Shows the end of the toast list in two live regions, calm above urgent. The list, dismissing and
 * holding come from the notifications context; useToastHold turns pointer and focus into handlers
 * for the stack.
 */
import { useNotifications } from '../../contexts/notifications.tsx'
import { usePlatform } from '../../contexts/platform.tsx'
import { URGENT_TOAST_TYPES, type Toast } from '../../core/toasts.ts'
import { ToastRow } from '../../ui/ToastRow.tsx'
import { useToastHold } from './toast-hold.ts'

const MOST_SHOWN = 3

/** The short messages on the screen: the newest three, those that can't wait lowest, where the eye is. */
export function ToastViewport() {
  const { notifications, dismissNotification, holdNotifications } = useNotifications()
  const isPhone = usePlatform()?.isMobile
  const hold = useToastHold(notifications, holdNotifications)
  // Toasts beyond three stay in the list and reappear when a newer one goes. The cut comes before
  // the split, so urgent ones count towards the three.
  const shown = notifications.slice(-MOST_SHOWN)
  const urgent = shown.filter(({ type }) => URGENT_TOAST_TYPES.has(type))
  const calm = shown.filter(({ type }) => !URGENT_TOAST_TYPES.has(type))
  const rows = (toasts: Toast[]) =>
    toasts.map((toast) => <ToastRow key={toast.id} toast={toast} onDismiss={dismissNotification} />)
  // Both regions are rendered even when empty, because screen readers announce changes reliably
  // only in a live region that already exists.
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
