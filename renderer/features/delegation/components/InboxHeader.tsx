import { RefreshCw, Settings2 } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import type { Tab } from '../data/selection.ts'

interface Props {
  tab: Tab
  onTab(tab: Tab): void
  itemCount: number
  isLoading: boolean
  onRefresh(): void
  /** The section that the second button opens. */
  preferencesId: string
  isPreferencesOpen: boolean
  onPreferences(): void
}

export function InboxHeader({ tab, onTab, itemCount, isLoading, onRefresh, ...preferences }: Props) {
  const t = useText()
  return (
    <ScreenHeader
      title={t('delegation.title')}
      tabs={
        <Segments
          label={t('delegation.title')}
          current={tab}
          onChange={onTab}
          tabs={[
            { id: 'actions', label: t('delegation.actions'), ...(itemCount > 0 && { count: itemCount }) },
            { id: 'deliveries', label: t('delegation.deliveries') },
          ]}
        />
      }
    >
      <div className="flex items-center gap-1">
        <IconButton
          icon={<RefreshCw className={isLoading ? 'animate-spin' : ''} />}
          label={t('delegation.refresh')}
          tooltipPosition="bottom"
          disabled={isLoading}
          onClick={onRefresh}
        />
        <IconButton
          icon={<Settings2 />}
          label={t('delegation.preferences')}
          tooltipPosition="bottom"
          aria-expanded={preferences.isPreferencesOpen}
          aria-controls={preferences.preferencesId}
          onClick={preferences.onPreferences}
        />
      </div>
    </ScreenHeader>
  )
}
