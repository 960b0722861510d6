import { useEffect, useRef, type ReactNode } from 'react'
import { useToastsAbove } from '../../../ui/behaviour/toasts-above.ts'
import { LogoLoader } from '../../../ui/LogoLoader.tsx'

export interface Waiting {
  title: string
  text: string
}

interface Props {
  title: string
  description: ReactNode
  /** How far it is, above the title. */
  badges?: ReactNode
  /** Takes the place of the step while the cloud works. */
  waiting?: Waiting | null
  /** Quiet ones, at the left. */
  ways?: ReactNode
  /** At the right, the filled one last. */
  actions?: ReactNode
  /** Stands over the actions, wherever the step is scrolled to. */
  panel?: ReactNode
  children?: ReactNode
}

const Dots = () => (
  <span aria-hidden>
    {[0, 1, 2].map((at) => (
      <span key={at} className="animate-pulse-soft" style={{ animationDelay: `${at * 250}ms` }}>
        .
      </span>
    ))}
  </span>
)

const WaitingPanel = ({ title, text }: Waiting) => (
  <div role="status" className="grid animate-fade-in justify-items-center gap-1 px-4 py-16 text-center">
    <LogoLoader size="lg" className="mb-4" />
    <p className="text-lg leading-6 font-semibold">
      {title}
      <Dots />
    </p>
    <p className="max-w-md leading-5 text-muted">{text}</p>
  </div>
)

/** A step of the wizard: what it is about, its content, and below it the ways on and back. */
export function StepFrame({ title, description, badges, waiting, ways, actions, panel, children }: Props) {
  const frame = useRef<HTMLDivElement>(null)
  const heading = useRef<HTMLHeadingElement>(null)
  const bar = useRef<HTMLDivElement>(null)
  useToastsAbove(bar, Boolean(ways || actions))
  const isWaiting = Boolean(waiting)
  useEffect(() => {
    if (isWaiting) frame.current?.scrollIntoView({ block: 'start' })
    // The button that led here is gone: the keyboard goes on from the new step.
    else if (document.activeElement === document.body) heading.current?.focus({ preventScroll: true })
  }, [isWaiting])
  return (
    <div ref={frame} className="grid flex-1">
      <div
        inert={isWaiting}
        className={`col-start-1 row-start-1 flex min-w-0 flex-col transition-opacity duration-500 motion-reduce:transition-none ${isWaiting ? 'max-h-80 overflow-hidden opacity-0' : ''}`}
      >
        <div className="flex-1 px-6 pt-4 pb-6">
          {badges && <div className="mb-2 flex flex-wrap gap-1.5">{badges}</div>}
          <h2 ref={heading} tabIndex={-1} className="text-xl leading-7 font-semibold outline-none">
            {title}
          </h2>
          <div className="mt-1 mb-5 leading-5 text-muted">{description}</div>
          {children}
        </div>
        {(ways || actions) && (
          <div ref={bar} className="sticky bottom-0 z-1 border-t border-line bg-floor px-6 py-3">
            {panel}
            <div className="flex flex-wrap items-center gap-2">
              {ways}
              <div className="ml-auto flex flex-wrap items-center justify-end gap-2">{actions}</div>
            </div>
          </div>
        )}
      </div>
      {waiting && (
        <div className="col-start-1 row-start-1 min-w-0">
          <WaitingPanel {...waiting} />
        </div>
      )}
    </div>
  )
}
