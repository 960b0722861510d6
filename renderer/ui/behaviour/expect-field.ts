import { isTextField } from '../menu/keyboard.ts'

/** A field that takes longer has failed, or nobody waits for it any more. */
const PATIENCE_MS = 5000
/** How many frames the words that were held back may take. */
const TRIES = 5
/** They change the key that follows, as for "@" and "ê" on a French keyboard. */
const BEFORE_LETTERS = ['Alt', 'AltGraph', 'CapsLock', 'Control', 'Dead', 'Meta', 'Shift']
let stop = () => {}
let isLeft = false

/** Whether a field that has just come may take the focus: not from words that somebody writes elsewhere by now. */
export const isNobodyWriting = () => !isTextField(document.activeElement)
/** The same for a field that was asked for out of another one, which keeps the focus until it comes. */
export const isStillExpected = () => !isLeft || isNobodyWriting()

/**
 * For whoever asks for a field that is still on its way, and writes at once: until it has the focus, letters would press
 * the keys of what is on the screen. They wait for the field instead. Any other key, or a click, ends that.
 */
export function expectField() {
  stop()
  let typed = ''
  let isThere = false
  isLeft = false
  const listening = new AbortController()
  const options = { capture: true, signal: listening.signal }
  const end = () => {
    clearTimeout(timer)
    listening.abort()
  }
  const leave = () => {
    isLeft = true
    end()
  }
  const timer = setTimeout(leave, PATIENCE_MS)
  stop = end

  const onKey = (event: KeyboardEvent) => {
    const { key } = event
    if (BEFORE_LETTERS.includes(key)) return
    // Another field has the focus, such as that of the palette which has led here.
    if (!isThere && isTextField(event.target)) return void (isLeft = true)
    const isCommand = (event.ctrlKey || event.metaKey || event.altKey) && !event.getModifierState('AltGraph')
    // Whoever has written a line goes on to the next. Before the first word, Enter presses what has the focus.
    const letter = key === 'Enter' && typed ? '\n' : key
    const isLetter = letter.length === 1 && !isCommand
    if (!isLetter && key !== 'Backspace') return isThere ? undefined : leave()
    // Still held down from the press that asked for the field.
    if (!event.repeat) typed = isLetter ? typed + letter : typed.slice(0, -1)
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  const onFocus = ({ target }: FocusEvent) => {
    if (isThere || !isTextField(target)) return
    isThere = true
    // Once it has placed its caret. A field that has only just come may refuse the first words.
    const write = (tries: number) =>
      requestAnimationFrame(() => {
        const isRefused = typed !== '' && document.execCommand('insertText', false, typed) === false
        if (isRefused && tries > 1 && document.activeElement === target) write(tries - 1)
        else end()
      })
    write(TRIES)
  }
  window.addEventListener('keydown', onKey, options)
  window.addEventListener('pointerdown', leave, options)
  window.addEventListener('focusin', onFocus, options)
}

/** The field won't come: the cloud has refused what it was for. */
export const expectNothing = () => stop()
