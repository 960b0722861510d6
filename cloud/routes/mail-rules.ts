/*
 * Manages the rules that link a sender's mail to a project, and the backfills that apply such a
 * rule to older mail. The preview and the creation share one reading of the request, which also
 * finds an existing rule for the same mailbox and sender. Creating may queue a backfill, which the
 * client then polls or cancels by its id. Access to a rule, and through it to its backfills,
 * depends on the project it files into.
 */
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { bare, fieldsOf, rowOf, textOf } from '../server/input.ts'
import {
  backfills,
  mailRules,
  playBackfill,
  threadsFrom,
  toRule,
  type BackfillRow,
  type RuleRow,
} from '../mail/mail-rules.ts'
import { accountOf, mailRowOf, mailRowsOf } from '../mail/mail.ts'
import { assertSeen, projectOf, seesProject } from '../projects/projects.ts'

/** What else happens to the mail that a rule files. */
const FOLLOW_UPS = { autoImportAttachments: 'flag', suggestTask: 'flag', suggestDeadline: 'flag' } as const

const toBackfill = (row: BackfillRow) => {
  const { ruleId: _, ...backfill } = bare(row)
  return backfill
}

const routes: Routes = (api, cloud) => {
  // The code can be passed in so that a backfill whose rule is out of reach is reported as a
  // missing backfill, not as a missing rule.
  const ruleOf = (call: WorkspaceCall, id = call.params['ruleId'], code = 'MAIL_RULE_NOT_FOUND') => {
    const rule = mailRowOf(call, mailRules(cloud), id, code)
    assertSeen(call, rule.projectId, code)
    return rule
  }
  const backfillOf = (call: WorkspaceCall) => {
    const code = 'MAIL_BACKFILL_NOT_FOUND'
    const backfill = rowOf(call, backfills(cloud), call.params['backfillId'], code)
    // Called for its checks alone: a backfill row names no project, so its rule decides who sees
    // it.
    ruleOf(call, backfill.ruleId, code)
    return backfill
  }

  const asked = (call: WorkspaceCall) => {
    const { id: accountId } = accountOf(call, call.body['accountId'])
    const senderEmail = requiredText(call.body, 'senderEmail').toLowerCase()
    const { id: projectId } = projectOf(call, textOf(call.body['projectId']))
    // The project is left out of this search on purpose of the conflict check below: a rule for
    // another project must be found too.
    const known = mailRules(cloud).find((rule) => rule.accountId === accountId && rule.senderEmail === senderEmail)
    return { accountId, senderEmail, projectId, known }
  }

  api.workspace.get('/plugins/email/mail/rules', 'plugin.read', (call) =>
    mailRowsOf(call, mailRules(cloud))
      .filter(({ projectId }) => seesProject(cloud, call.user.id, projectId))
      .map((rule) => toRule(cloud, rule)),
  )
  api.workspace.post('/plugins/email/mail/rules/sender-auto-link/preview', 'plugin.configure', (call) => {
    const { accountId, senderEmail, known } = asked(call)
    // Only threads without a project are counted, and nothing is stored.
    return {
      indexedThreadCount: threadsFrom(cloud, accountId, senderEmail).filter(({ projectId }) => !projectId).length,
      syncComplete: true,
      existingRule: known ? toRule(cloud, known) : null,
    }
  })
  api.workspace.post('/plugins/email/mail/rules/sender-auto-link', 'plugin.configure', (call) => {
    const { accountId, senderEmail, projectId, known } = asked(call)
    if (known && known.projectId !== projectId)
      throw new Refusal(409, 'MAIL_RULE_CONFLICT', 'The mail of this sender goes to another project.')
    const fields = { workspaceId: call.workspace.id, accountId, senderEmail, projectId, kind: 'senderAutoLink' }
    const follow = fieldsOf<RuleRow>(call.body, FOLLOW_UPS)
    // Posting again for the same sender and project updates the existing rule instead of adding a
    // second one, and switches it back on if it was disabled.
    const rule = known ?? mailRules(cloud).add({ ...fields, enabled: true })
    Object.assign(rule, follow, { enabled: true })
    // Older mail is touched only on an explicit true; otherwise the answer has no backfill at all.
    if (call.body['includeHistory'] !== true) return { rule: toRule(cloud, rule) }
    const backfill = backfills(cloud).add({
      workspaceId: call.workspace.id,
      ruleId: rule.id,
      status: 'queued',
      phase: 'searching',
      matchedCount: 0,
      linkedCount: 0,
      alreadyLinkedCount: 0,
      skippedConflictCount: 0,
    })
    cloud.play(() => playBackfill(cloud, backfill, rule))
    return { rule: toRule(cloud, rule), backfill: toBackfill(backfill) }
  })
  api.workspace.patch('/plugins/email/mail/rules/:ruleId', 'plugin.configure', (call) => {
    // Only `enabled` can change here. Another sender or project takes deleting the rule and
    // creating a new one.
    const rule = Object.assign(ruleOf(call), fieldsOf<RuleRow>(call.body, { enabled: 'flag' }))
    return toRule(cloud, rule)
  })
  api.workspace.delete('/plugins/email/mail/rules/:ruleId', 'plugin.configure', (call) => {
    mailRules(cloud).remove(ruleOf(call).id)
  })
  api.workspace.get('/plugins/email/mail/rule-backfills/:backfillId', 'plugin.read', (call) =>
    toBackfill(backfillOf(call)),
  )
  api.workspace.post('/plugins/email/mail/rule-backfills/:backfillId/cancel', 'plugin.configure', (call) => {
    const backfill = backfillOf(call)
    // A backfill in any other state is returned unchanged, so cancelling twice or too late is not
    // an error.
    if (backfill.status === 'queued' || backfill.status === 'running') backfill.status = 'cancelled'
    return toBackfill(backfill)
  })
}
export default routes
