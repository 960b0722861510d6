/*
 * Draws loudness levels as a row of bars beside the elapsed time. One component only draws what it
 * is given; the other runs an audio meter on an open stream, stores its samples in state and
 * passes them to the first. Its effect hands back the meter's stop function, so the meter ends
 * when the stream changes or the component goes.
 */
import { useEffect, useState } from 'react'
import { startAudioMeter } from './audio-meter.ts'
import { clampWaveLevel, formatRecordingDuration, IDLE_WAVEFORM_LEVELS } from './waveform-levels.ts'

interface Props {
  levels: readonly number[]
  elapsedMs: number
  /** For screen readers. */
  label: string
  compact?: boolean
}

/** What is being recorded, as bars, with how long it has taken. */
export function VoiceWaveform({ levels, elapsedMs, label, compact = false }: Props) {
  // A list of another length, an empty one included, gives way to the idle levels, so the number
  // of bars stays the same.
  const shown = levels.length === IDLE_WAVEFORM_LEVELS.length ? levels : IDLE_WAVEFORM_LEVELS
  // A level of 1 gives 3 + 21 = 24 px, or 2 + 16 = 18 when compact; the lowest height keeps a
  // silent bar visible.
  const [lowest, range] = compact ? [2, 16] : [3, 21]
  return (
    <span className="flex min-w-0 flex-1 items-center gap-2">
      <span className="sr-only">{label}</span>
      <span aria-hidden className="size-1.5 shrink-0 animate-pulse-soft rounded-full bg-error" />
      <span aria-hidden className="flex h-6 min-w-0 flex-1 items-center justify-between overflow-hidden">
        {shown.map((level, bar) => (
          <span
            // oxlint-disable-next-line react/no-array-index-key -- a bar is its place
            key={bar}
            className="max-w-0.5 min-w-px flex-1 rounded-full bg-current"
            style={{
              height: Math.round(lowest + range * clampWaveLevel(level)),
              opacity: 0.5 + 0.5 * clampWaveLevel(level),
            }}
          />
        ))}
      </span>
      <span className="shrink-0 text-2xs tabular-nums">{formatRecordingDuration(elapsedMs)}</span>
    </span>
  )
}

/** The same of a microphone that is open. */
export function LiveVoiceWaveform({ stream, label }: { stream: MediaStream | null; label: string }) {
  const [heard, setHeard] = useState<{ stream: MediaStream; levels: number[]; elapsedMs: number }>()
  useEffect(
    () =>
      stream ? startAudioMeter(stream, (levels, elapsedMs) => setHeard({ stream, levels, elapsedMs })) : undefined,
    [stream],
  )
  // After a change of stream the last sample still belongs to the old one; until the new one
  // reports, idle bars and a time of zero are shown.
  const current = heard?.stream === stream ? heard : undefined
  return (
    <VoiceWaveform levels={current?.levels ?? IDLE_WAVEFORM_LEVELS} elapsedMs={current?.elapsedMs ?? 0} label={label} />
  )
}
