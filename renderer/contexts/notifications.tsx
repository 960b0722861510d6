import { createContext, use, useEffect, useState, type ReactNode } from 'react'
import { registerSignOutReset } from '../core/sign-out.ts'
import { useStore } from '../core/store.ts'
import { createToasts, type NewToast, type Toast } from '../core/toasts.ts'

interface Notifications {
  /** Oldest first. */
  notifications: readonly Toast[]
  addNotification(toast: NewToast): void
  dismissNotification(id: string): void
  /** Keeps the messages on the screen while somebody reads them. */
  holdNotifications(hold: boolean): void
}

const NotificationContext = createContext<Notifications | null>(null)

export function NotificationProvider({ children }: { children: ReactNode }) {
  const [toasts] = useState(createToasts)
  // Messages stay through a sign-out, which some of them explain; what they offer to do has nobody left to do it.
  useEffect(
    () =>
      registerSignOutReset(() => {
        for (const { id, action } of toasts.list.get()) if (action) toasts.dismiss(id)
      }),
    [toasts],
  )
  const value: Notifications = {
    notifications: useStore(toasts.list),
    addNotification: toasts.add,
    dismissNotification: toasts.dismiss,
    holdNotifications: toasts.hold,
  }
  return <NotificationContext value={value}>{children}</NotificationContext>
}

/** For code that may run before the provider exists. */
export const useOptionalNotifications = () => use(NotificationContext)

export function useNotifications(): Notifications {
  const notifications = useOptionalNotifications()
  if (!notifications) throw new Error('useNotifications must be used within NotificationProvider')
  return notifications
}
