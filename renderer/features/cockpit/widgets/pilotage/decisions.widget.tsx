/*
 * Lists the dashboard's decisions with a status select on each row, or shows one big number at the
 * xs density. The decisions are cut to the configured limit first, and the counts, the filter and
 * the empty states all work on that cut list. Settled decisions stay hidden until the eye button
 * brings them out. Status changes, clicks and creation leave through callbacks in `actions`; the
 * widget's own state is just whether settled decisions are shown.
 */
import { CircleCheck, CircleDashed, CircleX, Eye, EyeOff, History, Plus, Scale, type LucideIcon } from 'lucide-react'
import { useState } from 'react'
import type { PilotageDecision } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { SelectField } from '../../../../ui/select/SelectField.tsx'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { FitToHeightList } from '../../kit/FitToHeightList.tsx'
import { OpensMark } from '../../kit/OpensMark.tsx'
import { readWidgetLimit } from '../../kit/options.ts'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'

type Status = PilotageDecision['status']
/**
 * The order here is the order of the options in each row's select. The label keys are built from
 * these values (`proposed` reads `cockpit.decisionStatus.proposed`), so a new status needs a text
 * as well as an icon.
 */
const STATUSES = ['proposed', 'validated', 'rejected', 'superseded'] as const
const ICONS: Record<Status, [LucideIcon, string]> = {
  proposed: [CircleDashed, 'text-amber'],
  validated: [CircleCheck, 'text-emerald'],
  rejected: [CircleX, 'text-rose'],
  superseded: [History, 'text-faint'],
}
/**
 * A status that `ICONS` doesn't know counts as open. Such a decision stays in the list instead of
 * disappearing behind the eye button.
 */
const isResolved = ({ status }: PilotageDecision) => status !== 'proposed' && status in ICONS

interface RowProps {
  decision: PilotageDecision
  /**
   * Left out where the person may not change the status; the select is then disabled.
   */
  onStatusChange?: ((decisionId: string, status: Status) => Promise<void>) | undefined
  onClick?: ((decisionId: string) => void) | undefined
}

function DecisionRow({ decision, onStatusChange, onClick }: RowProps) {
  const t = useText()
  const { id, title, impact, status } = decision
  // The type rules out an unknown status, but the data may still hold one. Without the fallback,
  // destructuring `undefined` would throw and take the whole list down.
  const [Icon, look] = ICONS[status] ?? ICONS.proposed
  const words = (
    <>
      <span className="truncate font-medium">{title}</span>
      {impact && <span className="truncate text-xs text-faint">{impact}</span>}
    </>
  )
  // The title button stretches its `before` layer over the whole `li`, which is why the `li` is
  // `relative`. That makes the entire row clickable without putting the select inside a button.
  // The select needs its `z-1` to lie above that layer, or a click on it would open the decision.
  return (
    <li
      className={`group relative flex flex-wrap items-center gap-x-2.5 gap-y-1.5 rounded-lg border border-line bg-elevated/40 px-3 py-2 ${onClick ? 'transition hover:border-line-strong hover:bg-hover' : ''}`}
    >
      <Icon size={14} aria-hidden className={`shrink-0 ${look}`} />
      {onClick ? (
        <button
          type="button"
          onClick={() => onClick(id)}
          className="grid min-w-0 flex-1 basis-44 text-left before:absolute before:inset-0 before:rounded-lg"
        >
          {words}
        </button>
      ) : (
        <span className="grid min-w-0 flex-1 basis-44">{words}</span>
      )}
      <SelectField
        value={status}
        ariaLabel={title}
        options={STATUSES.map((value) => ({ value, label: t(`cockpit.decisionStatus.${value}`) }))}
        disabled={!onStatusChange}
        onChange={(next) => void onStatusChange?.(id, next).catch(() => {})}
        className="relative z-1 ml-auto w-28 shrink-0"
        triggerClassName="quillon-input quillon-input-compact"
      />
      {onClick && <OpensMark className="absolute top-1/2 right-0 -translate-y-1/2" />}
    </li>
  )
}

/** What was proposed, and what became of it. */
export default function DecisionsWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const [showsResolved, setShowsResolved] = useState(false)
  const isXs = isXsDensity(useWidgetDensity())
  const all = data.dashboard.decisions
  // A decision beyond the limit is neither listed nor counted anywhere below.
  const decisions = all.slice(0, readWidgetLimit(config, all.length))
  const countOf = (status: Status) => decisions.filter((decision) => decision.status === status).length
  const resolved = decisions.filter(isResolved).length
  const proposed = countOf('proposed')
  // This return has to stay below the hooks, because the density may change between renders and
  // React needs the same hooks each time. With 2 proposed out of 7 the number is 2 in the warning
  // tone; with none proposed it is 7 in the neutral tone.
  if (isXs)
    return (
      <WidgetBigNumber
        icon={Scale}
        value={proposed || decisions.length}
        label={t('cockpit.widgets.decisions')}
        tone={proposed ? 'warning' : 'neutral'}
      />
    )

  const shown = decisions.filter((decision) => showsResolved || !isResolved(decision))
  // Only an explicit `false` takes the right away; a missing value counts as permission.
  const canManage = actions.canManagePilotage !== false
  const onCreate = canManage ? actions.onCreateDecision : undefined
  // Joins the title of the empty state only when it is above zero. Superseded decisions count in
  // `resolved` but are not named in that title.
  const rejected = countOf('rejected')
  // The eyebrow's `meta` falls through in steps: the number of listed rows, then a green check
  // with the settled count, then nothing. With 4 settled, hidden decisions and no open one, it
  // shows the check with 4, and the list gives way to the positive empty state.
  return (
    <>
      <WidgetEyebrow
        icon={Scale}
        label={t('cockpit.widgets.decisions')}
        meta={
          shown.length ||
          (resolved > 0 && (
            <span className="flex items-center gap-1 text-emerald">
              <CircleCheck size={12} aria-hidden />
              {resolved}
            </span>
          ))
        }
        trailing={
          <>
            {resolved > 0 && (
              <IconButton
                size="sm"
                icon={showsResolved ? <EyeOff /> : <Eye />}
                label={
                  showsResolved
                    ? t('cockpit.decisions.hideResolved')
                    : t('cockpit.decisions.showResolved', { count: resolved })
                }
                onClick={() => setShowsResolved(!showsResolved)}
              />
            )}
            {onCreate && (
              <IconButton size="sm" icon={<Plus />} label={t('cockpit.decisions.create')} onClick={onCreate} />
            )}
          </>
        }
      />
      {shown.length > 0 ? (
        <FitToHeightList as="ul" className="grid gap-2">
          {shown.map((decision) => (
            <DecisionRow
              key={decision.id}
              decision={decision}
              onStatusChange={canManage ? actions.onDecisionStatusChange : undefined}
              onClick={actions.onDecisionClick}
            />
          ))}
        </FitToHeightList>
      ) : resolved > 0 ? (
        <WidgetEmptyState
          icon={CircleCheck}
          tone="positive"
          title={[
            t('cockpit.decisions.validated', { count: countOf('validated') }),
            ...(rejected > 0 ? [t('cockpit.decisions.rejected', { count: rejected })] : []),
          ].join(' · ')}
          hint={t('cockpit.decisions.allResolvedHint')}
        />
      ) : (
        <WidgetEmptyState icon={Scale} title={t('cockpit.decisions.emptyHint')} />
      )}
    </>
  )
}
