import { useRef, type ComponentProps, type ReactNode, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import { useAnchored, useOutsidePress } from '../behaviour/anchored.ts'
import { keepEventsInside, LAYERS, PORTAL } from '../behaviour/layers.ts'
import { useMenuKeyboardNav } from './keyboard.ts'
import { placeBelow } from './placement.ts'

interface Props extends Omit<ComponentProps<'div'>, 'ref'> {
  label: string
  /** The button that opened the menu: it gets the focus back. */
  anchorRef: RefObject<HTMLElement | null>
  /** Below the button, unless it says otherwise. */
  place?: Parameters<typeof useAnchored>[2]
  onClose(): void
  /** True when Escape closed something inside the menu. */
  onEscape?: () => boolean
  /** What belongs to the menu but stands elsewhere. */
  partRef?: RefObject<HTMLElement | null>
  children: ReactNode
  /** Stays in sight while the rest scrolls. */
  footer?: ReactNode
}

const NOTHING: RefObject<HTMLElement | null> = { current: null }

/** A menu beside the button that opened it, which it follows when the page moves. */
export function AnchoredMenu({ label, anchorRef, onClose, onEscape, partRef = NOTHING, ...rest }: Props) {
  const { place = placeBelow, className = '', children, footer, ...more } = rest
  const menu = useRef<HTMLDivElement>(null)
  useAnchored(menu, anchorRef, place)
  useOutsidePress([menu, anchorRef, partRef], onClose)
  useMenuKeyboardNav({ open: true, menuRef: menu, triggerRef: anchorRef, onClose, ...(onEscape && { onEscape }) })
  return createPortal(
    <div
      {...PORTAL}
      {...more}
      ref={menu}
      role="menu"
      aria-label={label}
      tabIndex={-1}
      className={`quillon-dropdown quillon-menu animate-menu-in ${footer ? 'flex flex-col' : 'overflow-y-auto'} ${LAYERS.dropdown} ${className}`}
      {...keepEventsInside}
    >
      {footer ? (
        <div role="presentation" className="min-h-0 overflow-y-auto overscroll-contain">
          {children}
        </div>
      ) : (
        children
      )}
      {footer}
    </div>,
    document.body,
  )
}
