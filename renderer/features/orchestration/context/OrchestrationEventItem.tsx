/*
 * Shows one event of a run's history: its kind, time and actor, then whatever title, answer and
 * note contentOf draws from the event and the run's questions. The entry also registers itself
 * under its event id, so that a link to a decision can arrive at it.
 */
import { useRef } from 'react'
import type { OrchestrationEvent } from '../../../api/orchestration.ts'
import { useText } from '../../../core/i18n.ts'
import { formatDateTime } from '../../../ui/format/date-format.ts'
import { contentOf, EVENT_TIME, eventLabelKey } from '../logic/history.ts'
import { useArrival, useShownRun } from '../run-context.ts'

/** One entry of what has happened in a run. */
export function OrchestrationEventItem({ event }: { event: OrchestrationEvent }) {
  const t = useText()
  const { run, members } = useShownRun()
  const item = useRef<HTMLLIElement>(null)
  // Reads the ref when called, not while rendering: on the first render the list item doesn't
  // exist yet and the ref is still null.
  const find = () => item.current
  useArrival('decision', event.id, { find, place: find })
  const { title, answer, note } = contentOf(event, run.questions)
  // A missing actor id is looked up as an empty string; when nobody is found, the name is left
  // out.
  const actor = members.get(event.actorUserId ?? '')
  return (
    <li
      ref={item}
      tabIndex={-1}
      data-orchestration-event={event.id}
      className="-mx-1.5 rounded-sm px-1.5 py-0.5 wrap-anywhere focus:bg-accent/12"
    >
      <p className="flex flex-wrap gap-x-2 text-xs leading-4 text-muted">
        <span className="font-medium text-ink">{t(eventLabelKey(event.kind))}</span>
        <time dateTime={event.createdAt} className="tabular-nums">
          {formatDateTime(event.createdAt, EVENT_TIME)}
        </time>
        {actor && <span>{actor.name}</span>}
      </p>
      {title && <p className="mt-0.5">{title}</p>}
      {answer && (
        <p className="mt-0.5 whitespace-pre-wrap">
          <span className="text-muted">{t('orchestration.answer')} : </span>
          {answer}
        </p>
      )}
      {note && <p className="mt-0.5 text-muted">{note}</p>}
    </li>
  )
}
