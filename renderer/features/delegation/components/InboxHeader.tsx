import { RefreshCw, Settings2 } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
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
  const tabButton = (name: Tab, label: string, count = 0) => (
    <button
      type="button"
      aria-current={tab === name ? 'page' : undefined}
      onClick={() => onTab(name)}
      className="flex items-center gap-2 rounded-md px-3 py-1.5 text-sm leading-4 font-medium text-muted transition hover:text-ink aria-[current=page]:bg-press aria-[current=page]:text-ink"
    >
      {label}
      {count > 0 && <span className="text-xs text-faint tabular-nums">{count}</span>}
    </button>
  )
  return (
    <header className="flex h-14 shrink-0 items-center gap-4 border-b border-line px-4">
      <h1 className="truncate pl-1 text-base font-semibold">{t('delegation.title')}</h1>
      <nav aria-label={t('delegation.title')} className="flex rounded-lg border border-line bg-surface p-0.5">
        {tabButton('actions', t('delegation.actions'), itemCount)}
        {tabButton('deliveries', t('delegation.deliveries'))}
      </nav>
      <div className="ml-auto flex items-center gap-1">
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
    </header>
  )
}
