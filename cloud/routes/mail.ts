/*
 * Serves the mail plugin's HTTP routes: connecting mailboxes, reporting account health and
 * folders, and changing preferences, signatures and agent grants. A provider connection takes two
 * requests: a workspace call stores a consent row and returns a page address, then the public page
 * uses up that row and hands it to `connect`. IMAP accounts reach `connect` directly. Routes that
 * name an account resolve it through `accountOf` before they touch its rows. State lives in cloud
 * tables, and several handlers edit the row objects they receive in place.
 */
import type { MailAgentGrant, MailFolder } from '../../renderer/api/mail-records.ts'
import { accounts } from '../server/accounts.ts'
import { agents } from '../agents/agents.ts'
import { answered, Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { membershipOf } from '../server/directory.ts'
import { fieldsOf, now, rowOf, rowsOf, textOf } from '../server/input.ts'
import { drafts, outbox, settleOutbox } from '../mail/mail-drafts.ts'
import {
  accountOf,
  accountsFor,
  addMailAccount,
  mailAccounts,
  mailFolders,
  mailThreads,
  participantsOf,
  preferencesOf,
  toMailAccount,
  unreadOf,
  type MailAccountRow,
} from '../mail/mail.ts'

/**
 * Carries the workspace, owner and language from the signed-in request to the public page, whose
 * handler takes none of them from its own call. The row's id is the last path segment of that
 * page.
 */
interface Consent {
  id: string
  workspaceId: string
  ownerId: string
  language: 'en' | 'fr'
  returnTo: string
  account: Pick<MailAccountRow, 'email' | 'provider' | 'mailboxType' | 'connectionMode'>
}

const routes: Routes = (api, cloud) => {
  const consents = () => cloud.table<Consent>('mailConsents')

  /** Connects a mailbox, or connects it again. */
  const connect = (
    { workspaceId, ownerId, language }: Pick<Consent, 'workspaceId' | 'ownerId' | 'language'>,
    fields: Consent['account'] & Partial<MailAccountRow>,
  ) => {
    // Searches the whole table, not just this workspace, and ignores case. Otherwise a mailbox
    // held elsewhere would be missed, and `Ana` and `ana` before the same domain would become two
    // accounts.
    const known = mailAccounts(cloud).find(({ email }) => email.toLowerCase() === fields.email.toLowerCase())
    if (!known) return addMailAccount(cloud, { ...fields, workspaceId, ownerId }, language)
    if (known.workspaceId !== workspaceId)
      throw new Refusal(409, 'MAIL_ACCOUNT_OWNED_ELSEWHERE', 'Another workspace holds this mailbox.')
    // A former owner blocks only while still a member. Once they have left, the next person to
    // connect their personal mailbox takes it over. A shared mailbox changes owner even if the
    // former one is still there.
    const isTheirs = known.ownerId !== ownerId && Boolean(membershipOf(cloud, workspaceId, known.ownerId))
    if (known.mailboxType === 'personal' && isTheirs)
      throw new Refusal(409, 'MAIL_ACCOUNT_OWNED_ELSEWHERE', 'Somebody else connected this mailbox.')
    // The row keeps its id on a reconnect, so folders, threads and drafts that refer to it by
    // `accountId` stay attached.
    return Object.assign(known, { ownerId, needsAttention: false, lastSyncedAt: now() })
  }

  api.workspace.get('/plugins/email/mail/connect', 'plugin.install', (call) => {
    const { provider, returnTo = '/', mailboxEmail, loginHint, mailboxType, connectionMode } = call.query
    // Besides refusing other providers before a row is stored, this narrows `provider` to the two
    // literals that the consent's account type accepts.
    if (provider !== 'gmail' && provider !== 'microsoft365') throw new Refusal(400, 'INVALID_REQUEST_BODY')
    const isShared = mailboxType === 'shared'
    if (isShared && !mailboxEmail?.includes('@'))
      throw new Refusal(400, 'INVALID_REQUEST_BODY', 'A shared mailbox has an address.')
    // Nothing is connected yet; the row waits for an answer on the page. An empty address falls
    // through to the next choice: with neither `mailboxEmail` nor `loginHint`, a caller whose own
    // address starts with `ana` and who picks Gmail gets the local part `ana.gmail`. Unknown
    // mailbox types and connection modes become `personal` and `individual` instead of being
    // refused.
    const { id } = consents().add({
      workspaceId: call.workspace.id,
      ownerId: call.user.id,
      language: call.user.language,
      returnTo,
      account: {
        provider,
        email: mailboxEmail || loginHint || `${call.user.email.split('@')[0]}.${provider}@mail.test`,
        mailboxType: isShared ? 'shared' : 'personal',
        connectionMode: connectionMode === 'managed' ? 'managed' : 'individual',
      },
    })
    return { url: `http://${call.request.headers.host}/mail-consent/${id}` }
  })
  // Stands in for the provider's page.
  api.public.get('/mail-consent/:consentId', ({ params, query, response }) => {
    const consent = consents().get(params['consentId'] ?? '')
    if (!consent) throw new Refusal(404, 'CONSENT_NOT_FOUND', 'Nobody asked for this.')
    const { answer } = query
    // Showing the page leaves the consent in place, so it can be reloaded. The links hold only a
    // query, which brings the browser back to this same path with `answer` set.
    if (!answer) {
      const links = ['allow', 'deny'].map((choice) => `<a href="?answer=${choice}">${choice}</a>`).join(' ')
      response.send(
        `<!doctype html><title>Mailbox</title><p>Quillon wants to read ${consent.account.email}.</p>${links}`,
      )
      return answered
    }
    // Removed before the answer is acted on, so a denial or a refused connection also uses up the
    // consent. Another attempt has to start at the connect route.
    consents().remove(consent.id)
    // `new URL` rejects a bare path such as the default `/` unless it has a base. When no web URL
    // is set, localhost only lets the parsing succeed, because the redirect below is then skipped.
    const back = new URL(consent.returnTo, cloud.webUrl || 'http://localhost')
    try {
      // Anything but `allow` counts as a denial. It is thrown inside the `try` so that it ends up
      // in `mailError` just like a refusal from `connect`.
      if (answer !== 'allow') throw new Refusal(403, 'GMAIL_CONSENT_CANCELLED')
      back.searchParams.set('mailAccount', connect(consent, consent.account).id)
      back.searchParams.set('mailConnected', '1')
    } catch (error) {
      // Only refusals carry a code to put in the return address; other errors go on up.
      if (!(error instanceof Refusal)) throw error
      back.searchParams.set('mailError', error.body.code)
    }
    if (cloud.webUrl) response.redirect(back.href)
    else response.type('text').send('You may go back to Quillon.')
    return answered
  })
  api.workspace.post('/plugins/email/mail/connect/imap-smtp', 'plugin.install', async (call) => {
    const email = requiredText(call.body, 'email')
    const password = requiredText(call.body, 'password')
    const [imapHost, smtpHost] = [requiredText(call.body, 'imapHost'), requiredText(call.body, 'smtpHost')]
    await cloud.pause(1)
    // These checks choose the simulated failure from the input. Hosts come before the password, so
    // an IMAP host ending in `.invalid` with the password `wrong` answers `IMAP_HOST_NOT_FOUND`.
    if (imapHost.endsWith('.invalid')) throw new Refusal(400, 'IMAP_HOST_NOT_FOUND', 'There is no such server.')
    if (smtpHost.endsWith('.invalid')) throw new Refusal(400, 'SMTP_HOST_NOT_FOUND', 'There is no such server.')
    if (password === 'wrong') throw new Refusal(400, 'IMAP_AUTH_FAILED', 'The server refused the password.')
    // Without `as const` the provider would widen to `string` and no longer fit the account type
    // that `connect` takes.
    const account = { email, displayName: textOf(call.body['displayName']), provider: 'imap_smtp' as const }
    const personal = { mailboxType: 'personal', connectionMode: 'individual' } as const
    const place = { workspaceId: call.workspace.id, ownerId: call.user.id, language: call.user.language }
    return toMailAccount(connect(place, { ...account, ...personal }))
  })

  api.workspace.get('/plugins/email/mail/accounts', 'plugin.read', (call) => accountsFor(call).map(toMailAccount))
  api.workspace.delete('/plugins/email/mail/accounts/:accountId', 'plugin.install', (call) => {
    const { id, provider } = accountOf(call, call.params['accountId'])
    // These rows refer to the account by `accountId` and would be left pointing at nothing if the
    // account alone were removed.
    for (const table of [mailFolders(cloud), mailThreads(cloud), drafts(cloud)])
      for (const row of table.filter(({ accountId }) => accountId === id)) table.remove(row.id)
    mailAccounts(cloud).remove(id)
    // Google keeps the right until the person withdraws it there.
    return { providerAccessRevoked: provider !== 'gmail' }
  })
  api.workspace.get('/plugins/email/mail/health', 'plugin.read', (call) => {
    // Runs before the counting, so the failed totals below reflect the outbox as settling leaves
    // it.
    settleOutbox(cloud)
    return accountsFor(call).map(({ id, needsAttention, lastSyncedAt }) => {
      const failed = outbox(cloud).filter(({ accountId, status }) => accountId === id && status === 'failed').length
      // `needsAttention` alone decides health: when set, the account reports `reconnect`, 4
      // failures and `invalid_grant`; otherwise `healthy`, 0 and null. Failed sends are listed
      // separately, so a healthy account can still show some. With none, the list is empty instead
      // of holding a zero count.
      return {
        id,
        healthStatus: needsAttention ? 'reconnect' : 'healthy',
        lastSyncedAt,
        outbox: failed ? [{ status: 'failed', count: failed }] : [],
        attachmentScans: [],
        sync: [{ failureCount: needsAttention ? 4 : 0, lastError: needsAttention ? 'invalid_grant' : null }],
      }
    })
  })
  api.workspace.post('/plugins/email/mail/sync', 'plugin.read', async (call) => {
    const account = accountOf(call, call.body['accountId'])
    await cloud.pause(0.8)
    // Checked before the timestamp moves, so a refused sync leaves `lastSyncedAt` as it was.
    if (account.needsAttention) throw new Refusal(409, 'PLUGIN_NEEDS_RECONNECT', 'Connect the mailbox again.')
    account.lastSyncedAt = now()
    // A draft in error does not fail the sync. It adds one warning, however many drafts are
    // affected.
    const hasFailed = drafts(cloud).find(
      ({ accountId, syncStatus }) => accountId === account.id && syncStatus === 'error',
    )
    return { warnings: hasFailed ? [{ code: 'draft_sync_failed' }] : [] }
  })
  api.workspace.get('/plugins/email/mail/folders', 'plugin.read', (call): MailFolder[] => {
    const { id: accountId } = accountOf(call, call.query['accountId'])
    return mailFolders(cloud)
      .filter((folder) => folder.accountId === accountId)
      .map(({ workspaceId: _w, accountId: _a, ...folder }) => {
        // Counts are worked out from the threads on each request and, coming after the spread,
        // override any of the same name on the row. The total counts messages, not threads: two
        // threads with 3 and 1 messages give 4, and an empty folder gives 0.
        const own = mailThreads(cloud).filter(({ folderId }) => folderId === folder.id)
        const unreadItemCount = own.reduce((sum, thread) => sum + unreadOf(thread), 0)
        return {
          ...folder,
          unreadItemCount,
          totalItemCount: own.reduce((sum, { messages }) => sum + messages.length, 0),
        }
      })
  })

  // Both routes that change preferences end here, so they answer in the same shape as the read,
  // without the row's id.
  const ownPreferences = (call: WorkspaceCall) => {
    const { id: _, ...own } = preferencesOf(call)
    return own
  }
  api.workspace.get('/plugins/email/mail/preferences', 'plugin.read', ownPreferences)
  api.workspace.put('/plugins/email/mail/preferences', 'plugin.configure', (call) => {
    // The edits below go straight into this object, so they last only if `preferencesOf` hands out
    // the stored row and not a copy.
    const own = preferencesOf(call)
    const changes = fieldsOf<typeof own>(call.body, {
      defaultAccountId: 'text?',
      undoSendSeconds: 'number',
      remoteImages: ['ask', 'always', 'never'],
      density: ['compact', 'comfortable'],
      notificationsEnabled: 'flag',
      autoMarkRead: 'flag',
      trustedImageSenders: 'texts',
    })
    // A missing value counts as 0, which is allowed, so a body that leaves it out passes; 15 is
    // refused. The check comes before the assignment, so a refused request changes nothing.
    if (![0, 5, 10, 20, 30].includes(changes.undoSendSeconds ?? 0)) throw new Refusal(400, 'INVALID_REQUEST_BODY')
    Object.assign(own, changes)
    return ownPreferences(call)
  })
  api.workspace.post('/plugins/email/mail/preferences/trusted-image-senders', 'plugin.configure', (call) => {
    const own = preferencesOf(call)
    const email = requiredText(call.body, 'email').toLowerCase()
    // The address is already in lower case here, so adding it again in another casing leaves a
    // single entry.
    if (!own.trustedImageSenders.includes(email)) own.trustedImageSenders.push(email)
    return ownPreferences(call)
  })

  api.workspace.get('/plugins/email/mail/contacts', 'plugin.read', (call) => {
    const { id, email: self } = accountOf(call, call.query['accountId'])
    const search = textOf(call.query['search']).toLowerCase()
    // Contacts are drawn from the participants of the account's threads. An empty search matches
    // everybody, since each string includes the empty one.
    const people = mailThreads(cloud)
      .filter(({ accountId }) => accountId === id)
      .flatMap(participantsOf)
      .filter(({ name, email }) => email !== self && `${name} ${email}`.toLowerCase().includes(search))
    // The map keeps one person per address regardless of case: a later occurrence replaces the
    // details but keeps the first one's position. Cutting to 8 afterwards means duplicates take up
    // no places.
    return [...new Map(people.map((person) => [person.email.toLowerCase(), person])).values()].slice(0, 8)
  })
  api.workspace.put('/plugins/email/mail/accounts/:accountId/signature', 'plugin.configure', (call) => {
    const account = accountOf(call, call.params['accountId'])
    account.signatureText = textOf(call.body['signatureText'])
    return { signatureText: account.signatureText }
  })

  // Starts from the agents, not the grants, so an unarchived agent without a grant still appears,
  // with no permissions and `profileCurrent` false.
  const grantsOf = (call: WorkspaceCall, { grants }: MailAccountRow): MailAgentGrant[] =>
    rowsOf(call, agents(cloud))
      .filter(({ archivedAt }) => !archivedAt)
      .map(({ id, userId, name, systemKey }) => {
        const granted = grants.find(({ agentId }) => agentId === id)
        return {
          agentId: id,
          name,
          email: accounts(cloud).get(userId)?.email ?? '',
          systemKey: systemKey ?? null,
          permissions: granted?.permissions ?? [],
          profileCurrent: granted?.profileCurrent ?? false,
        }
      })
  api.workspace.get('/plugins/email/mail/accounts/:accountId/agent-grants', 'plugin.read', (call) =>
    grantsOf(call, accountOf(call, call.params['accountId'])),
  )
  api.workspace.put('/plugins/email/mail/accounts/:accountId/agent-grants', 'plugin.configure', (call) => {
    const account = accountOf(call, call.params['accountId'])
    const agent = rowOf(call, agents(cloud), textOf(call.body['agentId']), 'AGENT_NOT_FOUND')
    // A body that yields no `permissions` stores an empty list: it clears the agent's earlier
    // permissions instead of keeping them.
    const { permissions = [] } = fieldsOf<MailAgentGrant>(call.body, { permissions: 'texts' })
    const others = account.grants.filter(({ agentId }) => agentId !== agent.id)
    const former = account.grants.find(({ agentId }) => agentId === agent.id)
    // Once true, this stays true: a later change that leaves the flag out takes over the former
    // value.
    const profileCurrent = call.body['configureRecommendedTools'] === true || (former?.profileCurrent ?? false)
    // The agent's former grant was filtered out of `others`, which keeps the list to one grant per
    // agent.
    account.grants = [...others, { agentId: agent.id, permissions, profileCurrent }]
    return grantsOf(call, account).find(({ agentId }) => agentId === agent.id)
  })
}
export default routes
