/*
 * Fills the error list and breaks calendar connections. Known errors are met first, each as often
 * as its entry says, and their special fields are laid over the finished row. Generated errors
 * then top the list up until enough are open, so their number depends on what is there already.
 * Last, workspaces without plugins get a calendar that needs reconnecting. The large seed makes
 * one issue with a great many people on it.
 */
import { errorIssues, meetError, type ErrorIssueRow, type MetError } from '../people/error-issues.ts'
import { keepPlugin, workspacePlugins } from '../people/plugins.ts'
import { accounts } from '../server/accounts.ts'
import { workspaces } from '../server/directory.ts'
import type { Seed } from '../server/seeds.ts'
import { JONAS } from './feedback.ts'
import { daysFromNow, FRENCH_WORKSPACE, PEOPLE, WORKSPACE } from './ids.ts'

export const needs = ['customers', 'directory', 'feedback', 'integrations', 'platform']

const STACK = `TypeError: Cannot read properties of undefined (reading 'columns')
    at placeCard (board/places.js:41:22)
    at onDrop (board/drag.js:118:9)`

/** With how often each was met, and how it stands. */
const KNOWN: [met: MetError, times: number, more?: Partial<ErrorIssueRow>][] = [
  [
    {
      source: 'frontend',
      code: 'TypeError',
      message: "Cannot read properties of undefined (reading 'columns')",
      route: '/o/acme/w/default/p/website/board',
      stack: STACK,
      context: { kind: 'render', platform: 'desktop' },
    },
    14,
    { regressedAt: daysFromNow(0, 7), note: 'A column was deleted while somebody dragged a card over it.' },
  ],
  [
    {
      source: 'agent_action',
      code: 'PLUGIN_NEEDS_RECONNECT',
      toolId: 'calendar.create_event',
      message: 'The calendar has to be connected again.',
      traceId: '4f1c09e2a7',
      context: { attempt: 2 },
    },
    9,
  ],
  [
    {
      source: 'agent_tool',
      severity: 'warning',
      code: 'VALIDATION_FAILED',
      toolId: 'cards.move',
      message: 'The column "Doing" does not exist. The agent chose "In progress" instead.',
    },
    31,
  ],
  [{ source: 'http', code: 'TIMEOUT', route: 'GET /documents/search', message: 'The search took too long.' }, 6],
  [
    { source: 'chat_agent', code: 'CONTEXT_TOO_LONG', message: 'The conversation is longer than the model can read.' },
    4,
    { status: 'ignored', note: 'People are told to begin a new conversation.' },
  ],
  [
    { source: 'mission', code: 'WORKTREE_LOST', message: 'The folder of the mission has gone while it was running.' },
    3,
    { status: 'resolved', resolvedAt: daysFromNow(-2), resolvedById: JONAS.id, note: 'Mended in 0.1.0.' },
  ],
]

const PARTS = [
  'agenda',
  'attachments',
  'board',
  'calendar',
  'cockpit',
  'documents',
  'exports',
  'inbox',
  'roadmap',
  'team',
]
const FAULTS = [
  ['http', 'INTERNAL', 'The server could not read the'],
  ['frontend', 'RangeError', 'Too much recursion while drawing the'],
  ['agent_tool', 'NOT_GRANTED', 'The agent may not change the'],
  ['mission', 'STEP_FAILED', 'A step of the mission could not finish the'],
  ['chat_agent', 'NO_ANSWER', 'The model gave no answer about the'],
] as const
/** More than one page of them is open. */
const OPEN = 51

const seed: Seed = (cloud) => {
  const who = [PEOPLE.marc, PEOPLE.lea, PEOPLE.nora, PEOPLE.ada]
  // Meets the error from the oldest time to the newest, 90 minutes apart. With 14 times, the first
  // lies 13 × 90 minutes, or 19.5 hours, before the last. `times` must be at least 1, or no issue
  // is ever assigned and undefined is returned.
  const meet = (met: MetError, times: number, newest: number) => {
    let issue!: ErrorIssueRow
    for (let at = times - 1; at >= 0; at--)
      issue = meetError(cloud, {
        ...met,
        userId: who[at % who.length],
        workspaceId: at % 3 ? WORKSPACE : FRENCH_WORKSPACE,
        createdAt: new Date(Date.parse(daysFromNow(-newest, 8)) - at * 5_400_000).toISOString(),
      })
    return issue
  }
  // Runs after the last meeting, so these fields win over whatever meetError has set. Entries
  // without a third part pass undefined, which Object.assign ignores.
  for (const [at, [met, times, more]] of KNOWN.entries()) Object.assign(meet(met, times, at), more)

  // Counted afresh on each call. Warnings and ignored or resolved issues don't count towards the
  // goal.
  const open = () =>
    errorIssues(cloud).filter(({ status, severity }) => status === 'open' && severity === 'error').length
  for (let at = 0; open() < OPEN; at++) {
    // The fault changes at each step and the part after every five, which gives 50 different
    // messages before they repeat. For `at` = 7 that is the third fault with 'attachments', met
    // four times, the last time ten days ago.
    const [source, code, words] = FAULTS[at % FAULTS.length]!
    const part = PARTS[Math.floor(at / FAULTS.length) % PARTS.length]!
    meet({ source, code, message: `${words} ${part}.`, route: `/o/acme/w/default/${part}` }, (at % 4) + 1, 3 + at)
  }

  // Customers whose calendar has lost its connection: twelve places, with the one that has lost it already.
  const isLost = ({ configStatus }: { configStatus: string }) => configStatus === 'needs_reconnect'
  for (const { id, ownerId } of workspaces(cloud).all()) {
    // The count is taken again for each workspace because the loop itself raises it. With fewer
    // suitable workspaces, the loop simply ends below twelve.
    if (workspacePlugins(cloud).filter(isLost).length >= 12) break
    // A workspace that has any plugin is passed over, so connections kept by other seeds stay as
    // they are.
    if (workspacePlugins(cloud).of('workspaceId', id).length) continue
    keepPlugin(cloud, { workspaceId: id, slug: 'calendar', userId: ownerId }).configStatus = 'needs_reconnect'
  }
}
export default seed

/** An error that has reached thousands of people. */
export const large: Seed = (cloud) => {
  const issue = meetError(cloud, { source: 'http', code: 'OUTAGE', message: 'The platform was out of reach.' })
  const userIds = accounts(cloud)
    .filter(({ isAgent }) => !isAgent)
    .map(({ id }) => id)
    .slice(0, 5000)
  // Overwrites what the single meeting recorded. The count stays above the number of people: 1,200
  // accounts give 6,200 occurrences, and the full 5,000 give 10,000.
  Object.assign(issue, { userIds, occurrenceCount: 5000 + userIds.length })
}
