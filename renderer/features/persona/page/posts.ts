/*
 * Works out, frame by frame, where she should be beside an element that may move or change its
 * kind of post. The follower keeps her last place, the flight under way and the time of the last
 * call, so each user needs a follower of their own and must call it steadily with a rising clock.
 */
import { easeInOutQuad } from '../motion/easing.ts'

interface Point {
  x: number
  y: number
}

const FROM_EDGE = 58
const MOVE_MS = 500
const FORGOTTEN_MS = 400

/** Where she keeps company to something at work, and how high she flies to get there. */
function postOf(el: HTMLElement): Point & { arc: number } {
  const { left, top, right, width, height } = el.getBoundingClientRect()
  const middle = left + width / 2
  switch (el.dataset['pellPoste']) {
    case 'attente':
      return { x: middle, y: top - 76, arc: 48 }
    case 'refus':
      return { x: middle, y: top - 30, arc: -40 }
    case 'fin':
      return { x: middle + 18, y: top - 46, arc: 40 }
    case 'cote':
      return { x: right + 44, y: top + height / 2, arc: 26 }
    default:
      return { x: middle, y: top - 34, arc: 34 }
  }
}

const inside = (value: number, size: number) => Math.min(size - FROM_EDGE, Math.max(FROM_EDGE, value))

/** Follows a post that may move: to a new place she flies, after a pause she is simply there. */
export function createPostFollower() {
  let at: Point | undefined
  let way: { from: Point; to: Point; arc: number; since: number } | undefined
  let asked = Number.NEGATIVE_INFINITY
  return (el: HTMLElement, now: number): Point => {
    const post = postOf(el)
    const to = { x: inside(post.x, window.innerWidth), y: inside(post.y, window.innerHeight) }
    // On the first call, or more than 400 ms after the last, she is put there without a flight.
    if (!at || now - asked > FORGOTTEN_MS) {
      way = undefined
      at = to
    }
    asked = now
    const goal = way?.to ?? at
    // Measured from the goal and not from where she is, so a flight isn't begun anew on each
    // frame. Smaller drifts add up until they pass 6 pixels.
    if (Math.hypot(to.x - goal.x, to.y - goal.y) > 6) way = { from: at, to, arc: post.arc, since: now }
    if (!way) return at
    const share = Math.min(1, (now - way.since) / MOVE_MS)
    const eased = easeInOutQuad(share)
    // The arc is highest halfway: from y 200 to 100 with an arc of 40 she passes 110, not 150. A
    // negative arc dips.
    at = {
      x: way.from.x + (way.to.x - way.from.x) * eased,
      y: way.from.y + (way.to.y - way.from.y) * eased - Math.sin(Math.PI * eased) * way.arc,
    }
    if (share >= 1) way = undefined
    return at
  }
}
