const BARS = 64

export const clampWaveLevel = (level: number) => Math.min(1, Math.max(0.06, level))

/** Levels that only look like a voice: highest in the middle, and moving as the phase grows. */
export const buildSyntheticWaveformLevels = (phase = 0, amplitude = 0.55) =>
  Array.from({ length: BARS }, (_, bar) => {
    const weight = 1 - Math.min(0.72, Math.abs(bar - 32) / 64)
    const [slow, fast] = [Math.abs(Math.sin(0.53 * bar + 0.12 * phase)), Math.abs(Math.cos(0.29 * bar + 0.08 * phase))]
    return clampWaveLevel(0.06 + (0.58 * slow + 0.28 * fast) * amplitude * weight)
  })

/** What shows while nothing is heard. */
export const IDLE_WAVEFORM_LEVELS = buildSyntheticWaveformLevels(0, 0.18)

export function formatRecordingDuration(milliseconds: number) {
  const seconds = Math.max(0, Math.floor(milliseconds / 1000))
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
}
