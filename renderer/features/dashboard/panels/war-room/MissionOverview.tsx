/*
 * Sums up a mission: its status and tags, signal badges for risk, momentum and attention, and the
 * next action. The judgements come from the functions in signals.ts, and the tables here only turn
 * them into badge colours. Status changes take two ways: the menu sets a status, while the return
 * button only switches the status mode back to projected.
 */
import { BellRing, Gauge, TrendingDown, TrendingUp, Undo2 } from 'lucide-react'
import type { CockpitEvent, CockpitMission } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge, type BadgeVariant } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { Tag } from '../../../../ui/layout/Tag.tsx'
import { Tooltip } from '../../../../ui/Tooltip.tsx'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { cockpitStatusLabel, MissionStatusMenu } from '../../../cockpit/public.ts'
import { quietly } from '../../data/panel-actions.ts'
import { useInHomePanels } from '../home-panels.ts'
import { attentionOf, momentumOf, nextActionOf, riskLevelOf } from './signals.ts'

/**
 * The level picks the colour here and is also part of the text key, so a new level needs an entry
 * here and a text.
 */
const RISKS = { critical: 'error', high: 'warning', moderate: 'accent', low: 'default' } as const
/**
 * Typed by what momentumOf returns, so a value added there fails to compile until it has a colour.
 */
const MOMENTA: Record<ReturnType<typeof momentumOf>, BadgeVariant> = {
  accelerating: 'success',
  steady: 'default',
  slowing: 'warning',
  inactive: 'error',
}

interface Props {
  mission: CockpitMission
  events: readonly CockpitEvent[]
}

function Signals({ mission, events }: Props) {
  const t = useText()
  // Momentum is judged against the current time, so it can change although no new event has come
  // in.
  const now = useNow('minute')
  const risk = riskLevelOf(mission)
  const momentum = momentumOf(events, now)
  const attention = attentionOf(mission)
  // Steady shares the upward arrow with accelerating; only the badge colour and the text tell them
  // apart.
  const MomentumIcon = momentum === 'slowing' || momentum === 'inactive' ? TrendingDown : TrendingUp
  return (
    <section aria-label={t('cockpit.mission.signals')} className="flex flex-wrap gap-1.5">
      <Badge variant={RISKS[risk]}>
        <Gauge aria-hidden />
        {t(`cockpit.warroom.${risk}`)}
      </Badge>
      <Badge variant={MOMENTA[momentum]}>
        <MomentumIcon aria-hidden />
        {t(`cockpit.warroom.${momentum}`)}
      </Badge>
      {attention && (
        <Tooltip text={t(attention.key, attention.values)}>
          <Badge variant="warning">
            <BellRing aria-hidden />
            {t('cockpit.warroom.attentionRequired')}
          </Badge>
        </Tooltip>
      )}
    </section>
  )
}

/** How the mission stands, what speaks for and against it, and what comes next. */
export function MissionOverview({ mission, events }: Props) {
  const t = useText()
  const { canManage, setMissionStatus, actions } = useInHomePanels()
  const { id, status, module, priorityLabel, sprintName, blockedReason } = mission
  // Null while no projected status is known. The override note is then left out, and the return
  // button appears without the status in brackets.
  const projected = mission.lastProjectedStatus ? cockpitStatusLabel(mission.lastProjectedStatus) : null
  // The note about the override is for everybody, but the button that ends it needs canManage too.
  const isManual = mission.statusMode === 'manual'
  // May be empty, and then the callout is missing. The blocked reason is shown inside that callout
  // only, and only while the status is blocked.
  const next = nextActionOf(mission)
  return (
    <section aria-label={t('cockpit.mission.panelOverview')} className="grid gap-3">
      <div className="flex flex-wrap items-center gap-1.5">
        <MissionStatusMenu status={status} onChange={canManage ? (to) => setMissionStatus(id, to) : undefined} />
        {module && <Tag hue="blue">{module}</Tag>}
        {priorityLabel && <Tag hue="violet">{priorityLabel}</Tag>}
        {sprintName && <Tag>{sprintName}</Tag>}
      </div>
      {isManual && projected && (
        <p className="text-xs leading-4.5 text-muted">
          {t('cockpit.mission.manualOverrideActive')} {projected}.
        </p>
      )}
      {isManual && canManage && (
        <Button
          variant="secondary"
          size="sm"
          className="justify-self-start"
          onClick={() => quietly(actions.changeMission(id, { statusMode: 'projected' }))}
        >
          <Undo2 size={14} aria-hidden />
          {t('cockpit.mission.returnToAuto')}
          {projected && ` (${projected})`}
        </Button>
      )}
      <Signals mission={mission} events={events} />
      {next && (
        <Callout tone={next.tone}>
          <span className="block text-xs text-muted">{t('cockpit.warroom.nextAction')}</span>
          {t(next.key, next.values)}
          {status === 'blocked' && blockedReason && <span className="mt-1 block font-medium">{blockedReason}</span>}
        </Callout>
      )}
    </section>
  )
}
