/*
 * Draws the work of a run in order of urgency. RunBoard reads the run and the person from the
 * shared run context, lets layOut sort cards and questions, and passes each resulting list down as
 * props. Progress comes first, then what waits for this person, then the remaining groups. Rows
 * and Group read the same context for the link target, so that a card somebody was led to can be
 * found in a long or folded list.
 */
import type { OrchestrationRunCard } from '../../../api/orchestration.ts'
import { useText } from '../../../core/i18n.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { useOvertakenForms } from '../data/useOvertakenWords.ts'
import { FOCUS } from '../focus.ts'
import { hasEnded, layOut, type WorkGroup } from '../logic/work.ts'
import { LongList } from '../LongList.tsx'
import { OrchestrationDisclosure, OrchestrationSection } from '../OrchestrationSection.tsx'
import { useShownRun } from '../run-context.ts'
import { OrchestrationCardRow } from './OrchestrationCardRow.tsx'
import { OrchestrationQuestionForm } from './OrchestrationQuestionForm.tsx'

/**
 * Only a target of kind 'card' names a row here; with any other kind the list gets no wanted id.
 */
function Rows({ cards }: { cards: readonly OrchestrationRunCard[] }) {
  const { target } = useShownRun()
  return (
    <LongList items={cards} rowHeight={56} wantedId={target?.kind === 'card' ? target.id : undefined}>
      {(card) => <OrchestrationCardRow card={card} />}
    </LongList>
  )
}

/**
 * The bar's width is accepted divided by total, so 3 of 4 cards give 75%. The total must be above
 * zero, since 0 of 0 would give NaN%; RunBoard therefore draws this only when the run has cards.
 */
function Progress({ accepted, total }: { accepted: number; total: number }) {
  const t = useText()
  return (
    <div className="grid gap-1.5">
      <p className="text-xs leading-4 text-muted tabular-nums">
        {t('orchestration.acceptedCount', { count: accepted, total })}
      </p>
      <div
        role="progressbar"
        aria-label={t('orchestration.progress')}
        aria-valuemin={0}
        aria-valuemax={total}
        aria-valuenow={accepted}
        className="h-1.5 overflow-hidden rounded-full bg-press"
      >
        <div
          className="h-full rounded-full bg-success transition-[width] duration-500 motion-reduce:transition-none"
          style={{ width: `${(accepted / total) * 100}%` }}
        />
      </div>
    </div>
  )
}

/**
 * Accepted work is folded away while the run goes on. Once the run has ended it gets an open
 * section like the other groups.
 */
function Group({ group, cards }: { group: WorkGroup; cards: readonly OrchestrationRunCard[] }) {
  const t = useText()
  const { run, target } = useShownRun()
  const count = cards.length
  if (group !== 'acceptedWork' || hasEnded(run))
    return (
      <OrchestrationSection title={t(`orchestration.${group}`, { count })}>
        <Rows cards={cards} />
      </OrchestrationSection>
    )
  // The token is handed on only when the wanted card is in this very list; otherwise expandRequest
  // is null, and a link to a card elsewhere doesn't ask this fold to open.
  const isWanted = target?.kind === 'card' && cards.some(({ cardId }) => cardId === target.id)
  return (
    <OrchestrationDisclosure
      title={t('orchestration.acceptedWorkCount', { count })}
      expandRequest={isWanted ? target.token : null}
    >
      <Rows cards={cards} />
    </OrchestrationDisclosure>
  )
}

/** The work of a run: what waits for this person first, then all the rest by how far it is. */
export function RunBoard() {
  const t = useText()
  const { run, person } = useShownRun()
  const { duties, questions, openQuestions, groups, acceptedCount } = layOut(run, person)
  useOvertakenForms(run, person)
  // Two cards and one question to see to give 3; at zero the whole section is left out.
  const waiting = duties.length + questions.length
  // Built once and placed in one of two spots: under the attention heading when questions has
  // entries, else in a section of their own. The two conditions exclude each other, so no form is
  // mounted twice.
  const questionForms = openQuestions.map((question) => (
    <OrchestrationQuestionForm key={question.id} question={question} />
  ))
  return (
    <div className="grid content-start gap-6">
      {run.cards.length > 0 && <Progress accepted={acceptedCount} total={run.cards.length} />}
      {run.status === 'waiting_runner' && <Callout tone="warning">{t('orchestration.waitingRunnerHelp')}</Callout>}
      {run.status === 'paused' && <Callout>{t('orchestration.pauseHelp')}</Callout>}
      {waiting > 0 && (
        <OrchestrationSection
          title={
            <span tabIndex={-1} data-orchestration-focus={FOCUS.attention} className="outline-none">
              {t('orchestration.yourAttention', { count: waiting })}
            </span>
          }
          {...(questions.length > 0 &&
            run.status === 'waiting_input' && { description: t('orchestration.questionsBlocking') })}
        >
          {questions.length > 0 && questionForms}
          {duties.length > 0 && <Rows cards={duties} />}
        </OrchestrationSection>
      )}
      {questions.length === 0 && openQuestions.length > 0 && (
        <OrchestrationSection title={t('orchestration.questions')}>{questionForms}</OrchestrationSection>
      )}
      {run.cards.length === 0 && <Callout>{t('orchestration.planPending')}</Callout>}
      {groups.map(({ group, cards }) => (
        <Group key={group} group={group} cards={cards} />
      ))}
    </div>
  )
}
