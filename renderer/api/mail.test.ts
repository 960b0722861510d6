/*
 * Checks the requests that the four mail modules send and what they make of the replies. The first
 * block is a table: a row holds the method and address, the call, the text key of its error and,
 * where it matters, the body sent, the reply and the value expected back. proveRoutes gets the
 * whole table at once. The second block holds the calls that a row cannot describe; there answer
 * sets the replies before a call, and sent holds the requests made, to be looked at afterwards.
 */
import { describe, expect, it, vi } from 'vitest'
import * as analysis from './mail-analysis.ts'
import * as cases from './mail-cases.ts'
import * as drafts from './mail-drafts.ts'
import type { ImapSmtpConnectRequest } from './mail-records.ts'
import * as rules from './mail-rules.ts'
import * as mail from './mail.ts'
import { answer, AT, fakeCloud, jsonOf, proveRoutes, sent } from '../../tests/support/api-calls.ts'

/**
 * For deletions that resolve to no value. `DELETE /accounts/a` does without it, because
 * removeMailAccount hands on the reply, which says whether the provider's access was revoked.
 */
const nothing = { gives: undefined }
/**
 * Its row expects `[['file', 'a.pdf']]`, so the name of the form field and the name of the file
 * are compared, not the content.
 */
const file = new File(['a'], 'a.pdf')
/**
 * The cast allows a request with nothing but an address. That is enough here, as
 * connectMailImapSmtp passes the settings on as they are.
 */
const servers = { email: 'a@b.test' } as ImapSmtpConnectRequest
/**
 * Both sender rules are called with this, and their rows expect `folderScope: 'useful'` on top.
 * The functions have to add that themselves, since no caller here passes it.
 */
const rule = { accountId: 'a', projectId: 'p', senderEmail: 's' }
/**
 * The empty subject and bodyJson are part of the expected body too: a new template is sent whole,
 * blanks included.
 */
const template = { name: 'A', subject: '', bodyText: 'Hi', bodyJson: '', category: 'general' }
const contact = { displayName: 'A', email: 'a', role: 'judge' }
/**
 * Recipients as a caller gives them, as plain strings; `addressed` below is the form in which the
 * same people are sent.
 */
const recipients = { to: ['a', 'b'], cc: [], bcc: ['c'] }
/** Of a draft on which nobody has written. */
const unwritten = { to: [], cc: [], bcc: [], subject: '', bodyText: '', attachments: [] }
/**
 * Each string of `recipients` becomes an object, so 'a' turns into `{ email: 'a' }`, and the empty
 * cc stays an empty list. The other way round, the row of `GET /drafts/d` expects a reply's plain
 * strings to stay strings.
 */
const addressed = { to: [{ email: 'a' }, { email: 'b' }], cc: [], bcc: [{ email: 'c' }] }
/** A thread of which nothing is known but its id. */
const plainThread = {
  id: 'a',
  subject: '',
  account: { email: '' },
  participants: [],
  messages: [],
  referenceProjects: [],
}
/**
 * `as const` keeps 'archive' as a literal, which the action's type needs, but it also makes
 * threadIds read-only. The row therefore passes a fresh `['t']`, because applyMailThreadActions
 * takes a mutable list.
 */
const thread = { threadIds: ['t'], action: 'archive' } as const

// A new mail call belongs in this table. The third entry is the text key for a failed request, and
// several calls may share one: the thread list and the thread counts both use 'mail.threadsError'.
describe('each call', () => {
  // Some rows pin down details that are easily lost. A login hint of ' a ' is sent as `a`, while a
  // mailbox address of one blank goes out as an empty `mailboxEmail=`. An empty search stays in
  // the address of the contacts but is dropped from that of the thread counts. A bare list `[{ id:
  // 'a' }]` comes back as a complete page with a total of 1 and its thread filled up. Parameters
  // stand in the order the function sets, whatever the order of the caller's filter.
  const mailRoutes: Parameters<typeof proveRoutes>[0] = [
    [
      'GET /connect?provider=gmail&returnTo=%2Fo',
      () => mail.getMailConnectUrl(...AT, 'gmail', '/o'),
      'mail.connectError',
      { reply: { url: 'u' }, gives: 'u' },
    ],
    [
      'GET /connect?provider=microsoft365&returnTo=r&mailboxType=shared&mailboxEmail=&loginHint=a',
      () =>
        mail.getMailConnectUrl(...AT, 'microsoft365', 'r', {
          loginHint: ' a ',
          mailboxEmail: ' ',
          mailboxType: 'shared',
        }),
      'mail.connectError',
      { reply: { url: 'u' }, gives: 'u' },
    ],
    [
      'POST /connect/imap-smtp',
      () => mail.connectMailImapSmtp(...AT, servers),
      'mail.imap.connectError',
      { body: servers },
    ],
    ['GET /accounts', () => mail.listMailAccounts(...AT), 'mail.accountsError'],
    ['DELETE /accounts/a', () => mail.removeMailAccount(...AT, 'a'), 'mail.accountRemoveError'],
    ['GET /health', () => mail.getMailHealth(...AT), 'mail.healthLoadError'],
    ['POST /sync', () => mail.syncMail(...AT, 'a'), 'mail.syncError', { body: { accountId: 'a', limit: 50 } }],
    ['GET /folders?accountId=a', () => mail.listMailFolders(...AT, 'a'), 'mail.foldersError'],
    ['GET /preferences', () => mail.getMailPreferences(...AT), 'mail.preferencesLoadError'],
    [
      'PUT /preferences',
      () => mail.saveMailPreferences(...AT, { density: 'compact' }),
      'mail.preferencesSaveError',
      { body: { density: 'compact' } },
    ],
    [
      'POST /preferences/trusted-image-senders',
      () => mail.trustMailImageSender(...AT, 'e'),
      'mail.trustImageSenderError',
      { body: { email: 'e' } },
    ],
    ['GET /contacts?accountId=a&search=', () => mail.searchMailContacts(...AT, 'a', ''), 'mail.contactsLoadError'],
    [
      'PUT /accounts/a/signature',
      () => mail.saveMailSignature(...AT, 'a', ''),
      'mail.signatureSaveError',
      { body: { signatureText: '' } },
    ],
    ['GET /accounts/a/agent-grants', () => mail.listMailAgentGrants(...AT, 'a'), 'mail.agentAccessLoadError'],
    [
      'PUT /accounts/a/agent-grants',
      () => mail.saveMailAgentGrant(...AT, 'a', 'g', []),
      'mail.agentAccessSaveError',
      { body: { agentId: 'g', permissions: [] } },
    ],
    [
      'GET /threads?limit=50',
      () => mail.listMailThreads(...AT),
      'mail.threadsError',
      { reply: [{ id: 'a' }], gives: { items: [plainThread], nextCursor: null, total: 1, isComplete: true } },
    ],
    [
      'GET /threads?accountId=a&unclassified=true&limit=20',
      () => mail.listMailThreads(...AT, { limit: 20, unclassified: true, accountId: 'a' }),
      'mail.threadsError',
    ],
    [
      'GET /threads/counts?projectId=p',
      () => mail.getMailThreadCounts(...AT, { search: '', projectId: 'p' }),
      'mail.threadsError',
    ],
    ['GET /threads/t', () => mail.getMailThread(...AT, 't'), 'mail.threadRefreshError'],
    ['GET /threads/t/bodies', () => mail.getMailThreadBodies(...AT, 't'), 'mail.bodyLoadError'],
    [
      'POST /threads/actions',
      () => mail.applyMailThreadActions(...AT, { ...thread, threadIds: ['t'] }),
      'mail.actionError',
      { body: thread },
    ],
    [
      'PUT /threads/t/link',
      () => mail.linkMailThreadToProject(...AT, 't', 'p'),
      'mail.linkError',
      { body: { primaryProjectId: 'p', referenceProjectIds: [] } },
    ],
    ['GET /threads/t/attachments', () => mail.listMailThreadAttachments(...AT, 't'), 'mail.attachmentsError'],
    [
      'POST /threads/t/attachments/a/documents',
      () => mail.importMailAttachmentAsDocument(...AT, 't', 'a', 'p'),
      'mail.attachmentImportError',
      { body: { projectId: 'p' } },
    ],

    [
      'POST /drafts',
      () => drafts.createMailDraft(...AT, 'a', 'p'),
      'mail.draftLoadError',
      { body: { accountId: 'a', projectId: 'p' } },
    ],
    [
      'POST /threads/t/drafts',
      () => drafts.createMailReplyDraft(...AT, 't', 'p', 'replyAll'),
      'mail.draftLoadError',
      { body: { projectId: 'p', mode: 'replyAll' } },
    ],
    [
      'GET /drafts/d',
      () => drafts.getMailDraft(...AT, 'd'),
      'mail.draftLoadError',
      { reply: { revision: 2, to: ['a@b.c'], subject: null }, gives: { revision: 2, ...unwritten, to: ['a@b.c'] } },
    ],
    ['GET /drafts?accountId=a&projectId=p', () => drafts.listMailDrafts(...AT, 'a', 'p'), 'mail.draftsLoadError'],
    ['POST /drafts/d/duplicate', () => drafts.duplicateMailDraft(...AT, 'd'), 'mail.draftDuplicateError'],
    [
      'PUT /drafts/d',
      () => drafts.saveMailDraft(...AT, 'd', { revision: 2, ...recipients }),
      'mail.draftSaveError',
      { body: { revision: 2, ...addressed } },
    ],
    [
      'PUT /drafts/d/conflict',
      () => drafts.resolveMailDraftConflict(...AT, 'd', 'useRemote'),
      'mail.draftConflictError',
      { body: { decision: 'useRemote' } },
    ],
    [
      'POST /drafts/d/attachments',
      () => drafts.uploadMailDraftAttachment(...AT, 'd', file),
      'mail.attachmentUploadError',
      { body: [['file', 'a.pdf']] },
    ],
    [
      'POST /drafts/d/documents',
      () => drafts.attachDocumentToMailDraft(...AT, 'd', 'x'),
      'mail.attachmentUploadError',
      { body: { documentId: 'x' } },
    ],
    [
      'DELETE /drafts/d/attachments/a',
      () => drafts.removeMailDraftAttachment(...AT, 'd', 'a'),
      'mail.attachmentRemoveError',
    ],
    ['DELETE /drafts/d', () => drafts.discardMailDraft(...AT, 'd'), 'mail.draftDiscardError', nothing],
    ['GET /outbox/o', () => drafts.getMailOutboxItem(...AT, 'o'), 'mail.sendError'],
    ['DELETE /outbox/o', () => drafts.cancelMailOutboxItem(...AT, 'o'), 'mail.sendError'],
    ['POST /outbox/o/retry', () => drafts.retryMailOutboxItem(...AT, 'o'), 'mail.sendError'],
    [
      'GET /reply-templates?projectId=p',
      () => drafts.listMailReplyTemplates(...AT, 'p'),
      'mail.caseManagement.loadError',
    ],
    [
      'POST /reply-templates',
      () => drafts.createMailReplyTemplate(...AT, template),
      'mail.caseManagement.saveError',
      { body: template },
    ],
    [
      'PATCH /reply-templates/r',
      () => drafts.updateMailReplyTemplate(...AT, 'r', { name: 'B' }),
      'mail.caseManagement.saveError',
      { body: { name: 'B' } },
    ],
    [
      'DELETE /reply-templates/r',
      () => drafts.deleteMailReplyTemplate(...AT, 'r'),
      'mail.caseManagement.deleteError',
      nothing,
    ],

    ['GET /ai-policy', () => analysis.getMailAiPolicy(...AT), 'mail.ai.loadError'],
    [
      'PUT /ai-policy',
      () => analysis.saveMailAiPolicy(...AT, { mode: 'off' }),
      'mail.ai.saveError',
      { body: { mode: 'off' } },
    ],
    [
      'PUT /ai-policy/pause',
      () => analysis.setMailAiPaused(...AT, false),
      'mail.ai.saveError',
      { body: { paused: false } },
    ],
    [
      'PUT /ai-policy/projects/p',
      () => analysis.saveProjectMailAiPolicy(...AT, 'p', { enabled: false }),
      'mail.ai.saveError',
      { body: { enabled: false } },
    ],
    [
      'POST /threads/t/analysis/preview',
      () => analysis.previewMailThreadAnalysis(...AT, 't'),
      'mail.ai.previewError',
      { body: {} },
    ],
    ['POST /threads/t/analysis', () => analysis.analyzeMailThread(...AT, 't'), 'mail.ai.runError', { body: {} }],
    [
      'POST /threads/t/analysis/refresh',
      () => analysis.refreshMailThreadAnalysis(...AT, 't', 'r'),
      'mail.ai.runError',
      { body: { requestId: 'r' } },
    ],
    ['DELETE /threads/t/analysis', () => analysis.deleteMailThreadAnalysis(...AT, 't'), 'mail.ai.deleteError', nothing],
    [
      'GET /analysis-jobs?limit=20&status=failed',
      () => analysis.listMailAnalysisJobs(...AT, { status: 'failed', limit: 20 }),
      'mail.ai.journalError',
      { reply: { items: [{ id: 'j' }] }, gives: { items: [{ id: 'j', exclusions: [] }] } },
    ],
    ['GET /analysis-jobs/j', () => analysis.getMailAnalysisJob(...AT, 'j'), 'mail.ai.jobError'],
    ['POST /analysis-jobs/j/cancel', () => analysis.cancelMailAnalysisJob(...AT, 'j'), 'mail.ai.jobError'],
    ['POST /analysis-jobs/j/retry', () => analysis.retryMailAnalysisJob(...AT, 'j'), 'mail.ai.jobError'],
    [
      'POST /analysis-history/preview',
      () => analysis.previewMailHistoryAnalysis(...AT, 'p'),
      'mail.ai.historyPreviewError',
      { body: { projectId: 'p', maxMessages: 2000 } },
    ],
    [
      'POST /analysis-history',
      () => analysis.runMailHistoryAnalysis(...AT, 'p', 10),
      'mail.ai.historyRunError',
      { body: { projectId: 'p', maxMessages: 10, confirmed: true } },
    ],
    ['GET /threads/t/suggestions', () => analysis.listMailThreadSuggestions(...AT, 't'), 'mail.suggestionsLoadError'],
    [
      'PUT /suggestions/s',
      () => analysis.reviewMailSuggestion(...AT, 's', 'accepted'),
      'mail.suggestionReviewError',
      { body: { decision: 'accepted' } },
    ],
    [
      'PUT /suggestions',
      () => analysis.reviewMailSuggestions(...AT, ['s'], 'rejected'),
      'mail.suggestionReviewError',
      { body: { suggestionIds: ['s'], decision: 'rejected' } },
    ],
    [
      'PATCH /suggestions/s/feedback',
      () => analysis.sendMailSuggestionFeedback(...AT, 's', 'useful'),
      'mail.suggestionFeedbackError',
      { body: { feedback: 'useful' } },
    ],

    ['GET /rules', () => rules.listMailRules(...AT), 'mail.autoLink.rulesError'],
    [
      'POST /rules/sender-auto-link/preview',
      () => rules.previewSenderAutoLinkRule(...AT, rule),
      'mail.autoLink.previewError',
      { body: { ...rule, folderScope: 'useful' } },
    ],
    [
      'POST /rules/sender-auto-link',
      () => rules.createSenderAutoLinkRule(...AT, { ...rule, includeHistory: true }),
      'mail.autoLink.createError',
      { body: { ...rule, includeHistory: true, folderScope: 'useful' } },
    ],
    [
      'PATCH /rules/r',
      () => rules.setMailRuleEnabled(...AT, 'r', false),
      'mail.autoLink.updateError',
      { body: { enabled: false } },
    ],
    ['DELETE /rules/r', () => rules.deleteMailRule(...AT, 'r'), 'mail.autoLink.deleteError', nothing],
    ['GET /rule-backfills/b', () => rules.getMailRuleBackfill(...AT, 'b'), 'mail.autoLink.progressError'],
    ['POST /rule-backfills/b/cancel', () => rules.cancelMailRuleBackfill(...AT, 'b'), 'mail.autoLink.cancelError'],

    ['GET /projects/p/contacts', () => cases.listProjectMailContacts(...AT, 'p'), 'mail.caseManagement.loadError'],
    [
      'POST /projects/p/contacts',
      () => cases.createProjectMailContact(...AT, 'p', contact),
      'mail.caseManagement.saveError',
      { body: contact },
    ],
    [
      'PATCH /projects/p/contacts/c',
      () => cases.updateProjectMailContact(...AT, 'p', 'c', { role: 'r' }),
      'mail.caseManagement.saveError',
      { body: { role: 'r' } },
    ],
    [
      'DELETE /projects/p/contacts/c',
      () => cases.deleteProjectMailContact(...AT, 'p', 'c'),
      'mail.caseManagement.deleteError',
      nothing,
    ],
    ['GET /retention-policy', () => cases.getMailRetentionPolicy(...AT), 'mail.caseManagement.loadError'],
    [
      'PUT /retention-policy',
      () => cases.saveMailRetentionPolicy(...AT, { enabled: false }),
      'mail.caseManagement.saveError',
      { body: { enabled: false } },
    ],
    ['GET /projects/p/legal-hold', () => cases.getProjectLegalHold(...AT, 'p'), 'mail.caseManagement.loadError'],
    [
      'POST /projects/p/legal-hold',
      () => cases.placeProjectLegalHold(...AT, 'p', 'r'),
      'mail.caseManagement.holdError',
      { body: { reason: 'r' } },
    ],
    [
      'POST /projects/p/legal-hold/release',
      () => cases.releaseProjectLegalHold(...AT, 'p', 'r'),
      'mail.caseManagement.holdError',
      { body: { confirmed: true, reason: 'r' } },
    ],
    [
      'POST /projects/p/exports',
      () => cases.createMailCaseExport(...AT, 'p'),
      'mail.caseManagement.exportError',
      { body: { includeEmails: true, includeAttachments: true, includeAudit: true } },
    ],
    ['GET /case-exports/e', () => cases.getMailCaseExport(...AT, 'e'), 'mail.caseManagement.exportError'],
  ]
  // The rows leave out what their addresses have in common, and it is put in here: 'GET /health'
  // becomes 'GET {ws}/plugins/email/mail/health'. With a string as its pattern, replace changes
  // the first match only, which is the blank and slash after the method, so the rest of the
  // address stays as written. `as const` keeps each row a tuple; without it the entries would
  // merge into one array type that proveRoutes could not take.
  proveRoutes(mailRoutes.map(([sends, ...row]) => [sends.replace(' /', ' {ws}/plugins/email/mail/'), ...row] as const))
})

describe('answers of their own', () => {
  // Called once while the block is set up, not inside a test, so the tests below all work with the
  // same fake cloud.
  fakeCloud()

  // No answer is set, since only the requests count here. The key comes from the caller and is
  // sent under the name idempotencyKey.
  it('a send names its key, and its time when it has one', async () => {
    await drafts.sendMailDraft(...AT, 'd', 'k')
    await drafts.sendMailDraft(...AT, 'd', 'k', 'tomorrow')
    // The whole list is compared, so there must be exactly two requests, in the order of the
    // calls. The first has no scheduledFor, because no time was passed.
    expect(sent.map(jsonOf)).toEqual([
      { draftId: 'd', idempotencyKey: 'k' },
      { draftId: 'd', idempotencyKey: 'k', scheduledFor: 'tomorrow' },
    ])
  })

  // Covers both shapes that listMailThreads accepts, a bare list and a page, each with a null
  // among its rows. Without the sifting, filling up the null would throw and the person would see
  // no threads at all.
  it('what is no conversation doesn’t hide the others', async () => {
    // Used up in order: the bare list answers the first call, the page the second.
    answer({ body: [null] }, { body: { items: [null, { id: 'a' }], nextCursor: 'c' } })
    // The total is counted after the null is gone, so it is 0 and not 1. toMatchObject leaves
    // aside the nextCursor and isComplete that a bare list also gets.
    expect(await mail.listMailThreads(...AT)).toMatchObject({ items: [], total: 0 })
    // A page keeps its own fields, and only its items are replaced. toEqual makes sure of that: a
    // total or an isComplete added to a page that came without them would fail here.
    expect(await mail.listMailThreads(...AT)).toEqual({ items: [plainThread], nextCursor: 'c' })
  })

  it('a project without a legal hold has none', async () => {
    // A 204 has no body to parse. It means that there is no hold and must come out as null, not as
    // an error about an unreadable reply.
    answer({ status: 204 })
    expect(await cases.getProjectLegalHold(...AT, 'p')).toBeNull()
  })

  // Goes through the ways to get nothing, one after the other: a refused request, a reply of
  // another type and an empty image. The last step shows that a proper image still gets through.
  it('only a real image of a message is shown', async () => {
    // A function, so that the same request can be made anew for each case.
    const image = () => mail.getMailMessageImage(...AT, 't', 'm', 'cid:1')
    // The status alone decides this case; the call returns before it reads a blob.
    answer({ status: 404 })
    expect(await image()).toBeNull()
    // The first request of this test. The header is looked up in lower case, although the call
    // writes `Accept`.
    expect(sent[0]).toMatchObject({ headers: { accept: 'image/*' } })
    // Sets what the next reading of a response gives, so that the test chooses the type and the
    // size itself. It holds for one reading only, so each use must be followed by exactly one call
    // of image().
    const reply = (type: string, body: string) =>
      vi.spyOn(Response.prototype, 'blob').mockResolvedValueOnce(new Blob([body], { type }))
    // From here on the response has to be ok. Otherwise the call would give null because of the
    // status, and the next two cases would prove nothing about the blob.
    answer({ body: 'x' })
    // This one has content, so only its type can rule it out.
    reply('text/html', '<b>')
    expect(await image()).toBeNull()
    // The type is right this time, but the size is 0.
    reply('image/png', '')
    expect(await image()).toBeNull()
    // One byte and an image type, given in capitals: both conditions hold, so the blob itself
    // comes back.
    reply('IMAGE/PNG', 'x')
    expect(await image()).toBeInstanceOf(Blob)
  })
})
