/*
 * Lets a person read and steer what the assistant follows up: settings, subjects, watches and the
 * notices meant for the desktop. Subjects, settings and watches belong to one person in one
 * workspace, so handlers check the owner as well as the workspace. Changes to settings and watches
 * end in a shared step that tells listeners and returns a new snapshot, while an action on a
 * subject returns that subject. Handlers check the whole request before they write, so a refused
 * call leaves the rows as they were. Request keys let a client repeat a call without doing the
 * work twice.
 */
import {
  PELL_FOLLOW_UP_CATEGORIES,
  type PellDesktopPending,
  type PellFollowUpActionInput,
  type PellFollowUpSettings,
  type PellWatchInput,
} from '../../renderer/api/pell-follow-up.ts'
import {
  followUps,
  initiatives,
  settingsOf,
  snapshotOf,
  tellFollowUp,
  toInitiative,
  watches,
  type InitiativeRow,
} from '../chat/follow-ups.ts'
import { cards } from '../projects/cards.ts'
import { projectOf } from '../projects/projects.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { fieldsOf, now, rowOf, rowsOf, textOf } from '../server/input.ts'

/** A subject that the assistant wants to be read on the desktop. */
interface DesktopNoticeRow {
  /**
   * Handed out as initiativeId too, so a claim and an acknowledgement find the notice by it.
   */
  id: string
  workspaceId: string
  conversationId: string
  coveredItemIds: string[]
}

/**
 * The kind that fieldsOf expects for each setting; the ranges of hours and the known categories
 * are checked in the handler.
 */
const SETTINGS = {
  enabled: 'flag',
  categories: 'texts',
  dailyLimit: 'number',
  quietStart: 'number',
  quietEnd: 'number',
  timezone: 'text',
  urgentDuringQuiet: 'flag',
  digestEnabled: 'flag',
  digestHour: 'number',
  email: 'flag',
  desktop: 'flag',
  aiEnabled: 'flag',
  dailyAiLimit: 'number',
  dailyBudgetMicroUsd: 'number',
  projectIds: 'texts',
} as const
/**
 * The settings that must be whole hours from 0 to 23.
 */
const HOURS = ['quietStart', 'quietEnd', 'digestHour'] as const
const ACTION = {
  action: ['answer', 'act', 'snooze', 'dismiss', 'reopen'],
  expectedVersion: 'text',
  answer: 'text',
} as const
/**
 * States that take no action except the reopening of a dismissed subject. 'acting' is among them
 * so that nothing else changes a subject while an agent works on it.
 */
const OVER = ['resolved', 'expired', 'dismissed', 'acting']
const INSTRUCTION_LENGTH = 4000
const DONE = { en: 'An agent has taken care of it.', fr: "Un agent s'en est occupé." }

const personOf = ({ user, workspace }: WorkspaceCall) => ({ userId: user.id, workspaceId: workspace.id })

/**
 * Nine o'clock on the next calendar day, in the local time of the process, written as UTC. setDate
 * rolls over the end of a month, so January 31 leads to February 1. A snooze at 23:50 lasts 9
 * hours and 10 minutes, one at 00:10 lasts 32 hours and 50 minutes.
 */
function tomorrowMorning() {
  const date = new Date()
  date.setDate(date.getDate() + 1)
  date.setHours(9, 0, 0, 0)
  return date.toISOString()
}

const routes: Routes = (api, cloud) => {
  const at = '/pell-proactivity'
  const notices = () => cloud.table<DesktopNoticeRow>('desktopNotices')
  const presence = () => cloud.table<{ id: string; seenAt: string }>('presence')

  /** The caller's own; what the assistant tells somebody else is nobody's business. */
  function initiativeOf(call: WorkspaceCall): InitiativeRow {
    // A subject of somebody else gets a 404, as if it did not exist, so the answer does not give
    // away that it does.
    const row = rowOf(call, initiatives(cloud), call.params['initiativeId'])
    if (row.userId !== call.user.id) throw new Refusal(404, 'NOT_FOUND', 'There is no such subject.')
    return row
  }
  // To be called after the write: the snapshot is taken here and becomes the answer of the route.
  const changed = (call: WorkspaceCall) => {
    tellFollowUp(cloud, personOf(call))
    return snapshotOf(cloud, personOf(call))
  }

  api.workspace.get(at, 'workspace.read', (call) => snapshotOf(cloud, personOf(call), call.query))
  api.workspace.patch(`${at}/preferences`, 'workspace.read', (call) => {
    const fields = fieldsOf<PellFollowUpSettings>(call.body, SETTINGS)
    // An hour that is left out counts as 0 and passes, so a patch may name just a few settings.
    // 24, -1 and 7.5 are refused.
    const isHour = (hour = 0) => Number.isInteger(hour) && hour >= 0 && hour <= 23
    const areKnown = (fields.categories ?? []).every((category) => PELL_FOLLOW_UP_CATEGORIES.includes(category))
    if (!areKnown || !HOURS.every((name) => isHour(fields[name])))
      throw new Refusal(400, 'INVALID_REQUEST_BODY', 'There is no such hour or category.')
    // Called only for its refusal; the project itself is not needed. It has to come before the
    // assignment, or a refused project would leave half a change behind.
    for (const id of fields.projectIds ?? []) projectOf(call, id)
    Object.assign(settingsOf(cloud, personOf(call)), fields)
    return changed(call)
  })
  api.workspace.post(`${at}/refresh`, 'workspace.read', async (call) => {
    await cloud.pause(1)
    settingsOf(cloud, personOf(call)).lastScanAt = now()
    return changed(call)
  })

  api.workspace.get(`${at}/initiatives/:initiativeId`, 'workspace.read', (call) => {
    const row = initiativeOf(call)
    const { followUpId } = call.query
    if (!followUpId) return toInitiative(row)
    // An unknown follow-up yields an undefined initiative, which fails the comparison below and
    // gets the same 404 as a follow-up of another subject.
    const { initiative } = followUps(cloud).get(followUpId) ?? {}
    if (initiative?.id !== row.id) throw new Refusal(404, 'NOT_FOUND', 'There is no such follow-up.')
    return toInitiative(initiative)
  })
  // The checks run from the repeated key through state and version to what the action itself
  // needs. Nothing on the row changes until all of them have passed.
  api.workspace.post(`${at}/initiatives/:initiativeId/follow-up`, 'chat.write', (call) => {
    const row = initiativeOf(call)
    const requestKey = requiredText(call.body, 'requestKey')
    // Must come before the check of the state: after an answer the subject is resolved, and a
    // repeat would get a 409 instead of the result. The row keeps only its latest key.
    if (row.requestKey === requestKey) return toInitiative(row)
    const { action, expectedVersion, answer } = fieldsOf<PellFollowUpActionInput>(call.body, ACTION)
    if (!action) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'action is required.')
    const isOpen = !OVER.includes(row.state)
    // Reopening needs a dismissed subject, and the other actions need an open one. A snoozed
    // subject is still open, so it can be answered at once; a resolved one gives a 409.
    if (action === 'reopen' ? row.state !== 'dismissed' : !isOpen)
      throw new Refusal(409, 'INVALID_REQUEST_BODY', `The subject is ${row.state}.`)
    // The version is optional. If it is sent for a subject without an interaction, it matches
    // nothing and is refused.
    if (expectedVersion !== undefined && expectedVersion !== row.interaction?.version)
      throw new Refusal(409, 'INVALID_REQUEST_BODY', 'The question has changed meanwhile.')
    // The route itself asks only for chat.write, so the right to use AI is checked here, for this
    // one action.
    if (action === 'act' && !(row.canAct && call.permissions.includes('ai.use')))
      throw new Refusal(403, 'AUTHORIZATION_MISSING_PERMISSION', 'No agent can be sent.')
    if (action === 'answer' && !(row.requiresAnswer && answer?.trim()))
      throw new Refusal(400, 'INVALID_REQUEST_BODY', 'An answer is required.')

    // Whatever the action, an earlier snooze ends. This stands before the branches because a new
    // snooze sets the field again.
    delete row.snoozedUntil
    row.requestKey = requestKey
    if (action === 'snooze') Object.assign(row, { state: 'snoozed', snoozedUntil: tomorrowMorning() })
    if (action === 'dismiss') row.state = 'dismissed'
    if (action === 'reopen') row.state = 'active'
    if (action === 'answer') Object.assign(row, { state: 'resolved', resolution: answer?.trim() })
    if (action === 'act') {
      row.state = 'acting'
      // The handler does not wait for this work, so the caller gets the subject as 'acting' and
      // learns of the end through the second tellFollowUp.
      cloud.play(async () => {
        await cloud.pause(4)
        Object.assign(row, { state: 'resolved', resolution: DONE[call.workspace.locale] })
        tellFollowUp(cloud, row)
      })
    }
    tellFollowUp(cloud, row)
    return toInitiative(row)
  })

  api.workspace.post(`${at}/watches`, 'workspace.read', (call) => {
    const requestKey = requiredText(call.body, 'requestKey')
    // A repeated key gets the current snapshot, with no new row and no event.
    if (watches(cloud).find((watch) => watch.requestKey === requestKey)) return snapshotOf(cloud, personOf(call))
    const [title, instruction] = [requiredText(call.body, 'title'), requiredText(call.body, 'instruction')]
    const { targetType, targetId } = fieldsOf<PellWatchInput>(call.body, {
      targetType: ['card', 'project'],
      targetId: 'text',
    })
    // A card is checked through its project. An unknown card leaves undefined for projectOf to
    // judge.
    projectOf(call, targetType === 'card' ? cards(cloud).get(targetId ?? '')?.projectId : (targetId ?? ''))
    if (instruction.length > INSTRUCTION_LENGTH) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'This is too long.')
    watches(cloud).add({ ...personOf(call), requestKey, title, instruction, enabled: true })
    return changed(call)
  })
  api.workspace.patch(`${at}/watches/:watchId`, 'workspace.read', (call) => {
    const row = rowOf(call, watches(cloud), call.params['watchId'])
    if (row.userId !== call.user.id) throw new Refusal(404, 'NOT_FOUND', 'There is no such watch.')
    // Only `enabled` is read from the body, so this route cannot change the text or the owner of a
    // watch.
    Object.assign(row, fieldsOf<typeof row>(call.body, { enabled: 'flag' }))
    return changed(call)
  })

  api.workspace.post(`${at}/presence`, 'workspace.read', ({ user, workspace }) => {
    // Person and workspace together form the id, so somebody with two workspaces has a row for
    // each.
    const id = `${user.id}:${workspace.id}`
    presence().put({ id, seenAt: now() })
  })
  api.workspace.get(`${at}/desktop/pending`, 'workspace.read', (call): PellDesktopPending => {
    const rows = rowsOf(call, notices())
    return {
      workspaceId: call.workspace.id,
      items: rows.map(({ id }) => ({ id: `pell:${id}`, initiativeId: id })),
      coveredItemIds: rows.flatMap(({ coveredItemIds }) => coveredItemIds),
    }
  })
  api.workspace.post(`${at}/desktop/claim`, 'workspace.read', (call) => {
    // A body without a proper list claims nothing instead of failing.
    const wanted = Array.isArray(call.body['initiativeIds']) ? call.body['initiativeIds'] : []
    // Claiming only reads: the notice stays pending until it is acknowledged. The token follows
    // from the id, so notice n1 gives lease-n1 however often it is claimed.
    const claims = rowsOf(call, notices())
      .filter(({ id }) => wanted.includes(id))
      .map(({ id, conversationId }) => ({ initiativeId: id, revision: 1, leaseToken: `lease-${id}`, conversationId }))
    return { claims }
  })
  api.workspace.post(`${at}/desktop/acknowledge`, 'workspace.read', (call) => {
    notices().remove(textOf(call.body['initiativeId']))
    return {}
  })
}
export default routes
