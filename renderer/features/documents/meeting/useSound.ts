import { useEffect, useState } from 'react'
import { startAudioMeter } from '../../../ui/voice/audio-meter.ts'
import { IDLE_WAVEFORM_LEVELS } from '../../../ui/voice/waveform-levels.ts'

/** How loud it was in the last seconds, while somebody looks. */
export function useSound(stream: MediaStream | null) {
  const [heard, setHeard] = useState<{ stream: MediaStream; levels: readonly number[] }>()
  useEffect(() => (stream ? startAudioMeter(stream, (levels) => setHeard({ stream, levels })) : undefined), [stream])
  return heard && heard.stream === stream ? heard.levels : IDLE_WAVEFORM_LEVELS
}
