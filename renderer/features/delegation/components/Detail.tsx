import { ArrowLeft, ExternalLink } from 'lucide-react'
import { useEffect, useId, useRef, type ReactNode } from 'react'
import { Link } from 'react-router'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { useToastsAbove } from './toast-offset.ts'

interface Props {
  /** Where it belongs and what it is. */
  overline: ReactNode
  title: string
  source: string
  /** Only on narrow screens, which show either the list or this. */
  onBack: (() => void) | undefined
  children: ReactNode
  /** What can be decided; it stays in sight. */
  footer?: ReactNode
}

/** The frame of whatever was chosen from the list. */
export function Detail({ overline, title, source, onBack, children, footer }: Props) {
  const t = useText()
  const titleId = useId()
  const bar = useRef<HTMLDivElement>(null)
  useToastsAbove(bar, Boolean(footer))
  const heading = useRef<HTMLHeadingElement>(null)
  const isAlone = onBack !== undefined
  useEffect(() => {
    // What had the focus is gone: the list on a narrow screen, or the button that decided about the item before.
    if (isAlone || document.activeElement === document.body) heading.current?.focus({ preventScroll: true })
  }, [isAlone])
  return (
    <article aria-labelledby={titleId} className="h-full overflow-y-auto">
      <div className="flex min-h-full flex-col">
        <div className="mx-auto w-full max-w-184 flex-1 px-6 pt-5 pb-8">
          <header className="flex items-start gap-2">
            {onBack && (
              <IconButton icon={<ArrowLeft />} label={t('delegation.back')} className="-ml-2" onClick={onBack} />
            )}
            <div className="min-w-0 flex-1">
              <p className="flex flex-wrap items-center gap-x-2 text-xs leading-5 text-muted">{overline}</p>
              <h2
                ref={heading}
                id={titleId}
                tabIndex={-1}
                className="mt-0.5 text-lg leading-6 font-semibold outline-none"
              >
                {title}
              </h2>
            </div>
            <Link
              to={source}
              className="mt-px inline-flex shrink-0 items-center gap-1.5 rounded-md px-2 py-1 text-xs leading-4 font-medium text-muted transition hover:bg-hover hover:text-ink"
            >
              {t('delegation.openSource')}
              <ExternalLink size={13} aria-hidden />
            </Link>
          </header>
          <div className="mt-5 grid gap-5 text-md">{children}</div>
        </div>
        {footer && (
          <div ref={bar} className="sticky bottom-0 z-10 border-t border-line bg-surface">
            <div className="mx-auto max-w-184 px-6 py-4">{footer}</div>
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
