/*
 * Plays clicks and key presses against the window-wide guard and checks which of them reach the
 * buttons. The guard listens on the window in the capture phase, so a press it stops never gets to
 * the listeners that fill `pressed`. `under` stands for what lies beneath the resting pointer,
 * which the guard looks up on a timer, and fake time decides how long a change has been there.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { guardAgainstSlips } from './slips.ts'

const pressed: string[] = []
/**
 * `detail: 1` marks a pointer click; the guard lets clicks with 0 through unexamined.
 */
const press = (name: string, at = 10) =>
  document
    .getElementById(name)!
    .dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1, clientX: at, clientY: 10 }))
/** What the browser finds under the pointer. */
let under = 'first'
const show = (name: string) => {
  under = name
}

beforeAll(() => {
  document.elementFromPoint = () => document.getElementById(under)
  guardAgainstSlips()
})
beforeEach(() => {
  vi.useFakeTimers()
  // The guard keeps its last press between tests, and a key press makes it forget that.
  window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab' }))
  pressed.length = 0
  document.body.innerHTML = '<button id="first">Approve</button><button id="next">Approve</button>'
  for (const button of document.querySelectorAll('button'))
    button.addEventListener('click', () => pressed.push(`${button.id} ${button.textContent}`))
  show('first')
})

const pass = (ms: number) => vi.advanceTimersByTime(ms)
const rename = () => (document.getElementById('first')!.textContent = 'Cancel')
const label = (name: string) => {
  for (const button of document.querySelectorAll('button')) button.textContent = name
}

// The guard looks every 50 ms and wants 500 ms of rest. In the second case it notices the new
// button at 3,050 ms, so a press at 3,400 comes after 350 ms and is dropped. In the third it
// notices at 50, and a press at 700 has waited 650. A press at 90 is 80 pixels away, beyond the 6
// that count as resting.
test.each<[string, (() => unknown)[], string[]]>([
  [
    'the next row comes under the pointer',
    [() => press('first'), () => show('next'), () => pass(250), () => press('next')],
    ['first Approve'],
  ],
  [
    'it comes there late, and the person is impatient',
    [() => press('first'), () => pass(3000), () => show('next'), () => pass(400), () => press('next')],
    ['first Approve'],
  ],
  [
    'it has been there for long enough',
    [() => press('first'), () => show('next'), () => pass(700), () => press('next')],
    ['first Approve', 'next Approve'],
  ],
  [
    'one thing is closed after the other',
    [() => label('Close “Board”'), () => press('first'), () => show('next'), () => press('next')],
    ['first Close “Board”', 'next Close “Board”'],
  ],
  ['the button turns into another one', [() => press('first'), rename, () => press('first')], ['first Approve']],
  [
    'the same button is pressed twice',
    [() => press('first'), () => press('first')],
    ['first Approve', 'first Approve'],
  ],
  [
    'the hand has moved to another button',
    [() => press('first'), () => show('next'), () => press('next', 90)],
    ['first Approve', 'next Approve'],
  ],
])('where %s, a press means what the hand went for', (_, steps, expected) => {
  for (const step of steps) step()
  expect(pressed).toEqual(expected)
})

test('a key that is held down presses one button only', () => {
  const isTaken = (repeat: boolean) =>
    document
      .getElementById('next')!
      .dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', repeat, bubbles: true, cancelable: true }))
  // `dispatchEvent` gives false once a listener has prevented the default, so the repeated Enter
  // is the one held back.
  expect([isTaken(false), isTaken(true)]).toEqual([true, false])
})
