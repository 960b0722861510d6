/*
 * Puts the file viewer into a dialog over the page, drawn into the body by a portal. There is no
 * flag for being open: mounting it opens it, and the parent has to take it away when `onClose` is
 * called. Escape, a click beside the panel and the viewer's own button all end in that callback.
 */
import { useRef } from 'react'
import { createPortal } from 'react-dom'
import { useText } from '../../../core/i18n.ts'
import { useDialogFocus } from '../../../ui/behaviour/dialog-focus.ts'
import { useEscapeLayer } from '../../../ui/behaviour/escape.ts'
import { keepEventsInside, LAYERS, PORTAL } from '../../../ui/behaviour/layers.ts'
import CodeFileViewer, { type FileText } from './CodeFileViewer.tsx'

interface Props {
  path: string
  file: FileText
  onClose(): void
}

/** A file over everything else, for as long as it is read. */
export function FileContentOverlay({ path, file, onClose }: Props) {
  const t = useText()
  const panel = useRef<HTMLDivElement>(null)
  // The panel has `tabIndex={-1}`, so it can take the focus itself.
  useDialogFocus(panel, 'open')
  useEscapeLayer(true, onClose)
  // Only the place in the DOM changes: React events still travel up to the component that renders
  // this overlay.
  return createPortal(
    <div {...PORTAL} {...keepEventsInside} className={`fixed inset-0 grid place-items-center p-4 ${LAYERS.modal}`}>
      <button
        type="button"
        tabIndex={-1}
        aria-label={t('common.close')}
        onClick={onClose}
        className="absolute inset-0 animate-fade-in bg-scrim backdrop-blur-[2px]"
      />
      <div
        ref={panel}
        role="dialog"
        aria-modal
        aria-label={path}
        tabIndex={-1}
        className="relative flex h-[85dvh] w-full max-w-240 animate-scale-in flex-col overflow-hidden rounded-xl border border-line-strong shadow-float outline-none"
      >
        <CodeFileViewer path={path} file={file} onClose={onClose} />
      </div>
    </div>,
    document.body,
  )
}
