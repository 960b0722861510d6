/*
 * Fills a pane that has no content to show, because it is empty, failed or still loading. Empty
 * and failed share `Blank`, a centred icon with words and an optional button; loading draws
 * placeholder rows instead. A failure that `isAboutRights` recognises gets a lock and no retry,
 * while others can offer one. The caller picks the state and swaps it for the content: nothing
 * here tracks a request.
 */
import { CloudOff, Inbox, Lock, RefreshCw } from 'lucide-react'
import type { ReactNode } from 'react'
import { isAboutRights } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { focusHeirOf } from '../behaviour/focus-heir.ts'
import { Button } from '../Button.tsx'
import { Skeleton } from '../Skeleton.tsx'

interface BlankProps {
  /** 20 px. */
  icon?: ReactNode
  title: ReactNode
  description?: ReactNode
  action?: ReactNode
}

const Blank = ({ icon, title, description, action }: BlankProps) => (
  <div className="grid size-full flex-1 place-content-center justify-items-center p-6 text-center">
    <span className="mb-2.5 text-faint [&_svg]:size-5">{icon}</span>
    <p className="font-semibold">{title}</p>
    {description && (
      <p className="mt-0.5 max-w-70 text-xs text-balance leading-4.5 wrap-anywhere text-muted">{description}</p>
    )}
    {action && <div className="mt-3.5">{action}</div>}
  </div>
)

/** Nothing to show here: says what will come, or how to begin. */
export const PaneEmpty = ({ icon, ...words }: BlankProps) => <Blank icon={icon ?? <Inbox aria-hidden />} {...words} />

interface FailedProps {
  /** What is missing: "The list didn't load". */
  title?: string
  /** Why, in our own words: `safeErrorMessage`. */
  description?: ReactNode
  onRetry?(): unknown
}

export function PaneFailed({ title, description, onRetry }: FailedProps) {
  const t = useText()
  // Tested on the caller's own words, before the default title steps in. One match is enough, and
  // then title, description and `onRetry` are all left out of what is drawn.
  if (isAboutRights(description) || isAboutRights(title))
    return (
      <div role="alert" className="grid size-full flex-1">
        <Blank icon={<Lock aria-hidden />} title={t('common.notForYou')} />
      </div>
    )
  return (
    <div role="alert" className="grid size-full flex-1">
      <Blank
        icon={<CloudOff aria-hidden />}
        title={title ?? t('common.loadingError')}
        description={description}
        action={
          onRetry && (
            <Button
              variant="secondary"
              size="sm"
              onClick={() => {
                // It goes while the load is on its way: the keyboard goes on in what comes in its place.
                focusHeirOf(document.activeElement).watch()
                // Comes after the focus is looked up, as a retry may take the button away at once.
                // What it returns is dropped, a promise too, so the caller deals with how it ends.
                void onRetry()
              }}
            >
              <RefreshCw size={14} aria-hidden />
              {t('common.retry')}
            </Button>
          )
        }
      />
    </div>
  )
}

/**
 * Title and detail widths, so that neighbouring rows differ. Tailwind finds classes by reading the
 * source, so they stand here whole. Rows go round them: the fourth has 3 % 3 = 0 and looks like
 * the first.
 */
const WIDTHS = [
  ['w-3/5', 'w-2/5'],
  ['w-1/2', 'w-1/3'],
  ['w-2/3', 'w-1/2'],
] as const

/** Stands where rows will be. */
export function PaneLoading({ rows = 4, label }: { rows?: number; label?: string }) {
  const t = useText()
  return (
    <div role="status" className="relative px-4 py-2">
      <span className="sr-only">{label ?? t('common.loading')}</span>
      {Array.from({ length: rows }, (_, row) => WIDTHS[row % WIDTHS.length]!).map(([title, detail], row) => (
        // oxlint-disable-next-line react/no-array-index-key -- they are all alike
        <div key={row} className="flex h-13 items-center gap-3">
          <Skeleton className="size-7 shrink-0 rounded-md" />
          <div className="grid flex-1 gap-2">
            <Skeleton className={`h-3 ${title}`} />
            <Skeleton className={`h-2 ${detail}`} />
          </div>
        </div>
      ))}
    </div>
  )
}
