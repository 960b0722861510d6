import { useId } from 'react'
import type { CockpitLayoutItem, WidgetConfig } from '../../../api/cockpit-views.ts'
import type { PilotageAgent } from '../../../api/pilotage.ts'
import { useText } from '../../../core/i18n.ts'
import { Input } from '../../../ui/Input.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import type { CockpitPlace } from '../data/views.ts'
import { definitionOf } from '../registry.ts'

interface Props {
  /** The widget that is being set up; without one the panel is closed. */
  item: CockpitLayoutItem | undefined
  place: CockpitPlace
  lockProjectId: string | undefined
  agents: readonly PilotageAgent[]
  /** The whole configuration, at each change. */
  onChange(config: WidgetConfig): void
  onClose(): void
}

/** The settings of one widget. Each change is saved by itself. */
export default function WidgetConfigPanel({ item, onChange, onClose }: Props) {
  const t = useText()
  const id = useId()
  const definition = definitionOf(item?.widgetType ?? '')
  const { title = '', ...others } = item?.config ?? {}
  return (
    <SlidePanel open={item !== undefined} onClose={onClose} title={t('cockpit.widgets.configure')} width={440}>
      <div className="grid gap-1.5 p-5">
        <label htmlFor={id} className="text-xs font-semibold text-muted">
          {t('cockpit.widgets.cfg.common.title')}
        </label>
        <Input
          id={id}
          value={title}
          placeholder={definition && t(definition.titleKey)}
          onChange={({ target: { value } }) => onChange(value.trim() ? { ...others, title: value } : others)}
        />
      </div>
    </SlidePanel>
  )
}
