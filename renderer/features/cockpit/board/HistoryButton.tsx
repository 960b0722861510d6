/*
 * Offers earlier layouts of a view in a menu below a button. The menu mounts the list, which loads
 * the snapshots; picking one closes the menu and starts the restore, during which the button is
 * disabled. The busy state is therefore kept beside the button and not in the list, which is gone
 * by then.
 */
import { useQuery } from '@tanstack/react-query'
import { History, RotateCcw } from 'lucide-react'
import { useRef, useState } from 'react'
import { listViewSnapshots, type CockpitLayout, type CockpitViewSnapshot } from '../../../api/cockpit-views.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatDateTime, formatTimeAgo } from '../../../ui/format/date-format.ts'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { AnchoredMenu } from '../../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../../ui/menu/AnchoredMenuItem.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import type { CockpitPlace } from '../data/views.ts'
import { isSame } from '../state/is-same.ts'

interface Props {
  place: CockpitPlace
  viewId: string
  /** As it is now. */
  layout: CockpitLayout
  /**
   * Answers nothing about success, and the menu doesn't wait for it.
   */
  restore(snapshotId: string): Promise<void>
}
const WHEN = { day: 'numeric', month: 'short', hour: '2-digit', minute: '2-digit' } as const

function Snapshots({
  place: { orgSlug, wsSlug },
  viewId,
  layout: present,
  onPick,
}: Omit<Props, 'restore'> & { onPick(id: string): void }) {
  const t = useText()
  const now = useNow('minute')
  // The key is the same as in `CockpitHistoryButton`, so under one query client both share a cache
  // entry, and what is stored there must keep the same shape for both.
  const { data, isError, refetch } = useQuery({
    queryKey: ['cockpit-snapshots', orgSlug, wsSlug, viewId],
    queryFn: () => listViewSnapshots(orgSlug, wsSlug, viewId),
    refetchOnMount: 'always',
  })
  // Only a failure with nothing loaded takes the place of the list. Rows from an earlier load stay
  // usable.
  if (isError && !data) return <PaneFailed title={t('cockpit.history.loadError')} onRetry={() => void refetch()} />
  if (!data) return <PaneLoading rows={3} />
  // Newest first. What would change nothing is no choice.
  const earlier = data.filter(({ layout }, at) => !isSame(layout, data[at - 1]?.layout ?? present))
  // Checked after filtering: a single snapshot equal to the present layout also counts as empty.
  if (!earlier.length) return <PaneEmpty title={t('cockpit.history.empty')} />
  const lineOf = ({ createdAt, layout }: CockpitViewSnapshot) =>
    `${formatDateTime(createdAt, WHEN)} · ${t('cockpit.history.widgets', { count: layout.items.length })}`
  // The items are returned without an element around them, so they stand directly in the menu.
  return earlier.map((snapshot) => (
    <AnchoredMenuItem
      key={snapshot.id}
      icon={<RotateCcw />}
      label={formatTimeAgo(snapshot.createdAt, now)}
      hint={lineOf(snapshot)}
      onPick={() => onPick(snapshot.id)}
    />
  ))
}

/** Earlier arrangements of a view, each of which can come back. */
export function HistoryButton({ place, viewId, layout, restore }: Props) {
  const t = useText()
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const [isBusy, setBusy] = useState(false)
  const bringBack = async (snapshotId: string) => {
    // Closing comes first, so no second snapshot can be picked while one is on its way.
    setOpen(false)
    setBusy(true)
    // A rejection would skip the next line and leave the button disabled, so `restore` has to deal
    // with its own failures.
    await restore(snapshotId)
    setBusy(false)
  }
  return (
    <>
      <Button
        ref={button}
        variant="ghost"
        aria-haspopup="menu"
        aria-expanded={isOpen}
        aria-busy={isBusy}
        disabled={isBusy}
        onClick={() => setOpen(!isOpen)}
      >
        <History size={14} aria-hidden />
        {t('cockpit.history.button')}
      </Button>
      {isOpen && (
        <AnchoredMenu
          label={t('cockpit.history.title')}
          anchorRef={button}
          onClose={() => setOpen(false)}
          className="max-h-72 w-80"
        >
          <Snapshots place={place} viewId={viewId} layout={layout} onPick={(id) => void bringBack(id)} />
        </AnchoredMenu>
      )}
    </>
  )
}
