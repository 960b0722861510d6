/*
 * Draws a report of agent runs as a timeline, one lane per agent. The widget fetches the report
 * for the configured number of hours and chooses between a single number, an empty state and the
 * lanes. Lanes places the bars that runBars works out, and keeps the bar under the pointer in one
 * state, which dims the others and feeds the tooltip. A bar opens its mission only when the page
 * can open missions and the dashboard holds one with the run's id.
 */
import { ChartGantt } from 'lucide-react'
import { useState, type PointerEvent } from 'react'
import { fetchAgentSwimlanes, type AgentSwimlanesReport, type SwimlaneRun } from '../../../../api/cockpit-data.ts'
import { text, textFor, useText } from '../../../../core/i18n.ts'
import { formatDate } from '../../../../ui/format/date-format.ts'
import { hueStyle } from '../../../../ui/format/hues.ts'
import { ScrollArea } from '../../../../ui/layout/ScrollArea.tsx'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { ChartTooltip } from '../../../../ui/figures/ChartTooltip.tsx'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { useElementSize } from '../../../../ui/figures/element-size.ts'
import { Axis, HuePill } from '../../../../ui/figures/legend.tsx'
import { readConfigOption } from '../../kit/options.ts'
import { ReportBody, useReport } from '../../kit/report.tsx'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { formatRunDuration, runBars, runBarColor, type RunBar } from './swimlanes.ts'

/**
 * A run without an end reads as live whatever its status says. For a finished run the resolution
 * comes first, and the status is used only where there is no resolution.
 */
function outcomeOf({ end, status, resolution }: SwimlaneRun): string {
  if (end === null) return text('cockpit.widgets.agentSwimlanes.live')
  return resolution
    ? textFor(`cockpit.resolution.${resolution}`, resolution)
    : textFor(`cockpit.runStatus.${status}`, status)
}

/** Reports are read again when something has happened: at night an old one must not pass for the present. */
const CURRENT_MS = 3 * 60_000
const timeOf = (time: string) => formatDate(time, { weekday: 'short', hour: '2-digit', minute: '2-digit' })

interface LanesProps {
  report: AgentSwimlanesReport
  /** Names where it was scrolled to. */
  place: string
  /** Undefined for a run whose mission the page doesn't hold. */
  openerOf(run: SwimlaneRun): (() => void) | undefined
}

/**
 * Names and lanes are two separate columns over the same list. They line up because both give a
 * row the same minimum height and an equal share of the rest, so a change to one needs the same
 * change in the other. The axis below is indented by 22: the 20 of the name column plus the gap of
 * 2.
 */
function Lanes({ report, place, openerOf }: LanesProps) {
  const t = useText()
  // Serves the right end of the axis: a window that ended 2 minutes ago reads as now, one that
  // ended 5 minutes ago shows its time.
  const now = useNow('minute')
  // The tooltip waits until this width is above 0, as it is given the width as its frame.
  const [attach, { w }] = useElementSize()
  const [pointed, setPointed] = useState<{ key: string; bar: RunBar; x: number; y: number } | null>(null)
  const { lanes, windowStart, windowEnd } = report
  const label = t('cockpit.widgets.agentSwimlanes')
  // The scroll area gets the label only when no bar is a button.
  const hasButtons = lanes.some(({ runs }) => runs.some(openerOf))
  // Gives a handler bound to one bar. The pointer's position is turned from the window to the
  // lanes frame: at 340, with the frame starting at 300, x is 40. The frame is found through
  // data-lanes, so that attribute has to stay on an element around the bars.
  const point = (key: string, bar: RunBar) => (event: PointerEvent<HTMLElement>) => {
    const frame = event.currentTarget.closest('[data-lanes]')!.getBoundingClientRect()
    setPointed({ key, bar, x: event.clientX - frame.left, y: event.clientY - frame.top })
  }
  return (
    <>
      <ScrollArea place={place} {...(!hasButtons && { label })} className="flex gap-2">
        <ul className="flex w-20 shrink-0 flex-col text-xs">
          {lanes.map(({ agentId, name, runs }) => (
            <li key={agentId} className="grid min-h-8 flex-1 content-center">
              <span className="truncate font-medium">{name}</span>
              <span className="truncate text-2xs text-muted">
                {t('cockpit.widgets.agentSwimlanes.runs', { count: runs.length })}
              </span>
            </li>
          ))}
        </ul>
        <div
          ref={attach}
          data-lanes
          role="group"
          aria-label={label}
          className="relative flex min-w-0 flex-1 animate-fade-in flex-col"
        >
          {lanes.map(({ agentId, name, runs }) => (
            <div key={agentId} className="relative min-h-8 flex-1 border-t border-line first:border-t-transparent">
              {runBars(report, runs).map((bar) => {
                // The agent's id goes in front because one pointed state serves all lanes; equal
                // bar keys in two lanes would otherwise count as the same bar.
                const key = `${agentId}-${bar.key}`
                const open = openerOf(bar.run)
                const isLive = bar.run.end === null
                // Shared by both kinds of bar, so that label, position and pointer handling are
                // alike whether or not it opens something.
                const look = {
                  'aria-label': `${name}: ${bar.run.label}, ${outcomeOf(bar.run)}`,
                  style: { ...hueStyle(runBarColor(bar.run)), left: `${bar.left}%`, width: `${bar.width}%` },
                  onPointerMove: point(key, bar),
                  onPointerLeave: () => setPointed(null),
                  className: `absolute inset-y-[21%] rounded-xs bg-(--hue) transition ${isLive ? 'shadow-[0_0_8px_var(--hue)]' : ''} ${pointed && pointed.key !== key ? 'opacity-35' : ''}`,
                }
                // Without a mission to open, the bar is an image with a label and not a button
                // that does nothing.
                return open ? (
                  <button key={key} type="button" onClick={open} {...look} />
                ) : (
                  <span key={key} role="img" {...look} />
                )
              })}
            </div>
          ))}
          {pointed && w > 0 && (
            <ChartTooltip
              frameW={w}
              clampWidth={200}
              tip={{
                x: pointed.x,
                y: pointed.y,
                title: pointed.bar.run.label,
                value: outcomeOf(pointed.bar.run),
                sub:
                  pointed.bar.run.end === null
                    ? t('cockpit.widgets.agentSwimlanes.ongoing')
                    : formatRunDuration(pointed.bar.durationMs),
              }}
            />
          )}
        </div>
      </ScrollArea>
      <div className="ml-22 shrink-0">
        <Axis
          from={timeOf(windowStart)}
          label={t('cockpit.widgets.agentSwimlanes.window')}
          until={now - Date.parse(windowEnd) < CURRENT_MS ? t('cockpit.widgets.agentSwimlanes.now') : timeOf(windowEnd)}
        />
      </div>
    </>
  )
}

/** Which agents worked when over the last days, and how it ended. */
export default function AgentSwimlanesWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  // The options are texts, so the choice is made among texts and turned into a number afterwards.
  // The same hours go to the fetch and to useReport.
  const hours = Number(readConfigOption(config, 'windowHours', ['48', '24', '72'], '48'))
  const query = useReport(data, 'agent-swimlanes', (org, ws) => fetchAgentSwimlanes(org, ws, hours), hours)
  const { openMission } = actions
  // A set, because openerOf looks up an id for bar after bar.
  const missions = new Set(data.dashboard.missions.map(({ id }) => id))
  return (
    <ReportBody query={query}>
      {(report) => {
        const { totalRuns, running, failed } = report
        if (isXs) {
          // A failure outweighs what is running, and that outweighs the total: 2 failed and 5
          // running show 2 in the danger tone. This stands before the empty state, so without runs
          // the smallest density shows 0 and not the hint.
          const [value, label, tone] = failed
            ? ([failed, t('cockpit.widgets.agentSwimlanes.glanceFailed'), 'danger'] as const)
            : running
              ? ([running, t('cockpit.widgets.agentSwimlanes.glanceLive'), 'positive'] as const)
              : ([totalRuns, t('cockpit.widgets.agentSwimlanes.glance'), 'neutral'] as const)
          return <WidgetBigNumber icon={ChartGantt} value={formatNumber(value)} label={label} tone={tone} />
        }
        if (!totalRuns)
          return (
            <WidgetEmptyState
              icon={ChartGantt}
              title={t('cockpit.widgets.agentSwimlanes.empty')}
              hint={t('cockpit.widgets.agentSwimlanes.emptyHint')}
            />
          )
        return (
          <>
            <WidgetEyebrow
              icon={ChartGantt}
              hue="cyan"
              label={t('cockpit.widgets.agentSwimlanes')}
              meta={formatNumber(totalRuns)}
              trailing={
                running > 0 && (
                  <HuePill hue="cyan" isLive>
                    {t('cockpit.widgets.agentSwimlanes.running', { count: running })}
                  </HuePill>
                )
              }
            />
            <Lanes
              report={report}
              place={`agentSwimlanes ${data.wsBase}`}
              openerOf={({ id }) => (openMission && missions.has(id) ? () => openMission(id) : undefined)}
            />
          </>
        )
      }}
    </ReportBody>
  )
}
