/*
 * Maps the panel's sections to the shared tab bar, with a coloured badge in the place of each
 * count. The ids also form part of the translation keys, so a new id needs a label text and a hint
 * text of its own.
 */
import { useText } from '../../../core/i18n.ts'
import { Tabs } from '../../../ui/layout/Tabs.tsx'

export type LocalRunnersTabId = 'execution' | 'models' | 'apps' | 'repositories' | 'queue' | 'runs'

/**
 * The keys are the allowed values of `tone`; `nothing` adds no class.
 */
const TONES = {
  working: 'text-success',
  attention: 'text-warning',
  look: 'text-accent-text',
  nothing: '',
}

export interface LocalRunnersTab {
  id: LocalRunnersTabId
  badge: string
  tone: keyof typeof TONES
}

interface Props {
  tabs: LocalRunnersTab[]
  activeTab: LocalRunnersTabId
  panelId: string
  onChange(id: LocalRunnersTabId): void
}

/** The parts of the panel, each with how it stands. */
export function LocalRunnersTabs({ tabs, activeTab, panelId, onChange }: Props) {
  const t = useText()
  return (
    <Tabs
      label={t('desktop.localRunners.panel.sections')}
      panelId={panelId}
      current={activeTab}
      onChange={onChange}
      className="px-5"
      tabs={tabs.map(({ id, badge, tone }) => ({
        id,
        label: t(`desktop.localRunners.tabs.${id}`),
        count: <span className={TONES[tone]}>{badge}</span>,
      }))}
    />
  )
}
