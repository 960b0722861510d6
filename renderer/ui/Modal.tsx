/*
 * Shows a dialog over the page in a portal: a sheet at the bottom of narrow screens, a centred
 * panel on wider ones. The parent owns `isOpen`; the close button, the scrim and the escape layer
 * only call onClose. Once `isOpen` falls, usePresence keeps the dialog drawn as `leaving` until it
 * is `absent`, and the focus hook follows that same presence.
 */
import { X } from 'lucide-react'
import { useEffect, useId, useRef, type CSSProperties, type ReactNode } from 'react'
import { createPortal } from 'react-dom'
import { useText } from '../core/i18n.ts'
import { useDialogFocus } from './behaviour/dialog-focus.ts'
import { useEscapeLayer } from './behaviour/escape.ts'
import { IconButton } from './IconButton.tsx'
import { LAYERS, PORTAL } from './behaviour/layers.ts'
import { usePresence } from './behaviour/presence.ts'

const WIDTHS = {
  sm: '420px',
  md: '28rem',
  lg: '32rem',
  xl: 'min(96vw, 920px)',
  '2xl': 'min(96vw, 1120px)',
  '3xl': 'min(96vw, 1240px)',
}
const LEAVE_MS = 150
/**
 * A click on the scrim 80 ms after opening does nothing; one at 200 ms closes.
 */
const GUARD_MS = 120

interface Props {
  isOpen: boolean
  onClose(): void
  /** Called once the dialog has left the screen and the focus is back. */
  onAfterClose?(): void
  /**
   * Without a title there is no header, hence no close button and no aria-labelledby.
   */
  title?: ReactNode
  size?: keyof typeof WIDTHS
  /** Stays in sight above and below what scrolls. */
  banner?: ReactNode
  footer?: ReactNode
  children: ReactNode
}

export function Modal({ isOpen, onClose, onAfterClose, title, size = 'md', ...parts }: Props) {
  const { banner, footer, children } = parts
  const t = useText()
  const titleId = useId()
  const panel = useRef<HTMLDivElement>(null)
  // A ref, since arming changes nothing on screen and the click handler must read the value of
  // that moment.
  const armed = useRef(false)
  const presence = usePresence(isOpen, LEAVE_MS, onAfterClose)
  useDialogFocus(panel, presence)
  // Follows isOpen and not presence, so the layer is told of the closing at once, while the panel
  // is still leaving.
  useEscapeLayer(isOpen, onClose)

  // The click that opened the dialog must not close it.
  useEffect(() => {
    if (!isOpen) return
    const timer = setTimeout(() => (armed.current = true), GUARD_MS)
    // Runs when the dialog starts to close or is unmounted. Clearing the timer keeps a dialog
    // closed after 50 ms from being armed later, and disarming keeps clicks on the fading scrim
    // from calling onClose again.
    return () => {
      clearTimeout(timer)
      armed.current = false
    }
  }, [isOpen])

  // Comes after the hooks, which have to run for a closed dialog too. From here on the children
  // are unmounted, so state kept inside them is gone at the next opening, but not if the dialog
  // reopens while still leaving.
  if (presence === 'absent') return null
  const leaving = presence === 'leaving'
  const move = leaving ? 'animate-sheet-out sm:animate-scale-out' : 'animate-sheet-in sm:animate-scale-in'
  return createPortal(
    <div {...PORTAL} className={`fixed inset-0 flex items-end justify-center sm:items-center sm:p-4 ${LAYERS.modal}`}>
      <div
        aria-hidden
        className={`absolute inset-0 bg-scrim backdrop-blur-[2px] ${leaving ? 'animate-fade-out' : 'animate-fade-in'}`}
        onClick={() => {
          if (armed.current) onClose()
        }}
      />
      <div
        ref={panel}
        role="dialog"
        aria-modal
        aria-labelledby={title ? titleId : undefined}
        tabIndex={-1}
        // A second Enter must not send its form again.
        inert={leaving}
        style={{ '--width': WIDTHS[size] ?? WIDTHS.md } as CSSProperties}
        className={`relative flex max-h-[92dvh] w-full flex-col rounded-t-xl border border-line-strong bg-elevated shadow-float outline-none sm:max-h-[85dvh] sm:max-w-(--width) sm:rounded-xl ${move}`}
      >
        <span className="mx-auto mt-2 h-1 w-8 shrink-0 rounded-full bg-line-strong sm:hidden" />
        {title && (
          <div className="flex items-center gap-3 px-5 pt-4 pb-3">
            <h2 id={titleId} className="min-w-0 flex-1 text-base leading-5 font-semibold wrap-break-word">
              {title}
            </h2>
            <IconButton icon={<X />} label={t('common.close')} size="sm" className="-mr-1.5" onClick={onClose} />
          </div>
        )}
        {banner}
        <div className={`min-h-0 overflow-y-auto px-5 pb-5 ${banner ? 'pt-3.5' : title ? 'pt-1' : 'pt-5'}`}>
          {children}
        </div>
        {footer && <div className="border-t border-line px-5 py-3">{footer}</div>}
      </div>
    </div>,
    document.body,
  )
}
