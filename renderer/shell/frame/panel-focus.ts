import { useEffect, useRef, type RefObject } from 'react'
import { useEscapeLayer } from '../../ui/behaviour/escape.ts'

interface Options {
  open: boolean
  panelRef: RefObject<HTMLElement | null>
  /** Gets the focus back; without it, whatever had the focus when the panel opened. */
  triggerRef?: RefObject<HTMLElement | null>
  onClose(): void
}

/** Gives a panel of the top bar the focus when it opens; Escape closes it and gives the focus back. */
export function usePanelFocusReturn({ open, panelRef, triggerRef, onClose }: Options) {
  const opener = useRef<HTMLElement | null>(null)
  useEffect(() => {
    if (!open) return
    opener.current = triggerRef?.current ?? (document.activeElement as HTMLElement | null)
    const frame = requestAnimationFrame(() => panelRef.current?.focus({ preventScroll: true }))
    return () => cancelAnimationFrame(frame)
  }, [open, panelRef, triggerRef])
  useEscapeLayer(open, () => {
    onClose()
    opener.current?.focus({ preventScroll: true })
  })
}
