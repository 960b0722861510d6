/*
 * Draws the line that stands for a meeting while its dialog is hidden. What it shows follows from
 * `state`: waveform, time and latest words while recording, the message and a retry when `kept`,
 * and a spinner in any other phase. It changes nothing itself; opening, stopping and retrying go
 * to the callbacks.
 */
import { Square } from 'lucide-react'
import { useRef } from 'react'
import { useText } from '../../../core/i18n.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { useToastsAbove } from '../../../ui/behaviour/toasts-above.ts'
import { Button } from '../../../ui/Button.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { VoiceWaveform } from '../../../ui/voice/VoiceWaveform.tsx'
import type { MeetingState } from './recording.ts'
import { useSound } from './useSound.ts'

interface Props {
  state: MeetingState
  /**
   * Offered in every phase, whereas stopping needs `recording` and retrying needs `kept`.
   */
  onOpen(): void
  onStop(): void
  onRetry(): void
}

/** Says on every screen that a meeting is recorded, since when, and how to end it. */
export function MeetingBar({ state, onOpen, onStop, onRetry }: Props) {
  const t = useText()
  const bar = useRef<HTMLElement>(null)
  // Moves the elapsed time on. It may lag behind `startedAt`, hence the `Math.max` below: with
  // `now` at 9,400 and a start at 10,000 the bar shows 0, not -600. Once `endedAt` is set, the
  // time stands still.
  const now = useNow('second')
  const levels = useSound(state.stream)
  useToastsAbove(bar, true)
  const { phase, startedAt, endedAt, transcript, message } = state
  // Without a line break `lastIndexOf` gives -1, so the slice starts at 0 and takes the whole
  // text. If the transcript ends in a break, the line is empty.
  const lastLine = transcript.slice(transcript.lastIndexOf('\n') + 1)
  return (
    <section
      ref={bar}
      aria-label={t('meetingModal.title')}
      className="z-1 flex h-11 shrink-0 items-center gap-4 border-t border-error/40 bg-error/10 px-4"
    >
      {phase === 'recording' ? (
        <>
          <strong className="shrink-0 font-semibold">{t('meetingModal.statusRecording')}</strong>
          <span className="flex w-48 shrink-0 text-error">
            <VoiceWaveform
              compact
              levels={levels}
              elapsedMs={(endedAt ?? Math.max(now, startedAt)) - startedAt}
              label={t('meetingModal.title')}
            />
          </span>
          <span className="min-w-0 flex-1 truncate text-muted">{lastLine}</span>
        </>
      ) : phase === 'kept' ? (
        <span role="alert" className="min-w-0 flex-1 truncate">
          {message}
        </span>
      ) : (
        <span role="status" className="flex min-w-0 flex-1 items-center gap-2">
          <Spinner />
          {t(phase === 'requesting' ? 'meetingModal.microphone' : 'meetingModal.finalization')}
        </span>
      )}
      <Button variant="ghost" size="sm" onClick={onOpen}>
        {t('meetingModal.open')}
      </Button>
      {phase === 'recording' && (
        <Button variant="secondary" size="sm" onClick={onStop}>
          <Square size={12} aria-hidden className="text-error" />
          {t('meetingModal.stop')}
        </Button>
      )}
      {phase === 'kept' && (
        <Button variant="secondary" size="sm" onClick={onRetry}>
          {t('common.retry')}
        </Button>
      )}
    </section>
  )
}
