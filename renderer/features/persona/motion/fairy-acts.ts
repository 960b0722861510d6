/*
 * Merges four tables of gestures into one whose keys become `ActId`; a key repeated in a later
 * table would replace the earlier one.
 */
import { BURSTS } from './acts/bursts.ts'
import { ENVELOPES } from './acts/envelopes.ts'
import { OSCILLATIONS } from './acts/oscillations.ts'
import { TURNS } from './acts/turns.ts'
import type { FairyAct } from './acts/act.ts'

export type { FairyAct }

export const FAIRY_ACTS = { ...ENVELOPES, ...BURSTS, ...OSCILLATIONS, ...TURNS }
export type ActId = keyof typeof FAIRY_ACTS
export const fairyAct = (id: ActId): FairyAct => FAIRY_ACTS[id]
