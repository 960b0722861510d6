/*
 * Shows the frame of a run beside its work: the objective, the orchestrator, and two folds with
 * the details and the history. All parts read the run and its members from the shared context, so
 * nothing is passed between them. People are stored in the run as ids and looked up in members,
 * with a substitute wherever an id finds nobody.
 */
import { useText } from '../../../core/i18n.ts'
import { formatDateTime } from '../../../ui/format/date-format.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { EVENT_TIME, eventLabelKey, shownEvents } from '../logic/history.ts'
import { OrchestrationDisclosure } from '../OrchestrationSection.tsx'
import { useShownRun } from '../run-context.ts'
import { OrchestrationEventItem } from './OrchestrationEventItem.tsx'

const SMALL_HEADING = 'mt-3 mb-1 text-xs leading-4 font-semibold text-muted'

/** Under which mandate the run goes on, and with whom. */
function Details() {
  const t = useText()
  const { run, members } = useShownRun()
  return (
    <OrchestrationDisclosure title={t('orchestration.details')}>
      <p className="text-muted">{t('orchestration.parallelCount', { count: run.concurrency })}</p>
      <h4 className={SMALL_HEADING}>{t('orchestration.authorizedTeam')}</h4>
      <ul className="grid gap-1.5">
        {run.teamUserIds.map((userId) => {
          // Somebody in the team may no longer be found among the members. The entry stays, with a
          // faint substitute text and an avatar still seeded by the id, so the list keeps its full
          // length.
          const member = members.get(userId)
          return (
            <li key={userId} className="flex min-w-0 items-center gap-2">
              <UserAvatar name={member?.name ?? null} seed={userId} isAgent={member?.isAgent ?? false} size="sm" />
              <span className={`truncate ${member ? '' : 'text-faint'}`}>
                {member?.name ?? t('orchestration.unavailableTeamMember')}
              </span>
            </li>
          )
        })}
      </ul>
      <h4 className={SMALL_HEADING}>{t('orchestration.acceptanceCriteria')}</h4>
      <ul className="list-disc pl-4 wrap-anywhere marker:text-faint">
        {run.acceptanceCriteria.map((criterion) => (
          <li key={criterion}>{criterion}</li>
        ))}
      </ul>
    </OrchestrationDisclosure>
  )
}

/**
 * Hidden altogether for a run without events. The last event of the list serves as preview, so the
 * newest is visible while folded only as long as events are in ascending order.
 */
function History() {
  const t = useText()
  const { run, target } = useShownRun()
  const last = run.events.at(-1)
  if (!last) return null
  // Only a target of kind 'decision' concerns the history. Its token asks the fold to open and its
  // id goes to shownEvents, so that the wanted event can be taken into account when the list is
  // chosen; a card target leaves both empty.
  const wanted = target?.kind === 'decision' ? target : null
  return (
    <OrchestrationDisclosure
      title={t('orchestration.history')}
      preview={`${t(eventLabelKey(last.kind))} · ${formatDateTime(last.createdAt, EVENT_TIME)}`}
      expandRequest={wanted?.token ?? null}
    >
      <ol className="grid gap-2 border-l border-line pl-3">
        {shownEvents(run.events, wanted?.id).map((event) => (
          <OrchestrationEventItem key={event.id} event={event} />
        ))}
      </ol>
    </OrchestrationDisclosure>
  )
}

/** What the run is for, who drives it, and what has happened. */
export function RunMandate() {
  const t = useText()
  const { run, members } = useShownRun()
  // May be undefined, in which case a general word stands in for the name while the avatar keeps
  // the orchestrator's id as seed.
  const pilot = members.get(run.orchestratorUserId)
  return (
    <aside aria-label={t('orchestration.context')} className="grid content-start gap-4">
      <div>
        <SectionHeading title={t('orchestration.objective')} />
        <p className="wrap-anywhere whitespace-pre-wrap">{run.objective}</p>
      </div>
      <p className="flex items-center gap-2 text-muted">
        <UserAvatar name={pilot?.name ?? null} seed={run.orchestratorUserId} isAgent size="md" />
        {t('orchestration.pilotName', { name: pilot?.name ?? t('orchestration.orchestrator') })}
      </p>
      <div>
        <Details />
        <History />
      </div>
    </aside>
  )
}
