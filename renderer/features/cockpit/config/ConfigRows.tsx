/*
 * Draws one setting of a widget as a titled section with the control that its kind calls for: a
 * toggle, a list of agents or a row of chips. The stored configuration is only read here. A choice
 * goes up through onChange as the touched keys alone, and the caller merges them into the rest.
 */
import { useId, type ReactNode } from 'react'
import type { WidgetConfig } from '../../../api/cockpit-views.ts'
import type { PilotageAgent } from '../../../api/pilotage-records.ts'
import { useText } from '../../../core/i18n.ts'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import type { CockpitPlace } from '../data/views.ts'
import { useAgentOptions } from './agent-options.ts'
import { AgentPickerList } from './AgentPickerList.tsx'
import { chatModeChange, readMultiSegmentOption, readSegmentOption, type ConfigOption } from './schema.ts'

interface SectionProps {
  label: string
  description?: string
  control?: ReactNode
  children?: ReactNode
}

/** One question about a widget. */
export function WidgetConfigSection({ label, description, control, children }: SectionProps) {
  // Ties the section to its heading for screen readers; the id has to differ between the many
  // sections of one panel.
  const id = useId()
  return (
    <section aria-labelledby={id} className="grid gap-2 border-t border-line py-4 first:border-0 first:pt-0">
      <div className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <h3 id={id} className="font-semibold">
            {label}
          </h3>
          {description && <p className="text-xs text-muted">{description}</p>}
        </div>
        {control}
      </div>
      {children}
    </section>
  )
}

interface Props {
  option: ConfigOption
  widgetType: string
  config: WidgetConfig | undefined
  place: CockpitPlace
  agents: readonly PilotageAgent[]
  onChange(change: WidgetConfig): void
}

export function ConfigOptionRow({ option, widgetType, config, place, agents, onChange }: Props) {
  const t = useText()
  const isPicker = option.kind === 'agentPicker'
  // Called for options of every kind, before the early returns, because hooks must run in the same
  // order at each render. The last argument keeps the other kinds from loading agents.
  const { options, isLoading, isWhole } = useAgentOptions(place, widgetType, agents, isPicker)
  const { key } = option
  const label = t(option.labelKey)
  const description = t(option.descriptionKey)
  if (option.kind === 'toggle')
    return (
      <WidgetConfigSection
        label={label}
        description={description}
        control={
          <Toggle checked={config?.[key] === true} ariaLabel={label} onChange={(isOn) => onChange({ [key]: isOn })} />
        }
      />
    )
  if (isPicker) {
    const stored = config?.[key]
    // A chat without a target reads as 'pell', the id of the option that heads its list. Other
    // widgets have nothing selected then, so no agent is reported as gone. An empty string counts
    // as absent.
    const selected = typeof stored === 'string' && stored ? stored : widgetType === 'chat' ? 'pell' : undefined
    return (
      <WidgetConfigSection label={label} description={description}>
        {isLoading ? (
          <p role="status">{t('cockpit.widgets.cfg.chat.loadingAgents')}</p>
        ) : (
          <AgentPickerList
            label={label}
            agents={options}
            selectedId={selected}
            onSelect={(agentId) => onChange({ [key]: agentId })}
            emptyLabel={t('cockpit.widgets.cfg.agentObs.noAgents')}
            unknownLabel={isWhole ? t('cockpit.widgets.cfg.agentObs.agentMissing') : undefined}
          />
        )}
      </WidgetConfigSection>
    )
  }
  // Null marks a single choice, and choose tests for it. Either way chosen is a list, so the chips
  // are drawn alike.
  const several = option.isMultiple ? readMultiSegmentOption(config, option) : null
  const chosen = several ?? [readSegmentOption(config, option)]
  const choose = (value: string) => {
    // Starts from the values as read, so unknown stored ones drop out with the next click. With
    // agent and mission on, a click on mission leaves agent; a click on agent then leaves an empty
    // list, which changedConfig removes.
    if (several)
      return onChange({ [key]: several.includes(value) ? several.filter((one) => one !== value) : [...several, value] })
    // The mode of a chat brings further keys with it, so it can't be sent as a single one.
    onChange(widgetType === 'chat' && key === 'mode' ? chatModeChange(config, value) : { [key]: value })
  }
  return (
    <WidgetConfigSection label={label} description={description}>
      <div className="flex flex-wrap gap-1.5">
        {option.options.map(({ value, labelKey }) => (
          <FilterChip key={value} isOn={chosen.includes(value)} onChange={() => choose(value)}>
            {t(labelKey)}
          </FilterChip>
        ))}
      </div>
    </WidgetConfigSection>
  )
}
