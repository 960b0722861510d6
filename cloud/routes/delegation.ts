/*
 * Serves what agents hand over to people: the list of deliveries and open items, each person's
 * wishes about being told, answers to an agent's questions and the verdict on a delivery.
 * Deliveries are shown only to those who see their project. An answer or a correction is kept
 * first and then passed to an agent that can go on; if there is none, the refusal says that it was
 * saved. Feedback carries a requestKey, which is remembered once it is settled, so that sending it
 * twice has no second effect.
 */
import type { DelegationPreferences, DeliveryFeedbackRequest } from '../../renderer/api/delegation.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { attentions } from '../projects/card-talk.ts'
import { cards, tellAttention } from '../projects/cards.ts'
import { agentFor, answerAttention, goOnWith, itemsFor, toDelivery } from '../work/delegation.ts'
import { deliveries, latestDelivery } from '../work/deliveries.ts'
import { sendFile } from '../server/files.ts'
import { fieldsOf, newestBy, now, rowOf, rowsOf } from '../server/input.ts'
import { hasEnded, orchestrations } from '../work/orchestration.ts'
import { assertSeen, projectOf, seesProject } from '../projects/projects.ts'

const PAGE = 10

const routes: Routes = (api, cloud) => {
  const wishes = () => cloud.table<DelegationPreferences & { id: string }>('delegationPreferences')
  const deliveryOf = (call: WorkspaceCall) => {
    const delivery = rowOf(call, deliveries(cloud), call.params['deliveryId'])
    // Belonging to the workspace is not enough; the project of the delivery has to be visible too.
    assertSeen(call, delivery.projectId)
    return delivery
  }
  const handled = () => cloud.table<{ id: string }>('delegationRequests')

  api.workspace.get('/delegation', 'task.read', (call) => {
    const all = rowsOf(call, deliveries(cloud))
      .filter(({ projectId }) => seesProject(cloud, call.user.id, projectId))
      .toSorted(newestBy('createdAt'))
    // Starts after the cursor's delivery. An unknown or missing cursor gives -1 + 1 = 0, the first
    // page. With 25 deliveries the pages start at 0, 10 and 20, and the last has no nextCursor
    // because 30 is not below 25.
    const from = all.findIndex(({ id }) => id === call.query['cursor']) + 1
    const page = all.slice(from, from + PAGE)
    return {
      items: itemsFor(cloud, call.workspace.id, call.user.id),
      deliveries: page.map((row) => toDelivery(cloud, row)),
      nextCursor: from + PAGE < all.length ? page.at(-1)!.id : null,
    }
  })
  api.workspace.get('/delegation/count', 'task.read', (call) => {
    const items = itemsFor(cloud, call.workspace.id, call.user.id)
    return { count: items.length, items: items.map(({ id }) => ({ id })) }
  })
  api.workspace.get('/delegation/deliveries/:deliveryId', 'task.read', (call) => toDelivery(cloud, deliveryOf(call)))
  api.workspace.get('/delegation/deliveries/:deliveryId/files/:fileId', 'task.read', (call) => {
    // Only files in this delivery's snapshot are found, so the check on its project covers them as
    // well.
    const file = deliveryOf(call).snapshot.files.find(({ id }) => id === call.params['fileId'])
    return sendFile(cloud, call.response, file?.id)
  })

  const preferencesOf = ({ user, workspace }: WorkspaceCall) => {
    const id = `${user.id}:${workspace.id}`
    // One row for each person and workspace, made with these standards the first time it is read.
    return wishes().get(id) ?? wishes().add({ id, actionEmail: true, digestEmail: false, desktop: true })
  }
  const bare = ({ id: _, ...preferences }: DelegationPreferences & { id: string }) => preferences
  api.workspace.get('/delegation/preferences', 'task.read', (call) => bare(preferencesOf(call)))
  api.workspace.patch('/delegation/preferences', 'task.read', (call) => {
    const rules = { actionEmail: 'flag', digestEmail: 'flag', desktop: 'flag' } as const
    // Changes the stored row itself; wishes that the body leaves out stay as they are.
    return bare(Object.assign(preferencesOf(call), fieldsOf<DelegationPreferences>(call.body, rules)))
  })

  api.workspace.post('/delegation/attentions/:attentionId/answer', 'task.update', (call) => {
    const answer = requiredText(call.body, 'answer')
    const attention = attentions(cloud).get(call.params['attentionId'] ?? '')
    const card = cards(cloud).get(attention?.cardId ?? '')
    if (!attention || !card) throw new Refusal(404, 'NOT_FOUND', 'There is no such question.')
    projectOf(call, card.projectId)
    if (attention.status !== 'open') throw new Refusal(409, 'NOT_FOUND', 'The question is answered.')
    // A false result means that the answer is stored but no agent took it up, which the client
    // learns as a 409 with its own code.
    if (!answerAttention(cloud, attention, call.user, answer, call.body['relaunch'] === true))
      throw new Refusal(409, 'DELEGATION_ANSWER_SAVED', 'The answer is kept, but no agent can go on.')
    tellAttention(cloud, card)
    return { status: 'resumed' }
  })

  api.workspace.post('/delegation/deliveries/:deliveryId/feedback', 'task.update', (call) => {
    const delivery = deliveryOf(call)
    const requestKey = requiredText(call.body, 'requestKey')
    const { outcome, note = '' } = fieldsOf<DeliveryFeedbackRequest>(call.body, {
      outcome: ['approved', 'changes_requested'],
      note: 'text',
    })
    if (!outcome) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'outcome is required.')
    // Asked before the check for a newer version: a repeated request that was settled gets
    // `known`, even if another delivery has come since.
    if (handled().get(requestKey)) return { status: 'known' }
    const latest = latestDelivery(cloud, delivery.cardId)!
    // A verdict counts for the latest version only. The refusal names that version, so the client
    // can lead there.
    if (latest.id !== delivery.id) {
      const latestDelivery = { id: latest.id, version: latest.version }
      throw new Refusal(409, 'DELEGATION_NEWER_DELIVERY', 'There is a newer version.', { latestDelivery })
    }
    // Clears a waiting correction, records the verdict as the newest and remembers the key. It
    // runs only where the request is done with.
    const settle = () => {
      delete delivery.pendingCorrection
      delivery.feedback.unshift({ outcome, note, createdAt: now() })
      handled().add({ id: requestKey })
    }
    if (outcome === 'approved') {
      settle()
      return { status: 'approved' }
    }
    // While an orchestration in this project hasn't ended, the correction is recorded but no agent
    // is set to work from here.
    if (orchestrations(cloud).find((run) => run.projectId === delivery.projectId && !hasEnded(run))) {
      settle()
      return { status: 'pilot_required' }
    }
    const card = cards(cloud).get(delivery.cardId)
    const agent = card && agentFor(cloud, card)
    if (!agent) {
      // Kept without settling, so the key stays unknown and the same request can be sent again
      // once an agent is available.
      delivery.pendingCorrection = { requestKey, note }
      throw new Refusal(409, 'DELEGATION_CORRECTION_SAVED', 'The correction is kept, but no agent can go on.')
    }
    settle()
    // The verdict is recorded before the agent starts, with the note as what it has to go on with.
    goOnWith(cloud, agent, card, call.user, note)
    return { status: 'resumed' }
  })
}
export default routes
