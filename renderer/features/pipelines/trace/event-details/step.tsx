/*
 * Draws the trace blocks for the life of one pipeline step: running, completed, failed, waiting,
 * skipped or going round a loop. Each exported component reads one event payload whose fields are
 * unchecked, and hands them to helpers that draw nothing when there is nothing to show.
 * IncomingMode and Steps are shared by the running and the skipped block, which both tell about
 * the edges that lead into the step.
 */
import { Check, CircleX, Clock, Play, Repeat, SkipForward } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { formatPercent } from '../../../../ui/format/number-format.ts'
import { ProgressBar } from '../../../../ui/ProgressBar.tsx'
import { incomingModeStyle } from '../../catalogue/incoming.ts'
import { reasonOf } from '../../runs/reasons.ts'
import type { Fields } from '../../test-run/events.ts'
import { DataPreview } from '../DataPreview.tsx'
import { JsonDisclosure } from '../JsonDisclosure.tsx'
import { numberOf, recordOf, textOf } from '../../test-run/payload.ts'
import { findReviewSummary } from '../review-data.ts'
import { ReviewSummaryCards } from '../ReviewParts.tsx'
import { Chip, Chips, Said, StepChip, TraceBlock } from '../TraceBlock.tsx'
import { VariableWrites } from '../VariableWrites.tsx'
import { Rest, Seconds, stepIndicesOf } from './parts.tsx'

function IncomingMode({ mode }: { mode: unknown }) {
  const t = useText()
  if (!mode) return null
  // A mode that the catalogue doesn't know is shown by its own text instead of a translated label.
  const known = incomingModeStyle(textOf(mode))
  return (
    <Chips>
      {t('pipelines.testRun.incomingMode')}
      <Chip hue={mode === 'all' ? 'blue' : 'amber'}>{known ? t(known.shortLabel) : textOf(mode)}</Chip>
    </Chips>
  )
}

function Steps({ label, steps, hue }: { label: string; steps: unknown; hue: 'slate' | 'rose' }) {
  const indices = stepIndicesOf(steps)
  // The label and the chips stand or fall together: a list without a single readable number leaves
  // no lone label behind.
  return (
    indices.length > 0 && (
      <Chips>
        {label}
        {indices.map((index) => (
          <StepChip key={index} index={index} hue={hue} />
        ))}
      </Chips>
    )
  )
}

export function StepExecuting({ payload }: { payload: Fields }) {
  const t = useText()
  return (
    <TraceBlock hue="blue" icon={Play} title={t('pipelines.testRun.executing')}>
      <IncomingMode mode={payload['incomingMode']} />
      <Steps label={t('pipelines.testRun.incomingEdges')} steps={payload['incomingEdges']} hue="slate" />
    </TraceBlock>
  )
}

export function StepCompleted({ payload }: { payload: Fields }) {
  const t = useText()
  const { data, durationMs } = payload
  return (
    <TraceBlock
      hue="emerald"
      icon={Check}
      title={t('pipelines.testRun.completed')}
      aside={<Seconds milliseconds={durationMs} />}
    >
      {data !== undefined && data !== null && (
        <>
          <VariableWrites output={recordOf(data)} />
          <DataPreview data={data} />
          <JsonDisclosure label="JSON" data={data} />
        </>
      )}
    </TraceBlock>
  )
}

/**
 * The error is preferred and the reason stands in when it is null or undefined. The raw payload is
 * offered as soon as it has a field besides error, so a payload with only a reason offers it too.
 */
export function StepFailed({ payload }: { payload: Fields }) {
  const t = useText()
  return (
    <TraceBlock hue="rose" icon={CircleX} title={t('pipelines.testRun.stepFailed')}>
      <Said>{reasonOf(payload['error'] ?? payload['reason'])}</Said>
      <Rest payload={payload} known="error" />
    </TraceBlock>
  )
}

export function StepWaiting({ payload }: { payload: Fields }) {
  const t = useText()
  // The same data feeds the review cards and the raw disclosure, so whatever the cards leave out
  // can still be looked up.
  const { reason, data } = payload
  return (
    <TraceBlock hue="amber" icon={Clock} title={t('pipelines.testRun.waitingInput')}>
      {Boolean(reason) && <Said>{reasonOf(reason, 'pipelines.testRun.waitingInput')}</Said>}
      <ReviewSummaryCards review={findReviewSummary(data)} />
      {data !== undefined && data !== null && <JsonDisclosure label={t('pipelines.testRun.rawResponse')} data={data} />}
    </TraceBlock>
  )
}

export function StepSkipped({ payload }: { payload: Fields }) {
  const t = useText()
  return (
    <TraceBlock icon={SkipForward} title={t('pipelines.testRun.skipReason')}>
      <Said>{t('pipelines.testRun.allIncomingCancelled')}</Said>
      <Steps label={t('pipelines.testRun.cancelledBy')} steps={payload['cancelledBy']} hue="rose" />
      <IncomingMode mode={payload['incomingMode']} />
    </TraceBlock>
  )
}

export function LoopIteration({ payload }: { payload: Fields }) {
  const t = useText()
  // Missing numbers become 0. With a maximum of 0 the title remains but the bar is left out, as
  // there is no total to measure against.
  const current = numberOf(payload['currentIteration']) ?? 0
  const max = numberOf(payload['maxIterations']) ?? 0
  return (
    <TraceBlock hue="cyan" icon={Repeat} title={t('pipelines.testRun.loopIteration', { current, max })}>
      {max > 0 && (
        <ProgressBar
          done={current}
          total={max}
          fillClassName="bg-cyan"
          countClassName="text-muted"
          countFormatter={(_, __, percent) => formatPercent(percent)}
        />
      )}
    </TraceBlock>
  )
}
