/*
 * Turns a media stream into a moving list of levels, paced by animation frames. One function opens
 * the audio nodes and measures; the other keeps the list and the clock, and falls back on
 * generated levels where the nodes could not be set up. The returned function has to be called, or
 * the loop goes on and the context stays open.
 */
import { warnOnFailure } from '../../core/warnings.ts'
import { buildSyntheticWaveformLevels, clampWaveLevel, IDLE_WAVEFORM_LEVELS } from './waveform-levels.ts'

const SAMPLED_EVERY_MS = 64

/** Listens to how loud a stream is; nothing where the browser can't. */
function listenTo(stream: MediaStream) {
  try {
    const context = new AudioContext()
    context.resume().catch(warnOnFailure('voice audio context resume'))
    const analyser = context.createAnalyser()
    analyser.fftSize = 512
    analyser.smoothingTimeConstant = 0.74
    const source = context.createMediaStreamSource(stream)
    source.connect(analyser)
    const samples = new Uint8Array(analyser.fftSize)
    return {
      level() {
        analyser.getByteTimeDomainData(samples)
        // The bytes centre on 128, so this is the mean square around silence. A steady swing of 16
        // has a root of 0.125, and 0.125 * 5.8 = 0.725.
        const power = samples.reduce((sum, sample) => sum + ((sample - 128) / 128) ** 2, 0) / samples.length
        return clampWaveLevel(Math.sqrt(power) * 5.8)
      },
      close() {
        source.disconnect()
        if (context.state !== 'closed') context.close().catch(warnOnFailure('voice audio context close'))
      },
    }
  } catch {
    return undefined
  }
}

/** Tells the loudness of the last seconds, newest last, again and again until the returned function is called. */
export function startAudioMeter(stream: MediaStream, onSample: (levels: number[], elapsedMs: number) => void) {
  const startedAt = performance.now()
  const meter = listenTo(stream)
  let levels = IDLE_WAVEFORM_LEVELS
  let sampledAt = -Infinity
  let phase = 0
  let frame = requestAnimationFrame(function sample() {
    // Asked for before the early return, or the first skipped frame would end the loop.
    frame = requestAnimationFrame(sample)
    const now = performance.now()
    if (now - sampledAt < SAMPLED_EVERY_MS) return
    sampledAt = now
    // The measured list is a new one each time: the oldest level leaves as the newest joins, and
    // neither the idle list nor one already handed out is changed.
    levels = meter ? [...levels.slice(1), meter.level()] : buildSyntheticWaveformLevels(++phase)
    onSample(levels, now - startedAt)
  })
  return () => {
    cancelAnimationFrame(frame)
    meter?.close()
  }
}
