import { useRef, type ReactNode } from 'react'
import { useToastsAbove } from '../../../ui/behaviour/toasts-above.ts'

interface Props {
  /** What can be done next, always in sight. */
  footer?: ReactNode
  children: ReactNode
}

/** One step of a structuring: what scrolls, and below it the way on. */
export function StepFrame({ footer, children }: Props) {
  const buttons = useRef<HTMLDivElement>(null)
  useToastsAbove(buttons, Boolean(footer))
  return (
    <div className="flex h-full flex-col">
      <div className="relative min-h-0 flex-1 overflow-y-auto overscroll-contain">
        <div className="grid min-h-full content-start gap-5 p-5">{children}</div>
      </div>
      {footer && (
        <div ref={buttons} className="grid shrink-0 gap-2.5 border-t border-line px-5 py-3">
          {footer}
        </div>
      )}
    </div>
  )
}
