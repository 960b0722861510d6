/*
 * Draws the side panel for a workspace's mailboxes: it lists them and lets the user add, rename,
 * test and remove them. Work on a listed account goes through `run`, which marks the account's
 * card as busy and reports failures. Adding goes through the config modal instead and does its own
 * error handling. Add, rename and remove each end with a full email status, which is passed to
 * `succeed` along with the message. Adding and removing are wrapped so that a lost answer can be
 * checked against the server's current list.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import {
  createEmailAccount,
  deleteEmailAccount,
  getEmailPluginStatus,
  testEmailAccount,
  updateEmailAccount,
  type EmailPluginStatus,
} from '../../../api/plugin-accounts.ts'
import { testPluginConfig, type PluginConfig } from '../../../api/plugins.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { PluginConfigModal } from '../config/PluginConfigModal.tsx'
import { useAccountTest, useOutcome, useRowActions } from '../data/operations.ts'
import { usePluginsPage } from '../data/page-context.ts'
import { isSecretConfigKey } from '../logic/config-fields.ts'
import { DEFAULT_EMAIL_STATUS, emailAccountSubtitle } from '../logic/connections.ts'
import { AccountCard } from './AccountCard.tsx'
import { ErrorLine, ServiceSummary } from './ServiceSummary.tsx'

/**
 * Taken from the status type, so it follows the API's account shape without a second declaration.
 */
type Account = EmailPluginStatus['accounts'][number]

export function EmailWorkspacePanel() {
  const t = useText()
  const { orgSlug, wsSlug, plugins, panel } = usePluginsPage()
  const { email: status, installed, catalog, isLoading } = plugins
  const { succeed, fail } = useOutcome()
  const testAccount = useAccountTest()
  const actions = useRowActions()
  const [isAdding, setAdding] = useState(false)
  // Holds the whole account and not just its id, because the confirm text names the address.
  const [asked, setAsked] = useState<Account | null>(null)

  const isOpen = panel.value === 'email'
  const [wasOpen, setWasOpen] = useState(isOpen)
  // Runs during render, and updating `wasOpen` is what ends the repetition. `isAdding` is reset on
  // opening and on closing, so the add form doesn't come back by itself when the panel is opened
  // again.
  if (wasOpen !== isOpen) {
    setWasOpen(isOpen)
    setAdding(false)
    if (isOpen) actions.clearError()
  }
  // Undefined until the catalog has an email entry. The add button is disabled for that time, as
  // the modal would have no plugin to show.
  const definition = catalog.find(({ slug }) => slug === 'email')
  const { accounts } = status
  // A plugin that is installed and enabled but has zero accounts counts as not connected, so the
  // empty state and the "first account" button label appear.
  const isConnected = status.installed && status.enabled && accounts.length > 0

  // The fallback text goes in twice: once for the runner's own error line and once for `fail`,
  // which also gets the error itself.
  const run = (account: Account, action: () => Promise<unknown>, fallback: string) =>
    actions.run(account.accountId, action, fallback, (error) => fail(error, fallback))
  /** An answer that got lost may have added it already. */
  const addOnce = async (config: PluginConfig) => {
    // Every entry carries the whole status it came from. Whichever entry `makeOnce` returns, its
    // `email` is therefore a status the page can use.
    const listed = (email: EmailPluginStatus) =>
      email.accounts.map((account) => ({ id: account.accountId, address: account.email, email }))
    // The create call answers with a status and doesn't point out the new account, so id and
    // address are left blank. Only `email` is read from the result.
    const make = async () => ({ id: '', address: '', email: await createEmailAccount(orgSlug, wsSlug, config) })
    // Values under secret keys stay out of the list that identifies this attempt. Trying again
    // with the same address and another password therefore gives the same list.
    const named = Object.entries(config).filter(([key]) => !isSecretConfigKey(key))
    const made = await makeOnce(['mailbox', orgSlug, wsSlug, named], make, {
      list: async () => listed(await getEmailPluginStatus(orgSlug, wsSlug)),
      // Searches all config values and not one named field, so it works whatever key the address
      // was entered under. The comparison is exact.
      isIt: ({ address }) => Object.values(config).includes(address),
    })
    return made.email
  }
  // Returns the promise, unlike `test` and `remove`, so the account card that called it can follow
  // the outcome.
  const rename = (account: Account, label: string) => {
    const save = async () => {
      const email = await updateEmailAccount(orgSlug, wsSlug, account.accountId, { label })
      await succeed(t('email.workspacePanel.accountSaved'), { email })
    }
    return run(account, save, t('plugins.errors.updateConfig'))
  }
  const test = (account: Account) => {
    // The request is made inside `call`, so nothing is sent before the runner invokes it.
    const call = () => testAccount('email', testEmailAccount(orgSlug, wsSlug, account.accountId))
    void run(account, call, t('email.workspacePanel.testFail'))
  }
  const remove = (account: Account) => {
    // Closes the dialog before the request starts; from then on the busy card shows the progress.
    setAsked(null)
    const call = async () => {
      const email = await changeOnce(() => deleteEmailAccount(orgSlug, wsSlug, account.accountId), {
        // Fields missing from the answer take their defaults, so the result has the shape of a
        // full status.
        read: async () => ({ ...DEFAULT_EMAIL_STATUS, ...(await getEmailPluginStatus(orgSlug, wsSlug)) }),
        // The removal is judged by the list and not by the answer. With accounts a and b, removing
        // a is done as soon as a fresh read lists only b.
        isDone: ({ accounts: now }) => !now.some(({ accountId }) => accountId === account.accountId),
      })
      await succeed(t('email.workspacePanel.accountRemoved'), { email })
    }
    void run(account, call, t('plugins.errors.updateConfig'))
  }
  return (
    <>
      <SlidePanel
        open={isOpen}
        onClose={() => panel.close('email')}
        title={t('email.workspacePanel.title')}
        width={560}
      >
        <div className="grid gap-4">
          <ServiceSummary
            service="email"
            isConnected={isConnected}
            notes={
              !installed.some(({ slug }) => slug === 'email') && (
                <p className="mt-1 text-xs text-faint">{t('email.workspacePanel.pluginAutoInstall')}</p>
              )
            }
          >
            <Button size="sm" disabled={isLoading || !definition} onClick={() => setAdding(true)}>
              <Plus size={14} aria-hidden />
              {t(isConnected ? 'email.workspacePanel.addAccount' : 'email.workspacePanel.connectFirstAccount')}
            </Button>
          </ServiceSummary>
          {!isConnected && !isLoading && (
            <EmptyState
              title={t('email.workspacePanel.emptyTitle')}
              description={t('email.workspacePanel.emptyDesc')}
            />
          )}
          <ErrorLine>{actions.error}</ErrorLine>
          {isConnected && (
            <section className="grid gap-2">
              <SectionHeading title={t('email.workspacePanel.accountsTitle')} level={3}>
                <span className="text-xs text-faint">
                  {t('email.workspacePanel.accountsCount', { count: accounts.length })}
                </span>
              </SectionHeading>
              <ul className="grid gap-2">
                {accounts.map((account) => (
                  <AccountCard
                    key={account.accountId}
                    service="email"
                    title={account.email}
                    subtitle={emailAccountSubtitle(account) || t('email.workspacePanel.emailAccountFallback')}
                    label={account.label ?? ''}
                    badge={
                      account.needsAttention && (
                        <Badge variant="warning">{t('email.workspacePanel.needsAttention')}</Badge>
                      )
                    }
                    needsAttention={account.needsAttention}
                    isBusy={actions.busyId === account.accountId}
                    onRename={(label) => rename(account, label)}
                    onTest={() => test(account)}
                    onRemove={() => setAsked(account)}
                  />
                ))}
              </ul>
            </section>
          )}
          <p className="text-xs leading-4 text-faint">{t('email.workspacePanel.scopeNote')}</p>
        </div>
      </SlidePanel>
      <PluginConfigModal
        plugin={isOpen && isAdding ? definition : undefined}
        title={t('email.workspacePanel.addPanelTitle')}
        installButtonLabel={t('email.workspacePanel.addPanelButton')}
        onClose={() => setAdding(false)}
        onTest={(_, config) => testPluginConfig(orgSlug, wsSlug, 'email', config)}
        onInstall={async (_, config) => {
          // Declared outside the `try` so that `succeed` can run after it. An error thrown by
          // `succeed` is then not reported as a failed add.
          let email: EmailPluginStatus
          try {
            email = await addOnce(config)
          } catch (error) {
            fail(error, t('plugins.errors.updateConfig'))
            // Thrown again after being reported, so that the modal's install callback rejects and
            // the modal doesn't take the failure for a success.
            throw error
          }
          await succeed(t('email.workspacePanel.accountAdded'), { email })
        }}
      />
      <ConfirmDialog
        danger
        isOpen={isOpen && asked !== null}
        title={t('email.workspacePanel.removeConfirmTitle')}
        message={t('email.workspacePanel.removeConfirm', { email: asked?.email ?? '' })}
        confirmLabel={t('common.remove')}
        onConfirm={() => asked && remove(asked)}
        onCancel={() => setAsked(null)}
      />
    </>
  )
}
