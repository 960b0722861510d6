/*
 * Draws one agent as a card with its name, role, state and figures. The agent comes from the
 * parent, while the card asks for the statistics itself by the agent's id, so it can be shown
 * before they arrive and fills in later. A click opens the agent; a right click and the button in
 * the corner both report a point at which the parent opens the menu.
 */
import { Bot, CircleCheck, CircleDollarSign, History, Target } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Agent, AgentStats } from '../../../api/agents.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { formatDollars, formatPercent } from '../../../ui/format/number-format.ts'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { PremiumCard } from '../../../ui/PremiumCard.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useAgentStats } from '../data/team-data.ts'
import { formatLastActivity } from './activity.ts'
import { CardActions, type MenuPoint } from './CardActions.tsx'

/**
 * Lists the states that differ from the good one. A health that is missing here gets the green of
 * success, and its text falls back to that for healthy.
 */
const HEALTH: Record<string, string> = { warning: 'bg-warning', critical: 'bg-error' }
/**
 * The hue of the tag for each known data scope. The keys are also the ends of the translation
 * keys, so a new scope needs its text as well.
 */
const SCOPES = { own: 'slate', team: 'emerald', workspace: 'cyan' } as const

/**
 * Narrows a free string to a key of SCOPES, so that the lookup and the text key are typed.
 * Object.hasOwn looks at own keys alone; with "in", a value such as "toString" would pass.
 */
const isScope = (data: string | undefined): data is keyof typeof SCOPES =>
  data !== undefined && Object.hasOwn(SCOPES, data)

interface Props {
  orgSlug: string
  wsSlug: string
  agent: Agent
  /** It works on a mission now. */
  isRunning: boolean
  /**
   * Hides the cost figure when false; the other figures are shown regardless.
   */
  showAiCosts: boolean
  /**
   * Passed on to PremiumCard. It is the place among the cards, not part of the agent's identity.
   */
  index: number
  onOpen(): void
  /**
   * The point is in window coordinates, whether it comes from the mouse or from the button.
   */
  onMenu(point: MenuPoint): void
}

/**
 * The icon says nothing to a screen reader, so the label is repeated as hidden text before the
 * value; the tooltip gives the same words to those who see the icon.
 */
function Figure({ icon, label, children }: { icon: ReactNode; label: string; children: ReactNode }) {
  return (
    <Tooltip text={label}>
      <span className="inline-flex items-center gap-1 tabular-nums [&_svg]:size-3 [&_svg]:text-faint">
        {icon}
        <span className="sr-only">{label}: </span>
        {children}
      </span>
    </Tooltip>
  )
}

/**
 * Needs loaded statistics, so the card draws it only when it has them. With no missions the rate
 * is a dash, since zero percent would read as failure. The rate is a fraction: 0.875 becomes 87.5,
 * is rounded to 88 and then formatted as a percentage.
 */
function Figures({ stats, showAiCosts }: { stats: AgentStats; showAiCosts: boolean }) {
  const t = useText()
  return (
    <>
      <Figure icon={<Target aria-hidden />} label={t('team.detail.missions')}>
        {stats.missionCount}
      </Figure>
      <Figure icon={<CircleCheck aria-hidden />} label={t('team.detail.successRate')}>
        {stats.missionCount ? formatPercent(Math.round(stats.successRate * 100)) : '—'}
      </Figure>
      {showAiCosts && (
        <Figure icon={<CircleDollarSign aria-hidden />} label={t('team.detail.cost')}>
          {formatDollars(stats.costThisMonth)}
        </Figure>
      )}
    </>
  )
}

/** An agent of the team: what it is for, and how it does. */
export function AgentRosterCard({ orgSlug, wsSlug, agent, isRunning, showAiCosts, index, onOpen, onMenu }: Props) {
  const t = useText()
  // Ticks by the minute, so the words about the last activity move on while the card stays open.
  const now = useNow('minute')
  // Undefined until loaded. Meanwhile the health dot and the last activity are missing, and the
  // autonomy mode takes the place of the figures.
  const stats = useAgentStats(orgSlug, wsSlug, agent.id)
  // The scope may be absent or hold a value unknown here; both leave the card without a tag.
  const { description, isSystem, roleName, autonomyMode, scope } = agent
  // An empty name gets the word for untitled, also in the label of the menu button, which would
  // otherwise name nothing.
  const name = agent.name || t('common.untitled')
  return (
    <PremiumCard
      index={index}
      tint={isSystem ? 'amber' : 'indigo'}
      ring={isSystem}
      padding="p-3.5"
      onClick={onOpen}
      onContextMenu={(event) => {
        // Keeps the browser's own menu from opening over that of the card.
        event.preventDefault()
        // clientX and clientY count from the corner of the window, like the rectangle that
        // CardActions measures, so the parent can treat both points alike.
        onMenu({ x: event.clientX, y: event.clientY })
      }}
    >
      <div className="flex items-start gap-2.5">
        <span className="relative grid size-9 shrink-0 place-items-center rounded-md bg-ai/12 text-ai">
          <Bot size={18} aria-hidden />
          {isRunning && (
            <span
              role="img"
              aria-label={t('team.agents.running')}
              className="absolute -right-0.5 -bottom-0.5 size-2.5 animate-pulse rounded-full border-2 border-surface bg-success"
            />
          )}
        </span>
        <div className="min-w-0 flex-1">
          <p className="flex items-center gap-1.5">
            <Tooltip text={name} onlyWhenTruncated className="flex min-w-0">
              <span className="truncate leading-5 font-semibold">{name}</span>
            </Tooltip>
            {/* Who has not worked yet does neither well nor badly. */}
            {stats && stats.missionCount > 0 && (
              <Tooltip text={textFor(`team.agents.health.${stats.health}`, t('team.agents.health.healthy'))}>
                <span
                  role="img"
                  aria-label={textFor(`team.agents.health.${stats.health}`, t('team.agents.health.healthy'))}
                  className={`size-2 shrink-0 rounded-full ${HEALTH[stats.health] ?? 'bg-success'}`}
                />
              </Tooltip>
            )}
          </p>
          <p className="truncate text-xs leading-4 text-muted">{roleName}</p>
        </div>
        {isSystem && <Badge className="mt-0.5">{t('team.agents.system')}</Badge>}
        {agent.status !== 'active' && (
          <Badge className="mt-0.5" variant={agent.status === 'paused' ? 'warning' : 'default'}>
            {textFor(`agent.status.${agent.status}`, agent.status)}
          </Badge>
        )}
        <CardActions name={name} onOpen={onMenu} />
      </div>
      <p className="mt-2 truncate text-xs leading-4.5 text-muted">{description || t('team.agents.noDescription')}</p>
      <div className="mt-auto flex items-center gap-3 text-xs leading-4 text-muted">
        {stats ? (
          <Figures stats={stats} showAiCosts={showAiCosts} />
        ) : (
          <span className="truncate">{textFor(`team.detail.config.autonomy.${autonomyMode}`, autonomyMode)}</span>
        )}
      </div>
      <div className="mt-2 flex h-5 items-center justify-end gap-2">
        {stats?.lastActiveAt !== undefined && (
          <p className="flex min-w-0 flex-1 items-center gap-1.5 text-2xs leading-4 text-faint">
            <History size={12} aria-hidden className="shrink-0" />
            <span className="truncate">{formatLastActivity(stats.lastActiveAt, now, t)}</span>
          </p>
        )}
        {isScope(scope?.data) && <Tag hue={SCOPES[scope.data]}>{t(`team.agents.dataScope.${scope.data}`)}</Tag>}
      </div>
    </PremiumCard>
  )
}
