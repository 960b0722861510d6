/*
 * Lets a manager answer, dismiss or reopen a mission's blockers and questions. Open and closed
 * rows share one hook, which sends the new status, hands the returned record to the parent through
 * onChanged and keeps the row's progress and error. An open row also keeps a session draft and
 * tells the parent whether text stands in it, so that the parent can leave the row in place after
 * it is closed elsewhere.
 */
import { Check, CircleQuestionMark, OctagonAlert, Undo2, X } from 'lucide-react'
import { useRef, useState } from 'react'
import type { MissionAttention } from '../../../../api/pilotage-records.ts'
import { updatePilotageMissionAttention } from '../../../../api/pilotage.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { phrase } from '../../../../core/names.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { Textarea } from '../../../../ui/Textarea.tsx'
import { useErrorLine } from '../../../../ui/behaviour/useErrorLine.ts'
import { useSessionDraft } from '../../../../ui/forms/useSessionDraft.ts'
import { useInHomePanels } from '../home-panels.ts'

interface Props {
  missionId: string
  attention: MissionAttention
  onChanged(attention: MissionAttention): void
}

type Status = MissionAttention['status']

/** Each row is busy by itself: one answer must not free another row. */
function useChange({ missionId, attention, onChanged }: Props) {
  const t = useText()
  const { orgSlug, wsSlug } = useInHomePanels()
  // Holds the status being sent and not just a flag, so that the spinner shows on the button that
  // was pressed.
  const [sent, setSent] = useState<Status | null>(null)
  const { message: error, show: tell } = useErrorLine()
  const change = async (status: Status, resolutionText: string | null) => {
    // A second click while one is under way is dropped and reported as not taken.
    if (sent) return false
    setSent(status)
    tell(null)
    const changes = { status, resolutionText }
    let isTaken = false
    try {
      // The parent gets the record as the server returned it, not the values sent from here.
      onChanged(await updatePilotageMissionAttention(orgSlug, wsSlug, missionId, attention.id, changes))
      isTaken = true
    } catch (failure) {
      tell(safeErrorMessage(failure, t('cockpit.error.updateFailed')))
    }
    setSent(null)
    // Failures are shown here and not thrown, so callers learn the outcome from this value alone.
    return isTaken
  }
  const failure = error && (
    <p role="alert" className="text-xs leading-4 text-error">
      {error}
    </p>
  )
  return { sent, change, failure }
}

interface ThreadProps extends Props {
  /** Whether an unsent answer stands here. */
  onTyped(isTyped: boolean): void
}

/** A blocker or a question that is open. A question is closed by an answer; a blocker needs none. */
export function MissionAttentionThread(props: ThreadProps) {
  const t = useText()
  const { canManage } = useInHomePanels()
  const { id, kind, title, details, resolutionText, status: stored } = props.attention
  const isBlocker = kind === 'blocker'
  const [draft, setDraft] = useSessionDraft(`attention.${id}`)
  // A kept draft counts as typed from the start.
  const [isTyped, setTyped] = useState(draft !== '')
  const { sent, change, failure } = useChange(props)
  // Until something is typed, the field shows the stored answer, as after a reopening. Once typed
  // in, the draft alone counts: clearing "Use plan B" leaves the field empty and does not bring
  // the old text back.
  const answer = isTyped ? draft : (resolutionText ?? '')
  const newest = useRef(draft)
  // The ref, the draft and the parent's note must change together. Passing an empty text discards
  // the draft and lets the parent drop a closed row.
  const type = (text: string) => {
    newest.current = text
    setDraft(text)
    props.onTyped(text !== '')
  }
  const close = async (status: Status) => {
    // Noted before the request to tell whether the field changed during it. If "Yes" is sent and
    // the field then says "Yes, but", the draft stays and so does the row.
    const given = newest.current
    // Whoever has typed on meanwhile keeps it.
    if ((await change(status, answer.trim() || null)) && newest.current === given) type('')
  }
  // While an own answer is being sent, the stored status may already have changed through
  // onChanged; checking sent keeps the notice from showing for that.
  const isOvertaken = stored !== 'open' && sent === null
  const Icon = isBlocker ? OctagonAlert : CircleQuestionMark
  // A question can be resolved only with an answer that is not blank; a blocker can be resolved
  // without one, and either can be dismissed without text.
  const field = t(isBlocker ? 'cockpit.mission.resolutionPlaceholder' : 'cockpit.mission.answerPlaceholder')
  return (
    <article
      className={`grid gap-2 rounded-lg border p-3 ${isBlocker ? 'border-error/28 bg-error/6' : 'border-warning/28 bg-warning/6'}`}
    >
      <header className="flex flex-wrap items-center gap-2">
        <Badge variant={isBlocker ? 'error' : 'warning'}>
          <Icon aria-hidden />
          {t(isBlocker ? 'cockpit.mission.blocker' : 'cockpit.mission.question')}
        </Badge>
        <h4 className="min-w-0 flex-1 font-medium wrap-anywhere">{title}</h4>
      </header>
      {details && <p className="leading-4.5 wrap-anywhere whitespace-pre-line text-muted">{details}</p>}
      {canManage && (
        <>
          <Textarea
            id={`attention-${id}`}
            rows={isBlocker ? 2 : 3}
            aria-label={phrase(field, ': ', title)}
            placeholder={field}
            value={answer}
            onChange={({ target }) => {
              // Stays true from here on, even if the field is emptied again.
              setTyped(true)
              type(target.value)
            }}
          />
          {failure}
          {isOvertaken ? (
            <Callout tone="warning" role="status" onClose={() => type('')}>
              {t('cockpit.mission.closedMeanwhile')}
              {resolutionText && <p className="whitespace-pre-line text-muted">{resolutionText}</p>}
            </Callout>
          ) : (
            <div className="flex flex-wrap gap-1">
              <Button
                variant="secondary"
                size="sm"
                disabled={sent !== null || (!isBlocker && !answer.trim())}
                onClick={() => void close('resolved')}
              >
                {sent === 'resolved' ? <Spinner /> : <Check size={14} aria-hidden />}
                {t(isBlocker ? 'cockpit.mission.resolve' : 'cockpit.mission.answerAndResolve')}
              </Button>
              <Button variant="ghost" size="sm" disabled={sent !== null} onClick={() => void close('dismissed')}>
                {sent === 'dismissed' ? <Spinner /> : <X size={14} aria-hidden />}
                {t('cockpit.mission.dismiss')}
              </Button>
            </div>
          )}
        </>
      )}
    </article>
  )
}

/** One that is closed, with the way to open it again. */
export function MissionAttentionHistoryRow(props: Props) {
  const t = useText()
  const { canManage } = useInHomePanels()
  const { title, status, resolutionText } = props.attention
  const { sent, change, failure } = useChange(props)
  // Reopening sends the old resolution text along, so the open thread can show it in its field as
  // the starting answer.
  return (
    <li className="grid gap-1 rounded-lg border border-line px-3 py-2">
      <div className="flex flex-wrap items-center gap-2">
        <span className="min-w-0 flex-1 wrap-anywhere">{title}</span>
        <span className="text-xs text-muted">
          {t(status === 'resolved' ? 'cockpit.mission.resolved' : 'cockpit.mission.dismissed')}
        </span>
        {canManage && (
          <Button
            variant="ghost"
            size="sm"
            disabled={sent !== null}
            onClick={() => void change('open', resolutionText)}
          >
            {sent ? <Spinner /> : <Undo2 size={14} aria-hidden />}
            {t('cockpit.mission.reopen')}
          </Button>
        )}
      </div>
      {resolutionText && <p className="wrap-anywhere whitespace-pre-line text-muted">{resolutionText}</p>}
      {failure}
    </li>
  )
}
