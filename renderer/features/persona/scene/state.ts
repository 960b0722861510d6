import type { ActId } from '../motion/fairy-acts.ts'
import type { MoodId } from '../motion/moods.ts'
import { createFairyPose, type Cutout, type FairyPose } from '../motion/pose.ts'
import { fairyPersonaMode, type PersonaMode } from '../motion/persona-modes.ts'
import type { Figure } from './figures.ts'
import type { FairyStop } from './stops.ts'

export interface Point {
  x: number
  y: number
}

interface Timed<Value> {
  value: Value
  until: number
}

/** All that the scene knows from one frame to the next. Times are in milliseconds of the page's clock. */
export interface SceneState {
  now: number
  point: Point | undefined
  pose: FairyPose
  isShown: boolean
  isSilenced: boolean
  /** On the way into silence. */
  isSilencing: boolean
  /** The way to her place in the chat, after which she is silent. */
  leaving: { from: Point; since: number; ms: number } | undefined
  dock: { x?: number; y?: number; bottom: number } | undefined
  menu: Point | undefined

  stops: readonly FairyStop[]
  solids: readonly Cutout[]
  isStale: boolean
  pageHeight: number
  scrollSpeed: number
  lastScroll: number
  stop: FairyStop | undefined
  goal: Point | undefined
  topMargin: Timed<number>
  persona: PersonaMode
  isFamiliar: boolean

  figure: Figure | undefined
  lastSerpentine: number
  /** Where a page sends her, or what it has her look at. */
  errand: Timed<Point> | undefined

  /** `beats` where it doesn't last as long as it usually does. */
  act: { id: ActId; variant: number; since: number; beats?: number | undefined } | undefined
  actCount: number
  nextAct: number
  isThinking: boolean
  thinkingSince: number
  flash: Timed<MoodId> | undefined
  afterAct: Timed<MoodId> | undefined
  pageMood: Timed<MoodId> | undefined
  idleMood: Timed<MoodId>
  typing: Timed<number> | undefined
  lastMood: string
  moodSince: number
  before: FairyPose

  pointer: Point | undefined
  pointerSpeed: number
  activeAt: number
  startedAt: number
  lastGreeting: number
  lastPosition: number
}

export function createSceneState(now: number, isSilenced: boolean): SceneState {
  return {
    now,
    pose: createFairyPose(),
    before: createFairyPose(),
    point: undefined,
    goal: undefined,
    stop: undefined,
    leaving: undefined,
    dock: undefined,
    menu: undefined,
    isShown: false,
    isSilenced,
    isSilencing: false,
    isStale: true,
    isFamiliar: false,
    isThinking: false,
    stops: [],
    solids: [],
    pageHeight: 0,
    scrollSpeed: 0,
    lastScroll: window.scrollY,
    topMargin: { value: 74, until: 0 },
    persona: fairyPersonaMode(null),
    figure: undefined,
    lastSerpentine: now,
    errand: undefined,
    act: undefined,
    actCount: 0,
    nextAct: now + 18_000 + Math.random() * 15_000,
    thinkingSince: 0,
    flash: undefined,
    afterAct: undefined,
    pageMood: undefined,
    typing: undefined,
    idleMood: { value: 'calm', until: now + 12_000 + Math.random() * 10_000 },
    lastMood: 'calm',
    moodSince: 0,
    pointer: undefined,
    pointerSpeed: 0,
    activeAt: now,
    startedAt: now,
    lastGreeting: now,
    lastPosition: 0,
  }
}

export const holds = <Value>(timed: Timed<Value> | undefined, now: number): Value | undefined =>
  timed && now < timed.until ? timed.value : undefined

/** The n-th gesture has the n-th chance of an even spread. */
export function playAct(state: SceneState, id: ActId, beats?: number) {
  state.act = { id, variant: (++state.actCount * 0.618_034) % 1, since: state.now, beats }
}

export const flashMood = (state: SceneState, value: MoodId) => void (state.flash = { value, until: state.now + 900 })
