/*
 * Lists the proposed decisions with their age and lets a reader who may do so validate or reject
 * them in place. The widget filters and sorts the dashboard's decisions, then hands each row its
 * handlers; a handler left out takes the matching control away. An answer goes through decideOn,
 * which shares its lock with useRowLocks, so a row shows which answer was taken and blocks the
 * other one.
 */
import { Check, CircleCheck, Scale, Signpost, X } from 'lucide-react'
import type { PilotageDecision } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import type { Hue } from '../../../../ui/format/hues.ts'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { FitToHeightList } from '../../kit/FitToHeightList.tsx'
import { formatAgeShort, readConfigOption, readWidgetLimit } from '../../kit/options.ts'
import { decideOn, useRowLocks } from '../../kit/row-locks.ts'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetActions } from '../../widget-data.ts'
import type { CockpitWidgetProps } from '../../registry.ts'
import { RailRow } from './RailRow.tsx'

const DECISION_SORT_MODES = ['age', 'recent'] as const
const DAY_MS = 24 * 3600_000

/**
 * Date.parse gives NaN for a time it can't read, and the fallback turns that into now. Such a
 * decision has age 0: it is blue and comes last when the oldest go first.
 */
const createdAt = ({ createdAt: time }: PilotageDecision, now: number) => Date.parse(time) || now

/** The longer a decision waits, the warmer it is. */
function ageHue(decision: PilotageDecision, now: number): Hue {
  // Days are fractions, not calendar days: 84 hours are 3.5 days and give amber, and rose starts
  // at exactly 7 times 24 hours.
  const days = (now - createdAt(decision, now)) / DAY_MS
  return days >= 7 ? 'rose' : days >= 3 ? 'amber' : 'blue'
}

/**
 * The status is at once the key of the button, the value that is locked and the value that is
 * sent, so the three can't drift apart.
 */
const ANSWERS = [
  { status: 'validated', labelKey: 'cockpit.widgets.decToMake.validate', variant: 'secondary', Icon: Check },
  { status: 'rejected', labelKey: 'cockpit.widgets.decToMake.reject', variant: 'ghost', Icon: X },
] as const

interface RowProps {
  decision: PilotageDecision
  now: number
  /**
   * Left undefined, the title is plain text and the row doesn't react to a click.
   */
  onOpen: (() => void) | undefined
  /**
   * Left undefined, the row has no answer buttons.
   */
  onDecide: CockpitWidgetActions['onDecisionStatusChange']
}

function DecisionRow({ decision, now, onOpen, onDecide }: RowProps) {
  const t = useText()
  // The answer already taken for this decision, or undefined while it is free. The button of that
  // answer turns busy with a spinner, and the other one is disabled.
  const taken = useRowLocks()(decision)
  const { id, title, impact } = decision
  // The title button of RailRow stretches over the whole row. The answers sit one layer above it,
  // or a click on them would open the decision instead.
  return (
    <RailRow
      hue={ageHue(decision, now)}
      icon={<Scale size={14} aria-hidden />}
      title={title}
      onOpen={onOpen}
      end={
        <span className="shrink-0 text-xs text-(--hue) tabular-nums">{formatAgeShort(decision.createdAt, now)}</span>
      }
    >
      {impact?.trim() && <p className="line-clamp-2 text-xs wrap-anywhere text-muted">{impact}</p>}
      {onDecide && (
        <div className="relative z-1 flex flex-wrap items-center gap-1">
          {ANSWERS.map(({ status, labelKey, variant, Icon }) => (
            <Button
              key={status}
              variant={variant}
              size="sm"
              disabled={taken !== undefined && taken !== status}
              aria-busy={taken === status || undefined}
              onClick={() => void decideOn(decision, status, () => onDecide(id, status))}
            >
              {taken === status ? <Spinner /> : <Icon size={14} aria-hidden />}
              {t(labelKey)}
            </Button>
          ))}
        </div>
      )}
    </RailRow>
  )
}

/** The decisions that somebody proposed and nobody has taken. */
export default function DecisionsToMakeWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const now = useNow('minute')
  const isXs = isXsDensity(useWidgetDensity())
  const isOldestFirst = readConfigOption(config, 'sortMode', DECISION_SORT_MODES, 'age') === 'age'
  // filter and toSorted both make new arrays, so the dashboard's own list keeps its order. The
  // factor -1 turns the same comparison round for the newest first.
  const decisions = data.dashboard.decisions
    .filter(({ status }) => status === 'proposed')
    .toSorted((one, other) => (createdAt(one, now) - createdAt(other, now)) * (isOldestFirst ? 1 : -1))
  if (!decisions.length)
    return (
      <WidgetEmptyState
        icon={CircleCheck}
        tone="positive"
        title={t('cockpit.widgets.decToMake.empty')}
        hint={t('cockpit.widgets.decToMake.emptyHint')}
      />
    )
  // The number counts all proposed decisions. The configured limit applies only to the rows of the
  // larger layout.
  if (isXs)
    return (
      <WidgetBigNumber
        icon={Signpost}
        value={decisions.length}
        label={t('cockpit.widgets.decToMake.glance')}
        tone="warning"
      />
    )
  // Only an explicit false takes the answers away. While canManagePilotage is undefined they are
  // offered, provided there is a handler.
  const { onDecisionClick, onDecisionStatusChange, canManagePilotage } = actions
  return (
    <>
      <WidgetEyebrow icon={Signpost} label={t('cockpit.widgets.decisionsToMake')} meta={decisions.length} />
      <FitToHeightList as="ul" className="grid gap-2">
        {decisions.slice(0, readWidgetLimit(config, decisions.length)).map((decision) => (
          <DecisionRow
            key={decision.id}
            decision={decision}
            now={now}
            onOpen={onDecisionClick && (() => onDecisionClick(decision.id))}
            onDecide={canManagePilotage === false ? undefined : onDecisionStatusChange}
          />
        ))}
      </FitToHeightList>
    </>
  )
}
