/*
 * Draws the trace blocks for a whole test run: its input, its end, its failure or stop, and its
 * wait for input. Each component reads one event payload and checks a field before it relies on
 * its shape. Status and priority of the input go through Word, which translates the words it
 * knows, and reasons go through the helpers that the runs share.
 */
import { Ban, Check, CircleX, Clock, SquareKanban } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import type { Hue } from '../../../../ui/format/hues.ts'
import { reasonOf, wasStopped } from '../../runs/reasons.ts'
import { isRecord, type Fields } from '../../test-run/events.ts'
import { DagStateView } from '../DagStateView.tsx'
import { numberOf, textOf } from '../../test-run/payload.ts'
import { Chip, Chips, Said, TraceBlock } from '../TraceBlock.tsx'
import { Rest } from './parts.tsx'

/**
 * Only these two priorities have a hue of their own; TestStarted gives slate to the others.
 */
const PRIORITIES = new Map([
  ['critical', 'rose'],
  ['high', 'amber'],
] as const)

/** The words in which cards and samples say where they stand. */
const WORDS = new Map([
  ['cancelled', 'pipelines.testRun.cardCancelled'],
  ['critical', 'pipelines.testRun.preset.priorityCritical'],
  ['done', 'pipelines.testRun.preset.statusDone'],
  ['high', 'pipelines.testRun.preset.priorityHigh'],
  ['in progress', 'pipelines.testRun.preset.statusInProgress'],
  ['low', 'pipelines.testRun.preset.priorityLow'],
  ['medium', 'pipelines.testRun.preset.priorityMedium'],
  ['open', 'pipelines.testRun.preset.statusTodo'],
  ['to do', 'pipelines.testRun.preset.statusTodo'],
  ['todo', 'pipelines.testRun.preset.statusTodo'],
] as const)

function Word({ children, hue }: { children: string; hue?: Hue }) {
  const t = useText()
  // Case and the first underscore are evened out before the lookup, so In_Progress becomes "in
  // progress" and is translated. An unknown word is shown as it was written. The cast only
  // satisfies the key type of the map and checks nothing.
  const known = WORDS.get(children.toLowerCase().replace('_', ' ') as 'done')
  return <Chip {...(hue && { hue })}>{known ? t(known) : children}</Chip>
}

export function TestStarted({ payload }: { payload: Fields }) {
  const t = useText()
  // Without an input object there is no block, and the fields below may be read only after this
  // check.
  if (!isRecord(payload['testInput'])) return null
  const { title, description, status, priority } = payload['testInput']
  return (
    <TraceBlock hue="blue" icon={SquareKanban} title={t('pipelines.testRun.testInput')}>
      <b className="font-semibold">{textOf(title)}</b>
      {Boolean(description) && <Said className="line-clamp-3 text-muted">{textOf(description)}</Said>}
      <Chips>
        {Boolean(status) && <Word>{textOf(status)}</Word>}
        {Boolean(priority) && (
          <Word hue={PRIORITIES.get(textOf(priority) as 'high') ?? 'slate'}>{textOf(priority)}</Word>
        )}
      </Chips>
    </TraceBlock>
  )
}

export function TestCompleted({ payload }: { payload: Fields }) {
  const t = useText()
  // A count of 0 is still shown, since only an unreadable one gives undefined.
  const count = numberOf(payload['totalSteps'])
  return (
    <TraceBlock
      hue="emerald"
      icon={Check}
      title={t('pipelines.testRun.completed')}
      aside={count !== undefined && t('pipelines.testRun.totalSteps', { count })}
    >
      {isRecord(payload['dagState']) && <DagStateView dagState={payload['dagState']} />}
    </TraceBlock>
  )
}

export function TestFailed({ payload }: { payload: Fields }) {
  const t = useText()
  // A stopped run arrives as a failure too, so this test must come before the red block; otherwise
  // a cancelled run would look like a broken one.
  if (wasStopped(payload['reason']))
    return (
      <TraceBlock icon={Ban} title={t('pipelines.testRun.statusCancelled')}>
        <Said>{t('pipelines.testRun.runCancelledReason')}</Said>
      </TraceBlock>
    )
  return (
    <TraceBlock hue="rose" icon={CircleX} title={t('pipelines.testRun.statusFailed')}>
      <Said>{reasonOf(payload['reason'])}</Said>
      <Rest payload={payload} known="reason" />
    </TraceBlock>
  )
}

export function TestWaiting({ payload }: { payload: Fields }) {
  const t = useText()
  // A wait without a reason still gets its block, with the title alone saying what is going on.
  return (
    <TraceBlock hue="amber" icon={Clock} title={t('pipelines.testRun.waitingInput')}>
      {Boolean(payload['reason']) && <Said>{reasonOf(payload['reason'], 'pipelines.testRun.waitingInput')}</Said>}
      <Rest payload={payload} known="reason" />
    </TraceBlock>
  )
}
