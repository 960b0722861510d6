import { Check, CircleX, Clock, SquareKanban } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { isRecord, type Fields } from '../../test-run/events.ts'
import { DagStateView } from '../DagStateView.tsx'
import { numberOf, textOf } from '../payload.ts'
import { Chip, Chips, Said, TraceBlock } from '../TraceBlock.tsx'
import { Rest } from './parts.tsx'

const PRIORITIES = new Map([
  ['critical', 'rose'],
  ['high', 'amber'],
] as const)

export function TestStarted({ payload }: { payload: Fields }) {
  const t = useText()
  if (!isRecord(payload['testInput'])) return null
  const { title, description, status, priority } = payload['testInput']
  return (
    <TraceBlock hue="blue" icon={SquareKanban} title={t('pipelines.testRun.testInput')}>
      <b className="font-semibold">{textOf(title)}</b>
      {Boolean(description) && <Said className="line-clamp-3 text-muted">{textOf(description)}</Said>}
      <Chips>
        {Boolean(status) && <Chip>{textOf(status)}</Chip>}
        {Boolean(priority) && (
          <Chip hue={PRIORITIES.get(textOf(priority) as 'high') ?? 'slate'}>{textOf(priority)}</Chip>
        )}
      </Chips>
    </TraceBlock>
  )
}

export function TestCompleted({ payload }: { payload: Fields }) {
  const t = useText()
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
  return (
    <TraceBlock hue="rose" icon={CircleX} title={t('pipelines.testRun.statusFailed')}>
      <Said>{textOf(payload['reason']) || t('pipelines.testRun.unknownError')}</Said>
      <Rest payload={payload} known="reason" />
    </TraceBlock>
  )
}

export function TestWaiting({ payload }: { payload: Fields }) {
  const t = useText()
  return (
    <TraceBlock hue="amber" icon={Clock} title={t('pipelines.testRun.waitingInput')}>
      {Boolean(payload['reason']) && <Said>{textOf(payload['reason'])}</Said>}
      <Rest payload={payload} known="reason" />
    </TraceBlock>
  )
}
