/*
 * Works out one frame from the shared SceneState: where she is, how she stands, and whether the
 * caller should go on. An open menu comes first, then the dock, and otherwise step reads the page,
 * settles a goal, moves her towards it and layers mood, gesture, gaze and sway on the pose. The
 * helpers change that one state object, while the closure keeps only decks, runners and timers.
 * The pose is reset at the start and then added to, so the order of the calls matters.
 */
import { emitPellEvent } from '../../../core/persona.ts'
import { clamp } from '../figure/vectors.ts'
import { follow } from '../motion/easing.ts'
import { fairyPersonaMode } from '../motion/persona-modes.ts'
import { resetFairyPose } from '../motion/pose.ts'
import { measureCaretPoint } from '../page/caret.ts'
import { createPostFollower } from '../page/posts.ts'
import { covers, near, readSolids } from '../page/solids.ts'
import { createTaskRunner } from '../page/tasks.ts'
import type { FairyEngine } from '../stage/stage.ts'
import { createActs } from './acts.ts'
import { FLIGHT_PATHS, shuffledDeck } from './decks.ts'
import { stepDocked } from './docked.ts'
import { chooseFigure } from './figures.ts'
import { createInvites } from './invite.ts'
import { currentMood, showMood } from './mood.ts'
import { holds, type Point, type SceneState } from './state.ts'
import { chooseStop, collectFairyStops, fairyStopPoint, type FairyStop } from './stops.ts'

const STILL_AFTER_MS = 60_000
/**
 * Distances to the goal in pixels: beyond 3 she counts as moving, which widens her sway and keeps
 * her from going still; beyond 30 the pose is marked as in flight.
 */
const AT_HER_PLACE = 3
const IN_FLIGHT = 30
/** After this long a steady movement is drawn at rest's pace. */
const TIRING_MS = 20_000
const POSITION_EVERY_MS = 32
/** How far behind her the veils of a quick flight reach. */
const REACH = 600
/** Between two screens there is nothing to stand by for a moment. */
const GAP_MS = 1000

/**
 * 'still' means that nobody has been active for a while and nothing is running; 'gone' means that
 * she has no stop left, or has finished leaving without a dock.
 */
type Outcome = 'goes-on' | 'still' | 'gone'

/** One frame of what she does: where she is, how she stands. */
export function createBehaviour(engine: FairyEngine, spawnAt: Point | undefined, say: (status: string) => void) {
  const dealPath = shuffledDeck(FLIGHT_PATHS)
  const acts = createActs()
  const tasks = createTaskRunner(say)
  const invites = createInvites()
  const followPost = createPostFollower()
  let lastLook = 0
  let lastStop = 0
  let phase = 0

  function readPage(state: SceneState) {
    const height = document.documentElement.scrollHeight
    // Queries the document again only when its height changes or isStale is set, so a change that
    // keeps the height needs the flag.
    if (!state.isStale && height === state.pageHeight) return
    state.isStale = false
    state.pageHeight = height
    state.stops = collectFairyStops()
    state.solids = readSolids()
    const personas = document.querySelectorAll<HTMLElement>('[data-pell-persona]')
    // The last marked element in document order decides the persona.
    state.persona = fairyPersonaMode([...personas].at(-1)?.dataset['pellPersona'])
  }

  /** Below a header that stays. */
  function topMargin(state: SceneState) {
    // Kept for a second, because computing the style of each header in every frame is costly. A
    // fixed header ending at 80 gives 80 + 46 + 14 = 140; without one the margin is 74.
    if (state.now >= state.topMargin.until) {
      const header = [...document.querySelectorAll('header')].find((el) => getComputedStyle(el).position === 'fixed')
      const bottom = header?.getBoundingClientRect().bottom ?? 0
      state.topMargin = { value: Math.max(74, bottom + 46 + 14), until: state.now + 1000 }
    }
    return state.topMargin.value
  }

  function goalAt(state: SceneState, stop: FairyStop): Point {
    const { persona, isFamiliar } = state
    const place = fairyStopPoint(stop, window.scrollY)
    const { innerWidth, innerHeight } = window
    const right = innerWidth - stop.left - stop.width
    const lowest = innerHeight * 0.9
    // In this mode she stands beside a wide block rather than on its stop point, left if there is
    // room and else right. A scroll speed of 1000 shifts her 55 pixels down from 48% of the window
    // height, and the shift is capped at 120.
    if (persona.lecture && !stop.cta && stop.width > 380 && (stop.left >= 88 || right >= 120)) {
      const x = stop.left >= 88 ? stop.left - 46 : stop.left + stop.width + 46
      const y = innerHeight * 0.48 + clamp(state.scrollSpeed * 0.055, -120, 120)
      return { x, y: clamp(y, topMargin(state), lowest) }
    }
    // Draws her towards the middle of the window, by at most 0.3 of the way. In a window 1000
    // wide, a place at 100 with the full pull becomes 100 + 400 * 0.3 = 220. Buttons get no pull.
    const pull = stop.cta ? 0 : Math.min(0.3, (isFamiliar ? 0.14 : 0) + persona.proche * 0.2)
    return {
      x: clamp(place.x + (innerWidth / 2 - place.x) * pull, 26, innerWidth - 26),
      y: clamp(place.y, topMargin(state), lowest),
    }
  }

  function takeStop(state: SceneState, goal: Point, stop: FairyStop) {
    // Must be compared before state.stop is replaced. The same element refreshes the stop's
    // measures without starting a flight, and before her first appearance no flight starts either.
    const isNew = stop.el !== state.stop?.el
    state.stop = stop
    if (!isNew || !state.isShown || state.act || holds(state.errand, state.now)) return
    if (state.figure) state.figure.rush?.()
    else state.figure = chooseFigure(state, stop, goal, dealPath)
  }

  /** Looks at the pointer, or at the words that somebody types. */
  function look(state: SceneState, point: Point) {
    const field = document.activeElement
    const isField = field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement
    // The caret counts only while typing is recent and a field has focus; otherwise she looks at
    // the pointer.
    const read = holds(state.typing, state.now) && isField ? measureCaretPoint(field) : undefined
    const at = read ?? state.pointer
    if (!at || state.act) return
    state.pose.yaw += clamp((at.x - point.x) / 600, -0.5, 0.5)
    state.pose.pitch += clamp((at.y - point.y) / 600, -0.34, 0.34)
  }

  /** Comes a little towards a pointer that is near. */
  function attract(state: SceneState, point: Point): Point {
    const { pointer, stop } = state
    const reach = stop?.cta ? 72 : 170
    const distance = pointer ? Math.hypot(pointer.x - point.x, pointer.y - point.y) : reach
    if (!pointer || distance >= reach) return point
    // Squared, so the pull starts from zero at the edge of the reach and she doesn't jump. At 85
    // of 170 pixels it is 0.25, the weight 0.045, and she moves under 4 pixels.
    const pull = (1 - distance / reach) ** 2
    state.pose.closeness += 0.12 * pull
    const weight = pull * (stop?.cta ? 0.06 : 0.18)
    return { x: point.x + (pointer.x - point.x) * weight, y: point.y + (pointer.y - point.y) * weight }
  }

  function show(state: SceneState, point: Point, isActing: boolean, isFlying = false) {
    const { pose, now } = state
    pose.figure = isFlying
    pose.acting = isActing
    // With her menu open she is in front of everything.
    const hiding = state.menu ? [] : near(state.solids, point.x, point.y, REACH)
    pose.decoupe = hiding.length ? hiding : null
    pose.derriere = covers(hiding, point.x, point.y)
    engine.setFairyTarget(point.x, point.y)
    engine.setFairyPose(pose)
    // The engine gets every frame, but listeners hear of her position at most once in 32 ms.
    if (now - state.lastPosition < POSITION_EVERY_MS) return
    state.lastPosition = now
    const landing = state.leaving !== undefined
    emitPellEvent('position', { ...point, docked: state.dock !== undefined, ...(landing && { landing }) })
  }

  function hover(state: SceneState, menu: Point, dt: number): Outcome {
    const k = follow(8, dt)
    const from = state.point ?? menu
    state.point = { x: from.x + (menu.x - from.x) * k, y: from.y + (menu.y - from.y) * k }
    phase = (state.now / 1000 / 0.62) * Math.PI
    state.pose.closeness = 1.3 + 0.03 * Math.sin(phase)
    state.pose.spread = 0.62 + 0.05 * Math.sin(phase)
    state.pose.mood = 'proud'
    show(state, state.point, true)
    return 'goes-on'
  }

  /** Where she flies to, or stays. */
  function travel(state: SceneState, goal: Point, dt: number): { point: Point; distance: number } {
    const from = state.point!
    const flown = state.figure?.step(dt, goal, state.pose)
    // A figure that yields no point is over. It is dropped here and the same frame falls through
    // to plain easing, so no frame is left without a position.
    if (state.figure && !flown) {
      if (state.figure.kind === 'bond') acts.maybeSpin(state)
      state.figure = undefined
    }
    const k = follow(5.2, dt)
    const point = flown ?? { x: from.x + (goal.x - from.x) * k, y: from.y + (goal.y - from.y) * k }
    const heading = point.x - from.x
    state.pose.roll += clamp(heading * 0.026, -0.32, 0.32)
    return { point, distance: Math.hypot(goal.x - point.x, goal.y - point.y) }
  }

  return {
    tasks,
    invites,
    step(state: SceneState, now: number, dt: number): Outcome {
      state.now = now
      // Has to come before everything else: the later steps add to yaw, roll and closeness, which
      // would otherwise pile up from frame to frame.
      resetFairyPose(state.pose)
      if (state.menu) return hover(state, state.menu, dt)
      if (state.dock || state.leaving) {
        const share = stepDocked(state, dt)
        showMood(state, 'curious')
        show(state, state.point!, true)
        // Once the way is done, she stays if there is a dock and is gone if there is none.
        if (!state.leaving || share < 1) return 'goes-on'
        state.leaving = undefined
        return state.dock ? 'goes-on' : 'gone'
      }

      state.scrollSpeed = dt > 0 ? (window.scrollY - state.lastScroll) / dt : 0
      state.lastScroll = window.scrollY
      readPage(state)
      const stop = chooseStop(state.stops, state.stop?.el)
      if (stop) lastStop = now
      else if (!state.isShown || now - lastStop > GAP_MS) return 'gone'
      else {
        showMood(state, currentMood(state, undefined))
        show(state, state.point!, true)
        return 'goes-on'
      }
      if (now - lastLook > 160 && now - state.activeAt < 45_000) {
        lastLook = now
        tasks.look(now, now - state.startedAt < 14_000)
      }
      const at = tasks.current
      const wanted = goalAt(state, stop)
      const taskPlace = at && placeOf(at, now, followPost)
      const errand = holds(state.errand, now)
      // A running task outranks an errand, and an errand outranks the stop.
      const goal = taskPlace ?? errand ?? wanted
      const smooth = follow(14, dt)
      state.goal = state.goal
        ? { x: state.goal.x + (goal.x - state.goal.x) * smooth, y: state.goal.y + (goal.y - state.goal.y) * smooth }
        : goal
      // spawnAt is a share of the window: 0.5 and 1 in 1200 by 800 give 600 and 800. Without it
      // she appears right at her goal.
      if (!state.point) {
        const { innerWidth, innerHeight } = window
        state.point = spawnAt
          ? { x: clamp(spawnAt.x, 0, 1) * innerWidth, y: clamp(spawnAt.y, 0, 1) * innerHeight }
          : goal
      }
      takeStop(state, goal, stop)
      // A figure steers by the goal itself, while plain easing follows the smoothed one, which
      // softens a sudden change of goal.
      const { point, distance } = travel(state, state.figure ? goal : state.goal, dt)
      state.point = point
      state.isShown = true
      engine.setFairyPresent(true)

      const task = tasks.step(now, distance < 96)
      // Chosen before apply, so that a new gesture shapes the pose in the frame in which it
      // starts.
      acts.choose(state)
      const mood = currentMood(state, task?.task.mood?.(task.el))
      showMood(state, mood)
      const acted = acts.apply(state, task?.progress ? task.task.posture : undefined, point)
      look(state, acted)
      invites.step(errand ? undefined : stop, point, distance)

      const isTiring = state.isThinking && now - state.thinkingSince > TIRING_MS
      const isMoving = distance > AT_HER_PLACE || state.figure !== undefined
      const isActing = isMoving || state.act !== undefined || (mood !== state.idleMood.value && !isTiring)
      const isAlone = now - state.activeAt > STILL_AFTER_MS && !isMoving && !state.act && !task && !state.isThinking
      state.pose.still = isAlone
      const bob = isMoving ? 1 : 0.4
      // The sway goes only into the drawn point. state.point keeps the unswayed one, so the
      // movement never feeds back into the travel.
      const swayed = {
        x: acted.x + 4 * bob * Math.sin(now / 900),
        y: acted.y + 6 * bob * Math.sin(now / 700),
      }
      const isFlying = distance > IN_FLIGHT || state.figure !== undefined
      show(state, isAlone ? acted : attract(state, swayed), isActing && !isAlone, isFlying)
      return isAlone ? 'still' : 'goes-on'
    },
  }
}

function placeOf(
  { task, el, progress }: NonNullable<ReturnType<typeof createTaskRunner>['current']>,
  now: number,
  followPost: (el: HTMLElement, now: number) => Point,
): Point {
  if (task.id === 'escorte-run') return followPost(el, now)
  if (task.place) return task.place(el, progress)
  // Without a place of its own, a task puts her 40 pixels left of the element at half its height,
  // but no nearer than 30 to the window's edge.
  const { left, top, height } = el.getBoundingClientRect()
  return { x: Math.max(30, left - 40), y: top + height / 2 }
}
