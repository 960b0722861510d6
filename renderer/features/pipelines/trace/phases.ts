import type { Hue } from '../../../ui/format/hues.ts'
import { textOf } from '../test-run/payload.ts'

const PHASES = new Map<string, Hue>([
  ['planning', 'violet'],
  ['review', 'indigo'],
])

/** Tells the work of an agent from its plan and its review. */
export const phaseHue = (phase: unknown): Hue => PHASES.get(textOf(phase)) ?? 'sky'
