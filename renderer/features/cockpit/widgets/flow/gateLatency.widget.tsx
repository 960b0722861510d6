/*
 * Lists approvals, decisions and agent requests that wait for a person, and marks those past the
 * limit in gates.ts. waitingGates merges and sorts them, and the widget compares their start times
 * with the current time. The order of the early returns matters: loading and unknown data are
 * ruled out before an empty list may count as good news.
 */
import { Bot, CloudOff, Hourglass, Scale, Workflow, type LucideIcon } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import type { Hue } from '../../../../ui/format/hues.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { formatAgeShort } from '../../kit/options.ts'
import { HueChip, OpenRow } from '../../kit/ScrollList.tsx'
import { WidgetBigNumber, WidgetEmptyState, WidgetLoadingState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { PartialNote } from '../attention/PartialNote.tsx'
import { GATE_BREACH_MS, waitingGates, type WaitingGate } from './gates.ts'

/**
 * Icon and color by kind; the Record type demands an entry for each kind that a gate can have.
 */
const KINDS: Record<WaitingGate['kind'], { icon: LucideIcon; look: string }> = {
  pipeline: { icon: Workflow, look: 'text-cyan' },
  decision: { icon: Scale, look: 'text-violet' },
  agent: { icon: Bot, look: 'text-emerald' },
}

/** Everything that waits for a person, longest first. */
export default function GateLatencyWidget({ data, actions }: CockpitWidgetProps) {
  const t = useText()
  const now = useNow('minute')
  const isXs = isXsDensity(useWidgetDensity())
  const gates = waitingGates(data, actions)
  // A wait of exactly 48 hours is still within the limit, and 49 hours is over it. A time that
  // can't be read gives NaN, for which the comparison is false, so such a gate is never a breach.
  const isBreached = ({ since }: WaitingGate) => now - Date.parse(since) > GATE_BREACH_MS
  const breaches = gates.filter(isBreached).length
  const { tier2Loading: isLoadingMore = false, areGatesUnknown: isPartlyUnknown = false } = data
  // None so far is not "nothing waits".
  if (!gates.length && isLoadingMore) return <WidgetLoadingState />
  // Loading was tested first, so it wins when both flags are set.
  if (!gates.length && isPartlyUnknown)
    return <WidgetEmptyState icon={CloudOff} tone="danger" title={t('cockpit.widgets.inbox.incomplete')} />
  // Breaches take over the figure: 2 of 5 show as 2 in "danger", 0 of 5 as 5 in "warning", and an
  // empty list as 0 in "positive".
  if (isXs)
    return (
      <WidgetBigNumber
        icon={Hourglass}
        value={formatNumber(breaches || gates.length)}
        label={breaches ? t('cockpit.widgets.gateLatency.glanceBreach') : t('cockpit.widgets.gateLatency.glance')}
        tone={breaches ? 'danger' : gates.length ? 'warning' : 'positive'}
      />
    )
  if (!gates.length)
    return (
      <WidgetEmptyState
        icon={Hourglass}
        tone="positive"
        title={t('cockpit.widgets.gateLatency.empty')}
        hint={t('cockpit.widgets.gateLatency.emptyHint')}
      />
    )
  const hueOf = (gate: WaitingGate): Hue => (isBreached(gate) ? 'rose' : 'amber')
  // Here at least one gate is known, so gaps in the data become a note in the heading instead of
  // replacing the list.
  return (
    <>
      <WidgetEyebrow
        icon={Hourglass}
        hue={breaches ? 'rose' : 'amber'}
        label={t('cockpit.widgets.gateLatency')}
        meta={
          breaches ? (
            <span className="text-rose">{t('cockpit.widgets.gateLatency.breachMeta', { count: breaches })}</span>
          ) : (
            formatNumber(gates.length)
          )
        }
        trailing={(isLoadingMore || isPartlyUnknown) && <PartialNote isLoading={isLoadingMore} />}
      />
      <ul className="min-h-0 flex-1 overflow-y-auto">
        {gates.map((gate) => {
          // An age that comes back as null or undefined shows as a dash in the chip.
          const { icon: Icon, look } = KINDS[gate.kind]
          return (
            <OpenRow
              key={gate.id}
              hue={hueOf(gate)}
              title={gate.label}
              lead={<Icon size={14} aria-hidden className={`shrink-0 ${look}`} />}
              chip={<HueChip>{formatAgeShort(gate.since, now) ?? '—'}</HueChip>}
              onClick={gate.onClick}
            />
          )
        })}
      </ul>
    </>
  )
}
