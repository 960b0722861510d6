import { text } from '../../core/i18n.ts'

/** Nobody can have read, and meant, what has been there for a shorter time. */
export const SETTLE_MS = 500
/** How far a resting hand moves the pointer. */
const NEAR_PX = 6
const LOOK_MS = 50
/** Whoever waits longer before the next press looks at what they press. */
const WATCH_MS = 10_000

const CONTROLS = 'a, button, input, select, summary, textarea, [role]'

/** What a press there would do: a button in the same place that says something else is another one. */
function meaningAt(target: Element | null) {
  const found = target?.closest<HTMLElement>(`label, ${CONTROLS}`) ?? target
  const control = found instanceof HTMLLabelElement ? (found.control ?? found) : found
  const says = control instanceof HTMLButtonElement ? (control.ariaLabel ?? control.textContent) : ''
  // Whoever closes one thing after the other, or goes on or back several steps, means each press, and it loses nothing.
  const act = says.replace(/ ?[“«].*[”»]/, '')
  const isStep = act === text('common.close') || act === text('common.back') || control?.closest('[data-steps]')
  if (isStep) return { control: null, says: act }
  // Figures count on while one presses the same button.
  return { control, says: says.replace(/\d+/g, '') }
}
type Meaning = ReturnType<typeof meaningAt>
const isSame = (one: Meaning, other: Meaning) => one.control === other.control && one.says === other.says

/** Where the last press was, for as long as the pointer rests there. */
interface Press {
  x: number
  y: number
  /** What was pressed, and what stands there now. */
  first: Meaning
  now: Meaning
  /** Since when something else stands there than what was pressed. */
  changedAt: number
  timer: ReturnType<typeof setInterval>
}
let last: Press | null = null

function forget() {
  clearInterval(last?.timer)
  last = null
}
const hasRested = ({ clientX, clientY }: MouseEvent) =>
  last !== null && Math.hypot(clientX - last.x, clientY - last.y) <= NEAR_PX

function note(press: Press, meaning: Meaning) {
  if (isSame(press.now, meaning)) return
  press.now = meaning
  // A button that was busy for a moment is the same one.
  press.changedAt = isSame(press.first, meaning) ? -Infinity : performance.now()
}

function onClick(event: MouseEvent) {
  // By key or by a program: no pointer rests anywhere.
  if (event.detail === 0) return
  const meaning = meaningAt(event.target as Element)
  if (last && hasRested(event)) {
    note(last, meaning)
    if (performance.now() - last.changedAt < SETTLE_MS) {
      event.preventDefault()
      event.stopImmediatePropagation()
      return
    }
  }
  forget()
  const { clientX: x, clientY: y } = event
  const endsAt = performance.now() + WATCH_MS
  const press: Press = { x, y, first: meaning, now: meaning, changedAt: -Infinity, timer: setInterval(look, LOOK_MS) }
  function look() {
    if (performance.now() > endsAt) forget()
    else note(press, meaningAt(document.elementFromPoint(x, y)))
  }
  last = press
}

function onKey(event: KeyboardEvent) {
  forget()
  if (!event.repeat || (event.key !== 'Enter' && event.key !== ' ')) return
  // A key that is held down presses one button, not also what this opens.
  if (event.target instanceof Element && event.target.closest('button, a, summary')) event.preventDefault()
}

/**
 * For the whole window: a click means what stood there when the hand made up its mind. A list whose first row goes, a
 * button that turns into another one and a dialog that opens under the pointer take no press for half a second.
 */
export function guardAgainstSlips() {
  window.addEventListener('click', onClick, true)
  window.addEventListener('keydown', onKey, true)
  window.addEventListener('wheel', forget, { capture: true, passive: true })
  window.addEventListener('pointermove', (event) => last && !hasRested(event) && forget(), true)
}
