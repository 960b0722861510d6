/*
 * Compares the agents of a dashboard in one of four shapes: an empty state, one big number at the
 * smallest density, a table from a width of 560 on, or a list of cards below that. The widget
 * works out the rows first (sorted agents, each with its health band and a mark for the best one)
 * and hands the same rows to table or cards. The figures are built as table columns, and a card
 * calls the same cell functions, so both shapes show equal content. Costs stay out of the columns
 * and out of the order unless the actions allow them.
 */
import { GitCompareArrows, ShieldCheck, Star, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import type { PilotageAgent } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { formatDollars, formatPercent } from '../../../../ui/format/number-format.ts'
import { ScrollArea } from '../../../../ui/layout/ScrollArea.tsx'
import { Table, type Column } from '../../../../ui/rows/Table.tsx'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { isXsDensity, useWidgetDensity, useWidgetWidth } from '../../kit/density.tsx'
import { formatAgeShort, formatTokenCount, readConfigOption } from '../../kit/options.ts'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { AgentFace } from './AgentFace.tsx'
import {
  AGENT_COMPARISON_SORT_KEYS,
  bestAgentOf,
  sortAgentsForComparison,
  type AgentComparisonSortKey,
} from './comparison.ts'
import { agentHealthScore, HEALTH_BAND_STYLES, percentToneClass, type HealthBand } from './health.ts'

/** From here on the columns of the table find room. */
const TABLE_WIDTH = 560

/**
 * The line above the rows names the order with these, looked up by the key in effect and not the
 * configured one, so a refused cost order reads as reliability.
 */
const SORT_TEXTS = {
  reliability: 'cockpit.widgets.cfg.agentCmp.sortReliability',
  cost: 'cockpit.widgets.cfg.agentCmp.sortCost',
  tokens: 'cockpit.widgets.cfg.agentCmp.sortTokens',
  activity: 'cockpit.widgets.cfg.agentCmp.sortActivity',
  load: 'cockpit.widgets.cfg.agentCmp.sortLoad',
} as const
/**
 * Names the column to mark as sorted where it isn't called like the sort key. Load has no column
 * of its own; who is running shows in the activity column. The other keys give undefined here and
 * serve as the column id themselves, so those ids in useFigures must stay equal to the sort keys.
 */
const SORTED_COLUMN: Partial<Record<AgentComparisonSortKey, string>> = { load: 'activity' }

/**
 * One row, worked out before drawing. Its id repeats the agentId, which is what onAgentClick gets
 * when a row is opened.
 */
interface Compared {
  id: string
  agent: PilotageAgent
  band: HealthBand
  isBest: boolean
}

/**
 * Takes the whole row as props, so callers spread it. The dot tells the band by colour alone,
 * therefore it carries the band's name as its aria-label.
 */
function Identity({ agent, band, isBest }: Compared) {
  const t = useText()
  return (
    <span className="flex min-w-0 items-center gap-2">
      <AgentFace agent={agent} />
      <span className="truncate font-medium">{agent.name}</span>
      {isBest && (
        <Star
          size={12}
          role="img"
          aria-label={t('cockpit.widgets.agentCmp.best')}
          className="shrink-0 fill-amber text-amber"
        />
      )}
      <i
        role="img"
        aria-label={t(`cockpit.widgets.agentObs.band.${band}`)}
        className={`size-1.5 shrink-0 rounded-full ${HEALTH_BAND_STYLES[band].dot}`}
      />
    </span>
  )
}

/** What is compared, in the order of the columns. */
function useFigures(showAiCosts: boolean): Column<Compared>[] {
  const t = useText()
  const now = useNow('minute')
  // Makes a column from a function of the agent alone: the cell takes the agent out of the row
  // first.
  const figure = (id: string, title: string, width: [number, number], of: (agent: PilotageAgent) => ReactNode) => ({
    id,
    title,
    width,
    atEnd: true,
    cell: ({ agent }: Compared) => of(agent),
  })
  // Without showAiCosts the cost column is missing altogether, not blank, and the cards lose it
  // too because they map over this list. A running agent gets a badge in place of its age, and a
  // dash stands where formatAgeShort gives null or undefined.
  return [
    figure('reliability', t('cockpit.widgets.agentCmp.colReliability'), [76, 96], ({ stats }) => (
      <span className={percentToneClass(stats.reliabilityScore)}>{formatPercent(stats.reliabilityScore)}</span>
    )),
    ...(showAiCosts
      ? [
          figure('cost', t('cockpit.widgets.agentCmp.colCost'), [68, 96], ({ stats }) =>
            formatDollars(stats.estimatedCostLast30d || 0),
          ),
        ]
      : []),
    figure('tokens', t('cockpit.widgets.agentCmp.colTokens'), [60, 88], ({ stats }) =>
      formatTokenCount(stats.totalTokensLast30d),
    ),
    figure('proposals', t('cockpit.widgets.agentCmp.colProposals'), [80, 104], ({ stats }) => (
      <>
        <span className="text-success">{stats.approvedProposals}</span>
        <span className="text-faint"> / </span>
        <span className="text-error">{stats.rejectedProposals}</span>
      </>
    )),
    figure('activity', t('cockpit.widgets.agentCmp.colActivity'), [100, 112], ({ stats, isCurrentlyRunning }) =>
      isCurrentlyRunning ? (
        <Badge variant="success">{t('cockpit.widgets.agentCmp.running')}</Badge>
      ) : (
        (formatAgeShort(stats.lastActiveAt, now) ?? '—')
      ),
    ),
  ]
}

interface CardProps {
  compared: Compared
  figures: readonly Column<Compared>[]
  /**
   * Undefined disables the button, so the card still shows but can't be pressed.
   */
  onOpen: (() => void) | undefined
}

const AgentCard = ({ compared, figures, onOpen }: CardProps) => (
  <li>
    <button
      type="button"
      disabled={!onOpen}
      onClick={onOpen}
      className="grid w-full gap-2 rounded-lg border border-line bg-elevated/40 px-3 py-2.5 text-left transition enabled:hover:border-line-strong enabled:hover:bg-hover"
    >
      <Identity {...compared} />
      <span className="grid grid-cols-[repeat(auto-fit,minmax(128px,1fr))] gap-x-4 gap-y-1 text-xs">
        {figures.map(({ id, title, cell }) => (
          <span key={id} className="flex min-w-0 items-center justify-between gap-2 tabular-nums">
            <span className="truncate text-muted">{title}</span>
            <span className="shrink-0">{cell(compared)}</span>
          </span>
        ))}
      </span>
    </button>
  </li>
)

/** All agents side by side: how reliable they are, what they use and what they do. */
export default function AgentComparisonWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const now = useNow('minute')
  const isXs = isXsDensity(useWidgetDensity())
  const isWide = useWidgetWidth() >= TABLE_WIDTH
  const { showAiCosts = false, onAgentClick } = actions
  const figures = useFigures(showAiCosts)
  const label = t('cockpit.widgets.agentComparison')
  const { agents } = data.dashboard
  if (!agents.length)
    return (
      <WidgetEmptyState
        icon={GitCompareArrows}
        title={t('cockpit.widgets.agentCmp.empty')}
        hint={t('cockpit.widgets.agentCmp.emptyHint')}
      />
    )

  const chosen = readConfigOption(config, 'sortBy', AGENT_COMPARISON_SORT_KEYS, 'reliability')
  // The order alone would tell those who may not see the amounts.
  const sortKey = chosen === 'cost' && !showAiCosts ? 'reliability' : chosen
  // Judged by reliability whatever the order is, so under another sort key the star may sit in the
  // middle of the rows. It is matched by object identity below, which works because sorting copies
  // the list but keeps the same agent objects.
  const best = bestAgentOf(agents)
  const rows = sortAgentsForComparison(agents, sortKey).map((agent): Compared => {
    return { id: agent.agentId, agent, band: agentHealthScore(agent, now).band, isBest: agent === best }
  })
  // One agent in this band is enough to turn the badge to error and the big number to warning;
  // agents in the watch band don't count.
  const toSupervise = rows.filter(({ band }) => band === 'supervise').length
  const state = toSupervise
    ? t('cockpit.widgets.agentCmp.toSupervise', { count: toSupervise })
    : t('cockpit.widgets.agentCmp.allStable')
  // Comes after the rows are worked out, because the big number takes its tone and its second line
  // from the count above.
  if (isXs)
    return (
      <WidgetBigNumber
        icon={GitCompareArrows}
        value={agents.length}
        label={t('cockpit.widgets.agentCmp.glance')}
        tone={toSupervise ? 'warning' : 'positive'}
        sub={state}
      />
    )
  // The table marks its order as descending because sortAgentsForComparison puts the highest
  // first. Without onAgentClick no row or card opens anything, and the scroll area around the
  // cards gets the label instead.
  return (
    <>
      <WidgetEyebrow
        icon={GitCompareArrows}
        hue="violet"
        label={label}
        meta={t('cockpit.widgets.agentCmp.count', { count: agents.length })}
      />
      <p className="mb-2 flex shrink-0 flex-wrap items-center gap-2 text-xs text-muted">
        <Badge variant={toSupervise ? 'error' : 'success'}>
          {toSupervise ? <TriangleAlert aria-hidden /> : <ShieldCheck aria-hidden />}
          {state}
        </Badge>
        {t('cockpit.widgets.agentCmp.sortedBy', { key: t(SORT_TEXTS[sortKey]) })}
      </p>
      {isWide ? (
        <div className="-mx-4 -mb-4 min-h-0 flex-1 [--ground:var(--quillon-surface)]">
          <Table
            label={label}
            place={`agentComparison ${data.wsBase}`}
            rows={rows}
            nameOf={({ agent }) => agent.name}
            rowHeight={36}
            sort={{ by: SORTED_COLUMN[sortKey] ?? sortKey, isDown: true }}
            columns={[
              { id: 'agent', title: t('cockpit.widgets.agentCmp.colAgent'), cell: (row) => <Identity {...row} /> },
              ...figures,
            ]}
            {...(onAgentClick && { onOpen: ({ id }: Compared) => onAgentClick(id) })}
          />
        </div>
      ) : (
        <ScrollArea place={`agentComparison ${data.wsBase}`} {...(!onAgentClick && { label })}>
          <ul className="grid gap-2">
            {rows.map((row) => (
              <AgentCard
                key={row.id}
                compared={row}
                figures={figures}
                onOpen={onAgentClick && (() => onAgentClick(row.id))}
              />
            ))}
          </ul>
        </ScrollArea>
      )}
    </>
  )
}
