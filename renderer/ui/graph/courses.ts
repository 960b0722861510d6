import { createContext, use, useEffect } from 'react'

/** Where an edge runs, and how its pulses do. Times are in seconds. */
export interface Course {
  /** The four points of its curve, x before y. */
  curve: number[]
  color: string
  /** From one end to the other. */
  period: number
  pulses: number
  strength: number
  phase: number
}
export type Courses = Map<string, Course>

/** How quickly and strongly an edge pulses: at rest, and while a run passes through it. */
export interface Beat {
  idle: number
  flowing: number
  /** Edges drawn at the same moment don't pulse as one. */
  hasPhase: boolean
}

const phaseOf = (id: string) =>
  (id.split('').reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) >>> 0, 0) % 1000) / 1000

/** The courses of one canvas. Edges write them, the pulses read them: React has no part in what moves. */
export const CoursesContext = createContext<Courses>(new Map())

interface Drawn {
  id: string
  path: string
  color: string
  opacity: number
  isFlowing: boolean
}

export function useCourse({ id, path, color, opacity, isFlowing }: Drawn, { idle, flowing, hasPhase }: Beat) {
  const courses = use(CoursesContext)
  useEffect(() => {
    courses.set(id, {
      curve: path.match(/-?[\d.]+(?:e-?\d+)?/g)!.map(Number),
      color,
      period: isFlowing ? flowing : idle,
      pulses: isFlowing ? 3 : 2,
      strength: (isFlowing ? 0.5 : 0.21) * opacity,
      phase: hasPhase ? phaseOf(id) : 0,
    })
    return () => void courses.delete(id)
  }, [courses, id, path, color, opacity, isFlowing, idle, flowing, hasPhase])
}
