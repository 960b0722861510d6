/*
 * Files conversations under a project by who wrote them. A rule ties a sender in one mailbox to a
 * project, and a backfill applies it to mail that is already there, counting on its own row what
 * it linked, found linked or left alone. The row is shared with whoever may cancel the run, so its
 * status is read again between conversations.
 */
import type { MailAutoLinkRule, MailRuleBackfill } from '../../renderer/api/mail-records.ts'
import type { Cloud } from '../server/cloud.ts'
import { mailAccounts, mailThreads } from './mail.ts'
import { projects } from '../projects/projects.ts'

export interface RuleRow extends Pick<MailAutoLinkRule, 'id' | 'kind' | 'enabled' | 'senderEmail' | 'projectId'> {
  workspaceId: string
  accountId: string
  autoImportAttachments?: boolean
  suggestTask?: boolean
  suggestDeadline?: boolean
}
export interface BackfillRow extends MailRuleBackfill {
  workspaceId: string
  ruleId: string
}

export const mailRules = (cloud: Cloud) => cloud.table<RuleRow>('mailRules')
export const backfills = (cloud: Cloud) => cloud.table<BackfillRow>('mailRuleBackfills')

/**
 * Joins the names of project and mailbox to the rule at reading time; if either is gone its name
 * is empty and the rule is still listed.
 */
export function toRule(cloud: Cloud, { workspaceId: _, accountId, ...rule }: RuleRow): MailAutoLinkRule {
  const account = mailAccounts(cloud).get(accountId)
  return {
    ...rule,
    project: { id: rule.projectId, name: projects(cloud).get(rule.projectId)?.name ?? '' },
    account: { displayName: account?.displayName ?? '', email: account?.email ?? '' },
    backfills: backfills(cloud)
      .filter(({ ruleId }) => ruleId === rule.id)
      .map(({ status, linkedCount }) => ({ status, linkedCount }))
      .toReversed(),
  }
}

/** What a sender wrote so far, as far as the mailbox is known. */
export const threadsFrom = (cloud: Cloud, accountId: string, senderEmail: string) =>
  mailThreads(cloud).filter(
    (thread) =>
      thread.accountId === accountId &&
      thread.messages.some(({ sender }) => sender.email?.toLowerCase() === senderEmail.toLowerCase()),
  )

/** Files the earlier mail of a rule's sender, one conversation after the other. */
export async function playBackfill(
  cloud: Cloud,
  backfill: BackfillRow,
  { accountId, senderEmail, projectId }: RuleRow,
) {
  await cloud.pause(1)
  // A run cancelled during the first pause must not be set to running again below.
  if (backfill.status === 'cancelled') return
  const threads = threadsFrom(cloud, accountId, senderEmail)
  Object.assign(backfill, { status: 'running', phase: 'linking', matchedCount: threads.length })
  for (const thread of threads) {
    await cloud.pause(0.6)
    // Read from the table afresh, so that cancelling or removing the run during the pause stops
    // it. Conversations linked by then stay linked.
    if (backfills(cloud).get(backfill.id)?.status !== 'running') return
    // A project that is already set is never overwritten. With three matches, one in this project,
    // one in another and one in none, each of the three counters goes up by one.
    if (thread.projectId === projectId) backfill.alreadyLinkedCount++
    else if (thread.projectId) backfill.skippedConflictCount++
    else {
      thread.projectId = projectId
      backfill.linkedCount++
    }
  }
  Object.assign(backfill, { status: 'completed', phase: 'done' })
}
