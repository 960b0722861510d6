import { emitPellEvent } from '../../../core/persona.ts'
import { text } from '../../../core/i18n.ts'
import type { ActId } from '../motion/fairy-acts.ts'
import type { MoodId } from '../motion/moods.ts'
import { FAIRY_BEAT } from '../motion/pose.ts'

interface Point {
  x: number
  y: number
}

/** Something that she does to the page, by the marks that it carries. */
export interface PageTask {
  id: string
  find(): HTMLElement | null
  /** Whether an element that she has begun with is still hers to finish; unless said, as long as it is found. */
  keeps?(el: HTMLElement): boolean
  posture: ActId
  /** The gesture goes on for as long as the task. */
  isLoop?: true
  seconds: number
  restMs?: number
  /** Shown this much, she begins; below the second share she stops. */
  visible: number
  exit?: number
  isReplayed?: true
  isUrgent?: true
  /** Where she is while at it; beside the element unless said. */
  place?(el: HTMLElement, progress: number): Point
  begin?(el: HTMLElement): void
  progress?(el: HTMLElement, progress: number): void
  end?(el: HTMLElement, isDone: boolean): void
  /** What a screen reader hears when it is done. */
  status?(el: HTMLElement): string
  mood?(el: HTMLElement): MoodId
}

const find = (selector: string) => () => document.querySelector<HTMLElement>(selector)
const middle = (el: Element): Point => {
  const { left, top, width, height } = el.getBoundingClientRect()
  return { x: left + width / 2, y: top + height / 2 }
}
const between = (a: Point, b: Point, share: number) => ({ x: a.x + (b.x - a.x) * share, y: a.y + (b.y - a.y) * share })

/** Where on an element she begins, as shares of it. */
export function seedOf(el: HTMLElement): Point {
  const [x = Number.NaN, y = Number.NaN] = (el.dataset['pellGerme'] ?? '').split(',').map(Number.parseFloat)
  return Number.isNaN(x + y) ? { x: 0.83, y: 0.19 } : { x, y }
}

const atSeed = (el: HTMLElement): Point => {
  const { left, top, width, height } = el.getBoundingClientRect()
  const { x, y } = seedOf(el)
  return { x: left + width * x, y: top + height * y }
}

const POST_MOODS: Partial<Record<string, MoodId>> = { refus: 'unsure', attente: 'listening', fin: 'proud' }
const MOST_HEARD = 90

/** In this order: the first that finds its element is done. */
export const FAIRY_PAGE_TASKS: readonly PageTask[] = [
  {
    id: 'poser-bulle',
    find: find('[data-pell-bulle-cible]:not([data-pell-ouverte], [data-pell-posee], [data-pell-touched])'),
    posture: 'depot',
    seconds: 2 * FAIRY_BEAT,
    visible: 0.34,
    exit: 0.12,
    isReplayed: true,
    isUrgent: true,
    place: atSeed,
    end(el) {
      el.dataset['pellPosee'] = ''
      emitPellEvent('bulle-posee')
    },
  },
  {
    id: 'paint-title',
    find: find('[data-pell-paint]:not([data-pell-painted])'),
    posture: 'pinceau',
    seconds: 1.5,
    restMs: 9000,
    visible: 0.75,
    isReplayed: true,
    progress: (el, progress) => el.style.setProperty('--pell-paint', `${Math.round(progress * 100)}%`),
    end(el, isDone) {
      if (isDone) el.dataset['pellPainted'] = ''
      else el.style.removeProperty('--pell-paint')
    },
  },
  {
    id: 'open-faq',
    find: find('#faq button[aria-expanded="false"]:not([data-pell-touched])'),
    posture: 'tap',
    seconds: 0.9,
    visible: 0.75,
    end(el, isDone) {
      if (!isDone) return
      el.dataset['pellTouched'] = ''
      el.click()
    },
    status: (el) =>
      text('pell.fairy.status.answered', { question: (el.textContent ?? '').trim().slice(0, MOST_HEARD) }),
  },
  {
    id: 'porte-validation',
    find: find('[data-pell-porte]'),
    posture: 'invite',
    isLoop: true,
    seconds: 22,
    visible: 0.9,
    isReplayed: true,
    isUrgent: true,
    place: (el) => ({ x: el.getBoundingClientRect().left - 44, y: middle(el).y }),
    begin(el) {
      el.dataset['pellTenue'] = ''
      emitPellEvent('touche', { el, ...middle(el) })
    },
    end(el) {
      delete el.dataset['pellTenue']
      emitPellEvent('lache')
    },
    status: () => text('pell.fairy.status.waiting'),
  },
  {
    id: 'livrer-carte',
    find: find('[data-pell-livre]'),
    posture: 'porte-carte',
    seconds: 4 * FAIRY_BEAT,
    visible: 0.6,
    place(el, progress) {
      const from = document.querySelector('[data-pell-depart]')
      return between(middle(from ?? el), middle(el), Math.min(1, Math.max(0, (progress - 0.3) / 0.58)))
    },
    end: (_, isDone) => isDone && emitPellEvent('carte-posee'),
    status: () => text('pell.fairy.status.delivered'),
  },
  {
    id: 'admirer-livraison',
    find: find('[data-pell-livree]'),
    posture: 'eventail',
    seconds: 3 * FAIRY_BEAT,
    visible: 0.8,
  },
  {
    id: 'write-demo',
    find: () =>
      [...document.querySelectorAll<HTMLInputElement>('[data-pell-write]')].find(
        (field) => !field.value && !field.closest('[data-demo-playing]'),
      ) ?? null,
    // It fills as she writes.
    keeps: (el) => el.matches('[data-pell-write]'),
    posture: 'ecrit-champ',
    seconds: 3.1,
    visible: 0.75,
    progress: (_, p) => emitPellEvent('type', { p }),
    end(_, isDone) {
      if (isDone) emitPellEvent('type', { p: 1 })
      emitPellEvent('type', { p: null })
    },
    status: () => text('pell.fairy.status.written'),
  },
  {
    id: 'escorte-run',
    find: find('[data-pell-poste]'),
    posture: 'loupe',
    isLoop: true,
    seconds: 40,
    visible: 0.6,
    isReplayed: true,
    mood: (el) => POST_MOODS[el.dataset['pellPoste'] ?? ''] ?? 'focused',
  },
]

/** How much of an element stands in the part of the window that people look at; a dialog they see to its edges. */
export function visibleShare(el: HTMLElement) {
  const { top, bottom, height, width } = el.getBoundingClientRect()
  if (!height || !width) return 0
  const edge = el.closest('[data-pell-modal-card]') ? 0 : window.innerHeight * 0.1
  const shown = Math.min(bottom, window.innerHeight - edge) - Math.max(top, edge)
  return Math.max(0, shown) / height
}

/** Does one task after the other, and none twice that can't be repeated. */
export function createTaskRunner(say: (status: string) => void) {
  const done = new Set<string>()
  const restUntil = new Map<string, number>()
  let running: { task: PageTask; el: HTMLElement; since: number; hasReached: boolean; progress: number } | undefined
  let nextAt = 0

  const stop = (isDone: boolean, now: number) => {
    if (!running) return
    const { task, el, hasReached } = running
    running = undefined
    if (hasReached || !task.begin) task.end?.(el, isDone)
    if (isDone && !task.isLoop) {
      if (!task.isReplayed) done.add(task.id)
      if (task.status) say(task.status(el))
    }
    restUntil.set(task.id, now + (task.restMs ?? 0))
    nextAt = now + 2200
  }

  return {
    get current() {
      return running
    },
    /** Touched by somebody, a thing is theirs. */
    abortAt(target: Element | null, now: number) {
      if (running && target && running.el.contains(target)) stop(false, now)
    },
    abort: (now: number) => stop(false, now),
    /** Looks for something to do. At first only what is urgent. */
    look(now: number, isUrgentOnly: boolean) {
      if (running || now < nextAt) return
      for (const task of FAIRY_PAGE_TASKS) {
        if (done.has(task.id) || now < (restUntil.get(task.id) ?? 0) || (isUrgentOnly && !task.isUrgent)) continue
        const el = task.find()
        if (!el || visibleShare(el) < task.visible) continue
        running = { task, el, since: now, hasReached: false, progress: 0 }
        return
      }
    },
    /** Goes on with it; `isNear` once she is at her place. */
    step(now: number, isNear: boolean) {
      if (!running) return undefined
      const { task, el, since } = running
      const isHers = task.keeps?.(el) ?? task.find() === el
      if (!el.isConnected || visibleShare(el) < (task.exit ?? 0.5) || !isHers) return void stop(false, now)
      if (isNear && !running.hasReached) {
        running.hasReached = true
        running.since = now
        task.begin?.(el)
        if (task.begin && task.status) say(task.status(el))
      }
      const progress = running.hasReached ? (now - running.since) / 1000 / task.seconds : 0
      // Somebody may have moved it out of her reach for good.
      if (progress >= 1 || now - since > 60_000) return void stop(progress >= 1, now)
      running.progress = progress
      if (running.hasReached) task.progress?.(el, progress)
      return { task, el, progress }
    },
  }
}
