/*
 * Asks a question in a modal dialog at the end of the body and runs the action that confirms it,
 * one press at a time. Three things follow `isOpen`: the lock on the action, the time to read
 * before a dangerous answer counts, and the presence that keeps the panel drawn while it fades
 * out. The dialog never closes itself; the caller does that through `isOpen`. While it leaves, the
 * panel is inert and its content frozen.
 */
import { TriangleAlert } from 'lucide-react'
import { Component, useEffect, useId, useRef, useState, type ReactNode } from 'react'
import { createPortal } from 'react-dom'
import { useText } from '../core/i18n.ts'
import { warnOnFailure } from '../core/warnings.ts'
import { Button } from './Button.tsx'
import { useDialogFocus } from './behaviour/dialog-focus.ts'
import { useEscapeLayer } from './behaviour/escape.ts'
import { LAYERS, PORTAL } from './behaviour/layers.ts'
import { usePresence } from './behaviour/presence.ts'
import { SETTLE_MS } from './behaviour/slips.ts'
import { Spinner } from './Spinner.tsx'

const LEAVE_MS = 150
/**
 * How long the button stays busy after an action that gives no promise, so that a double click
 * does not run it twice.
 */
const BUSY_MS = 600

interface Props {
  isOpen: boolean
  title: string
  message: ReactNode
  confirmLabel?: string
  cancelLabel?: string
  confirmDisabled?: boolean
  children?: ReactNode
  /**
   * Besides the red look, this makes the confirm button wait until the question has stood for
   * `SETTLE_MS`.
   */
  danger?: boolean
  /** The confirm button is busy until a promise that this gives settles. */
  onConfirm(): unknown
  onCancel(): void
  /** For Escape and a click beside the dialog, where they mean something else than "cancel". */
  onDismiss?(): void
}

/**
 * Null and undefined pass through the `?.` and count as no promise. So does an object that has
 * `then` but no `finally`, which `run` needs.
 */
const isPromise = (value: unknown): value is Promise<unknown> =>
  typeof (value as Promise<unknown> | undefined)?.finally === 'function'

/**
 * Stands in `running` for a dialog that has closed. No press owns it, so none can release it.
 */
const CLOSED = Symbol('closed')

/** Runs one action at a time: a second press is refused at once, also while the dialog closes. */
function useBusyAction(isOpen: boolean, action: () => unknown) {
  const [busy, setBusy] = useState(false)
  // A ref, because `busy` changes only with the next render and two quick presses would both find
  // it false. It holds null when free, the symbol of the press that runs, or `CLOSED`.
  const running = useRef<symbol | null>(null)
  useEffect(() => {
    if (!isOpen) return
    // Opening again frees the lock even if an action from the last time still runs.
    running.current = null
    return () => {
      running.current = CLOSED
      setBusy(false)
    }
  }, [isOpen])

  const run = () => {
    if (running.current) return
    const mine = Symbol('press')
    running.current = mine
    setBusy(true)
    const finish = () => {
      // Only the press that holds the lock may release it. Say A runs, the dialog closes and opens
      // again, and B is pressed: when A settles, `running` holds the symbol of B, and the button
      // stays busy.
      if (running.current !== mine) return
      running.current = null
      setBusy(false)
    }
    let result: unknown
    try {
      result = action()
    } catch (error) {
      // Without this, an action that throws at once would leave the button busy until the dialog
      // closes.
      finish()
      throw error
    }
    // The `catch` comes first, so a rejected action ends as a warning and still frees the button.
    // The dialog itself shows nothing of the failure.
    if (isPromise(result)) void result.catch(warnOnFailure('confirm dialog action')).finally(finish)
    else setTimeout(finish, BUSY_MS)
  }
  return [busy, run] as const
}

/** Whether the question has been there for long enough to be read. */
function useIsReadable(isOpen: boolean) {
  const [isReadable, setReadable] = useState(false)
  useEffect(() => {
    if (!isOpen) return
    const timer = setTimeout(() => setReadable(true), SETTLE_MS)
    return () => {
      clearTimeout(timer)
      // The next opening has to wait anew.
      setReadable(false)
    }
  }, [isOpen])
  return isReadable
}

/** Goes on showing what it last showed: a dialog that closes must not flash its cleared data. */
class Frozen extends Component<{ frozen: boolean; children: ReactNode }> {
  /**
   * Looks at the coming props, so the very first render with `frozen` set is refused already, and
   * data cleared in the same step as `isOpen` never shows.
   */
  override shouldComponentUpdate({ frozen }: { frozen: boolean }) {
    return !frozen
  }
  override render() {
    return this.props.children
  }
}

export function ConfirmDialog({ isOpen, onConfirm, onCancel, onDismiss = onCancel, ...question }: Props) {
  const t = useText()
  const id = useId()
  const panel = useRef<HTMLDivElement>(null)
  const presence = usePresence(isOpen, LEAVE_MS)
  useDialogFocus(panel, presence)
  const [busy, confirm] = useBusyAction(isOpen, onConfirm)
  const isReadable = useIsReadable(isOpen)
  useEscapeLayer(isOpen, onDismiss)
  // Has to stay below the hooks, which must run in the same order on every render.
  if (presence === 'absent') return null

  const { title, message, confirmLabel, cancelLabel, confirmDisabled = false, children, danger = false } = question
  const leaving = presence === 'leaving'
  // Holds back the confirm button alone; cancelling works from the start.
  const isTooEarly = danger && !isReadable
  return createPortal(
    <div {...PORTAL} className={`fixed inset-0 flex items-center justify-center p-4 ${LAYERS.modal}`}>
      <div
        aria-hidden
        className={`absolute inset-0 bg-black/50 ${leaving ? 'animate-fade-out' : 'animate-fade-in'}`}
        onClick={leaving ? undefined : onDismiss}
      />
      <div
        ref={panel}
        role="alertdialog"
        aria-modal
        aria-labelledby={`${id}-title`}
        aria-describedby={`${id}-message`}
        tabIndex={-1}
        inert={leaving}
        className={`relative max-h-full w-full max-w-96 overflow-y-auto rounded-xl border border-line-strong bg-elevated p-5 shadow-float outline-none ${leaving ? 'animate-scale-out' : 'animate-scale-in'}`}
      >
        <Frozen frozen={leaving}>
          <div className="flex gap-3">
            <span
              className={`grid size-9 shrink-0 place-items-center rounded-lg ${danger ? 'bg-error/12 text-error' : 'bg-warning/12 text-warning'}`}
            >
              <TriangleAlert size={18} aria-hidden />
            </span>
            <div className="min-w-0 flex-1 wrap-anywhere">
              <h2 id={`${id}-title`} className="text-md leading-5 font-semibold">
                {title}
              </h2>
              <div id={`${id}-message`} className="mt-1 text-xs leading-[18px] text-muted">
                {message}
              </div>
              {children && <div className="mt-3">{children}</div>}
            </div>
          </div>
          <div className="mt-5 flex flex-wrap justify-end gap-2">
            <Button variant="ghost" size="sm" onClick={onCancel}>
              {cancelLabel ?? t('common.cancel')}
            </Button>
            <Button
              variant={danger ? 'danger' : 'primary'}
              size="sm"
              // The question interrupts: its answer is the next thing to do.
              autoFocus={!confirmDisabled}
              disabled={confirmDisabled || busy}
              // Not really disabled: it keeps the focus.
              aria-disabled={isTooEarly || undefined}
              aria-busy={busy}
              onClick={({ nativeEvent }) => {
                // Code that presses it has read nothing, and needs no time to.
                if (!isTooEarly || !nativeEvent.isTrusted) confirm()
              }}
            >
              {busy && <Spinner />}
              {confirmLabel ?? t('common.confirm')}
            </Button>
          </div>
        </Frozen>
      </div>
    </div>,
    document.body,
  )
}
