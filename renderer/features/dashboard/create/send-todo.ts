/*
 * Sends a to-do kept in the outbox: the entry's input is the label, its `at` must name the place,
 * and the entry itself serves as the `Attempt`.
 */
import type { Unsent } from '../../../ui/forms/outbox.ts'
import { cockpitMaker } from './made-once.ts'

interface Place {
  orgSlug: string
  wsSlug: string
  missionId?: string
}

export default function sendTodo(entry: Unsent<string, Place>) {
  const { orgSlug, wsSlug, missionId } = entry.at!
  return cockpitMaker(orgSlug, wsSlug).todo({ label: entry.input, ...(missionId && { missionId }) }, entry)
}
