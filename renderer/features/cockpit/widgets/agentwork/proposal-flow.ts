/*
 * Turns the counts of a proposal report into the geometry of a three-column flow diagram, and into
 * the figures shown beside it. proposalFlow sizes its nodes with one shared scale, lays out the
 * middle column first and then the outcomes of the validated node, which must already have its
 * place. The other functions are plain sums and picks over the same report; validatedOf gives the
 * diagram and the percentage the same idea of what was accepted.
 */
import type { ProposalFlowReport } from '../../../../api/cockpit-data.ts'
import type { Share } from '../../../../ui/figures/StackedBar.tsx'
import type { Hue } from '../../../../ui/format/hues.ts'

export type FlowKey =
  | 'proposed'
  | 'validated'
  | 'rejected'
  | 'expired'
  | 'pending'
  | 'executed'
  | 'failed'
  | 'runningOut'

export interface FlowNode {
  key: FlowKey
  count: number
  hue: Hue
  x: number
  y: number
  height: number
}
export interface FlowRibbon {
  from: FlowKey
  to: FlowKey
  hue: Hue
  path: string
}

export const NODE_WIDTH = 8
const GAP = 7
const MARGIN = 12
const LEAST_SIDE = 40

/**
 * Failed and running proposals count as accepted too, since they flow out of the validated node: 4
 * approved, 1 failed and 1 running give 6.
 */
export const validatedOf = ({ approved, failed, running }: ProposalFlowReport) => approved + failed + running

function ribbonPath(x0: number, t0: number, x1: number, t1: number, height: number) {
  // Control points halfway across make both edges leave and arrive horizontally.
  const middle = (x0 + x1) / 2
  const [b0, b1] = [t0 + height, t1 + height]
  return `M ${x0} ${t0} C ${middle} ${t0} ${middle} ${t1} ${x1} ${t1} L ${x1} ${b1} C ${middle} ${b1} ${middle} ${b0} ${x0} ${b0} Z`
}

/** What was asked for on the left, what people said in the middle, what came of it on the right. */
export function proposalFlow(report: ProposalFlowReport, w: number, h: number) {
  const { total, rejected, expired, pending, approved, failed, running } = report
  if (!total || w < LEAST_SIDE || h < LEAST_SIDE) return null
  const there = (nodes: [FlowKey, number, Hue][]) => nodes.filter(([, count]) => count > 0)
  const middle = there([
    ['validated', validatedOf(report), 'emerald'],
    ['rejected', rejected, 'amber'],
    ['expired', expired, 'slate'],
    ['pending', pending, 'violet'],
  ])
  const gaps = GAP * Math.max(0, middle.length - 1)
  // Gaps come off before scaling. With h 100, total 10 and four middle nodes, one proposal is (100
  // - 24 - 21) / 10 = 5.5 high.
  const scale = (h - 2 * MARGIN - gaps) / total
  const source: FlowNode = {
    key: 'proposed',
    count: total,
    hue: 'blue',
    x: 4,
    y: MARGIN + gaps / 2,
    height: total * scale,
  }
  const nodes = [source]
  const ribbons: FlowRibbon[] = []
  /** Lays nodes below each other, each at the end of its part of where it comes from. */
  const lay = (from: FlowNode, list: [FlowKey, number, Hue][], x: number, top: number, gap: number) => {
    // Two cursors: ribbons leave the source without gaps, while nodes arrive with the gap between
    // them.
    let [leaves, arrives] = [from.y, top]
    for (const [key, count, hue] of list) {
      const height = count * scale
      nodes.push({ key, count, hue, x, y: arrives, height })
      ribbons.push({ from: from.key, to: key, hue, path: ribbonPath(from.x + NODE_WIDTH, leaves, x, arrives, height) })
      leaves += height
      arrives += height + gap
    }
  }
  lay(source, middle, Math.round(0.44 * w), MARGIN, GAP)
  const validated = nodes.find(({ key }) => key === 'validated')
  const outcomes = there([
    ['executed', approved, 'emerald'],
    ['failed', failed, 'rose'],
    ['runningOut', running, 'cyan'],
  ])
  // Without a gap the outcomes together are as high as the validated node. That node is missing
  // when nothing was accepted.
  if (validated) lay(validated, outcomes, w - MARGIN, validated.y, 0)
  return { nodes, ribbons }
}

/** What became of all of them, best first. */
export const outcomesOf = ({ approved, running, rejected, failed, expired, pending }: ProposalFlowReport): Share[] => [
  { key: 'approved', hue: 'emerald', value: approved },
  { key: 'running', hue: 'cyan', value: running },
  { key: 'rejected', hue: 'amber', value: rejected },
  { key: 'failed', hue: 'rose', value: failed },
  { key: 'expired', hue: 'slate', value: expired },
  { key: 'pending', hue: 'violet', value: pending },
]

/** Where most proposals were lost. */
export function largestLoss({ rejected, failed, expired }: ProposalFlowReport) {
  const losses = [
    { key: 'rejected', count: rejected, hue: 'amber' },
    { key: 'failed', count: failed, hue: 'rose' },
    { key: 'expired', count: expired, hue: 'slate' },
  ] as const
  const most = Math.max(rejected, failed, expired)
  // On a tie the earlier entry wins, so rejected goes before failed and expired.
  return most > 0 ? losses.find(({ count }) => count === most) : undefined
}

/** The part of what people decided that they accepted, in percent. */
export function validationRate(report: ProposalFlowReport): number | null {
  // Pending proposals stay out, expired ones count against the rate: 6 accepted, 2 rejected and 1
  // expired give 67. Null means nothing was decided, unlike 0.
  const decided = validatedOf(report) + report.rejected + report.expired
  return decided ? Math.round((validatedOf(report) / decided) * 100) : null
}
