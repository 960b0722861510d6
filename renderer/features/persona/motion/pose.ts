/** The time unit of moods and gestures, in seconds. */
export const FAIRY_BEAT = 0.62

export interface Cutout {
  x: number
  y: number
  w: number
  h: number
  rayon: number
}

/** How she is drawn in one frame. Lists of four are by arm. */
export interface FairyPose {
  closeness: number
  spread: number
  spin: number
  depth: number
  derriere: boolean
  occultee: boolean
  surPanneau: boolean
  /** On her way: nobody can press her, nor should they miss what lies below. */
  figure: boolean
  /** What she passes behind: it is cut out of her drawing. */
  decoupe: Cutout | readonly Cutout[] | null
  trails: number[]
  arms: number[]
  armSpin: number[]
  armLift: number[]
  armFold: number[]
  heart: number
  shimmer: number
  roll: number
  pitch: number
  yaw: number
  mood: string
  acting: boolean
  still: boolean
}

const four = (value: number) => [value, value, value, value]

export const resetFairyPose = (pose: FairyPose): FairyPose =>
  Object.assign(pose, {
    closeness: 1,
    spread: 0,
    spin: 0,
    depth: 0,
    derriere: false,
    occultee: false,
    surPanneau: false,
    figure: false,
    decoupe: null,
    trails: four(1),
    arms: four(0),
    armSpin: four(0),
    armLift: four(0),
    armFold: four(0),
    heart: 0,
    shimmer: 0,
    roll: 0,
    pitch: 0,
    yaw: 0,
    mood: 'calm',
    acting: false,
    still: false,
  })

export const createFairyPose = () => resetFairyPose({} as FairyPose)

/** A copy that later changes leave alone. */
export const copyFairyPose = (pose: FairyPose): FairyPose => ({
  ...pose,
  trails: [...pose.trails],
  arms: [...pose.arms],
  armSpin: [...pose.armSpin],
  armLift: [...pose.armLift],
  armFold: [...pose.armFold],
})
