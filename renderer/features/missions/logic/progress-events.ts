import type { MissionEvent, MissionRun } from '../../../api/missions.ts'
import { text } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { firstActivityText, MESSAGE_FIELDS, normalizeActivityText } from './activity-text.ts'
import { translateRunnerDiagnostic } from './run-status.ts'

/** What kinds of events a run tells of, for every place that shows one. */

const NAMES: Record<string, TextKey> = {
  comment_reply: 'agents.timeline.commentReply',
  debug_llm_response: 'agents.timeline.modelAnswer',
  debug_prompt: 'agents.timeline.modelPrompt',
  debug_tool_call: 'agents.timeline.toolCall',
  debug_tool_result: 'agents.timeline.toolResult',
  delegation_created: 'agents.timeline.delegationCreated',
  delegation_status: 'agents.timeline.delegationStatus',
  human_guidance: 'agents.timeline.humanGuidance',
  human_guidance_consumed: 'agents.timeline.humanGuidanceConsumed',
  local_guidance_checkpoint: 'agents.timeline.guidanceCheckpoint',
  local_runner_interrupted: 'agents.timeline.runnerInterrupted',
  local_runner_lost: 'agents.timeline.runnerLost',
  local_runner_resumed: 'agents.timeline.runnerResumed',
  local_runner_stopped: 'agents.timeline.runnerStopped',
}

/** What an event is called of which there is little more to say. Undefined for one that only a newer program knows. */
export const nameOfEvent = (event: string): string | undefined =>
  Object.hasOwn(NAMES, event) ? text(NAMES[event]!) : undefined

/** What it says beside its name. What happened on the computer has no more to say: its reason repeats the name in English. */
export const wordsOfEvent = (event: string, data: MissionEvent['data']): string =>
  event.startsWith('local_') && Object.hasOwn(NAMES, event) ? '' : firstActivityText(data, MESSAGE_FIELDS)

const dataOf = ({ data }: MissionEvent) => (data as MissionEvent['data'] | null) ?? {}

/** A run is put together anew with each of its events, of which there may be thousands: what they say is read once. */
function onceAnEvent<Value>(read: (event: MissionEvent) => Value) {
  const known = new WeakMap<MissionEvent, Value>()
  return (event: MissionEvent): Value => {
    if (known.has(event)) return known.get(event)!
    const value = read(event)
    known.set(event, value)
    return value
  }
}
export const messageOf = onceAnEvent((event) => firstActivityText(dataOf(event), MESSAGE_FIELDS))
/** In milliseconds; 0 when it says no time. */
export const timeOfEvent = onceAnEvent(({ createdAt }) => Date.parse(createdAt) || 0)
const progressEventKey = onceAnEvent((event) => `${event.event}:${JSON.stringify(dataOf(event))}`)
const rawTypeOf = (event: MissionEvent) => normalizeActivityText(dataOf(event)['rawType'])

/** An event that says the same as the one before it says nothing. */
export function collapseRepeatedEvents(events: readonly MissionEvent[]): MissionEvent[] {
  let last = ''
  return events.filter((event) => {
    const key = progressEventKey(event)
    const isNew = key !== last
    last = key
    return isNew
  })
}

const CODEX_NAMES: Record<string, string> = { local_runner_event: 'codex_event', local_runner_stderr: 'codex_stderr' }

/** Codex's events may come twice: under its own names, and under those that all runners share. */
export function withoutMirroredEvents(events: readonly MissionEvent[]): MissionEvent[] {
  const nameOf = (name: string, event: MissionEvent) => `${name}\n${messageOf(event)}\n${rawTypeOf(event)}`
  const own = new Set<string>()
  for (const event of events)
    if (event.event === 'codex_event' || event.event === 'codex_stderr') own.add(nameOf(event.event, event))
  if (!own.size) return [...events]
  return events.filter((event) => {
    const name = CODEX_NAMES[event.event]
    return !name || dataOf(event)['provider'] !== 'codex' || !own.has(nameOf(name, event))
  })
}

/** A runner says what it does. */
export const isRunnerNote = ({ event }: MissionEvent) => event === 'codex_event' || event === 'local_runner_event'

export const isRunnerDiagnosticEvent = (event: MissionEvent) =>
  (event.event === 'codex_stderr' || event.event === 'local_runner_stderr') && messageOf(event) !== ''

const CHATTER = new Set([
  'codex turn started.',
  'codex turn completed.',
  'codex started an item.',
  'codex completed an item.',
])

/** A runner talks about itself. */
export function isRunnerChatterEvent(event: MissionEvent): boolean {
  if (!isRunnerNote(event)) return false
  const message = messageOf(event)
  if (!message) return /^(?:thread|turn|item)\./.test(rawTypeOf(event))
  return message.startsWith('Codex event:') || CHATTER.has(message.toLowerCase())
}

const LOG_PREFIXES = /\b\d{4}-\d{2}-\d{2}T\S+\s+(?:WARN|INFO|ERROR)\s+/g
const MODULES = /\bcodex_[\w:.-]*:\s*/g

/** A complaint without the marks of a log, and without the web page that a server may have answered. */
export function normalizeRunnerDiagnostic(said: string, max = 420): string {
  const line = normalizeActivityText(said, null)
  const words = line.split(/<html/i)[0]!.trim() || line
  const known = translateRunnerDiagnostic(words)
  if (known) return known
  const clean = words.replace(LOG_PREFIXES, '').replace(MODULES, '').replace(/\s+/g, ' ').trim()
  return normalizeActivityText(clean || words, max)
}

/** Each complaint once, however its numbers differ. */
export function collectUniqueDiagnostics(events: readonly MissionEvent[], max?: number): string[] {
  const found = new Map<string, string>()
  for (const event of events) {
    if (!isRunnerDiagnosticEvent(event)) continue
    const message = normalizeRunnerDiagnostic(firstActivityText(dataOf(event), MESSAGE_FIELDS, null), max)
    const key = message.toLowerCase().replace(/\d+/g, '#')
    if (message && !found.has(key)) found.set(key, message)
  }
  return [...found.values()]
}

/** Such a run answers a comment: its answer is another one. */
export const isCommentReplyMission = ({ objective, progress }: Pick<MissionRun, 'objective' | 'progress'>) =>
  objective?.startsWith('[quillon:comment-reply]\n') || !!progress?.some(({ event }) => event === 'comment_reply')

/** Notes that follow each other, and everything else by itself. */
export function groupRunnerNotes<Item>(items: readonly Item[], isNote: (item: Item) => boolean): Item[][] {
  const groups: Item[][] = []
  let isOpen = false
  for (const item of items) {
    const joins = isNote(item)
    if (joins && isOpen) groups.at(-1)!.push(item)
    else groups.push([item])
    isOpen = joins
  }
  return groups
}

/** The end of each step that has one. Others may report something in between. */
export function pairSteps(events: readonly MissionEvent[]): Map<MissionEvent, MissionEvent> {
  const open = new Map<unknown, MissionEvent>()
  const ends = new Map<MissionEvent, MissionEvent>()
  for (const event of events) {
    const number = dataOf(event)['stepNumber']
    if (event.event === 'step_started') open.set(number, event)
    const start = event.event === 'step_completed' && open.get(number)
    if (!start) continue
    ends.set(start, event)
    open.delete(number)
  }
  return ends
}
