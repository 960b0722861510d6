import type { ActId } from '../motion/fairy-acts.ts'
import type { MoodId } from '../motion/moods.ts'

/** Deals in random order, never the same one twice running. */
export function shuffledDeck<Card>(cards: readonly Card[], random: () => number = Math.random) {
  let deck: Card[] = []
  let last: Card | undefined
  return () => {
    if (!deck.length) {
      deck = [...cards]
      for (let at = deck.length - 1; at > 0; at--) {
        const other = Math.floor(random() * (at + 1))
        ;[deck[at], deck[other]] = [deck[other]!, deck[at]!]
      }
      if (deck.length > 1 && deck.at(-1) === last) [deck[0], deck[deck.length - 1]] = [deck.at(-1)!, deck[0]!]
    }
    return (last = deck.pop()!)
  }
}

/** How far a flight swings out at a quarter and at three quarters of its way, how near it comes, how long it takes. */
export const FLIGHT_PATHS = [
  { id: 'arc', n1: 1, n2: 1, up: 1, dur: 1, vrille: 0 },
  { id: 'rasant', n1: 0.12, n2: -0.1, up: 0.3, dur: 0.72, vrille: 0 },
  { id: 'crochet', n1: 1.15, n2: -0.7, up: 0.7, dur: 1.2, vrille: 0 },
  { id: 'plongeon', n1: -0.55, n2: 1.1, up: 0.85, dur: 1.1, vrille: 0 },
  { id: 'vrille', n1: 0.75, n2: 0.75, up: 0.9, dur: 1.15, vrille: 1 },
] as const
export type FlightPath = (typeof FLIGHT_PATHS)[number]

export const SUCCESS_MOODS: readonly MoodId[] = ['happy', 'content', 'greeting', 'playful', 'proud', 'knowing']
export const WAKE_ACTS: readonly ActId[] = [
  ...(['stretch', 'eventail', 'spin', 'barrel', 'flap', 'ruban', 'loupe', 'peek', 'pianote'] as const),
  ...(['toupie-ratee', 'culbute', 'ebroue', 'balancier', 'chuchote', 'hoquet'] as const),
]
export const DROWSY_ACTS: readonly ActId[] = [
  ...(['yawn', 'pique-du-nez', 'shiver', 'frisson-queue', 'coup-de-queue'] as const),
  ...(['gratte', 'cape', 'epoussette', 'balancier'] as const),
]

/** The mood that a gesture leaves, and for how long. */
export const AFTER_ACT: Partial<Record<ActId, readonly [mood: MoodId, holdMs: number]>> = {
  'toupie-ratee': ['playful', 5000],
  retourne: ['surprised', 2600],
  comeclose: ['knowing', 4000],
  yawn: ['sleepy', 6000],
  'coup-de-queue': ['impatient', 3000],
  gratte: ['unsure', 3000],
  culbute: ['playful', 4200],
  hoquet: ['surprised', 2400],
  'pique-du-nez': ['sleepy', 7000],
  chuchote: ['knowing', 4500],
  ebroue: ['content', 3000],
  epoussette: ['content', 3200],
  balancier: ['calm', 4000],
}
