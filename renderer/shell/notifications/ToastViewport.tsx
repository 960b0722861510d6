import { useNotifications } from '../../contexts/notifications.tsx'

/** The short messages on the screen. */
export function ToastViewport() {
  const { notifications } = useNotifications()
  return (
    <div aria-live="polite" className="pointer-events-none fixed right-5 bottom-5 z-9999 grid w-85 gap-2">
      {notifications.slice(-3).map(({ id, message }) => (
        <p key={id} className="rounded-lg border border-line-strong bg-overlay px-4 py-3 shadow-float">
          {message}
        </p>
      ))}
    </div>
  )
}
