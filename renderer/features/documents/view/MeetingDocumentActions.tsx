import { useQuery, useQueryClient } from '@tanstack/react-query'
import { FileChartColumn, RefreshCw, UsersRound } from 'lucide-react'
import { useRef, useState } from 'react'
import type { Document } from '../../../api/documents.ts'
import {
  getMeetingTranscript,
  refreshMeetingReport,
  updateMeetingSpeakers,
  type MeetingRecord,
} from '../../../api/meetings.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useOptionalPermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text, useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useIsShown } from '../../../ui/behaviour/useIsShown.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { OvertakenError } from '../../../ui/forms/overtaken.ts'
import { mergeRecord } from '../../../ui/forms/shared-record.ts'
import { Popover } from '../../../ui/menu/Popover.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Speakers } from './Speakers.tsx'

/** By speaker. */
type Names = Record<string, string>

interface Props {
  orgSlug: string
  wsSlug: string
  documentId: string
  canEdit: boolean
  /** Stores what is typed; false when something is left unsaved. */
  onChangeStart(): Promise<boolean>
  onChangeEnd(): void
  onDocumentUpdated(document: Document): void
}

/** Names the people who spoke in a recorded meeting, and has its report written anew. */
export function MeetingDocumentActions({ orgSlug, wsSlug, documentId, canEdit, ...does }: Props) {
  const { onChangeStart, onChangeEnd, onDocumentUpdated } = does
  const t = useText()
  const { can } = useOptionalPermissions()
  const { addNotification } = useNotifications()
  const queries = useQueryClient()
  const queryKey = ['meeting', orgSlug, wsSlug, documentId]
  const {
    data: meeting,
    error,
    isFetching,
    refetch,
  } = useQuery({ queryKey, queryFn: () => getMeetingTranscript(orgSlug, wsSlug, documentId) })
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  /** Whether somebody sees what the list of speakers says. */
  const isShown = useRef(false)
  const isHere = useIsShown()
  const show = (next: boolean) => {
    isShown.current = next
    setOpen(next)
  }
  const [isAsking, setAsking] = useState(false)
  const [running, setRunning] = useState<'report' | 'speakers' | null>(null)
  const [failure, setFailure] = useState<string | null>(null)
  /** The names that were typed, by speaker. Null shows the stored ones. */
  const [names, setNames] = useState<Names | null>(null)
  /** What was stored when the first of them was typed. */
  const [before, setBefore] = useState<Names>({})
  /** Somebody else has named the same speaker meanwhile, and this person knows. */
  const [isSure, setSure] = useState(false)

  const change = async (
    what: 'report' | 'speakers',
    work: () => Promise<{ meeting: MeetingRecord; document: Document }>,
    fallback: TextKey,
  ) => {
    setRunning(what)
    setFailure(null)
    setSure(false)
    let problem: string | null = null
    if (await onChangeStart()) {
      try {
        const made = await work()
        queries.setQueryData(queryKey, made.meeting)
        onDocumentUpdated(made.document)
      } catch (refusal) {
        problem = safeErrorMessage(refusal, text(fallback))
        setSure(refusal instanceof OvertakenError)
      }
      onChangeEnd()
    } else problem = text('meetingDocumentActions.unsavedEdits')
    setRunning(null)
    setFailure(problem)
    return problem
  }
  const writeReport = async () => {
    setAsking(false)
    const problem = await change(
      'report',
      () => refreshMeetingReport(orgSlug, wsSlug, documentId),
      'api.meetings.reportError',
    )
    if (problem) addNotification({ type: 'error', message: problem })
  }
  const saveNames = async (map: Names) => {
    if (!meeting) return
    const problem = await change(
      'speakers',
      async () => {
        const { speakerMap = {} } = await getMeetingTranscript(orgSlug, wsSlug, documentId)
        return updateMeetingSpeakers(orgSlug, wsSlug, meeting.id, mergeRecord(map, [before], speakerMap, isSure))
      },
      'api.meetings.updateSpeakersError',
    )
    if (problem) {
      if (!isShown.current || !isHere()) addNotification({ type: 'error', message: problem })
      return
    }
    setNames(null)
    show(false)
  }

  if (error && !meeting)
    return (
      <IconButton
        icon={<RefreshCw className={isFetching ? 'motion-safe:animate-spin' : 'text-error'} />}
        label={`${safeErrorMessage(error, t('api.meetings.fetchError'))} ${t('common.retry')}`}
        tooltipPosition="bottom"
        disabled={isFetching}
        onClick={() => void refetch()}
      />
    )
  if (!meeting) return null
  const map = names ?? meeting.speakerMap ?? {}
  return (
    <>
      {canEdit && can('ai.use') && (
        <IconButton
          icon={
            <>
              {running === 'report' ? <Spinner /> : <FileChartColumn />}
              <span className="hidden text-xs @4xl:inline">{t('meetingDocumentActions.report')}</span>
            </>
          }
          className="@4xl:flex @4xl:w-auto @4xl:items-center @4xl:gap-1.5 @4xl:px-2"
          label={t('meetingDocumentActions.report')}
          tooltipPosition="bottom"
          disabled={running !== null}
          onClick={() => setAsking(true)}
        />
      )}
      <IconButton
        ref={button}
        icon={
          <>
            <UsersRound />
            <span className="hidden text-xs @5xl:inline">{t('meetingDocumentActions.participants')}</span>
          </>
        }
        className="@5xl:flex @5xl:w-auto @5xl:items-center @5xl:gap-1.5 @5xl:px-2"
        label={t('meetingDocumentActions.participants')}
        tooltipPosition="bottom"
        aria-expanded={isOpen}
        onClick={() => {
          show(!isOpen)
          setFailure(null)
          setSure(false)
          // Somebody else may have named them since.
          if (!isOpen) void refetch()
        }}
      />
      {isOpen && (
        <Popover
          label={t('meetingDocumentActions.participants')}
          anchorRef={button}
          isAtEnd
          onClose={() => show(false)}
        >
          <Speakers
            speakers={meeting.speakers}
            map={map}
            canEdit={canEdit}
            isSaving={running === 'speakers'}
            failure={failure}
            onChange={(typed) => {
              if (!names) setBefore(map)
              setNames(typed)
            }}
            onSave={() => (names ? void saveNames(names) : show(false))}
            onClose={() => show(false)}
          />
        </Popover>
      )}
      <ConfirmDialog
        isOpen={isAsking}
        danger
        title={t('meetingDocumentActions.reportTitle')}
        message={t('meetingDocumentActions.reportMessage')}
        confirmLabel={t('meetingDocumentActions.report')}
        onConfirm={() => void writeReport()}
        onCancel={() => setAsking(false)}
      />
    </>
  )
}
