/*
 * Shows the state a run left behind in its step graph: edges taken and cancelled, loop counts and
 * final variables. The first three are records keyed by step, which bySteps turns into pairs of
 * step number and value. It drops keys that aren't finite numbers and sorts by number, so step 2
 * stands before step 10. Steps stay in their internal index until the display, where useStepNumber
 * or StepChip turns them into what the reader sees.
 */
import { ArrowRight, Check, Repeat, Waypoints, X } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import type { Fields } from '../test-run/events.ts'
import { listOf, numberOf, recordOf, textOf } from '../test-run/payload.ts'
import { useStepNumber } from '../runs/step-numbers.ts'
import { Chip, Chips, Part, StepChip, TraceBlock } from './TraceBlock.tsx'

/** By step, whatever order the cloud keeps them in. */
const bySteps = (value: unknown) =>
  Object.entries(recordOf(value))
    .map(([step, told]) => [Number(step), told] as const)
    .filter(([step]) => Number.isFinite(step))
    .toSorted(([one], [other]) => one - other)

/**
 * Each entry is keyed by its target step and holds the list of source steps, so one row shows
 * several sources before the arrow. Sources go through a Set: [0, 2, 0] gives two chips, which
 * also keeps the React keys unique. Returns bare list items and so needs a list around it.
 */
function Edges({ edges, isTaken }: { edges: unknown; isTaken: boolean }) {
  const Mark = isTaken ? Check : X
  const displayNumberOf = useStepNumber()
  return bySteps(edges).map(([target, sources]) => (
    <li key={target} className="flex flex-wrap items-center gap-1">
      {/* A loop goes the same way again and again. */}
      {[...new Set(listOf(sources).map(numberOf))].map((source = 0) => (
        <StepChip key={source} index={source} hue={isTaken ? 'emerald' : 'rose'} />
      ))}
      <ArrowRight size={12} aria-hidden className="text-faint" />
      <Chip className={`tabular-nums ${isTaken ? '' : 'line-through'}`}>{displayNumberOf(target)}</Chip>
      <Mark size={12} aria-hidden className={isTaken ? 'text-success' : 'text-error'} />
    </li>
  ))
}

/** Which way a run took through its steps, how often it went in circles, and what its variables were in the end. */
export function DagStateView({ dagState }: { dagState: Fields }) {
  const t = useText()
  const displayNumberOf = useStepNumber()
  const loops = bySteps(dagState['loopCounters'])
  const variables = Object.entries(recordOf(dagState['variables']))
  // Counted after bySteps, so a record with only unusable keys counts as empty. Together with the
  // check below, the block vanishes only if edges, loops and variables are all absent.
  const hasWays = bySteps(dagState['satisfiedEdges']).length + bySteps(dagState['cancelledEdges']).length > 0
  if (!hasWays && !loops.length && !variables.length) return null
  return (
    <TraceBlock icon={Waypoints} title={t('pipelines.testRun.dagState')}>
      <ul className="grid gap-1">
        <Edges edges={dagState['satisfiedEdges']} isTaken />
        <Edges edges={dagState['cancelledEdges']} isTaken={false} />
      </ul>
      {loops.length > 0 && (
        <Chips>
          <Repeat size={12} aria-hidden className="text-cyan" />
          {loops.map(([step, count]) => (
            <Chip key={step} hue="cyan">
              #{displayNumberOf(step)}: {textOf(count)}x
            </Chip>
          ))}
        </Chips>
      )}
      {variables.length > 0 && (
        <Part title={t('pipelines.testRun.tabVariables')}>
          <Chips>
            {variables.map(([name, variable]) => (
              <Chip key={name} hue="violet" isCode>
                {name} = {textOf(recordOf(variable)['value'])}
              </Chip>
            ))}
          </Chips>
        </Part>
      )}
    </TraceBlock>
  )
}
