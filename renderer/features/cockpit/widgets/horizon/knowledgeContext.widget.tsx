/*
 * Shows the number of documents in one tile, with the time of the latest update as its caption.
 * Loading and failed states replace the tile only while the total is zero, so a known figure is
 * never hidden by them.
 */
import { Library } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { formatTimeAgo } from '../../../../ui/format/date-format.ts'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { WidgetErrorState, WidgetLoadingState } from '../../kit/states.tsx'
import { WidgetStatTile } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'

/** How much the workspace has written down. */
export default function KnowledgeContextWidget({ data, actions }: CockpitWidgetProps) {
  const t = useText()
  const now = useNow('minute')
  const { documents = [], documentsTotal = 0, tier2Loading } = data
  const { openDashboardPanel } = actions
  // Tested before the error, so a zero that is both loading and unknown shows as loading.
  if (tier2Loading && !documentsTotal) return <WidgetLoadingState />
  if (!documentsTotal && data.unknown?.includes('documents')) return <WidgetErrorState />
  // Takes the first entry as it comes; nothing is sorted here, so the caption relies on the list's
  // own order.
  const [latest] = documents
  return (
    <WidgetStatTile
      isAlone
      icon={Library}
      hue="cyan"
      label={t('dashboard.hz.aiContext')}
      value={documentsTotal}
      caption={
        latest && documentsTotal > 0
          ? t('dashboard.hz.lastUpdate', { time: formatTimeAgo(latest.updatedAt, now) })
          : t('dashboard.hz.docCount')
      }
      onClick={openDashboardPanel && (() => openDashboardPanel('documents'))}
    />
  )
}
