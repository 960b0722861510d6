/*
 * Lets people bring back an earlier layout of a view from a popover. Opening it mounts the list,
 * which loads the snapshots and leaves out those that would make no difference; a row then calls
 * `restore` with its id. Only an answer of true closes the popover, so after a failure the list is
 * still there for another try. The rest of the care goes to the keyboard: the focus moves into the
 * popover on opening and back to the button after a restore.
 */
import { useQuery } from '@tanstack/react-query'
import { History, RotateCcw } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { listViewSnapshots, type CockpitLayout, type CockpitViewSnapshot } from '../../../api/cockpit-views.ts'
import { useText } from '../../../core/i18n.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { Button } from '../../../ui/Button.tsx'
import { Popover } from '../../../ui/menu/Popover.tsx'
import { formatDateTime, formatTimeAgo } from '../../../ui/format/date-format.ts'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { CockpitPlace } from '../data/views.ts'
import { isSame } from '../../../core/is-same.ts'

interface Props {
  place: CockpitPlace
  viewId: string
  /** As it is now. */
  layout: CockpitLayout
  /** Says whether it was done; what went wrong has been said by then. */
  restore(snapshotId: string): Promise<boolean>
}
const WHEN = { day: 'numeric', month: 'short', hour: '2-digit', minute: '2-digit' } as const

/**
 * Each row keeps its own busy state, so a running restore shows a spinner in that row alone.
 */
function SnapshotRow({ snapshot, onRestore }: { snapshot: CockpitViewSnapshot; onRestore(): Promise<void> }) {
  const t = useText()
  const now = useNow('minute')
  const [isBusy, setBusy] = useState(false)
  const { createdAt, layout } = snapshot
  const age = formatTimeAgo(createdAt, now)
  const bringBack = async () => {
    // The button is marked busy but not disabled, as disabling would cost it the focus. Further
    // clicks therefore arrive and have to end here.
    if (isBusy) return
    setBusy(true)
    // Counts on a failure coming as an answer and not as a rejection, which would leave the row
    // busy.
    await onRestore()
    setBusy(false)
  }
  return (
    <li className="flex items-center gap-3 rounded-lg px-2 py-1.5 hover:bg-hover">
      <span className="grid min-w-0 flex-1">
        <span className="truncate font-medium">{age}</span>
        <span className="truncate text-xs text-muted">
          {`${formatDateTime(createdAt, WHEN)} · ${t('cockpit.history.widgets', { count: layout.items.length })}`}
        </span>
      </span>
      <Button
        size="sm"
        variant="secondary"
        aria-label={`${t('cockpit.history.restore')} (${age})`}
        aria-busy={isBusy}
        onClick={() => void bringBack()}
      >
        {isBusy ? <Spinner size={12} /> : <RotateCcw size={12} aria-hidden />}
        {t('cockpit.history.restore')}
      </Button>
    </li>
  )
}

function Snapshots({
  place: { orgSlug, wsSlug },
  viewId,
  layout: present,
  restore,
  onDone,
}: Props & { onDone(): void }) {
  const t = useText()
  // The list is mounted anew each time the popover opens, and "always" makes that load again even
  // when the cache has an answer. Meanwhile the cached rows are shown.
  const { data, isError, isFetching, refetch } = useQuery({
    queryKey: ['cockpit-snapshots', orgSlug, wsSlug, viewId],
    queryFn: () => listViewSnapshots(orgSlug, wsSlug, viewId),
    refetchOnMount: 'always',
  })
  const retry = () => void refetch()
  // With nothing to show, a failure takes the whole pane, and a retry turns it back into the
  // loading state. Once there are rows they stay, and a failure only puts a callout above them.
  if (!data)
    return isError && !isFetching ? (
      <PaneFailed title={t('cockpit.history.loadError')} onRetry={retry} />
    ) : (
      <PaneLoading rows={3} />
    )
  // Newest first. What would change nothing is no choice.
  const earlier = data.filter(({ layout }, at) => !isSame(layout, data[at - 1]?.layout ?? present))
  // Each snapshot is compared with the next newer one, the first with the present layout. With A
  // on the screen and snapshots A, B, B, C, the rows are the first B and C.
  return (
    <>
      {isError && (
        <RetryCallout onRetry={retry} isRetrying={isFetching}>
          {t('cockpit.history.loadError')}
        </RetryCallout>
      )}
      {earlier.length === 0 && <PaneEmpty title={t('cockpit.history.empty')} />}
      <ul className="grid max-h-72 overflow-y-auto">
        {earlier.map((snapshot) => (
          <SnapshotRow
            key={snapshot.id}
            snapshot={snapshot}
            onRestore={async () => {
              if (await restore(snapshot.id)) onDone()
            }}
          />
        ))}
      </ul>
    </>
  )
}

/** Earlier arrangements of a view, each of which can come back. */
export function CockpitHistoryButton(props: Props) {
  const t = useText()
  const button = useRef<HTMLButtonElement>(null)
  const panel = useRef<HTMLDivElement>(null)
  const [isOpen, setOpen] = useState(false)
  const close = () => {
    // The focus is moved only if it is still in the panel or has fallen back to the body. Somebody
    // who has gone on to another field meanwhile keeps their place.
    const { activeElement, body } = document
    // What is back is no choice any more: the button that was pressed may have gone with its row.
    if (panel.current && (activeElement === body || panel.current.contains(activeElement))) button.current?.focus()
    // Comes after the check, which needs the panel to be still on the page.
    setOpen(false)
  }
  // It stands at the end of the page, where the Tab key would not find it.
  useEffect(() => {
    // The panel can take the focus from code because of its `tabIndex` of -1, which keeps it out
    // of the Tab order itself.
    if (isOpen) panel.current?.focus()
  }, [isOpen])
  return (
    <>
      <Button
        ref={button}
        variant="ghost"
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        <History size={14} aria-hidden />
        {t('cockpit.history.button')}
      </Button>
      {isOpen && (
        <Popover label={t('cockpit.history.title')} anchorRef={button} isAtEnd onClose={() => setOpen(false)}>
          <div ref={panel} tabIndex={-1} className="grid w-84 gap-2 outline-none">
            <h3 className="px-2 font-semibold">{t('cockpit.history.title')}</h3>
            <Snapshots {...props} onDone={close} />
          </div>
        </Popover>
      )}
    </>
  )
}
