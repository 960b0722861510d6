/*
 * Gathers what a run needs before it starts and sends it through act. Typed mandate text lives in
 * the session draft behind useMandate, while pilot, team and card rules live in component state
 * that is brought into step with each newly read preparation. Submitting looks for the first
 * problem, shows it and moves the focus there, and calls startOrchestration only when there is
 * none. Once act reports a start, the draft is dropped and then the parent is told.
 */
import { useState, type FormEvent } from 'react'
import {
  startOrchestration,
  type OrchestrationLocation,
  type OrchestrationPreparation,
  type OrchestrationRun,
} from '../../../api/orchestration.ts'
import { useText } from '../../../core/i18n.ts'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useProjectData } from '../../projects/public.ts'
import { FOCUS } from '../focus.ts'
import { concurrencyProblem } from '../logic/concurrency.ts'
import {
  EMPTY_ORCHESTRATION_SELECTION,
  isOrchestratorCandidate,
  keepInStep,
  selectionOf,
  splitNonEmptyLines,
  withTeam,
} from '../logic/selection.ts'
import type { Act } from '../data/run-store.ts'
import { OrchestrationSection } from '../OrchestrationSection.tsx'
import { PREPARATION_FORM } from './form-id.ts'
import { GovernanceSection } from './GovernanceSection.tsx'
import { forgetMandate, useMandate } from './mandate.ts'
import { MembersSection } from './MembersSection.tsx'
import { PilotSection } from './PilotSection.tsx'

const MAX_OBJECTIVE = 10_000
/**
 * Text, not a number: the field may hold something empty or half typed, which is judged on submit.
 */
const FIRST_CONCURRENCY = '3'

type Field = 'objective' | 'criteria' | 'pilot' | 'concurrency'
/**
 * Joins the problem that findProblem names to the element that gets the focus, so the sections
 * must put these ids on their controls. 'pilot' gives "orchestration-preparation-pilot".
 */
const idOf = (field: Field) => `${PREPARATION_FORM}-${field}`

interface Props {
  location: OrchestrationLocation
  preparation: OrchestrationPreparation
  /** The run that is over, whose mandate the next one begins with. */
  basis: OrchestrationRun | null
  isDisabled: boolean
  act: Act
  onStarted(): void
}

/** The choices, without those that a newly read project no longer has. What is typed is never touched. */
function useSelection(preparation: OrchestrationPreparation, basis: OrchestrationRun | null) {
  // The basis counts on the first render only; a later one doesn't reset the choices.
  const [selection, setSelection] = useState(basis ? selectionOf(basis) : EMPTY_ORCHESTRATION_SELECTION)
  // A run that is over may know more than what was read before it: its choices wait for the next reading.
  const [seen, setSeen] = useState(basis ? preparation : null)
  // Setting state while rendering makes React render again before the children see choices that
  // are gone. Storing the preparation first is what ends the repetition. The comparison is by
  // identity, so an equal but newly made object also runs keepInStep. Without a basis, seen begins
  // as null and the very first render already goes through here.
  if (seen !== preparation) {
    setSeen(preparation)
    setSelection(keepInStep(selection, preparation))
  }
  return [selection, setSelection] as const
}

/** The mandate and the rules of a run, before an agent takes it over. */
export function PreparationForm({ location, preparation, basis, isDisabled, act, onStarted }: Props) {
  const t = useText()
  const { project } = useProjectData()
  const { criteria, change, ...mandate } = useMandate(location.projectId, basis)
  // Fixed at mounting, so that a new reading doesn't swap the text under somebody's eyes. Empty
  // strings fall through: no objective and no description leaves the project's name.
  const [suggested] = useState(preparation.objective || project.description || project.name)
  // Only null brings the suggestion. Somebody who empties the field has written '', and it stays
  // empty instead of filling up again.
  const objective = mandate.objective ?? suggested
  const [selection, setSelection] = useSelection(preparation, basis)
  const [removedLocks, setRemovedLocks] = useState(0)
  const [concurrency, setConcurrency] = useState(basis ? String(basis.concurrency) : FIRST_CONCURRENCY)
  const [problem, setProblem] = useState<{ field: Field; text: string } | null>(null)
  const { team, cards, maxConcurrency } = preparation
  const errorOf = (field: Field) => (problem?.field === field ? { error: problem.text } : {})
  // Editing one field leaves the message of another standing.
  const edited = (field: Field) => setProblem((now) => (now?.field === field ? null : now))

  // Reports one problem at a time, in the order of the checks below, so an empty objective hides a
  // wrong concurrency until it is filled in.
  const findProblem = (): { field: Field; text: string } | null => {
    if (!objective.trim()) return { field: 'objective', text: t('orchestration.objectiveRequired') }
    if (!splitNonEmptyLines(criteria).length) return { field: 'criteria', text: t('orchestration.criteriaRequired') }
    // Looked up in the team as last read: a chosen pilot who has left it, or who is no candidate
    // now, counts as no pilot.
    const pilot = team.find(({ userId }) => userId === selection.pilot)
    if (!pilot || !isOrchestratorCandidate(pilot)) return { field: 'pilot', text: t('orchestration.pilotRequired') }
    const wrong = concurrencyProblem(concurrency, maxConcurrency)
    if (!wrong) return null
    const text =
      wrong === 'limit'
        ? t('orchestration.concurrencyLimitError', { count: maxConcurrency ?? 0 })
        : t('orchestration.concurrencyInvalid')
    return { field: 'concurrency', text }
  }
  const submitOrchestrationStart = async (event: FormEvent) => {
    // Comes before every return, or the browser would send the form itself and load the page anew.
    event.preventDefault()
    // The sending button stands outside this form, so the lock is checked here too.
    if (isDisabled) return
    const found = findProblem()
    // Also stores null, which clears the message of an earlier attempt.
    setProblem(found)
    if (found) return document.getElementById(idOf(found.field))?.focus()
    // The objective is trimmed here, and the comparison below relies on that same trimmed text.
    // Number is applied only after concurrencyProblem has passed the typed text.
    const setup = {
      objective: objective.trim(),
      acceptanceCriteria: splitNonEmptyLines(criteria),
      orchestratorUserId: selection.pilot,
      teamUserIds: [...selection.team],
      concurrency: Number(concurrency),
      lockedCardIds: [...selection.locked],
      milestoneCardIds: [...selection.milestones],
    }
    // The last function recognises the run that was asked for here: it isn't the one that is over,
    // and it carries the objective as sent. Without a basis the id differs from undefined, so the
    // objective alone decides.
    const isStarted = await act(
      'start',
      () => startOrchestration(location, setup),
      (run) => run.id !== basis?.id && run.objective === setup.objective,
    )
    // After a failed start the draft and the choices stay, ready for another try.
    if (!isStarted) return
    // Needs the same project and basis as useMandate above, because both make up the key of the
    // draft.
    forgetMandate(location.projectId, basis)
    onStarted()
  }
  // Pilot and members both pass through withTeam, since a change of team can take locks away. The
  // count of those is replaced each time, not added up; changes to the card rules leave it alone.
  const changeTeam = (next: Parameters<typeof withTeam>[1]) => {
    const changed = withTeam(selection, next, cards)
    setSelection(changed.selection)
    setRemovedLocks(changed.removedLocks)
  }

  return (
    <form
      id={PREPARATION_FORM}
      noValidate
      aria-label={t('orchestration.mandate')}
      onSubmit={(event) => void submitOrchestrationStart(event)}
      className="mx-auto grid max-w-260 gap-x-8 gap-y-6 p-6 @3xl:grid-cols-2"
    >
      <div className="@3xl:col-span-2">
        <OrchestrationSection title={t('orchestration.mandate')}>
          <div className="grid gap-4">
            <Textarea
              id={idOf('objective')}
              data-orchestration-focus={FOCUS.objective}
              label={t('orchestration.objective')}
              rows={3}
              maxLength={MAX_OBJECTIVE}
              disabled={isDisabled}
              value={objective}
              onChange={({ target }) => {
                change({ objective: target.value })
                edited('objective')
              }}
              {...errorOf('objective')}
            />
            <Textarea
              id={idOf('criteria')}
              label={t('orchestration.acceptanceCriteria')}
              rows={3}
              placeholder={t('orchestration.criteriaPlaceholder')}
              disabled={isDisabled}
              value={criteria}
              onChange={({ target }) => {
                change({ criteria: target.value })
                edited('criteria')
              }}
              {...errorOf('criteria')}
            />
          </div>
        </OrchestrationSection>
      </div>
      <PilotSection
        ids={{ pilot: idOf('pilot'), concurrency: idOf('concurrency') }}
        pilotId={selection.pilot}
        limit={maxConcurrency}
        team={team}
        concurrency={concurrency}
        isDisabled={isDisabled}
        pilotError={errorOf('pilot').error}
        concurrencyError={errorOf('concurrency').error}
        onPilot={(pilot) => {
          edited('pilot')
          changeTeam({ pilot })
        }}
        onConcurrency={(typed) => {
          edited('concurrency')
          setConcurrency(typed)
        }}
      />
      <MembersSection
        team={team}
        selection={selection}
        isDisabled={isDisabled}
        onChange={(members) => changeTeam({ team: members })}
      />
      {cards.length > 0 && (
        <div className="@3xl:col-span-2">
          <GovernanceSection
            preparation={preparation}
            selection={selection}
            removedLocks={removedLocks}
            isDisabled={isDisabled}
            onChange={(rules) => setSelection({ ...selection, ...rules })}
          />
        </div>
      )}
    </form>
  )
}
