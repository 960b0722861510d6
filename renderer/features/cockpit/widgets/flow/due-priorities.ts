/*
 * Gives the due priorities their shared order and hues.
 */
import type { DuePriority } from '../../../../api/cockpit-data.ts'
import type { Hue } from '../../../../ui/format/hues.ts'

/** Most urgent first. */
export const DUE_PRIORITIES = ['high', 'medium', 'low', 'none'] as const satisfies readonly DuePriority[]
/**
 * The Record type turns a priority without a hue into a type error.
 */
export const DUE_PRIORITY_HUES: Record<DuePriority, Hue> = { high: 'rose', medium: 'amber', low: 'blue', none: 'slate' }
