/*
 * Shows the workspace's agents as cards in pages of four, with the count, a health badge and a
 * link to the whole team above them. The page asked for is state, but the page shown is worked out
 * anew on each render from the current number of agents. Free places on the page are filled with
 * skeletons while loading, or with buttons that add an agent if that action is given. Pager and
 * page number appear only when there is more than one page.
 */
import { ChevronLeft, ChevronRight, Plus } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { formatPercent } from '../../../ui/format/number-format.ts'
import { HorizonAgentCard, type CockpitWidgetActions, type CockpitWidgetData } from '../../cockpit/public.ts'

import { PageDots } from './PageDots.tsx'

/**
 * Also the number of columns in the widest layout, so a full page makes one row there.
 */
const PER_PAGE = 4

interface Props {
  data: CockpitWidgetData
  actions: CockpitWidgetActions
}

/** The agents, four at a time; a last page that is full is followed by one for the next. */
export function AgentFleetSection({ data, actions }: Props) {
  const t = useText()
  // A missing flag counts as loaded.
  const { dashboardLoading = false } = data
  const { agents, stats } = data.dashboard
  // Both are optional: without onAgentClick the cards get no click handler, and without
  // onConfigureAgents there are neither add buttons nor a page kept for them.
  const { onAgentClick, onConfigureAgents } = actions
  // What was last chosen, counted from 0. It may lie past the end once agents are gone, so the
  // code below uses page instead.
  const [asked, setPage] = useState(0)
  // The add button counts as one more entry: four agents make ceil(5 / 4) = 2 pages with it and
  // one page without. The inner maximum keeps one page even with no agents, so page never falls
  // below 0.
  const pages = Math.ceil(Math.max(agents.length + (onConfigureAgents ? 1 : 0), PER_PAGE) / PER_PAGE)
  // Agents may go while the last page is open.
  const page = Math.min(asked, pages - 1)
  // With five agents, page 1 takes slice(4, 8), which is one agent and leaves three free places.
  const shown = agents.slice(page * PER_PAGE, (page + 1) * PER_PAGE)
  // The count is left out while loading, so that no number stands there before the agents are
  // known. The health badge tests for null and not for falsy, so a score of 0 is still shown. Free
  // places are PER_PAGE less the cards shown: three agents leave one, a full page none. Loading
  // goes before the add button, so nobody is offered it among skeletons. Both arrows start from
  // the clamped page, and each is disabled at its own end.
  return (
    <section className="grid gap-2">
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <SectionHeading title={t('dashboard.hz.agentFleet')} count={dashboardLoading ? undefined : agents.length} />
        <span className="ml-auto flex items-center gap-3 text-xs text-muted">
          {pages > 1 && <span className="tabular-nums">{`${page + 1}/${pages}`}</span>}
          {stats.healthScore !== null && (
            <Badge variant="success">
              {t('dashboard.hz.healthPercent', { value: formatPercent(stats.healthScore) })}
            </Badge>
          )}
          <Link to={`${data.wsBase}/team`} className="hover:text-ink">
            {t('dashboard.hz.wholeTeam')}
          </Link>
        </span>
      </div>
      <ul className="grid gap-3 @min-[560px]:grid-cols-2 @min-[960px]:grid-cols-4">
        {shown.map((agent) => (
          <HorizonAgentCard
            key={agent.agentId}
            agent={agent}
            showAutonomy
            onClick={onAgentClick && (() => onAgentClick(agent.agentId))}
          />
        ))}
        {(dashboardLoading || onConfigureAgents) &&
          Array.from({ length: PER_PAGE - shown.length }, (_, place) => (
            // oxlint-disable-next-line react/no-array-index-key -- they are all alike
            <li key={place}>
              {dashboardLoading ? (
                <Skeleton className="h-22 w-full rounded-lg" />
              ) : (
                <button
                  type="button"
                  onClick={onConfigureAgents}
                  className="flex size-full min-h-22 items-center justify-center gap-2 rounded-lg border border-dashed border-line-strong text-muted transition hover:bg-hover hover:text-ink"
                >
                  <Plus size={14} aria-hidden />
                  {t('dashboard.hz.addAgent')}
                </button>
              )}
            </li>
          ))}
      </ul>
      {pages > 1 && (
        <div className="flex flex-wrap items-center justify-center gap-1.5">
          <IconButton
            size="sm"
            icon={<ChevronLeft />}
            label={t('common.previous')}
            disabled={page === 0}
            onClick={() => setPage(page - 1)}
          />
          <PageDots
            names={Array.from({ length: pages }, (_, at) => t('common.pageN', { n: at + 1 }))}
            current={page}
            onChoose={setPage}
          />
          <IconButton
            size="sm"
            icon={<ChevronRight />}
            label={t('common.next')}
            disabled={page === pages - 1}
            onClick={() => setPage(page + 1)}
          />
        </div>
      )}
    </section>
  )
}
