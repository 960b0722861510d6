/*
 * Fetches the proposal report for a chosen number of days and shows it at one of two sizes. The
 * smallest density gets a single big number with a stacked bar, larger ones get a flow diagram
 * with a line about the largest loss. The widget derives rate and loss from the loaded report,
 * while Diagram measures its own frame and asks proposalFlow for nodes and ribbons to fit.
 * Pointing at a node sets one piece of state in Diagram, which drives the tooltip and the dimming
 * of everything unrelated.
 */
import { GitCompareArrows } from 'lucide-react'
import { useState, type PointerEvent } from 'react'
import { fetchProposalFlow, type ProposalFlowReport } from '../../../../api/cockpit-data.ts'
import { useText } from '../../../../core/i18n.ts'
import { hueStyle } from '../../../../ui/format/hues.ts'
import { formatNumber, formatPercent } from '../../../../ui/format/number-format.ts'
import { ChartTooltip } from '../../../../ui/figures/ChartTooltip.tsx'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { useElementSize } from '../../../../ui/figures/element-size.ts'
import { StackedBar } from '../../../../ui/figures/StackedBar.tsx'
import { readConfigOption } from '../../kit/options.ts'
import { ReportBody, useReport } from '../../kit/report.tsx'
import { HueDot } from '../../kit/ScrollList.tsx'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import {
  largestLoss,
  NODE_WIDTH,
  outcomesOf,
  proposalFlow,
  validationRate,
  type FlowKey,
  type FlowNode,
  type FlowRibbon,
} from './proposal-flow.ts'

/**
 * Below this frame width the labels on the nodes are left out; the tooltip still names them.
 */
const PILLS_WIDTH = 250
/**
 * A node lower than this gets no label, so that labels of thin neighbours don't cover each other.
 */
const PILL_HEIGHT = 12

function Diagram({ report }: { report: ProposalFlowReport }) {
  const t = useText()
  const [attach, { w, h }] = useElementSize()
  // Holds the node together with the pointer's place inside the frame. It is cleared when the
  // pointer leaves the whole frame, not the node, so the last node stays lit while the pointer
  // crosses the space between nodes.
  const [pointed, setPointed] = useState<{ node: FlowNode; x: number; y: number } | null>(null)
  // Null while the frame is under 40 pixels on either side or the total is 0. The frame itself is
  // still rendered then, because it is the element being measured.
  const flow = proposalFlow(report, w, h)
  const nameOf = (key: FlowKey) => t(`cockpit.widgets.proposalFlow.${key}`)
  const at = pointed?.node.key
  // Takes the node first and returns the handler, so each rectangle reports its own node without a
  // lookup by position.
  const point = (node: FlowNode) => (event: PointerEvent<SVGElement>) => {
    // Measured from the svg, not from the small rectangle under the pointer. The svg fills the
    // frame from its top left corner, so the tooltip can use the same coordinates.
    const frame = event.currentTarget.ownerSVGElement!.getBoundingClientRect()
    setPointed({ node, x: event.clientX - frame.left, y: event.clientY - frame.top })
  }
  // With nothing pointed at, ribbons share one faint look. Otherwise those that start or end at
  // the node stand out: pointing at validated lights the ribbon from proposed and the ones to its
  // outcomes.
  const ribbonLook = ({ from, to }: FlowRibbon) =>
    !at ? 'opacity-20' : from === at || to === at ? 'opacity-55' : 'opacity-5'
  // Nodes are drawn at least 2 pixels high, so a tiny count remains visible. Labels let pointer
  // events through to the nodes and sit on the side with room: in a frame 400 wide, a middle node
  // at x 176 has its label from 188 on, while an outcome at 388 has it to the left, ending 16 from
  // the right edge.
  return (
    <div
      ref={attach}
      role="img"
      aria-label={`${t('cockpit.widgets.proposalFlow')}: ${flow?.nodes.map(({ key, count }) => `${nameOf(key)} ${formatNumber(count)}`).join(', ') ?? ''}`}
      onPointerLeave={() => setPointed(null)}
      className="relative min-h-12 flex-1 animate-fade-in"
    >
      {flow && (
        <>
          <svg width={w} height={h} className="absolute inset-0">
            {flow.ribbons.map((ribbon) => (
              <path
                key={`${ribbon.from}-${ribbon.to}`}
                d={ribbon.path}
                style={hueStyle(ribbon.hue)}
                className={`fill-(--hue) transition-opacity ${ribbonLook(ribbon)}`}
              />
            ))}
            {flow.nodes.map((node) => (
              <rect
                key={node.key}
                x={node.x}
                y={node.y}
                width={NODE_WIDTH}
                height={Math.max(2, node.height)}
                rx={2.5}
                style={hueStyle(node.hue)}
                onPointerMove={point(node)}
                className={`fill-(--hue) transition-opacity ${at && at !== node.key ? 'opacity-45' : ''}`}
              />
            ))}
          </svg>
          {w >= PILLS_WIDTH &&
            flow.nodes.map(
              ({ key, hue, count, x, y, height }) =>
                key !== 'proposed' &&
                height >= PILL_HEIGHT && (
                  <span
                    key={key}
                    style={{
                      ...hueStyle(hue),
                      top: y + height / 2,
                      ...(x > w / 2 ? { right: w - x + 4 } : { left: x + NODE_WIDTH + 4 }),
                    }}
                    className={`pointer-events-none absolute flex -translate-y-1/2 items-center gap-1.5 rounded-full bg-surface/85 px-2 text-2xs leading-5 transition-opacity ${at && at !== key ? 'opacity-35' : ''}`}
                  >
                    <HueDot />
                    <span className="max-w-20 truncate">{nameOf(key)}</span>
                    <span className="text-muted tabular-nums">{formatNumber(count)}</span>
                  </span>
                ),
            )}
        </>
      )}
      {pointed && (
        <ChartTooltip
          frameW={w}
          clampWidth={170}
          tip={{
            x: pointed.x,
            y: pointed.y,
            title: nameOf(pointed.node.key),
            value: formatNumber(pointed.node.count),
            sub: t('cockpit.widgets.share', {
              value: formatPercent(Math.round((pointed.node.count / report.total) * 100)),
            }),
          }}
        />
      )}
    </div>
  )
}

/** What became of the things that agents asked to do. */
export default function ProposalFlowWidget({ data, config }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  // Options are strings, so the chosen window becomes a number here, with 30 days as the fallback.
  const days = Number(readConfigOption(config, 'windowDays', ['30', '14', '60', '90'], '30'))
  const query = useReport(data, 'proposal-flow', (org, ws) => fetchProposalFlow(org, ws, days), days)
  return (
    <ReportBody query={query}>
      {(report) => {
        const loss = largestLoss(report)
        const rate = validationRate(report)
        // Comes before the check for an empty report, so the smallest size shows a number even
        // then. Without a rate it is the total in a neutral tone; with one, 70 and up is positive,
        // 40 to 69 a warning and less is danger. A rate of 67 is thus a warning.
        if (isXs)
          return (
            <WidgetBigNumber
              icon={GitCompareArrows}
              value={rate === null ? formatNumber(report.total) : formatPercent(rate)}
              label={
                rate === null ? t('cockpit.widgets.proposalFlow.glance') : t('cockpit.widgets.proposalFlow.glanceRate')
              }
              tone={rate === null ? 'neutral' : rate >= 70 ? 'positive' : rate >= 40 ? 'warning' : 'danger'}
              sub={
                rate !== null && (
                  <>
                    <StackedBar shares={outcomesOf(report)} className="mx-auto my-1 w-40 max-w-full" />
                    {loss && (
                      <span style={hueStyle(loss.hue)} className="flex items-center justify-center gap-1.5">
                        <HueDot />
                        {`${t(`cockpit.widgets.proposalFlow.${loss.key}`)} ${formatNumber(loss.count)}`}
                      </span>
                    )}
                  </>
                )
              }
            />
          )
        // Nothing asked for is no fault, hence the positive tone. Past this point the total is not
        // 0, which the tooltip's share in Diagram divides by.
        if (!report.total)
          return (
            <WidgetEmptyState
              icon={GitCompareArrows}
              tone="positive"
              title={t('cockpit.widgets.proposalFlow.empty')}
              hint={t('cockpit.widgets.proposalFlow.emptyHint')}
            />
          )
        return (
          <>
            <WidgetEyebrow
              icon={GitCompareArrows}
              hue="cyan"
              label={t('cockpit.widgets.proposalFlow')}
              meta={formatNumber(report.total)}
            />
            <Diagram report={report} />
            {loss && (
              <p style={hueStyle(loss.hue)} className="mt-1 flex shrink-0 items-center gap-2 text-xs text-muted">
                <HueDot />
                <span className="min-w-0 flex-1 truncate">
                  {t(`cockpit.widgets.proposalFlow.lossHint.${loss.key}`)}
                </span>
                <span className="tabular-nums">{formatNumber(loss.count)}</span>
              </p>
            )}
          </>
        )
      }}
    </ReportBody>
  )
}
