import { ArrowLeft, ExternalLink } from 'lucide-react'
import { useEffect, useEffectEvent, useId, useRef, type ReactNode } from 'react'
import { Link } from 'react-router'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { useToastsAbove } from '../../../ui/behaviour/toasts-above.ts'

/** How the person came to what is open. */
export interface Arrival {
  /** New with each Enter on the row in the list: the person wants to go on in here. */
  entry: object | undefined
  /** Only on narrow screens, which show either the list or this. */
  onBack: (() => void) | undefined
  /** Gives the focus to the list. */
  goToList(): void
}

interface Props extends Arrival {
  /** Where it belongs and what it is. */
  overline: ReactNode
  title: string
  /** What an agent proposes in a conversation stands in no project. */
  source: string | undefined
  children: ReactNode
  /** What can be decided; it stays in sight. */
  footer?: ReactNode
  /** Why the last decision failed. */
  error?: string | undefined
}

/** The frame of whatever was chosen from the list. */
export function Detail({ overline, title, source, entry, onBack, goToList, children, footer, error }: Props) {
  const t = useText()
  const titleId = useId()
  const bar = useRef<HTMLDivElement>(null)
  const hasBar = Boolean(footer || error)
  useToastsAbove(bar, hasBar)
  const heading = useRef<HTMLHeadingElement>(null)
  const isAlone = onBack !== undefined
  const enter = useEffectEvent(() => {
    const field = isAlone ? null : bar.current?.querySelector('textarea')
    ;(field ?? heading.current)?.focus({ preventScroll: true })
  })
  const arrive = useEffectEvent(() => {
    if (isAlone || entry) enter()
    // The button that decided about the item before is gone.
    else if (document.activeElement === document.body) goToList()
  })
  useEffect(() => arrive(), [isAlone, entry])
  return (
    // Where little is in sight, as in a small window with large letters, the bar must not cover what it is about.
    <article aria-labelledby={titleId} className="[container-type:size] min-h-0 flex-1 overflow-y-auto">
      <div className="flex min-h-full flex-col">
        <div className="mx-auto w-full max-w-184 flex-1 px-6 pt-5 pb-8">
          <header>
            <div className="flex flex-wrap items-start gap-2">
              {onBack && (
                <IconButton icon={<ArrowLeft />} label={t('delegation.back')} className="-ml-2" onClick={onBack} />
              )}
              <p className="flex min-w-[min(100%,10rem)] flex-1 flex-wrap items-center gap-x-2 text-xs leading-5 text-muted">
                {overline}
              </p>
              {source && (
                <Link
                  to={source}
                  className="-mr-2 -mt-0.5 inline-flex shrink-0 items-center gap-1.5 rounded-md px-2 py-1 text-xs leading-4 font-medium text-muted transition hover:bg-hover hover:text-ink"
                >
                  {t('delegation.openSource')}
                  <ExternalLink size={13} aria-hidden />
                </Link>
              )}
            </div>
            <h2
              ref={heading}
              id={titleId}
              tabIndex={-1}
              className="mt-0.5 text-lg leading-6 font-semibold outline-none"
            >
              {title}
            </h2>
          </header>
          <div className="mt-5 grid gap-5 text-md">{children}</div>
        </div>
        {hasBar && (
          <div
            ref={bar}
            className="z-10 border-t border-line bg-surface [@container(min-height:24rem)]:sticky [@container(min-height:24rem)]:bottom-0"
          >
            <div className="mx-auto max-w-184 px-6 py-4">
              {error && (
                <Callout tone="error" role="alert" className="mb-3">
                  {error}
                </Callout>
              )}
              {footer}
            </div>
          </div>
        )}
      </div>
    </article>
  )
}

export const Dot = () => (
  <span aria-hidden className="text-faint">
    ·
  </span>
)
