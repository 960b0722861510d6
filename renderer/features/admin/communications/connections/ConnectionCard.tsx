/*
 * Draws one provider as a card: its name, whether it is connected, where it sends from, and the
 * buttons that fit its state. The card keeps no state of its own: a running sign-in is read from
 * `connect`, the rest comes from the other props, and clicks are handed up. Email has no sign-in
 * and is set up through `onConfigure`, while the other providers connect and reconnect through
 * `connect.start`.
 */
import { Unplug } from 'lucide-react'
import type { CommsConnection, CommsProvider } from '../../../../api/admin-communications.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { CHANNEL_ICONS } from '../channel-icons.ts'
import type { CommsConnect } from '../data/use-comms-connect.ts'

interface Props {
  provider: CommsProvider
  /**
   * Undefined means not connected, which decides the badge, the text under the name and the set of
   * buttons.
   */
  connection: CommsConnection | undefined
  /** The platform itself can't talk to this service. */
  isUnavailable: boolean
  /**
   * Its `provider` names the one sign-in under way, which may belong to another card; null means
   * none.
   */
  connect: CommsConnect
  isTesting: boolean
  onConfigure(): void
  onTest(): void
  onDisconnect(): void
}

/** Where campaigns go out from, in a line. */
function summaryOf({ provider, fromEmail, externalName, guildName, channelName, label }: CommsConnection) {
  // With `||` an empty address falls through to the name just as a missing one does.
  if (provider === 'email') return fromEmail || externalName
  if (provider === 'x') return externalName ? `@${externalName.replace(/^@/, '')}` : label
  // Missing parts are filtered out before joining, so no separator is left over: `Club` and `news`
  // give `Club · #news`, and without a channel just `Club`.
  return [guildName || externalName, channelName && `#${channelName}`].filter(Boolean).join(' · ')
}

/**
 * `on` gathers the handlers that are left after the named props.
 */
export function ConnectionCard({ provider, connection, isUnavailable, connect, isTesting, ...on }: Props) {
  const t = useText()
  const Icon = CHANNEL_ICONS[provider]
  // Only the card whose own sign-in runs gets the spinner and, where `connect.stop` exists, the
  // cancel button.
  const isConnecting = connect.provider === provider
  const name = t(`admin.communications.connections.${provider}`)
  // Gives false for email, so nothing is drawn there. For the others, a sign-in under way for any
  // provider disables the button, as one `connect` knows only one at a time. An unavailable
  // platform holds back just the first connection; with one in place, the button stays usable for
  // signing in again.
  const signIn = (label: string) =>
    provider !== 'email' && (
      <Button
        size="sm"
        variant={connection ? 'ghost' : 'primary'}
        about={name}
        disabled={connect.provider !== null || (!connection && isUnavailable)}
        onClick={() => connect.start(provider)}
      >
        {isConnecting && <Spinner />}
        {label}
      </Button>
    )
  return (
    <li className="flex min-w-0 flex-col gap-3 rounded-lg border border-line bg-surface p-4">
      <div className="flex items-start gap-3">
        <span className="grid size-8 shrink-0 place-items-center rounded-md bg-press text-muted">
          <Icon size={16} aria-hidden />
        </span>
        <div className="min-w-0 flex-1">
          <h4 className="leading-5 font-semibold">{name}</h4>
          <p className="text-xs leading-4.5 wrap-anywhere text-muted">
            {connection ? summaryOf(connection) : t('admin.communications.connections.readyHint')}
          </p>
          {!connection && isUnavailable && (
            <p className="mt-1 text-xs leading-4.5 text-warning">
              {t('admin.communications.connections.platformHint')}
            </p>
          )}
        </div>
        <Badge variant={connection ? 'success' : 'default'}>
          {t(`admin.communications.connections.${connection ? 'connected' : 'notConnected'}`)}
        </Badge>
      </div>
      <div className="mt-auto flex flex-wrap items-center gap-1">
        {connection ? (
          <>
            {provider !== 'x' && (
              <Button size="sm" variant="secondary" about={name} onClick={on.onConfigure}>
                {t('admin.communications.connections.configure')}
              </Button>
            )}
            {signIn(t('admin.communications.connections.reconnect'))}
            <Button size="sm" variant="ghost" about={name} disabled={isTesting} onClick={on.onTest}>
              {isTesting && <Spinner />}
              {t('admin.communications.connections.test')}
            </Button>
            <span className="ml-auto">
              <IconButton
                size="sm"
                icon={<Unplug />}
                label={t('admin.communications.connections.disconnect')}
                about={name}
                onClick={on.onDisconnect}
              />
            </span>
          </>
        ) : provider === 'email' ? (
          <Button size="sm" about={name} onClick={on.onConfigure}>
            {t('admin.communications.connections.connect')}
          </Button>
        ) : (
          signIn(t('admin.communications.connections.connect'))
        )}
        {isConnecting && connect.stop && (
          <Button size="sm" variant="ghost" onClick={connect.stop}>
            {t('common.cancel')}
          </Button>
        )}
      </div>
    </li>
  )
}
