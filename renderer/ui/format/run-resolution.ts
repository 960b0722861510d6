/*
 * Keeps everything the screens need to show an outcome in one table, and checks loose values
 * against that same table. Its keys are the accepted words, so an outcome added there is parsed
 * without a second list. The attention check goes through the parser and can therefore take a
 * value of any type.
 */
import { CircleCheck, CircleDashed, CircleHelp, CircleX, OctagonAlert, type LucideIcon } from 'lucide-react'
import type { MissionResolution } from '../../api/missions.ts'
import type { TextKey } from '../../core/texts.ts'
import type { BadgeVariant } from '../Badge.tsx'
import type { Hue } from './hues.ts'

/**
 * `blocked` and `impossible` share the `error` badge, so their label, icon and hue must tell them
 * apart.
 */
interface ResolutionMeta {
  labelKey: TextKey
  icon: LucideIcon
  /** For its badge. */
  variant: BadgeVariant
  /** Tells the kinds apart in charts and dots. */
  hue: Hue
}

/** How the work of an agent can end. */
export const RUN_RESOLUTION_META: Readonly<Record<MissionResolution, ResolutionMeta>> = {
  done: { labelKey: 'cockpit.resolution.done', icon: CircleCheck, variant: 'success', hue: 'emerald' },
  partial: { labelKey: 'cockpit.resolution.partial', icon: CircleDashed, variant: 'warning', hue: 'amber' },
  needs_input: { labelKey: 'cockpit.resolution.needs_input', icon: CircleHelp, variant: 'ai', hue: 'violet' },
  blocked: { labelKey: 'cockpit.resolution.blocked', icon: OctagonAlert, variant: 'error', hue: 'orange' },
  impossible: { labelKey: 'cockpit.resolution.impossible', icon: CircleX, variant: 'error', hue: 'rose' },
}

/** Null for a word that names no outcome. */
export const parseRunResolution = (value: unknown): MissionResolution | null =>
  typeof value === 'string' && Object.hasOwn(RUN_RESOLUTION_META, value) ? (value as MissionResolution) : null

/**
 * A value that names no outcome counts as `done`: null and an unknown word give false, `partial`
 * gives true.
 */
export const runResolutionNeedsAttention = (value: unknown) => (parseRunResolution(value) ?? 'done') !== 'done'
