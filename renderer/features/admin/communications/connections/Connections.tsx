/*
 * Lists the mail, X and Discord connections and runs what their cards ask for: signing in,
 * testing, configuring and disconnecting. The connections come from `communications`, and a
 * successful action reloads them there, from where the cards and panels get them anew. At most one
 * side panel is open at a time, and disconnecting first goes through a dialog.
 */
import { useState } from 'react'
import {
  deleteCommsConnection,
  listCommsConnections,
  testCommsConnection,
  type CommsConnection,
  type CommsConnectionTest,
  type CommsProvider,
} from '../../../../api/admin-communications.ts'
import { useNotifications } from '../../../../contexts/notifications.tsx'
import { useText, type Translate } from '../../../../core/i18n.ts'
import { dropSecondClick } from '../../../../ui/behaviour/double-click.ts'
import { useBusyIds } from '../../../../ui/behaviour/useBusyIds.ts'
import { ConfirmDialog } from '../../../../ui/ConfirmDialog.tsx'
import { changeOnce } from '../../../../ui/forms/change-once.ts'
import { PaneLoading } from '../../../../ui/layout/PaneState.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { AdminRetryBanner } from '../../kit/AdminRetryBanner.tsx'
import { useFailureNotice } from '../data/use-campaign-actions.ts'
import { useCommsConnect } from '../data/use-comms-connect.ts'
import type { Communications } from '../data/use-communications.ts'
import { ConnectionCard } from './ConnectionCard.tsx'
import { DiscordPanel } from './DiscordPanel.tsx'
import { EmailPanel } from './EmailPanel.tsx'

/**
 * Sets the order of the cards, and gives a provider its card even before it has a connection.
 */
const PROVIDERS: readonly CommsProvider[] = ['email', 'x', 'discord']

function testedWords(t: Translate, provider: CommsProvider, result: CommsConnectionTest) {
  // Each detail may be missing from the result. Mail without an address and X without a name end
  // in the plain words at the bottom, while Discord goes from the channel's name to its id and
  // then to a fixed word.
  const { emailedTo, channelName, channelId, username } = result
  if (provider === 'email' && emailedTo) return t('admin.communications.connections.testOkEmail', { email: emailedTo })
  if (provider === 'discord')
    return t('admin.communications.connections.testOkDiscord', { channel: channelName || channelId || 'discord' })
  if (provider === 'x' && username)
    return t('admin.communications.connections.testOkX', { username: username.replace(/^@/, '') })
  return t('admin.communications.connections.testOk')
}

/** The accounts through which campaigns go out. */
export function Connections({ communications }: { communications: Communications }) {
  const { connections, platform, connectionOf, reload } = communications
  const t = useText()
  const { addNotification } = useNotifications()
  const tellFailure = useFailureNotice()
  // X has no panel and so is not among the values: signing in is all it takes.
  const [panel, setPanel] = useState<'email' | 'discord' | null>(null)
  // The connection the dialog asks about; the dialog is open for as long as this is set.
  const [leaving, setLeaving] = useState<CommsConnection | null>(null)
  // Asked by connection id, so a running test marks just its own card.
  const tests = useBusyIds()
  // The reload isn't awaited before the Discord panel is asked for. That panel stays shut until a
  // connection reaches it, so it can't open on nothing.
  const connect = useCommsConnect((provider) => {
    void reload()
    if (provider === 'discord') setPanel('discord')
  })

  // Failures are told in here and go no further, so the caller can start a test without waiting
  // for it.
  const test = ({ id, provider }: CommsConnection) =>
    tests.during(id, async () => {
      try {
        // The test is awaited inside the argument: if it fails, neither the notice nor the reload
        // happens, and the catch takes over.
        addNotification({ type: 'success', message: testedWords(t, provider, await testCommsConnection(id)) })
        // Not awaited, so the test doesn't count as running until the list has come.
        void reload()
      } catch (failure) {
        tellFailure(failure)
      }
    })
  const disconnect = async () => {
    try {
      // Whether it worked is judged by the list: the connection counts as gone once no entry has
      // its id, whoever removed it.
      if (leaving)
        await changeOnce(() => deleteCommsConnection(leaving.id), {
          read: listCommsConnections,
          isDone: (all) => !all.some(({ id }) => id === leaving.id),
        })
      addNotification({ type: 'success', message: t('admin.communications.connections.disconnected') })
    } catch (failure) {
      tellFailure(failure)
    }
    // Runs after a failure too, since the list may have changed all the same. The dialog's
    // connection is cleared only after it, so the card is up to date when the dialog closes.
    await reload()
    setLeaving(null)
  }
  const close = () => setPanel(null)
  return (
    <section aria-labelledby="communication-connections" className="grid gap-3">
      <div>
        <SectionHeading id="communication-connections" level={3} title={t('admin.communications.connections.title')} />
        <p className="text-xs leading-4.5 text-muted">{t('admin.communications.connections.hint')}</p>
      </div>
      <AdminRetryBanner load={connections} />
      {!connections.error && <AdminRetryBanner load={platform} />}
      {connections.isLoading && <PaneLoading rows={2} />}
      {connections.data && (
        <ul className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,19rem),1fr))] gap-4">
          {PROVIDERS.map((provider) => {
            // The platform's answer is compared with false below, so while it is still loading or
            // couldn't be loaded, a provider counts as available.
            const connection = connectionOf(provider)
            return (
              <ConnectionCard
                key={provider}
                provider={provider}
                connection={connection}
                isUnavailable={provider !== 'email' && platform.data?.[provider]?.configured === false}
                connect={connect}
                isTesting={connection !== undefined && tests.isBusy(connection.id)}
                onConfigure={() => provider !== 'x' && setPanel(provider)}
                onTest={() => {
                  dropSecondClick()
                  if (connection) void test(connection)
                }}
                onDisconnect={() => connection && setLeaving(connection)}
              />
            )
          })}
        </ul>
      )}
      <EmailPanel isOpen={panel === 'email'} connection={connectionOf('email')} onClose={close} onSaved={reload} />
      <DiscordPanel
        isOpen={panel === 'discord'}
        connection={connectionOf('discord')}
        onClose={close}
        onSaved={reload}
      />
      <ConfirmDialog
        danger
        isOpen={leaving !== null}
        title={t('admin.communications.connections.disconnectTitle', {
          provider: leaving ? t(`admin.communications.connections.${leaving.provider}`) : '',
        })}
        message={t('admin.communications.connections.disconnectMessage')}
        confirmLabel={t('admin.communications.connections.disconnect')}
        onConfirm={disconnect}
        onCancel={() => setLeaving(null)}
      />
    </section>
  )
}
