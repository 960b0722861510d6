import { useRef, type ReactNode, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import { LAYERS, PORTAL } from '../../ui/behaviour/layers.ts'
import { usePanelFocusReturn } from '../frame/panel-focus.ts'
import { UnreadPill } from './UnreadPill.tsx'

interface Props {
  title: string
  icon: ReactNode
  unreadCount: number
  /** At the end of the header. */
  actions?: ReactNode
  footer?: ReactNode
  triggerRef?: RefObject<HTMLElement | null>
  onClose(): void
  children: ReactNode
}

/** A list that drops from a button of the top bar. A click anywhere else closes it. */
export function ActivityPanel({ title, icon, unreadCount, actions, footer, triggerRef, onClose, children }: Props) {
  const panel = useRef<HTMLDivElement>(null)
  usePanelFocusReturn({ open: true, panelRef: panel, ...(triggerRef && { triggerRef }), onClose })
  return createPortal(
    <div {...PORTAL} data-no-window-drag className={`fixed inset-0 ${LAYERS.popover}`}>
      <div aria-hidden className="absolute inset-0" onClick={onClose} />
      <div
        ref={panel}
        role="dialog"
        aria-modal="false"
        aria-label={title}
        tabIndex={-1}
        className="absolute top-14 right-4 flex max-h-120 w-95 animate-fade-up flex-col overflow-hidden rounded-xl border border-line-strong bg-elevated shadow-float outline-none max-sm:inset-x-0 max-sm:top-0 max-sm:max-h-[75vh] max-sm:w-auto max-sm:rounded-t-none max-sm:pt-[env(safe-area-inset-top)]"
      >
        <div className="flex h-11 shrink-0 items-center gap-2 border-b border-line pr-2 pl-4 [&>svg]:text-muted">
          {icon}
          <h2 className="text-sm font-semibold">{title}</h2>
          <UnreadPill count={unreadCount} />
          <div className="ml-auto flex items-center gap-1">{actions}</div>
        </div>
        <div className="min-h-0 flex-1 overflow-y-auto">{children}</div>
        {footer && <div className="shrink-0 border-t border-line">{footer}</div>}
      </div>
    </div>,
    document.body,
  )
}
