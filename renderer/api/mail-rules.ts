/*
 * Manages the rules that link a sender's mail to a project, and follows their work on earlier
 * mail. A rule can be previewed, then created, and later switched off or deleted. Creating one may
 * also start a backfill, which is read or cancelled by its own id and not by the rule's.
 */
import { call, callJson, callList } from './client.ts'
import type { MailAutoLinkRule, MailRuleBackfill } from './mail-records.ts'
import { mailApiPath } from './mail.ts'

interface SenderAutoLink {
  accountId: string
  projectId: string
  senderEmail: string
}

/** Not the bin, nor junk. */
const folderScope = 'useful'

/**
 * Lets a list of rules be shown when a rule comes without its project, its account or its
 * backfills: names read as empty text and the backfills as an empty list.
 */
const RULE = { plain: { project: { id: '', name: '' }, account: { displayName: '', email: '' }, backfills: [] } }

export const listMailRules = (org: string, ws: string) =>
  callList<MailAutoLinkRule>('GET', mailApiPath(org, ws)`/rules`, 'mail.autoLink.rulesError', RULE)

/** How much earlier mail the rule would file too. */
export const previewSenderAutoLinkRule = (org: string, ws: string, rule: SenderAutoLink) =>
  callJson<{ indexedThreadCount: number; syncComplete: boolean; existingRule?: MailAutoLinkRule | null }>(
    'POST',
    mailApiPath(org, ws)`/rules/sender-auto-link/preview`,
    'mail.autoLink.previewError',
    { json: { ...rule, folderScope } },
  )

/**
 * The backfill is optional in the reply, so check for it before asking after its progress.
 * `folderScope` is put after the spread, so it can't be overridden by the rule, and it is the same
 * as in the preview, which keeps the number shown there about the same folders.
 */
export const createSenderAutoLinkRule = (
  org: string,
  ws: string,
  rule: SenderAutoLink & {
    includeHistory: boolean
    autoImportAttachments?: boolean
    suggestTask?: boolean
    suggestDeadline?: boolean
  },
) =>
  callJson<{ rule: MailAutoLinkRule; backfill?: MailRuleBackfill }>(
    'POST',
    mailApiPath(org, ws)`/rules/sender-auto-link`,
    'mail.autoLink.createError',
    { json: { ...rule, folderScope } },
  )

export const setMailRuleEnabled = (org: string, ws: string, ruleId: string, enabled: boolean) =>
  callJson<MailAutoLinkRule>('PATCH', mailApiPath(org, ws)`/rules/${ruleId}`, 'mail.autoLink.updateError', {
    ...RULE,
    json: { enabled },
  })

export const deleteMailRule = (org: string, ws: string, ruleId: string) =>
  call('DELETE', mailApiPath(org, ws)`/rules/${ruleId}`, 'mail.autoLink.deleteError')

export const getMailRuleBackfill = (org: string, ws: string, backfillId: string) =>
  callJson<MailRuleBackfill>('GET', mailApiPath(org, ws)`/rule-backfills/${backfillId}`, 'mail.autoLink.progressError')

export const cancelMailRuleBackfill = (org: string, ws: string, backfillId: string) =>
  callJson<MailRuleBackfill>(
    'POST',
    mailApiPath(org, ws)`/rule-backfills/${backfillId}/cancel`,
    'mail.autoLink.cancelError',
  )
