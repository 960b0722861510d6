import { scrollerOf } from '../../../ui/behaviour/scroller.ts'
import { fairyAct, type ActId } from '../motion/fairy-acts.ts'
import { FAIRY_BEAT } from '../motion/pose.ts'
import { AFTER_ACT, DROWSY_ACTS, shuffledDeck, SUCCESS_MOODS, WAKE_ACTS } from './decks.ts'
import { playAct, type Point, type SceneState } from './state.ts'

const EDGE = 42
const ATTENTIVE_MS = 60_000
const DROWSY_MS = 30_000
/** She points to a button at the end of a page, turns once, and invites people to press it: each for so many beats. */
const FINALE = [
  ['point', 2],
  ['spin', 2],
  ['invite', 3],
] as const
const LOOK_EVERY_MS = 500

/** Whether somebody has come to the end of the page on which this stands. One that doesn't scroll has none. */
function isNearEnd(el: HTMLElement) {
  const { scrollTop, scrollHeight, clientHeight } = scrollerOf(el) ?? document.documentElement
  return scrollTop / (scrollHeight - clientHeight) >= 0.82
}

/** What she does of her own accord, and what her gestures do to the pose. */
export function createActs() {
  const wake = shuffledDeck(WAKE_ACTS)
  const drowsy = shuffledDeck(DROWSY_ACTS)
  const idle = shuffledDeck(SUCCESS_MOODS)
  let hasComeClose = false
  let lastTurn = Number.NEGATIVE_INFINITY
  let lastLoader = Number.NEGATIVE_INFINITY
  let lastLook = Number.NEGATIVE_INFINITY
  let finale: { el: HTMLElement; played: number } | undefined

  const between = (least: number, most: number) => least + Math.random() * (most - least)

  return {
    /** After a flight, now and then. */
    maybeSpin(state: SceneState) {
      if (state.now - lastLoader < 20_000 || Math.random() >= 0.14) return
      lastLoader = state.now
      playAct(state, 'loader')
    },

    choose(state: SceneState) {
      const { now, act, persona, stop } = state
      const idleFor = now - state.activeAt
      if (idleFor < 500) hasComeClose = false
      if (now >= state.idleMood.until)
        state.idleMood = { value: Math.random() < 0.5 ? persona.idle : idle(), until: now + between(18_000, 40_000) }
      if (act) return
      if (stop?.cta && stop.el !== finale?.el && now - lastLook > LOOK_EVERY_MS) {
        lastLook = now
        if (isNearEnd(stop.el)) finale = { el: stop.el, played: 0 }
      }
      const step = finale && finale.el === stop?.el && FINALE[finale.played++]
      if (step) return playAct(state, step[0], step[1])
      if (state.scrollSpeed < -1800 && now - lastTurn > 15_000) {
        lastTurn = now
        return playAct(state, 'retourne')
      }
      if (idleFor > 22_000 && !hasComeClose) {
        hasComeClose = true
        return playAct(state, 'comeclose')
      }
      if (now < state.nextAct || idleFor > ATTENTIVE_MS) return
      state.nextAct = now + between(25_000, 45_000) * persona.ambient
      playAct(state, idleFor > DROWSY_MS ? drowsy() : wake())
    },

    /** Adds the running gesture to the pose, and answers where it moves her to. */
    apply(state: SceneState, loop: ActId | undefined, point: Point): Point {
      const { pose, now } = state
      if (loop && state.act?.id !== loop) playAct(state, loop)
      if (!state.act) return point
      const { id, variant, since } = state.act
      const { apply, offset, ...usual } = fairyAct(id)
      const { beats = usual.beats } = state.act
      const progress = (now - since) / 1000 / (beats * FAIRY_BEAT)
      if (progress >= 1) {
        state.act = undefined
        const [value, ms] = AFTER_ACT[id] ?? []
        if (value && ms) state.afterAct = { value, until: now + ms }
        return point
      }
      apply(progress, pose, variant)
      if (!offset) return point
      const { dx, dy } = offset(progress, window.innerWidth, window.innerHeight, variant)
      const inside = (value: number, size: number) => Math.min(size - EDGE, Math.max(EDGE, value))
      return { x: inside(point.x + dx, window.innerWidth), y: inside(point.y + dy, window.innerHeight) }
    },
  }
}
