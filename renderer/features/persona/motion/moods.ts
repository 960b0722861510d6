/*
 * Turns a mood and a time in beats into a pose. The mood's record gives the tempo, which makes an
 * angle `f` that grows by one full turn every `tempo` beats, and its function in MOVES turns that
 * angle into arm lists, head angles and lights. `applyMoodToPose` then writes the result into the
 * pose, replacing lists and adding angles, with trail and glow from the record where the move
 * names none. Nothing is remembered between frames: the same beats give the same move, so every
 * frame should start from a freshly reset pose.
 */
import { LOADER_SECONDS, sampleSpinKeyframe } from './spin.ts'
import { FAIRY_BEAT, type FairyPose } from './pose.ts'

interface Mood {
  label: { fr: string; en: string }
  color: string
  spread: number
  breath: number
  /** How many beats one turn of its movement takes. */
  tempo: number
  closeness: number
  trail: number
  glow: number
  roll: number
}

/**
 * Seven numbers stand in a row here, and two of them swapped would still compile, so the order
 * must match the one in `mood`.
 */
type Figures = [
  color: string,
  spread: number,
  breath: number,
  tempo: number,
  closeness: number,
  trail: number,
  glow: number,
  roll: number,
]
const mood = (fr: string, en: string, ...figures: Figures): Mood => {
  const [color, spread, breath, tempo, closeness, trail, glow, roll] = figures
  return { label: { fr, en }, color, spread, breath, tempo, closeness, trail, glow, roll }
}

/** Quicker than two beats, greeting, playful, happy and impatient arms tremble instead of moving. */
const LIVELY = 2

/**
 * `satisfies` checks the rows but keeps their exact keys, from which MoodId is made. A new mood
 * therefore doesn't compile until MOVES has it too.
 */
export const FAIRY_MOODS = {
  calm: mood('calme', 'calm', '#38BDF8', 0.05, 0.045, 2, 1, 1, 0.1, 0.05),
  sleepy: mood('assoupie', 'sleepy', '#4F46E5', 0.04, 0.09, 4, 0.94, 0.3, 0.04, -0.16),
  listening: mood('à l’écoute', 'listening', '#93C5FD', 0.06, 0.03, 2.5, 1.04, 0.6, 0.16, 0.08),
  curious: mood('curieuse', 'curious', '#67E8F9', 0.28, 0.06, 1, 1.06, 0.8, 0.26, 0.21),
  surprised: mood('surprise', 'surprised', '#A5B4FC', 0.9, 0.02, 3, 1.06, 0.8, 0.5, 0),
  amazed: mood('émerveillée', 'amazed', '#7DD3FC', 0.7, 0.03, 3, 1.1, 1.6, 0.58, 0),
  thinking: mood('elle réfléchit', 'thinking', '#818CF8', 0.34, 0.02, 3, 1, 0.3, 0.35, 0),
  focused: mood('concentrée', 'focused', '#60A5FA', 0.24, 0.02, 1.5, 1.02, 0.7, 0.24, 0.06),
  impatient: mood('impatiente', 'impatient', '#5EEAD4', 0.2, 0.05, LIVELY, 1.02, 0.9, 0.3, 0.12),
  greeting: mood('elle salue', 'greeting', '#22D3EE', 0.3, 0.08, LIVELY, 1.08, 1.1, 0.36, 0.12),
  knowing: mood('complice', 'knowing', '#F0ABFC', 0.22, 0.05, 1.5, 1.09, 1.1, 0.38, 0.3),
  playful: mood('espiègle', 'playful', '#F472B6', 0.4, 0.12, LIVELY, 1.1, 1.3, 0.46, 0.26),
  happy: mood('joyeuse', 'happy', '#E879F9', 0.62, 0.18, LIVELY, 1.12, 1.4, 0.62, 0.1),
  content: mood('satisfaite', 'content', '#C4B5FD', 0.35, 0.07, 2, 1.06, 1.2, 0.42, 0.08),
  proud: mood('fière', 'proud', '#A78BFA', 0.85, 0.05, 2, 1.18, 1.5, 0.66, 0),
  worried: mood('inquiète', 'worried', '#8E9CC0', 0.1, 0.1, 0.75, 0.98, 0.6, 0.18, -0.08),
  unsure: mood('elle hésite', 'unsure', '#7C89A6', 0.12, 0.05, 1.5, 0.97, 0.7, 0.12, -0.14),
  sorry: mood('désolée', 'sorry', '#55627A', 0.02, 0.03, 3, 0.92, 0.45, 0.05, -0.2),
} satisfies Record<string, Mood>

export type MoodId = keyof typeof FAIRY_MOODS
/**
 * `hasOwn` turns away names that every object inherits, such as `toString`, which `in` would
 * accept.
 */
export const isMood = (id: unknown): id is MoodId => typeof id === 'string' && Object.hasOwn(FAIRY_MOODS, id)
export const fairyMoodById = (id: string | undefined): Mood => FAIRY_MOODS[isMood(id) ? id : 'calm']

const { abs, cos, floor, max, PI, sin, tanh } = Math
const ARMS = [0, 1, 2, 3]
/**
 * Half a cycle for odd arms, so that they rise while the even ones fall.
 */
const opposite = (arm: number) => (arm % 2 ? PI : 0)
const sign = (arm: number) => (arm % 2 ? -1 : 1)

type Add = Partial<Record<'roll' | 'pitch' | 'yaw' | 'closeness' | 'depth', number>>
/** What one mood does at an angle of its movement: lists replace, angles and closeness add. */
interface Move extends Add {
  /**
   * Four entries in the order of the arms. A list left out keeps what the pose holds already.
   */
  arms?: readonly number[]
  armSpin?: readonly number[]
  armLift?: readonly number[]
  armFold?: readonly number[]
  trails?: readonly number[]
  heart?: number
  shimmer?: number
}

const each = (value: (arm: number) => number) => ARMS.map(value)
const all = (value: number) => each(() => value)

function happy(f: number, beats: number): Move {
  // Three dances of six beats each: beats 0 to 6, 6 to 12 and 12 to 18, then the first again. At
  // two beats a turn, six beats are three whole turns, so the change falls where sin(f) is zero.
  const section = floor(beats / 6) % 3
  const s = sin(f)
  if (section === 1) {
    // Folding the negative half up gives four bounces in each turn of `f`.
    const b = abs(sin(2 * f))
    const spin = each((arm) => 0.1 * sin(2 * f + arm))
    return { arms: all(0.34 + 0.4 * b), armLift: all(0.4 * b), armSpin: spin, closeness: 0.09 * b, pitch: -0.08 * b }
  }
  if (section === 2)
    return {
      arms: each((arm) => 0.38 + 0.22 * sin(2 * f + 1.6 * arm)),
      armFold: each((arm) => 0.26 * sin(2 * f + opposite(arm))),
      roll: 0.3 * s,
      yaw: 0.1 * s,
      closeness: 0.05 * abs(s),
    }
  return {
    arms: each((arm) => 0.3 + 0.55 * sin(f + opposite(arm))),
    armSpin: each((arm) => 0.18 * sin(f + 0.6 * arm)),
    trails: each((arm) => 1.2 + 0.32 * sin(f + opposite(arm))),
    roll: 0.18 * s,
    closeness: 0.07 + 0.12 * abs(s),
  }
}

function playful(f: number): Move {
  // The weights add up to 1, so `w` stays between -1 and 1 and the first arm between -0.08 and
  // 0.92. Rates of 3, 5.3 and 1.7 meet again only after ten turns, which keeps the play from
  // looking like a loop.
  const w = 0.5 * sin(3 * f) + 0.3 * sin(5.3 * f + 1.1) + 0.2 * sin(1.7 * f)
  return {
    arms: [0.42 + 0.5 * w, 0.1 - 0.42 * w, 0.34 + 0.4 * sin(4.1 * f + 2.2), -0.06 - 0.3 * w],
    armSpin: [0.36 * w, 0, -0.28 * w, 0],
    trails: [1.25 + 0.35 * w, 0.7, 1.1 - 0.25 * w, 0.65],
    roll: 0.3 * sin(2.3 * f),
    yaw: 0.22 * sin(1.9 * f + 0.7),
    closeness: 0.06 + 0.06 * abs(w),
  }
}

function sleepy(f: number, beats: number): Move {
  // How far she is in one breath, from 0 up to 1. Both branches below give 1 at 0.28, and the
  // second reaches 0 where the first begins, so neither the change nor the next breath shows a
  // step.
  const c = (beats / FAIRY_MOODS.sleepy.tempo) % 1
  // In, and out again with a long pause.
  const s = c < 0.28 ? sin(((c / 0.28) * PI) / 2) : cos((((c - 0.28) / 0.72) * PI) / 2) ** 2
  return {
    arms: all(-0.18 + 0.24 * s),
    armSpin: all(-0.16),
    armLift: each((arm) => -0.5 + 0.12 * s + 0.03 * sin(0.5 * f + 1.3 * arm)),
    armFold: each((arm) => 0.1 * sign(arm)),
    trails: all(0.3 + 0.14 * s),
    pitch: 0.24 - 0.06 * s,
    roll: -0.2 + 0.06 * sin(0.5 * f),
    closeness: -0.07 + 0.04 * s,
  }
}

function thinking(f: number, beats: number): Move {
  // The run of 3.96 seconds is followed by one beat of rest, 4.58 in all. In the rest every arm is
  // drawn in after three whole turns, which looks like the start, so going back to 0 can't be
  // seen.
  const seconds = (beats * FAIRY_BEAT) % (LOADER_SECONDS + FAIRY_BEAT)
  const turns = ARMS.map((arm) => sampleSpinKeyframe(seconds, arm))
  return {
    arms: turns.map(({ out }) => 0.9 * out),
    armSpin: turns.map(({ spin }) => spin),
    heart: 0.35 + 0.3 * max(0, sin(f)),
    pitch: -0.06,
  }
}

function worried(f: number): Move {
  // `tanh` flattens the tops of the sine: she looks to one side, stays there and turns quickly to
  // the other. The yaw comes close to 0.24, as tanh(3) is about 0.995. The arms sink furthest in
  // the middle of each look.
  const [g, d] = [tanh(3 * sin(0.5 * f)), 0.08 * abs(sin(0.5 * f))]
  return {
    arms: each((arm) => -0.12 - d + 0.03 * sin(2 * f + 2.1 * arm)),
    heart: 0.18 + 0.05 * sin(6.3 * f) + 0.03 * sin(9.1 * f),
    shimmer: 0.55,
    yaw: 0.24 * g,
    pitch: 0.08,
    roll: 0.06 * g,
  }
}

const MOVES: Record<MoodId, (f: number, beats: number) => Move> = {
  calm: (f) => ({ arms: all(FAIRY_MOODS.calm.breath * sin(f)), roll: 0.07 * sin(0.5 * f) }),
  curious: (f) => ({
    arms: [0.62 + 0.07 * sin(f), -0.14, -0.18, -0.1],
    armSpin: [0.22 + 0.05 * sin(f), 0, 0, 0],
    roll: 0.34,
    pitch: 0.16,
    closeness: 0.08,
  }),
  happy,
  thinking,
  // She holds this posture without moving, so neither argument is needed.
  proud: () => ({ arms: all(0.98), armSpin: all(0.14), trails: all(1.6), pitch: -0.2, closeness: 0.18 }),
  unsure(f) {
    const s = sin(f)
    const arms = [0.2 + 0.13 * s, -0.08 - 0.1 * s, 0.16 - 0.12 * s, -0.05 + 0.09 * s]
    return { arms, roll: 0.3 * sin(0.7 * f), pitch: 0.12, closeness: -0.05 }
  },
  sorry(f) {
    // Two halves at different speeds stay within -1 and 1, but the sinking and rising is uneven
    // and repeats every second turn.
    const s = 0.5 * sin(f) + 0.5 * sin(0.5 * f)
    const arms = all(-0.3 + 0.04 * s)
    return { arms, armSpin: all(-0.14), trails: all(0.45), roll: -0.3, pitch: 0.4, closeness: -0.13 }
  },
  greeting: (f) => ({
    arms: [0.95 + 0.16 * sin(3 * f), 0.06, -0.05, 0.02],
    armSpin: [0.55 * sin(3 * f), 0, 0, 0],
    trails: [1.55, 0.6, 0.6, 0.6],
    roll: 0.14 * sin(3 * f) + 0.08,
    closeness: 0.07,
  }),
  playful,
  listening: (f) => ({
    arms: [-0.1, -0.12, -0.06, -0.08].map((arm) => arm + 0.03 * sin(f)),
    trails: all(0.45),
    pitch: 0.3,
    roll: 0.1,
    closeness: 0.05,
  }),
  sleepy,
  surprised: (f) => ({
    arms: all(1.05 + 0.03 * sin(6 * f)),
    armSpin: each((arm) => 0.3 * sign(arm)),
    trails: all(0.7),
    pitch: -0.1,
    depth: -0.35,
    closeness: -0.04,
  }),
  focused(f) {
    const e = 0.05 * sin(4 * f)
    const arms = [0.6 + e, 0.52 - e, -0.22, -0.26]
    return { arms, armSpin: [0.24, -0.2, 0, 0], trails: [1.15, 1.05, 0.45, 0.45], pitch: 0.24, roll: 0.08 }
  },
  amazed: (f) => ({
    arms: each((arm) => 0.24 + 0.06 * sin(f) * (1 + 0.15 * arm)),
    pitch: -0.26,
    closeness: 0.04 * max(0, sin(0.5 * f)),
    shimmer: 0.3,
  }),
  impatient(f) {
    // The sixth power leaves only short taps, three in a turn: where the sine is at 0.5, the tap
    // is below 0.02.
    const [s, tap] = [sin(f), max(0, sin(3 * f)) ** 6]
    const arms = [0.1 + 0.04 * s, 0.1 - 0.04 * s, 0.1 + 0.04 * s, 0.3 + 0.22 * tap]
    return { arms, armSpin: [0, 0, 0, 0.28 * tap], roll: 0.16 * s, yaw: 0.08 * s }
  },
  knowing(f) {
    // A wink of the whole body once a turn: even at a sine of 0.8 the eighth power gives only
    // about 0.17.
    const k = max(0, sin(f)) ** 8
    const arms = [0.28, -0.32, 0.06, 0.1]
    return { arms, armSpin: [0.12, 0.34, 0, 0], yaw: 0.2, pitch: 0.06 - 0.14 * k, closeness: 0.03 * k }
  },
  worried,
  content(f) {
    const e = 0.09 * sin(f)
    // Odd arms move at 70%, so the breathing isn't quite even.
    const arms = each((arm) => 0.26 + e * (arm % 2 ? 0.7 : 1))
    return { arms, armSpin: [0.1, 0, 0, -0.08], pitch: -0.1, closeness: 0.03 * max(0, sin(f)) }
  },
}

/** Blends a mood into the pose of this frame. An unknown one moves like `calm`. */
export function applyMoodToPose(id: string, beats: number, pose: FairyPose): FairyPose {
  const { tempo, trail, glow } = fairyMoodById(id)
  const move = MOVES[isMood(id) ? id : 'calm']((2 * PI * beats) / tempo, beats)
  // The id is kept as it came, also where the movement is that of `calm`.
  pose.mood = id
  pose.heart = move.heart ?? glow
  pose.trails = [...(move.trails ?? all(trail))]
  // Lists are replaced, so what a gesture had put into them before this call would be lost: the
  // mood has to come first. The copies are the pose's own, for gestures to write into.
  for (const name of ['arms', 'armSpin', 'armLift', 'armFold'] as const) if (move[name]) pose[name] = [...move[name]]
  // These add up, so a second call on the same pose counts twice: `proud` takes closeness from 1
  // to 1.18, then to 1.36.
  for (const name of ['roll', 'pitch', 'yaw', 'closeness', 'depth'] as const) pose[name] += move[name] ?? 0
  // The brighter one wins, so a mood can't dim a shimmer that is already there.
  pose.shimmer = max(pose.shimmer, move.shimmer ?? 0)
  return pose
}
