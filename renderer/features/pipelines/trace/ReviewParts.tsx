/*
 * Renders what an agent reports about its own work: badges with its verdict, a detailed view of
 * actions, questions and signals, and cards for a step that stopped to ask. The review is a
 * loosely typed record, so its fields pass through payload helpers or local checks, and a section
 * with nothing in it is left out. The details and the cards share the same list renderers and
 * differ in frame and order, and only the details show the actions.
 */
import { Check, CircleHelp, TriangleAlert, X } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { catalogFieldFor, valueLabelForField } from '../catalogue/conditions.ts'
import type { Fields } from '../test-run/events.ts'
import { listOf, nonBlankStrings, recordsOf, textOf } from '../test-run/payload.ts'
import { Part, Said, TraceBlock } from './TraceBlock.tsx'

/**
 * A confidence that is not listed here falls back to the error look: 'high' gives success,
 * 'medium' gives warning, and 'low' or an unknown word gives error. The lookup is case-sensitive.
 */
const CONFIDENCE = new Map([
  ['high', 'success'],
  ['medium', 'warning'],
] as const)

/** What an agent says of its own work, in two words. */
export function ReviewVerdict({ review }: { review: Fields }) {
  const t = useText()
  // There are three outcomes for objectiveMet: null or undefined shows no badge, a truthy value
  // shows success, and false or another falsy value shows the error badge.
  const { objectiveMet, confidence } = review
  const said = textOf(confidence)
  return (
    <>
      {objectiveMet !== undefined && objectiveMet !== null && (
        <Badge variant={objectiveMet ? 'success' : 'error'}>
          {objectiveMet ? <Check aria-hidden /> : <X aria-hidden />}
          {t(objectiveMet ? 'pipelines.testRun.objectiveMet' : 'pipelines.testRun.objectiveNotMet')}
        </Badge>
      )}
      {said && (
        <Badge variant={CONFIDENCE.get(said as 'high') ?? 'error'}>
          {t('pipelines.testRun.labelled', {
            label: t('pipelines.testRun.confidence'),
            value: valueLabelForField(catalogFieldFor('summary.confidence'), said, t),
          })}
        </Badge>
      )}
    </>
  )
}

/**
 * Turns down strings of blanks as well as other types, so a blank title in a signal gives way to
 * the general heading.
 */
const isSaid = (value: unknown): value is string => typeof value === 'string' && value.trim() !== ''

function Signal({ signal }: { signal: Fields }) {
  const t = useText()
  // The code is printed only where the title is unusable, so that a signal under the general
  // heading can still be told from others.
  const { title, details, code } = signal
  return (
    <li className="grid min-w-0 gap-0.5">
      <b className="font-semibold">{isSaid(title) ? title : t('pipelines.testRun.waitingInput')}</b>
      {isSaid(details) && <Said className="text-muted">{details}</Said>}
      {isSaid(code) && !isSaid(title) && <code className="font-mono text-2xs text-faint">{code}</code>}
    </li>
  )
}

const Signals = ({ signals }: { signals: readonly Fields[] }) => (
  <ul className="grid gap-2">
    {signals.map((signal, at) => (
      // oxlint-disable-next-line react/no-array-index-key -- a report never changes
      <Signal key={at} signal={signal} />
    ))}
  </ul>
)

const Lines = ({ lines, Icon, look }: { lines: readonly string[]; Icon: typeof Check; look: string }) => (
  <ul className="grid gap-1">
    {lines.map((line, at) => (
      // oxlint-disable-next-line react/no-array-index-key -- two can say the same
      <li key={at} className="flex items-start gap-1.5">
        <Icon size={12} aria-hidden className={`mt-0.75 shrink-0 ${look}`} />
        <Said>{line}</Said>
      </li>
    ))}
  </ul>
)

/** What an agent did, what it wants to know, and what it noticed. */
export function ReviewDetails({ review }: { review: Fields }) {
  const t = useText()
  // An action that is no text is still an action.
  const actions = listOf(review['actionsPerformed']).map(textOf).filter(Boolean)
  const questions = nonBlankStrings(review['openQuestions'])
  const signals = recordsOf(review['signals'])
  return (
    <>
      {actions.length > 0 && (
        <Part title={t('pipelines.testRun.actionsPerformed')}>
          <Lines lines={actions} Icon={Check} look="text-success" />
        </Part>
      )}
      {questions.length > 0 && (
        <Part title={t('pipelines.testRun.openQuestions')}>
          <Lines lines={questions} Icon={CircleHelp} look="text-warning" />
        </Part>
      )}
      {signals.length > 0 && (
        <Part title={t('cockpit.mission.signals')}>
          <Signals signals={signals} />
        </Part>
      )}
    </>
  )
}

/** Why a step stopped to ask something, as its agent tells it. */
export function ReviewSummaryCards({ review }: { review: Fields | undefined }) {
  const t = useText()
  // The review may be undefined here, in which case both helpers receive undefined. Their results
  // are read for length without a check, so they have to return a list even then.
  const questions = nonBlankStrings(review?.['openQuestions'])
  const signals = recordsOf(review?.['signals'])
  // Signals come before questions here, the reverse of the order in ReviewDetails.
  return (
    <>
      {signals.length > 0 && (
        <TraceBlock hue="rose" icon={TriangleAlert} title={t('cockpit.mission.signals')}>
          <Signals signals={signals} />
        </TraceBlock>
      )}
      {questions.length > 0 && (
        <TraceBlock hue="amber" icon={CircleHelp} title={t('pipelines.testRun.openQuestions')}>
          <Lines lines={questions} Icon={CircleHelp} look="text-warning" />
        </TraceBlock>
      )}
    </>
  )
}
