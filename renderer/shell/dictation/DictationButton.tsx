/*
 * Draws the dictation control in a portal on the body, placed by the box of the field that
 * useDictationField reports. One dictation lives as long as the component, and its store supplies
 * the phase, the error text, the levels and the time shown here. A press in 'idle' or 'error'
 * starts it with the current field, and a press in 'recording' stops it. The sound goes to the
 * transcription call of the given workspace.
 */
import { CircleStop, Mic, RotateCcw } from 'lucide-react'
import { useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { transcribeChatAudio } from '../../api/chat.ts'
import { useText } from '../../core/i18n.ts'
import { useStore } from '../../core/store.ts'
import { PORTAL } from '../../ui/behaviour/layers.ts'
import { Spinner } from '../../ui/Spinner.tsx'
import { VoiceWaveform } from '../../ui/voice/VoiceWaveform.tsx'
import { createDictation } from './dictation.ts'
import { useDictationField } from './field.ts'
import { dictationButtonBox } from './placement.ts'

interface Props {
  orgSlug: string
  wsSlug: string
}

const SHELL = 'flex size-full items-center gap-2 rounded-md border text-xs leading-4'

/** The microphone beside the field that has the focus, and what it hears. */
export default function DictationButton({ orgSlug, wsSlug }: Props) {
  const t = useText()
  // Made once, so it keeps the slugs of the first render. Another workspace needs a new mount,
  // which VoiceDictationHost brings about with its key.
  const [dictation] = useState(() => createDictation((file) => transcribeChatAudio(orgSlug, wsSlug, file)))
  const { phase, error, levels, elapsedMs } = useStore(dictation.state)
  const { field, box } = useDictationField(phase === 'recording' || phase === 'transcribing')
  // open returns the function that closes the dictation again, and React runs it on unmount.
  useEffect(() => dictation.open(), [dictation])
  // A recording runs, but there is no box to draw its stop button at.
  const isHidden = phase === 'recording' && !box
  useEffect(() => {
    // Nobody can see any more that the microphone is on; what was said until now can go into another field.
    if (isHidden) dictation.stop()
  }, [isHidden, dictation])
  // Has to stand below all hooks: a return before them would change how many of them run from one
  // render to the next.
  if (!field || !box) return null

  // Serves as the second try in the 'error' phase too. What was already heard is then used again
  // and goes into the field that is current now, which needn't be the one it began with.
  const start = () => void dictation.start(field)
  return createPortal(
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- it only keeps the focus where it is
    <div
      {...PORTAL}
      className="fixed z-100000"
      style={dictationButtonBox(box, phase)}
      // The field keeps the focus, and with it the caret.
      onMouseDown={(event) => event.preventDefault()}
    >
      {phase === 'idle' ? (
        <button
          type="button"
          tabIndex={-1}
          aria-label={t('voiceDictation.start')}
          title={t('voiceDictation.start')}
          onClick={start}
          className="grid size-full place-items-center rounded-md text-faint transition hover:bg-press hover:text-ink"
        >
          <Mic size={15} aria-hidden />
        </button>
      ) : (
        <div role="status" className="size-full">
          {phase === 'recording' && (
            <div className={`${SHELL} border-line-strong bg-overlay pr-1 pl-2.5 text-error`}>
              <VoiceWaveform compact levels={levels} elapsedMs={elapsedMs} label={t('voiceDictation.recording')} />
              <button
                type="button"
                aria-label={t('voiceDictation.stop')}
                title={t('voiceDictation.stop')}
                onClick={dictation.stop}
                className="grid size-6 shrink-0 place-items-center rounded-sm text-ink hover:bg-press"
              >
                <CircleStop size={15} aria-hidden />
              </button>
            </div>
          )}
          {phase === 'transcribing' && (
            <div className={`${SHELL} border-line-strong bg-overlay px-2.5 text-muted`}>
              <Spinner />
              <span className="truncate">{t('voiceDictation.transcribing')}</span>
            </div>
          )}
          {phase === 'error' && (
            <button
              type="button"
              title={error}
              onClick={start}
              className={`${SHELL} border-error/35 bg-overlay px-2.5 text-left text-error`}
            >
              <RotateCcw size={13} aria-hidden className="shrink-0" />
              <span className="truncate">{error}</span>
            </button>
          )}
        </div>
      )}
    </div>,
    document.body,
  )
}
