/*
 * Draws the meeting's dialog: title, transcript, waveform, the amounts used of each limit, and the
 * buttons that fit the phase. `state` is only read here; starting, stopping and retrying are
 * called on `recording`, and their effect comes back through `state`. The one thing kept here is
 * the typed title, until `state.title` takes its place after the start. Closing goes to `onHide`,
 * and throwing away to `onDiscard`.
 */
import { Mic, Square } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatDate } from '../../../ui/format/date-format.ts'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { VoiceWaveform } from '../../../ui/voice/VoiceWaveform.tsx'
import type { MeetingProject } from './asked.ts'
import {
  isNearLimit,
  MEETING_RECORDER_LIMITS,
  megabytes,
  type MeetingRecording,
  type MeetingState,
} from './recording.ts'
import { useSound } from './useSound.ts'

/**
 * Needs an entry for each phase, as it is indexed by `phase`. `requesting` still reads as ready,
 * since nothing is recorded yet; the spinner at the bottom tells of the wait.
 */
const STATUSES = {
  idle: 'meetingModal.statusReady',
  requesting: 'meetingModal.statusReady',
  recording: 'meetingModal.statusRecording',
  finalizing: 'meetingModal.statusFinalizing',
  kept: 'meetingModal.statusKept',
  done: 'meetingModal.statusDone',
} as const
/**
 * Shown in its tile whatever the phase. `delayed` also replaces the status text above the
 * transcript, but only while recording.
 */
const LIVE = {
  idle: 'meetingModal.liveOk',
  syncing: 'meetingModal.liveSync',
  delayed: 'meetingModal.liveDelayed',
} as const

/**
 * `look` replaces the default border colour instead of adding to it, so whoever passes one must
 * name a colour too, as the limits tile does.
 */
const Tile = ({ label, value, look = 'border-line' }: { label: string; value: string; look?: string }) => (
  <div className={`rounded-lg border px-3 py-2 ${look}`}>
    <dt className="text-xs leading-4 text-muted">{label}</dt>
    <dd className="leading-5 tabular-nums">{value}</dd>
  </div>
)

interface Props {
  project: MeetingProject
  /**
   * MeetingDesk renders this component while it is false too, so a typed title outlives hiding the
   * dialog.
   */
  isOpen: boolean
  /** What somebody has typed before the microphone was refused. */
  typedTitle: string | undefined
  recording: MeetingRecording
  /**
   * The current value of `recording.state`; the caller subscribes to it and passes it down.
   */
  state: MeetingState
  /** What is recorded goes on. */
  onHide(): void
  /**
   * Only asks for it: MeetingDesk shows a confirmation first and discards after a yes.
   */
  onDiscard(): void
}

/** Where a meeting is named, begun, followed and ended. */
export function MeetingRecorderModal({ project: { projectName }, isOpen, recording, state, ...props }: Props) {
  const { typedTitle, onHide, onDiscard } = props
  const t = useText()
  // Serves both the elapsed time and the date in the suggested title.
  const now = useNow('second')
  // The stream is passed only while the dialog is open; when it is hidden, MeetingBar is on screen
  // and follows the same stream.
  const levels = useSound(isOpen ? state.stream : null)
  // A `startedAt` of 0 counts as not started and gives 0 elapsed, not the time since 1970. Once
  // `endedAt` is set it replaces `now`: from 10,000 to 75,000 the waveform keeps showing 65,000,
  // however long the dialog stays open.
  const { title, phase, live, message, startedAt, endedAt, transcript, parts, bytes } = state
  // Null means that nobody has typed, so the field shows the suggestion; an empty string means
  // that somebody has cleared it, so it stays empty. `typedTitle` is read on the first render
  // only.
  const [typed, setTyped] = useState(typedTitle || null)
  // Built anew on each render, so the suggestion follows the date until the start fixes it.
  const standard = t('meetingModal.defaultTitle', { projectName, date: formatDate(new Date(now)) })
  const words = useRef<HTMLDivElement>(null)
  // An effect runs once the new text is in the page, so `scrollHeight` already includes it;
  // measured during render, it would miss the latest lines.
  useEffect(() => {
    words.current?.scrollTo({ top: words.current.scrollHeight })
  }, [transcript])

  // Colours the limits tile in any phase, while the written warning appears only during recording.
  const isNear = isNearLimit(state)
  // A title of blanks trims to nothing and falls back to the suggestion, while `  Weekly ` starts
  // as `Weekly`. The result is not awaited: phase and message arrive through `state`.
  const start = () => void recording.start(typed?.trim() || standard)
  // Only in this phase can the title be edited and the meeting started. Afterwards the field is
  // read-only and shows the title the recording holds.
  const isIdle = phase === 'idle'
  return (
    <Modal isOpen={isOpen} size="xl" title={`${t('meetingModal.title')} · ${projectName}`} onClose={onHide}>
      <div className="grid gap-4">
        <Input
          aria-label={t('meetingModal.titlePlaceholder')}
          placeholder={t('meetingModal.titlePlaceholder')}
          maxLength={200}
          readOnly={!isIdle}
          value={isIdle ? (typed ?? standard) : title}
          onChange={({ target }) => setTyped(target.value)}
        />
        <div className="grid gap-4 md:grid-cols-[minmax(0,1fr)_280px]">
          <section className="flex h-72 flex-col rounded-lg border border-line bg-floor md:h-auto md:min-h-80">
            <header className="flex items-center gap-2 border-b border-line px-3.5 py-2.5">
              <span
                aria-hidden
                className={`size-2 rounded-full ${phase === 'recording' ? 'animate-pulse-soft bg-error' : phase === 'done' ? 'bg-success' : 'bg-muted'}`}
              />
              <span role="status" className="flex-1">
                {t(phase === 'recording' && live === 'delayed' ? 'meetingModal.statusDelayed' : STATUSES[phase])}
              </span>
            </header>
            <div
              ref={words}
              // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, and keys must reach it too
              tabIndex={0}
              role="log"
              aria-label={t('meetingModal.transcript')}
              className="min-h-0 flex-1 basis-0 overflow-y-auto px-3.5 py-3 leading-5.5 whitespace-pre-wrap -outline-offset-2 select-text"
            >
              {transcript || <span className="text-muted">{t('meetingModal.liveTranscriptPlaceholder')}</span>}
            </div>
          </section>
          <div className="grid content-start gap-3">
            <div className="flex rounded-lg border border-line px-3 py-2 text-muted">
              <VoiceWaveform
                levels={levels}
                elapsedMs={startedAt ? Math.max(0, (endedAt ?? now) - startedAt) : 0}
                label={t('meetingModal.title')}
              />
            </div>
            <dl className="grid grid-cols-2 gap-2">
              <Tile label={t('meetingModal.partsLabel')} value={String(parts)} />
              <Tile label={t('meetingModal.liveLabel')} value={t(LIVE[live])} />
              <Tile
                look={`col-span-2 ${isNear ? 'border-warning/40 bg-warning/8' : 'border-line'}`}
                label={t('meetingModal.limitLabel')}
                value={t('meetingModal.limitValue', {
                  parts,
                  maxParts: MEETING_RECORDER_LIMITS.parts,
                  size: megabytes(bytes),
                  maxSize: megabytes(MEETING_RECORDER_LIMITS.totalBytes),
                })}
              />
            </dl>
            {phase === 'recording' && isNear && <Callout tone="warning">{t('meetingModal.limitWarning')}</Callout>}
            {message && (
              <Callout tone="error" role="alert">
                {message}
              </Callout>
            )}
            <p className="text-xs leading-4 text-muted">{t('meetingModal.privacyNote')}</p>
          </div>
        </div>
        <div className="flex flex-wrap items-center justify-end gap-2">
          {(phase === 'recording' || phase === 'kept') && (
            <Button variant="ghost" className="mr-auto" onClick={onDiscard}>
              {t('meetingModal.confirmCloseRecordingAction')}
            </Button>
          )}
          {isIdle && (
            <Button autoFocus onClick={start}>
              <Mic size={14} aria-hidden />
              {t('meetingModal.start')}
            </Button>
          )}
          {phase === 'recording' && (
            <Button onClick={recording.stop}>
              <Square size={12} aria-hidden />
              {t('meetingModal.stop')}
            </Button>
          )}
          {phase === 'kept' && <Button onClick={recording.retry}>{t('common.retry')}</Button>}
          {(phase === 'requesting' || phase === 'finalizing') && (
            <span role="status" className="flex min-h-8 items-center gap-2 text-muted">
              <Spinner />
              {t(phase === 'requesting' ? 'meetingModal.microphone' : 'meetingModal.finalization')}
            </span>
          )}
        </div>
      </div>
    </Modal>
  )
}
