/*
 * Draws the graph from missionGraph as lines in an SVG with HTML discs laid over it, and names the
 * mission to unblock first. Both layers use the same scale and centring, so lines meet discs at
 * any size of the frame. The pointed mission is the one piece of state: it fades what isn't
 * connected to it and opens the tooltip. Pointer and keyboard focus both set it.
 */
import { Waypoints } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { hueStyle } from '../../../../ui/format/hues.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { ChartTooltip } from '../../../../ui/figures/ChartTooltip.tsx'
import { cockpitStatusLabel } from '../../activity/summary.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { useElementSize } from '../../../../ui/figures/element-size.ts'
import { HuePill, Legend } from '../../../../ui/figures/legend.tsx'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { MISSION_STATUS_HUES, MISSION_STATUSES } from '../../logic/mission-risk.ts'
import { GRAPH, missionGraph, type GraphNode } from './mission-graph.ts'

type Graph = NonNullable<ReturnType<typeof missionGraph>>

/** A line from the edge of one disc to the edge of the other. */
function between(from: GraphNode, to: GraphNode) {
  const [dx, dy] = [to.x - from.x, to.y - from.y]
  // The fallback of 1 keeps the direction finite when both centres coincide.
  const length = Math.hypot(dx, dy) || 1
  const [ux, uy] = [dx / length, dy / length]
  // The end stops 4 units short of the disc to leave space for the arrowhead. From x 28 to x 160
  // at one height, with radius 10 on both, the line runs from 38 to 146.
  return {
    x1: from.x + ux * from.radius,
    y1: from.y + uy * from.radius,
    x2: to.x - ux * (to.radius + 4),
    y2: to.y - uy * (to.radius + 4),
  }
}

interface PictureProps {
  graph: Graph
  /**
   * When undefined, the missions are drawn as plain elements that can be pointed at but not
   * clicked.
   */
  openMission: ((missionId: string) => void) | undefined
}

function Picture({ graph: { nodes, edges }, openMission }: PictureProps) {
  const t = useText()
  const [attach, { w, h }] = useElementSize()
  // Holds an id instead of a node, because missionGraph builds new nodes on each render of the
  // widget.
  const [pointed, setPointed] = useState<string | null>(null)
  const byId = new Map(nodes.map((node) => [node.mission.id, node]))
  // Undefined too when the pointed mission has left the graph, so nothing stays faded because of
  // it.
  const shown = pointed === null ? undefined : byId.get(pointed)
  // The smaller ratio fits the whole graph into the frame. At 640 by 330 the ratios are 2 and 1.5,
  // so the scale is 1.5.
  const scale = Math.min(w / GRAPH.width, h / GRAPH.height)
  // Centres the graph as an SVG does by default with its viewBox. At 640 wide and scale 1.5 the
  // graph takes 480, so x 0 lies at 80 pixels. Changing only one of the two layers would pull
  // discs and lines apart.
  const left = (x: number) => (w - GRAPH.width * scale) / 2 + x * scale
  const top = (y: number) => (h - GRAPH.height * scale) / 2 + y * scale
  return (
    <div
      ref={attach}
      role="group"
      aria-label={t('cockpit.widgets.missionGraph')}
      className="relative min-h-24 flex-1 animate-fade-in"
    >
      {scale > 0 && (
        <>
          <svg aria-hidden viewBox={`0 0 ${GRAPH.width} ${GRAPH.height}`} className="absolute inset-0 size-full">
            <defs>
              <marker
                id="mission-graph-arrow"
                viewBox="0 0 6 6"
                refX="2"
                refY="3"
                markerUnits="userSpaceOnUse"
                markerWidth="7"
                markerHeight="7"
                orient="auto"
              >
                <path d="M 0 0 L 6 3 L 0 6 Z" fill="context-stroke" />
              </marker>
            </defs>
            {edges.map(({ from, to, isCritical }) => {
              const isNear = pointed === from || pointed === to
              // The critical chain stands out only while no mission is pointed at; after that,
              // just the lines of the pointed mission do.
              const isStrong = isNear || (isCritical && !shown)
              return (
                <line
                  key={`${from} ${to}`}
                  {...between(byId.get(from)!, byId.get(to)!)}
                  markerEnd="url(#mission-graph-arrow)"
                  strokeWidth={isStrong ? 2 : 1}
                  className={`transition-opacity ${isStrong ? 'stroke-sky' : 'stroke-line-strong'} ${shown && !isNear ? 'opacity-15' : ''}`}
                />
              )
            })}
          </svg>
          {nodes.map((node) => {
            const { mission, radius, room, isCyclic, isCritical, neighbours, blast } = node
            const { id, objective, status } = mission
            // Neighbours hold both directions, so blockers and waiting missions stay clear alike.
            // Missions further along the chain fade, even if they count towards the blast.
            // Comparing nodes by identity works because byId is built from this same array.
            const isFaded = shown && shown !== node && !neighbours.has(shown.mission.id)
            // The hit area never reaches into the next row of the column.
            const side = { width: Math.max(2 * radius + 6, 22) * scale, height: Math.min(room, 2 * radius + 8) * scale }
            // Leaving clears the state whatever set it, so a disc that still has focus loses its
            // tooltip when the pointer leaves.
            const point = { onPointerEnter: () => setPointed(id), onPointerLeave: () => setPointed(null) }
            const look = {
              ...point,
              style: { ...hueStyle(MISSION_STATUS_HUES[status]), ...side, left: left(node.x), top: top(node.y) },
              className: `absolute grid -translate-1/2 place-items-center rounded-full transition-opacity ${isFaded ? 'opacity-30' : ''}`,
            }
            // The disc is drawn smaller than the element around it, which makes small missions
            // easier to hit. The ring and the dashed outline can appear together, as a mission may
            // be both critical and part of a circle.
            const disc = (
              <i
                style={{ width: 2 * radius * scale, height: 2 * radius * scale }}
                className={`shrink-0 rounded-full bg-(--hue) ${isCritical ? 'ring-2 ring-sky' : ''} ${isCyclic ? 'outline-2 outline-offset-3 outline-rose outline-dashed' : ''}`}
              />
            )
            // The label carries the status and the number of waiting missions, since the disc
            // shows them only by colour and size and the SVG is hidden from screen readers.
            return openMission ? (
              <button
                key={id}
                type="button"
                aria-label={`${objective}, ${cockpitStatusLabel(status)}, ${t('cockpit.widgets.missionGraph.downstream', { count: blast })}`}
                onClick={() => openMission(id)}
                onFocus={() => setPointed(id)}
                onBlur={() => setPointed(null)}
                {...look}
              >
                {disc}
              </button>
            ) : (
              <span key={id} {...look}>
                {disc}
              </span>
            )
          })}
        </>
      )}
      {shown && (
        <ChartTooltip
          frameW={w}
          clampWidth={200}
          tip={{
            x: left(shown.x),
            y: top(shown.y - shown.radius),
            title: shown.mission.objective,
            value: cockpitStatusLabel(shown.mission.status),
            sub: t('cockpit.widgets.missionGraph.downstream', { count: shown.blast }),
          }}
        />
      )}
    </div>
  )
}

/** Which missions wait for which, and the one to help first. */
export default function MissionGraphWidget({ data, actions }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  const graph = missionGraph(data.dashboard.missions)
  const { openMission } = actions
  // Null means that no two unfinished missions block each other, not that there are no missions.
  if (!graph)
    return (
      <WidgetEmptyState
        icon={Waypoints}
        tone="positive"
        title={t('cockpit.widgets.missionGraph.empty')}
        hint={t('cockpit.widgets.missionGraph.emptyHint')}
      />
    )
  const { nodes, cyclic, top } = graph
  // Circles take precedence: with 2 missions in circles the number is 2 in the danger tone, and
  // without any it is the blast of the top mission.
  if (isXs)
    return (
      <WidgetBigNumber
        icon={Waypoints}
        value={formatNumber(cyclic || top.blast)}
        label={cyclic ? t('cockpit.widgets.missionGraph.glanceCycles') : t('cockpit.widgets.missionGraph.glanceBlast')}
        tone={cyclic ? 'danger' : 'warning'}
      />
    )
  // The top mission has the largest blast, and blockingCount decides between equals. It needn't
  // lie on the critical chain, which follows depth instead.
  const { id, objective } = top.mission
  const first = (
    <>
      <span className="shrink-0 text-muted">{t('cockpit.widgets.missionGraph.unblockFirst')}</span>
      <span className="min-w-0 flex-1 truncate font-medium">{objective}</span>
      <span className="shrink-0 text-muted">{t('cockpit.widgets.missionGraph.downstream', { count: top.blast })}</span>
    </>
  )
  const line = 'mt-2 flex shrink-0 items-center gap-2 rounded-md border border-line px-2.5 py-1.5 text-left text-xs'
  return (
    <>
      <WidgetEyebrow
        icon={Waypoints}
        hue="sky"
        label={t('cockpit.widgets.missionGraph')}
        meta={formatNumber(nodes.length)}
        trailing={
          cyclic > 0 && <HuePill hue="rose">{t('cockpit.widgets.missionGraph.cycles', { count: cyclic })}</HuePill>
        }
      />
      <Legend
        entries={[
          ...MISSION_STATUSES.filter((status) => nodes.some(({ mission }) => mission.status === status)).map(
            (status) => ({ key: status, hue: MISSION_STATUS_HUES[status], label: t(`cockpit.status.${status}`) }),
          ),
          { key: 'critical', hue: 'sky', label: t('cockpit.widgets.missionGraph.criticalPath') },
        ]}
      />
      <Picture graph={graph} openMission={openMission} />
      {openMission ? (
        <button type="button" onClick={() => openMission(id)} className={`${line} transition hover:bg-hover`}>
          {first}
        </button>
      ) : (
        <p className={line}>{first}</p>
      )}
    </>
  )
}
