/*
 * Draws the side panel for a workspace's X accounts and its recent publications. Users can connect
 * accounts, rename, test or remove them, choose the active one, and retry failed posts. Work on
 * accounts and posts shares one `useRowActions` runner, keyed by the id of the account or
 * publication. Changes, removals and retries are wrapped with a way to read the status again, so a
 * lost answer can be settled by what the server now reports. Changes and removals then pass the
 * resulting status to `succeed`.
 */
import { useState } from 'react'
import {
  getXStatus,
  removeXAccount,
  retryXPublication,
  testXAccount,
  updateXAccount,
  type XPluginStatus,
} from '../../../api/plugin-accounts.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { AccountConnect } from '../data/account-connect.ts'
import { useAccountTest, useOutcome, useRowActions } from '../data/operations.ts'
import { usePluginsPage } from '../data/page-context.ts'
import { DEFAULT_X_STATUS } from '../logic/connections.ts'
import { AccountCard } from './AccountCard.tsx'
import { ConnectButton, ErrorLine, ServiceSummary, Waiting } from './ServiceSummary.tsx'
import { XPublications } from './XPublications.tsx'

type Account = XPluginStatus['accounts'][number]

function XAccountBadge({ account, isActive }: { account: Account; isActive: boolean }) {
  const t = useText()
  // The warning wins: an active account that needs attention shows only this badge. An account
  // that is neither yields false, which React renders as nothing.
  if (account.needsAttention) return <Badge variant="warning">{t('x.workspacePanel.needsAttention')}</Badge>
  return isActive && <Badge variant="success">{t('x.workspacePanel.activeBadge')}</Badge>
}

export function XWorkspacePanel({ connection }: { connection: AccountConnect }) {
  const t = useText()
  const { orgSlug, wsSlug, plugins, panel } = usePluginsPage()
  const { x: status, xError, installed, isLoading } = plugins
  const { isPending, error, start, stop } = connection
  const { succeed, fail } = useOutcome()
  const testAccount = useAccountTest()
  // Its `busyId` can be an account id or a publication id, so the cards and the publication list
  // both compare against it.
  const actions = useRowActions()
  // The whole account, because the confirm text shows its username.
  const [asked, setAsked] = useState<Account | null>(null)

  const isOpen = panel.value === 'x'
  const [wasOpen, setWasOpen] = useState(isOpen)
  // Adjusts state during render, before the old error can be painted. The condition is false again
  // once `wasOpen` has caught up, and closing leaves the error alone.
  if (wasOpen !== isOpen) {
    setWasOpen(isOpen)
    if (isOpen) actions.clearError()
  }
  const { accounts, activeAccountId, recentPublications } = status
  // All three must hold. Without any account the panel shows its empty state, and the publications
  // are hidden too.
  const isConnected = status.installed && status.enabled && accounts.length > 0

  // Gives a full status even if the answer lacks fields, as the defaults fill them in. `change`
  // and `remove` both use it to check their result.
  const read = async () => ({ ...DEFAULT_X_STATUS, ...(await getXStatus(orgSlug, wsSlug)) })
  // Takes a bare id and not an account, so that `retry` can use it for publications as well.
  const run = (id: string, action: () => Promise<unknown>, fallback: string) =>
    actions.run(id, action, fallback, (failure) => fail(failure, fallback))
  // Handles one kind of change per call: making the account active or giving it a new label.
  // `done` is the message shown on success.
  const change = (account: Account, changes: { active: true } | { label: string }, done: string) => {
    const save = async () => {
      const x = await changeOnce(() => updateXAccount(orgSlug, wsSlug, account.accountId, changes), {
        read,
        // The check depends on the kind of change. For `{ active: true }` on account a, the status
        // must name a as active. For `{ label: 'News' }`, account a must be listed with exactly
        // that label; the same label on another account doesn't count.
        isDone: ({ activeAccountId: active, accounts: now }) =>
          'active' in changes
            ? active === account.accountId
            : now.some(({ accountId, label }) => accountId === account.accountId && label === changes.label),
      })
      await succeed(done, { x })
    }
    // The promise is returned for renaming, where the card receives it. The "set active" button
    // drops it.
    return run(account.accountId, save, t('x.workspacePanel.saveError'))
  }
  const test = ({ accountId }: Account) => {
    const call = () => testAccount('x', testXAccount(orgSlug, wsSlug, accountId))
    void run(accountId, call, t('x.workspacePanel.testFail'))
  }
  const remove = ({ accountId }: Account) => {
    // The question is closed first, so the dialog doesn't stay up while the request runs.
    setAsked(null)
    const call = async () => {
      const x = await changeOnce(() => removeXAccount(orgSlug, wsSlug, accountId), {
        read,
        // Done once the id is no longer listed, whoever removed it.
        isDone: ({ accounts: now }) => !now.some((one) => one.accountId === accountId),
      })
      await succeed(t('x.workspacePanel.accountRemoved'), { x })
    }
    void run(accountId, call, t('x.workspacePanel.removeError'))
  }
  // Needs only the id, so the publication handed over by `XPublications` fits as it is.
  const retry = ({ id }: { id: string }) => {
    const call = async () => {
      const publish = async () => {
        await retryXPublication(orgSlug, wsSlug, id)
        // `makeOnce` expects an entry like the listed ones, so the id is returned in that shape.
        // The result isn't used afterwards.
        return { id, status: '' }
      }
      // A lost answer must not post it twice.
      await makeOnce<{ id: string; status: string }>(['X publication', orgSlug, wsSlug, id], publish, {
        known: [],
        // A status without recent publications is read as an empty list, so the search finds
        // nothing instead of failing.
        list: async () => (await getXStatus(orgSlug, wsSlug)).recentPublications ?? [],
        // The publication was listed before the retry, so finding its id proves nothing. It must
        // also have left the failed state: p1 with 'failed' doesn't match, but p1 with 'scheduled'
        // or 'published' does.
        isIt: (one) => one.id === id && one.status !== 'failed',
      })
      // No status is passed along here, unlike after a change or a removal, because the retry
      // leaves none at hand.
      await succeed(t('x.workspacePanel.retryQueued'))
    }
    void run(id, call, t('x.workspacePanel.retryError'))
  }
  return (
    <>
      <SlidePanel open={isOpen} onClose={() => panel.close('x')} title={t('x.workspacePanel.title')} width={580}>
        <div className="grid gap-4">
          <ServiceSummary
            service="x"
            isConnected={isConnected}
            notes={
              !installed.some(({ slug }) => slug === 'x') && (
                <p className="mt-1 text-xs text-faint">{t('x.workspacePanel.pluginAutoInstall')}</p>
              )
            }
          >
            <ConnectButton
              label={t(isConnected ? 'x.workspacePanel.connectAnother' : 'x.workspacePanel.connectButton')}
              isPending={isPending}
              isLoading={isLoading}
              onClick={start}
            />
          </ServiceSummary>
          {isPending && (
            <Waiting onStop={stop}>
              {t(stop ? 'x.workspacePanel.pendingInBrowser' : 'x.workspacePanel.popupPending')}
            </Waiting>
          )}
          <ErrorLine>{error || xError}</ErrorLine>
          <ErrorLine>{actions.error}</ErrorLine>
          {!isConnected && !isLoading && !isPending && (
            <EmptyState title={t('x.workspacePanel.emptyTitle')} description={t('x.workspacePanel.emptyDesc')} />
          )}
          {isConnected && (
            <>
              <section className="grid gap-2">
                <SectionHeading title={t('x.workspacePanel.accountsTitle')} level={3}>
                  <span className="text-xs text-faint">
                    {t('x.workspacePanel.accountsCount', { count: accounts.length })}
                  </span>
                </SectionHeading>
                <ul className="grid gap-2">
                  {accounts.map((account) => {
                    // The "set active" button is shown only on accounts that aren't active.
                    const isActive = account.accountId === activeAccountId
                    // True during any work on this account, so the button is disabled and shows
                    // its spinner during a rename or a test too.
                    const isBusy = actions.busyId === account.accountId
                    return (
                      <AccountCard
                        key={account.accountId}
                        service="x"
                        title={phrase('@', account.username)}
                        subtitle={account.label}
                        label={account.label}
                        badge={<XAccountBadge account={account} isActive={isActive} />}
                        needsAttention={account.needsAttention}
                        isBusy={isBusy}
                        onRename={(label) => change(account, { label }, t('x.workspacePanel.accountSaved'))}
                        onTest={() => test(account)}
                        onRemove={() => setAsked(account)}
                      >
                        {!isActive && (
                          <Button
                            variant="secondary"
                            size="sm"
                            disabled={isBusy}
                            onClick={() => void change(account, { active: true }, t('x.workspacePanel.activeSaved'))}
                          >
                            {isBusy && <Spinner />}
                            {t('x.workspacePanel.setActive')}
                          </Button>
                        )}
                      </AccountCard>
                    )
                  })}
                </ul>
              </section>
              <XPublications publications={recentPublications} retryingId={actions.busyId} onRetry={retry} />
            </>
          )}
          <p className="text-xs leading-4 text-faint">{t('x.workspacePanel.scopeNote')}</p>
        </div>
      </SlidePanel>
      <ConfirmDialog
        danger
        isOpen={isOpen && asked !== null}
        title={t('x.workspacePanel.removeConfirmTitle')}
        message={t('x.workspacePanel.removeConfirm', { username: asked?.username ?? '' })}
        confirmLabel={t('common.remove')}
        onConfirm={() => asked && remove(asked)}
        onCancel={() => setAsked(null)}
      />
    </>
  )
}
