/*
 * Draws one step of the graph. PipelineStepNode picks between two faces: the full StepFace when
 * useSketchedHeight gives nothing, or a bare title in a box of the given height. The run mark, the
 * incoming fan and the outgoing handles are drawn outside that choice, so links keep their ends
 * whichever face shows. Step data arrives through the node's data, while the fold callback comes
 * from GraphContext.
 */
import { Handle, Position, type NodeProps } from '@xyflow/react'
import { Check, ChevronDown, ChevronRight, LoaderCircle, SkipForward, TriangleAlert, X } from 'lucide-react'
import { use, type CSSProperties } from 'react'
import type { PipelineStep } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { useSketchedHeight } from '../../../../ui/graph/far.ts'
import { IncomingHandleFan, useFanned } from '../../../../ui/graph/IncomingHandleFan.tsx'
import { Tooltip } from '../../../../ui/Tooltip.tsx'
import { incomingModeStyle, incomingModeSummary } from '../../catalogue/incoming.ts'
import { stepKindStyle } from '../../catalogue/kinds.ts'
import { notificationSeverityStyle } from '../../catalogue/severities.ts'
import { stepTitle } from '../../catalogue/step-texts.ts'
import { branchesOf, branchSteps } from '../../model/links.ts'
import { branchColour } from './edge-look.ts'
import type { StepElement, StepMark, StepNodeData } from './elements.ts'
import { StepBody } from './StepBody.tsx'
import { GraphContext } from './surroundings.ts'

/**
 * The record covers the whole StepMark union, so a status added there fails type checking until it
 * gets an icon and a look.
 */
const MARKS: Record<StepMark, { Icon: typeof Check; look: string }> = {
  running: { Icon: LoaderCircle, look: 'text-blue [&_svg]:animate-spin' },
  waiting_input: { Icon: TriangleAlert, look: 'text-amber' },
  completed: { Icon: Check, look: 'text-emerald' },
  failed: { Icon: X, look: 'text-error' },
  skipped: { Icon: SkipForward, look: 'text-slate' },
}
/**
 * Shared by the warning on the left corner and the run mark on the right. Each use adds its own
 * side and text colour, and the border follows that colour through border-current.
 */
const BADGE = 'absolute -top-2.5 grid size-5 place-items-center rounded-full border border-current bg-surface'

/**
 * For a notification the style of its severity is spread last and so wins over that of the kind.
 * Where there is no severity style, nothing is spread and the kind's icon and colour stay.
 */
const lookOf = (step: PipelineStep) => ({
  ...stepKindStyle(step.type),
  ...(step.type === 'notification' && notificationSeverityStyle(step.severity)),
})

/** Which way the step waits for those before it. Only a step with several of them waits. */
function IncomingMode({ step }: { step: PipelineStep }) {
  const t = useText()
  const mode = incomingModeStyle(step.incomingMode)
  // A mode without a style draws nothing, not even an empty tooltip.
  if (!mode) return null
  return (
    <Tooltip text={incomingModeSummary(step.incomingMode, step.incomingLimit, t)}>
      <span className="flex items-center gap-0.5">
        <mode.icon size={11} aria-hidden="true" />
        {step.incomingMode === 'first_n' && (step.incomingLimit ?? 1)}
      </span>
    </Tooltip>
  )
}

/** The ways on from a step, each with the letter of its branch. */
function Outgoing({ step }: { step: PipelineStep }) {
  const t = useText()
  // Each handle's id is the branch itself, the same value that the edges carry as sourceHandle.
  // The two must stay equal, or the links find no end to start from.
  const branches = branchesOf(step)
  return branches.map((branch, place) => {
    const colour = branchColour(branch, step.type)
    // Several handles spread evenly from 35% to 65% of the width: two stand at 35% and 65%, three
    // at 35%, 50% and 65%. A single one is centred apart, which also avoids dividing by zero.
    const left = branches.length > 1 ? `${35 + (30 * place) / (branches.length - 1)}%` : '50%'
    // A branch that leads nowhere yet shows a dash in place of the first letter of its translated
    // name. The plain 'next' branch shows neither.
    const isLinked = branchSteps(step, branch).length > 0
    return (
      <Handle key={branch} type="source" id={branch} position={Position.Bottom} style={{ left, borderColor: colour }}>
        {branch !== 'next' && (
          <i style={{ color: colour }}>{isLinked ? t(`pipelines.editor.branch.${branch}`)[0]!.toUpperCase() : '—'}</i>
        )}
      </Handle>
    )
  })
}

/** What can be read from near. */
function StepFace({ step, index, displayNumber, incomingHandles, publishIssues }: StepNodeData) {
  const t = useText()
  // Without a callback in the context there is no fold button, though a collapsed step still hides
  // its body.
  const { onToggleCollapse } = use(GraphContext)
  const { icon: Icon, color } = lookOf(step)
  const Fold = step.collapsed ? ChevronRight : ChevronDown
  const folding = t(step.collapsed ? 'pipelines.editor.expand' : 'pipelines.editor.collapse')
  return (
    <>
      <header className="flex h-11 items-center gap-2 pr-3 pl-1.5">
        {onToggleCollapse && (
          <button
            type="button"
            tabIndex={-1}
            aria-label={folding}
            title={folding}
            className="nodrag -mr-1.5 grid size-6 shrink-0 cursor-pointer place-items-center rounded-sm text-faint hover:bg-hover hover:text-ink"
            onClick={(event) => {
              // Keeps the click from bubbling to the node, so that folding a step doesn't also
              // count as a click on it.
              event.stopPropagation()
              // Takes the step's place in the array, not the number displayed on it, which can
              // differ or be missing.
              onToggleCollapse(index)
            }}
          >
            <Fold size={14} aria-hidden="true" />
          </button>
        )}
        <span
          className="grid size-7 shrink-0 place-items-center rounded-md"
          style={{ color, background: `${color}29` }}
        >
          <Icon size={14} aria-hidden="true" />
        </span>
        <b className="min-w-0 flex-1 truncate font-semibold">{stepTitle(step, t)}</b>
        <span className="flex items-center gap-1 text-xs text-faint">
          {incomingHandles.length > 1 && <IncomingMode step={step} />}
          {displayNumber}
        </span>
      </header>
      {!step.collapsed && <StepBody step={step} />}
      {publishIssues && (
        <Tooltip text={publishIssues} className={`${BADGE} -left-2.5 text-error`}>
          <TriangleAlert size={11} role="img" aria-label={publishIssues} />
        </Tooltip>
      )}
    </>
  )
}

export function PipelineStepNode({ id, data }: NodeProps<StepElement>) {
  const { step, incomingHandles, publishIssues, testStatus, testSelected } = data
  const t = useText()
  // Undefined means the full face, which takes its height from its content. A number fixes the
  // height of the article and leaves only the title inside.
  const height = useSketchedHeight(step)
  const { isFanned, pointer } = useFanned()
  // Stays undefined when no run has a status for this step, and then no badge is drawn.
  const mark = testStatus && MARKS[testStatus]
  return (
    <article
      className="quillon-node"
      style={{ '--kind': lookOf(step).color, height } as CSSProperties}
      data-collapsed={step.collapsed || undefined}
      data-status={testStatus}
      data-watched={testSelected || undefined}
      data-faulty={publishIssues ? true : undefined}
      {...pointer}
    >
      {height === undefined ? (
        <StepFace {...data} />
      ) : (
        <header className="px-3 py-2.5">
          <b className="font-semibold">{stepTitle(step, t)}</b>
        </header>
      )}
      {mark && (
        <span data-mark className={`${BADGE} -right-2.5 ${mark.look}`}>
          <mark.Icon size={11} aria-hidden="true" />
        </span>
      )}
      <IncomingHandleFan nodeId={id} handles={incomingHandles} isFanned={isFanned} />
      <Outgoing step={step} />
    </article>
  )
}
