/*
 * Turns what happens on the page into changes of the scene's state and wakes the frame loop. Some
 * events only date the last activity, others mark the measured stops as stale, and a few play a
 * gesture at once. The listeners end with the signal; the two observers have to be disconnected
 * when it aborts.
 */
import type { createTaskRunner } from '../page/tasks.ts'
import { flashMood, playAct, type SceneState } from './state.ts'

const RESCAN_MS = 100
const GREETING_MS = 30_000
/** Somebody is about to join. */
const REGISTRATION = /^#?\/register(?:[?#]|$)/
/** What changes where things stand. */
const MOVING = /^(transform|translate|scale|rotate|top|bottom|left|right|width|height|margin|padding|inset)/

/** What people do on the page, and what the page does by itself. */
export function listenToPage(
  state: SceneState,
  tasks: ReturnType<typeof createTaskRunner>,
  wake: () => void,
  signal: AbortSignal,
) {
  let rescanned = 0
  const on = (target: EventTarget, names: string[], react: (event: Event) => void, capture = false) => {
    for (const name of names) target.addEventListener(name, react, { signal, passive: true, capture })
  }
  const stale = () => {
    state.isStale = true
    wake()
  }
  // Renews state.now as well, because moods and gestures started in a handler are dated by it, and
  // after a rest it would still hold the time of an old frame.
  const active = () => {
    state.now = state.activeAt = performance.now()
    wake()
  }

  on(window, ['pointermove'], (event) => {
    const { clientX: x, clientY: y, movementY } = event as PointerEvent
    state.pointer = { x, y }
    // Goes 35% of the way to the newest movement. From rest, one jump of 40 pixels upwards gives
    // -14, already past the -12 that counts as a farewell.
    state.pointerSpeed += (movementY - state.pointerSpeed) * 0.35
    active()
  })
  on(document.documentElement, ['pointerleave'], () => {
    // Quickly upwards and out: somebody takes their leave.
    if (state.pointerSpeed < -12 && !state.act) playAct(state, 'wave')
    state.pointer = undefined
    wake()
  })
  on(window, ['wheel', 'keydown'], active)
  on(
    window,
    ['scroll'],
    (event) => {
      // Has to come before the test below, which needs the fresh time.
      active()
      // Scrolling the document leaves the stops' places in it unchanged. An inner scroller shifts
      // them, and is only heard here because the listener captures; it asks for a new scan at most
      // once in 100 ms.
      if (event.target === document || state.now - rescanned < RESCAN_MS) return
      rescanned = state.now
      state.isStale = true
    },
    true,
  )
  on(
    window,
    ['pointerdown', 'keydown'],
    ({ target }) => {
      if (!(target instanceof Element)) return
      tasks.abortAt(target, performance.now())
      target
        .closest<HTMLElement>('[data-pell-paint], [data-pell-write], [data-pell-bulle-cible], #faq button')
        ?.setAttribute('data-pell-touched', '')
    },
    true,
  )
  on(
    document,
    ['click'],
    ({ target }) => {
      const way = target instanceof Element && target.closest('a')?.getAttribute('href')
      // Tests the attribute as written: '/register' and '#/register?a' fit, '/registered' doesn't.
      if (!way || !REGISTRATION.test(way) || state.dock) return
      active()
      flashMood(state, 'proud')
      playAct(state, 'bow')
    },
    true,
  )
  on(document, ['visibilitychange'], () => {
    if (document.hidden) return
    active()
    // The start of the scene counts as a greeting, so coming back within its first 30 seconds
    // brings no wave.
    if (state.now - state.lastGreeting < GREETING_MS) return
    state.lastGreeting = state.now
    flashMood(state, 'happy')
    playAct(state, 'wave')
  })
  on(window, ['resize', 'orientationchange', 'load', 'hashchange', 'popstate'], stale)
  on(document, ['animationstart', 'animationend'], stale)
  on(document, ['transitionend'], (event) => {
    if (MOVING.test((event as TransitionEvent).propertyName)) stale()
  })
  // A promise can't be taken back, so the signal is asked once the fonts are there.
  void document.fonts?.ready.then(() => signal.aborted || stale())

  // Forms grow with their errors, and pages arrive after their frame.
  const grown = new ResizeObserver(stale)
  grown.observe(document.body)
  const changed = new MutationObserver((changes) => {
    const isOwn = ({ target }: MutationRecord) =>
      target instanceof Element && target.closest('[data-pell-menu], [data-pell-bulle-hote]')
    // One change outside her own elements is enough; without this test her own menu would cause
    // scan after scan.
    if (!changes.every(isOwn)) stale()
  })
  changed.observe(document.body, { childList: true, subtree: true })
  signal.addEventListener('abort', () => {
    grown.disconnect()
    changed.disconnect()
  })
}
