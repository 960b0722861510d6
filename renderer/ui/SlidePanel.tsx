/*
 * Renders a dialog that slides in from the right edge, drawn through a portal into the page body,
 * with a backdrop, a header, a content area and an optional footer. Its presence state, derived
 * from `open`, keeps it mounted while it leaves and removes it once absent. Escape, the backdrop
 * and the close button share one request that consults a guard, which content can register through
 * context. The same context hands content a way to close that skips the guard.
 */
import { X } from 'lucide-react'
import {
  createContext,
  Suspense,
  useContext,
  useEffect,
  useEffectEvent,
  useId,
  useRef,
  useState,
  type CSSProperties,
  type ReactNode,
} from 'react'
import { createPortal } from 'react-dom'
import { useText } from '../core/i18n.ts'
import { useDialogFocus } from './behaviour/dialog-focus.ts'
import { useDockedRoom } from './behaviour/docked.ts'
import { useEscapeLayer } from './behaviour/escape.ts'
import { IconButton } from './IconButton.tsx'
import { LAYERS, PORTAL } from './behaviour/layers.ts'
import { usePresence } from './behaviour/presence.ts'
import { useToastsAbove } from './behaviour/toasts-above.ts'
import { PaneLoading } from './layout/PaneState.tsx'

/** Answers whether the panel may close now. One that says no has usually asked the person something. */
type CloseGuard = () => boolean

interface PanelContext {
  registerCloseGuard(guard: CloseGuard): () => void
  closeNow(): void
}

/**
 * The null default lets content that uses the guard hook also render outside a panel: nothing is
 * registered there, and the returned close function does nothing.
 */
const SlidePanelContext = createContext<PanelContext | null>(null)

/** Called in a panel's content: every way of closing asks the guard first. Gives a way to close without asking. */
export function useSlidePanelCloseGuard(guard: CloseGuard): () => void {
  const panel = useContext(SlidePanelContext)
  // The effect event reads the guard of the latest render, so the effect registers once per panel
  // yet never answers from stale state, such as an outdated "has unsaved changes" flag.
  const latest = useEffectEvent(guard)
  useEffect(() => panel?.registerCloseGuard(() => latest()), [panel])
  return panel?.closeNow ?? (() => {})
}

interface Props {
  open: boolean
  onClose(): void
  title: string
  width?: number
  /** Makes the title a field; gets a new name when the field is left. */
  onTitleChange?(title: string): void
  headerActions?: ReactNode
  footer?: ReactNode
  /** Its content has the panel's height, and a list in it scrolls by itself. */
  holdsList?: boolean
  children: ReactNode
}

const LEAVE_MS = 280

/**
 * Typing changes only a local draft; the caller hears of a name when the field loses focus, and
 * Enter gets there by blurring.
 */
export function EditableTitle({ id, title, onChange }: { id: string; title: string; onChange(title: string): void }) {
  const t = useText()
  const [draft, setDraft] = useState(title ?? '')
  const [known, setKnown] = useState(title)
  // Adjusting state while rendering makes React render again before it paints, so an old name
  // never flashes. A title that changes from outside, say from "A" to "B", replaces whatever was
  // being typed.
  if (title !== known) {
    setKnown(title)
    setDraft(title ?? '')
  }
  return (
    <input
      id={id}
      aria-label={t('common.name')}
      value={draft}
      className="-ml-2 min-w-0 flex-1 rounded-md px-2 py-1 text-lg leading-6 font-semibold text-ellipsis select-text hover:bg-hover focus:bg-hover"
      onChange={(event) => setDraft(event.target.value)}
      onKeyDown={(event) => {
        // An Enter that confirms an input method's composition belongs to the word being typed and
        // must not store the name.
        if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
        // Left, it is stored; the keyboard stays here.
        event.currentTarget.blur()
        event.currentTarget.focus()
      }}
      onBlur={() => {
        // Reports only a trimmed name that is neither empty nor unchanged: " Plan " arrives as
        // "Plan", while blanks alone report nothing.
        const name = draft.trim()
        if (name && name !== title) onChange(name)
      }}
    />
  )
}

/**
 * The hooks run on each render, even while nothing is shown, so they all have to stay above the
 * early return. The maximum width gets 20 extra pixels because from the `sm` breakpoint on the
 * panel sits 20 pixels past the right edge with matching padding: 520 becomes 540, of which 520
 * stay in view.
 */
export function SlidePanel({ open, onClose, title, width = 520, onTitleChange, ...parts }: Props) {
  const { headerActions, footer, holdsList = false, children } = parts
  const t = useText()
  const titleId = useId()
  const panel = useRef<HTMLDivElement>(null)
  // Holds one guard at most; a later registration replaces the earlier one.
  const guard = useRef<CloseGuard | null>(null)
  const presence = usePresence(open, LEAVE_MS)
  const room = useDockedRoom()
  useDialogFocus(panel, presence)
  const buttons = useRef<HTMLDivElement>(null)
  useToastsAbove(buttons, presence !== 'absent' && Boolean(footer))
  const latestClose = useRef(onClose)
  useEffect(() => {
    latestClose.current = onClose
  })
  // Created once, so its identity stays stable: a new object on each render would make the
  // content's effect unregister and register its guard every time. That is why closing goes
  // through a ref to the newest `onClose`.
  const [context] = useState<PanelContext>(() => ({
    registerCloseGuard(added) {
      guard.current = added
      return () => {
        // Clears only its own guard, so a late cleanup can't remove one registered since.
        if (guard.current === added) guard.current = null
      }
    },
    closeNow: () => latestClose.current(),
  }))
  const requestClose = () => {
    // With no guard the call gives undefined, which counts as yes; only a guard that answers false
    // keeps the panel open.
    if (guard.current?.() ?? true) onClose()
  }
  useEscapeLayer(open, requestClose)
  if (presence === 'absent') return null

  const leaving = presence === 'leaving'
  return createPortal(
    <div
      {...PORTAL}
      className={`pointer-events-none fixed top-13 left-0 overflow-clip ${LAYERS.sidePanel}`}
      style={room}
    >
      <div
        aria-hidden
        className={`pointer-events-auto absolute inset-0 animate-fade-in bg-black/40 backdrop-blur-[2px] transition-opacity duration-200 ${leaving ? 'opacity-0' : ''}`}
        onClick={leaving ? undefined : requestClose}
      />
      <div
        ref={panel}
        role="dialog"
        aria-modal
        aria-labelledby={titleId}
        tabIndex={-1}
        inert={leaving}
        className={`pointer-events-auto absolute inset-y-0 right-0 flex w-full max-w-(--width) flex-col border-l border-line-strong bg-surface shadow-float outline-none sm:-right-5 sm:pr-5 ${leaving ? 'animate-panel-out' : 'animate-panel-in'}`}
        style={{ '--width': `${width + 20}px` } as CSSProperties}
      >
        <div className="flex min-h-14 shrink-0 items-center gap-2 border-b border-line px-5 py-2">
          {onTitleChange ? (
            <EditableTitle id={titleId} title={title} onChange={onTitleChange} />
          ) : (
            <h2 id={titleId} className="min-w-0 flex-1 truncate text-lg leading-6 font-semibold">
              {title}
            </h2>
          )}
          {headerActions}
          <IconButton icon={<X />} label={t('common.close')} className="-mr-1.5" onClick={requestClose} />
        </div>
        <div className={`min-h-0 flex-1 px-5 pt-5 ${holdsList ? '' : `overflow-y-auto ${footer ? 'pb-5' : 'pb-12'}`}`}>
          <div className={`${holdsList ? 'h-full' : ''} ${leaving ? '' : 'animate-fade-up [animation-delay:120ms]'}`}>
            {/* A part whose code still loads would take the whole panel away, and the focus with it. */}
            <SlidePanelContext value={context}>
              <Suspense fallback={<PaneLoading />}>{children}</Suspense>
            </SlidePanelContext>
          </div>
        </div>
        {footer && (
          <div ref={buttons} className="shrink-0 border-t border-line bg-surface/80 px-5 py-3 backdrop-blur-md">
            {footer}
          </div>
        )}
      </div>
    </div>,
    document.body,
  )
}
