import type { MoodId } from './moods.ts'

/** How she behaves on a kind of page. */
export interface PersonaMode {
  idle: MoodId
  /** Makes the pauses between gestures longer. */
  ambient: number
  /** How often she flies figures. */
  figures: number
  proche: number
  /** She keeps beside what is being read. */
  lecture: boolean
}

const FAIRY_PERSONA_MODES = {
  guide: { idle: 'calm', ambient: 1, figures: 1, proche: 0, lecture: false },
  demo: { idle: 'curious', ambient: 0.7, figures: 1.15, proche: 0, lecture: false },
  reassure: { idle: 'calm', ambient: 1.8, figures: 0.3, proche: 0.18, lecture: false },
  study: { idle: 'focused', ambient: 3.5, figures: 0, proche: 0, lecture: false },
  reading: { idle: 'calm', ambient: 2.4, figures: 0.15, proche: 0, lecture: true },
  tunnel: { idle: 'curious', ambient: 1.2, figures: 0.5, proche: 0, lecture: false },
} satisfies Record<string, PersonaMode>

export const fairyPersonaMode = (id: string | null | undefined): PersonaMode =>
  FAIRY_PERSONA_MODES[id && Object.hasOwn(FAIRY_PERSONA_MODES, id) ? (id as keyof typeof FAIRY_PERSONA_MODES) : 'guide']
