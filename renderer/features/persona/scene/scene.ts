/*
 * Runs the scene from start to end around one shared state. Window events and page input change
 * that state and call wake; a frame then steps the behaviour, whose outcome decides between
 * another frame, a rest and a fade. Silence has two stages: isSilencing while she is on her way
 * out, then isSilenced, under which wake does nothing until 'reveil' lifts it. The returned
 * function takes everything down again.
 */
import { emitPellEvent } from '../../../core/persona.ts'
import { isMood } from '../motion/moods.ts'
import type { FairyEngine } from '../stage/stage.ts'
import { isSilenced, setFairyMode } from '../stage/switches.ts'
import { createBehaviour } from './behaviour.ts'
import { dockPoint, startLeaving } from './docked.ts'
import { listenToPage } from './page-input.ts'
import { createSceneState, flashMood, playAct, type Point } from './state.ts'

const LONGEST_STEP = 0.05
const FADE_MS = 180

/**
 * Null and undefined pass through as an empty object and fail the test, as do NaN, infinities and
 * numbers written as strings.
 */
const isPoint = (value: unknown): value is Point => {
  const { x, y } = (value ?? {}) as Partial<Point>
  return Number.isFinite(x) && Number.isFinite(y)
}

/** A voice for what she does, for whoever doesn't see it. */
function createStatus() {
  const region = document.createElement('div')
  region.className = 'sr-only'
  region.setAttribute('role', 'status')
  document.body.append(region)
  return { say: (status: string) => void (region.textContent = status), remove: () => region.remove() }
}

/** Lets her live on the page until it is ended. Everything reaches her through window events. */
export function startFairyScene(engine: FairyEngine, spawnAt: Point | undefined) {
  const state = createSceneState(performance.now(), isSilenced())
  const status = createStatus()
  const behaviour = createBehaviour(engine, spawnAt, status.say)
  const marks = (isDocked: boolean) => {
    if (isDocked) document.documentElement.dataset['pellDocked'] = 'true'
    else delete document.documentElement.dataset['pellDocked']
  }
  let pending = 0
  let last: number | undefined
  let fading: ReturnType<typeof setTimeout> | undefined

  function frame() {
    // Cleared first, or the wake at the end of this frame would believe that one is still pending.
    pending = 0
    // The frame's own time runs beside the clock by which events are dated.
    const now = performance.now()
    // The first frame after a rest has no predecessor and gets 0. A stall of 400 ms counts as 50
    // ms, so she doesn't leap.
    const dt = Math.min(LONGEST_STEP, (now - (last ?? now)) / 1000)
    last = now
    const outcome = behaviour.step(state, now, dt)
    if (outcome === 'goes-on') return wake()
    last = undefined
    if (outcome === 'gone') fade()
  }
  function wake() {
    // However many events arrive between two frames, they share one request. In a hidden page none
    // is made; the visibilitychange listener wakes her on return.
    if (!pending && !state.isSilenced && !document.hidden) pending = requestAnimationFrame(frame)
  }
  function hide() {
    // Can run again when the scene ends, so the event is sent only if she was still shown.
    if (state.isShown) emitPellEvent('hidden')
    engine.setFairyPresent(false)
    behaviour.invites.leave()
    behaviour.tasks.abort(performance.now())
    Object.assign(state, { isShown: false, figure: undefined, leaving: undefined, point: undefined })
  }
  /** She has arrived in the chat, or nothing on this page is hers. */
  function fade() {
    // Without a wish for silence she just goes out of sight, and a later event can bring her back.
    // Otherwise the flag that blocks wake is set only once the fade is over.
    if (!state.isSilencing) return hide()
    engine.setFairyOpacity(0)
    fading = setTimeout(() => {
      state.isSilenced = true
      state.isSilencing = false
      hide()
    }, FADE_MS)
  }

  const reactions: Record<string, (detail: Record<string, unknown>) => void> = {
    show({ id }) {
      const box = typeof id === 'string' ? document.getElementById(id)?.getBoundingClientRect() : undefined
      if (!box) return
      // For a box at left 100 and 800 wide, x is 420: never more than 320 into the box. Both
      // values keep her 90 pixels from the right and bottom edges.
      const value = {
        x: Math.min(window.innerWidth - 90, box.left + Math.min(box.width / 2, 320)),
        y: Math.min(window.innerHeight - 90, Math.max(90, box.top + 64)),
      }
      state.errand = { value, until: state.now + 7000 }
      // A flight under way would go on to its end before the errand could count.
      state.figure = undefined
      flashMood(state, 'proud')
    },
    mood({ mood }) {
      if (!isMood(mood)) return
      state.pageMood = { value: mood, until: state.now + 14_000 }
      flashMood(state, mood)
    },
    look(detail) {
      if (!isPoint(detail)) return
      state.errand = { value: { x: detail.x, y: detail.y - 26 }, until: state.now + 6000 }
      state.figure = undefined
    },
    familiar: ({ on }) => void (state.isFamiliar = on === true),
    typing({ len, question }) {
      const length = typeof len === 'number' ? len : 0
      // An emptied field ends the listening at once instead of after 4 seconds.
      state.typing = length > 0 ? { value: length, until: state.now + 4000 } : undefined
      if (!state.act && question === true) playAct(state, 'peek')
      else if (!state.act && length > 140) playAct(state, 'typing')
    },
    cheer() {
      state.isThinking = false
      flashMood(state, 'happy')
      playAct(state, 'celebrate')
    },
    sorry() {
      state.isThinking = false
      flashMood(state, 'sorry')
      playAct(state, 'soupir')
    },
    thinking({ on }) {
      // Anything but an explicit false counts as thinking, also an event without detail.
      state.isThinking = on !== false
      state.thinkingSince = state.now
    },
    relire: () => void (state.isStale = true),
    menu(detail) {
      state.menu = detail['open'] === true && isPoint(detail) ? { x: detail.x, y: detail.y } : undefined
      // Afterwards she would jump to where that flight has got to.
      state.figure = undefined
    },
    dock({ x, y, bottom }) {
      // A coordinate that isn't a number is left out altogether, and bottom is at least 24.
      state.dock = {
        ...(typeof x === 'number' && { x }),
        ...(typeof y === 'number' && { y }),
        bottom: Math.max(24, typeof bottom === 'number' ? bottom : 24),
      }
      behaviour.invites.forget()
      behaviour.invites.leave()
      marks(true)
      if (state.point) startLeaving(state)
    },
    undock() {
      // On the way into silence this is ignored, since it would wipe out the very flight that
      // leads there.
      if (state.isSilencing || !state.dock) return
      state.dock = state.leaving = undefined
      if (!state.isSilenced) behaviour.invites.forget()
      marks(false)
    },
    silence() {
      if (state.isSilenced || state.isSilencing) return
      state.isSilencing = true
      // If she isn't shown there is nothing to fly, so the fade starts directly.
      if (state.isShown) startLeaving(state)
      else fade()
    },
    reveil() {
      // A fade still running would otherwise silence her again just after she was called back.
      clearTimeout(fading)
      setFairyMode('fairy')
      state.isSilenced = state.isSilencing = false
      // Called back in mid-flight she goes on from where she is; once hidden she has no point and
      // starts from the dock.
      state.point ??= dockPoint(state)
      engine.setFairyPresent(true)
      engine.setFairyOpacity(1)
    },
  }

  const heard = new AbortController()
  const { signal } = heard
  for (const [name, react] of Object.entries(reactions)) {
    const listen = ({ detail }: CustomEvent<Record<string, unknown> | undefined>) => {
      // Set before the reaction runs, because the reactions count their deadlines from it.
      state.now = performance.now()
      state.activeAt = state.now
      react(detail ?? {})
      wake()
    }
    window.addEventListener(`quillon:pell-${name}`, listen as EventListener, { signal })
  }
  listenToPage(state, behaviour.tasks, wake, signal)
  if (state.isSilenced) engine.setFairyPresent(false)
  wake()

  return () => {
    // Listeners go first, so that no event can ask for a new frame after the pending one is
    // cancelled.
    heard.abort()
    clearTimeout(fading)
    cancelAnimationFrame(pending)
    hide()
    marks(false)
    status.remove()
  }
}
