/*
 * Checks which elements take dictation, where the button stands, how a field makes room for it,
 * how the box follows a moving field, and the whole run from speech to text. For that run the
 * recorder, the microphone and the transcription are fakes, and the clock is moved by hand. Each
 * test of the run gets a new dictation, which is opened before it and closed after it.
 */
import { renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { text } from '../../core/i18n.ts'
import { createDictation } from './dictation.ts'
import { useDictationField } from './field.ts'
import { dictationButtonBox, makeRoom } from './placement.ts'
import { resolveDictationTarget } from './target.ts'

/**
 * Replaces the whole body, so a field shown earlier is no longer in the document. One test below
 * loses its field in just this way.
 */
const show = (html: string) => {
  document.body.innerHTML = html
  return document.querySelector<HTMLElement>('#x')!
}

// An exclusion on an ancestor counts for the field inside it, and an editor within 'tiptap' takes
// dictation only where an ancestor allows it.
it.each<[string, boolean]>([
  ['<input id="x">', true],
  ['<input id="x" type="text">', true],
  ['<input id="x" type="search">', false],
  ['<input id="x" type="password">', false],
  ['<input id="x" inputmode="email">', false],
  ['<input id="x" autocomplete="one-time-code">', false],
  ['<input id="x" readonly>', false],
  ['<textarea id="x"></textarea>', true],
  ['<textarea id="x" disabled></textarea>', false],
  ['<div data-voice-dictation-exclude="true"><textarea id="x"></textarea></div>', false],
  ['<div id="x" contenteditable="true"></div>', true],
  ['<div class="tiptap"><div id="x" contenteditable="true"></div></div>', false],
  [
    '<div data-voice-dictation-allow="true"><div class="tiptap"><div id="x" contenteditable="true"></div></div></div>',
    true,
  ],
])('%s takes dictation: %s', (html, takes) => {
  const field = show(html)
  expect(resolveDictationTarget(field)).toBe(takes ? field : null)
})

it('the button stands on its field, grows to speak, and has room', () => {
  const box = { top: 100, left: 100, width: 400, height: 32, multiline: false, docked: false }
  // The button ends 8 px before the right edge of the field, 100 + 400 - 8 - 28 = 464, and is
  // centred in its height, 100 + (32 - 28) / 2 = 102.
  expect(dictationButtonBox(box, 'idle')).toEqual({ width: 28, height: 28, left: 464, top: 102 })
  expect(dictationButtonBox(box, 'recording').width).toBe(254)
  // The recording form gets narrower with the field, but at 132 px it is still wider than this
  // field of 100 px.
  expect(dictationButtonBox({ ...box, width: 100 }, 'recording').width).toBe(132)
  const field = show('<input id="x" style="padding-right: 10px">')
  const giveBack = makeRoom(field)
  // The 10 px the field had are kept and 32 px are added; giving back restores the 10 px.
  expect(field.style.paddingRight).toBe('42px')
  giveBack()
  expect(field.style.paddingRight).toBe('10px')
})

it('the button moves on with a dialog that has only begun to open', async () => {
  const field = show('<input id="x">')
  let top = 108
  // Reads top at each call, so the field can move without any event. The animationend below is the
  // sign to measure again.
  field.getBoundingClientRect = () => new DOMRect(0, top, 200, 32)
  field.focus()
  const { result } = renderHook(() => useDictationField(false))
  await waitFor(() => expect(result.current.box?.top).toBe(108))
  top = 100
  document.body.dispatchEvent(new Event('animationend', { bubbles: true }))
  await waitFor(() => expect(result.current.box?.top).toBe(100))
})

describe('somebody speaks', () => {
  class Recorder {
    static isTypeSupported = () => true
    state = 'inactive'
    mimeType = 'audio/webm'
    ondataavailable?: (event: { data: Blob }) => void
    onstop?: () => void
    start() {
      this.state = 'recording'
    }
    stop() {
      this.state = 'inactive'
      // The data comes before onstop, as in a browser, so the recording is complete when the stop
      // handler runs.
      this.ondataavailable?.({ data: new Blob(['voice']) })
      this.onstop?.()
    }
  }
  const stopTrack = vi.fn()
  const transcribe = vi.fn(async (_: File) => ({ text: 'spoken ', model: '' }))
  let close: () => void
  let dictation: ReturnType<typeof createDictation>
  beforeEach(() => {
    // The clock and the globals are replaced before the dictation is created, and put back only
    // after it is closed, so it never meets the real ones.
    vi.useFakeTimers()
    vi.stubGlobal('MediaRecorder', Recorder)
    vi.stubGlobal('navigator', {
      mediaDevices: { getUserMedia: async () => ({ getTracks: () => [{ stop: stopTrack }] }) },
    })
    transcribe.mockClear()
    dictation = createDictation(transcribe)
    close = dictation.open()
  })
  afterEach(() => {
    close()
    vi.useRealTimers()
    vi.unstubAllGlobals()
  })
  const speak = async (field: HTMLElement) => {
    await dictation.start(field)
    dictation.stop()
    // Long enough for a failed transcription to be tried a second time within the same call.
    await vi.advanceTimersByTimeAsync(1000)
  }
  const field = () => {
    const input = show('<input id="x" value="before  after">') as HTMLInputElement
    // Selects ' after', from 7 to the end at 13. The spoken text loses its own last space because
    // one follows already, and the caret lands at 7 + 6 = 13.
    input.setSelectionRange(7, 13)
    return input
  }

  it('and the words go before what was selected', async () => {
    const input = field()
    const heard = vi.fn()
    input.addEventListener('input', heard)
    await speak(input)
    expect([input.value, input.selectionStart]).toEqual(['before spoken after', 13])
    expect(heard).toHaveBeenCalledOnce()
    expect(stopTrack).toHaveBeenCalled()
    expect(dictation.state.get().phase).toBe('idle')
  })

  it('and the words go where the person writes by then when their field is gone', async () => {
    const input = field()
    await dictation.start(input)
    const other = show('<input id="x">') as HTMLInputElement
    dictation.stop()
    await vi.advanceTimersByTimeAsync(1000)
    expect(dictation.state.get()).toMatchObject({ phase: 'error', error: text('voiceDictation.targetLost') })
    // No second recording and no second transcription: the words that found no field are kept, and
    // starting again puts them into the new one.
    await dictation.start(other)
    expect(other.value).toBe('spoken')
    expect(transcribe).toHaveBeenCalledOnce()
  })

  it('and for 15 s need not say it again when it could not be written down', async () => {
    const input = field()
    // One recording uses up both refusals, because the dictation tries again by itself before it
    // reports the error. The next start then succeeds.
    transcribe.mockRejectedValueOnce(new Error('no')).mockRejectedValueOnce(new Error('no'))
    await speak(input)
    expect(dictation.state.get()).toMatchObject({ phase: 'error', error: text('voiceDictation.errorRetry') })
    await vi.advanceTimersByTimeAsync(14_000)
    // Starting is enough here, without speaking or stopping, because the recording is still kept.
    await dictation.start(input)
    expect(input.value).toBe('before spoken after')

    transcribe.mockRejectedValueOnce(new Error('no')).mockRejectedValueOnce(new Error('no'))
    await speak(input)
    // Now the time has run out, and the error gives way to the plain microphone.
    await vi.advanceTimersByTimeAsync(15_000)
    expect(dictation.state.get().phase).toBe('idle')
  })

  it('and the field is gone before the words come', async () => {
    const input = field()
    await dictation.start(input)
    input.remove()
    dictation.stop()
    // Moves no time on and only lets waiting promises finish, so the loss has to be reported
    // without a timer of any length.
    await vi.advanceTimersByTimeAsync(0)
    expect(dictation.state.get().error).toBe(text('voiceDictation.targetLost'))
  })
})
