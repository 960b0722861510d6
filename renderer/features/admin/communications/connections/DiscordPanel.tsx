/*
 * Lets an administrator choose the Discord channel that campaigns are written into. Opening the
 * panel loads the channels of the connection, and a click on one saves it at once, without a
 * separate save button. Afterwards the connections and the channels are reloaded, and the mark
 * moves when the parent hands down the changed connection. A save that seems to fail is checked
 * against the stored connections before it is reported.
 */
import { Check, Hash } from 'lucide-react'
import { useState } from 'react'
import {
  listCommsConnections,
  listCommsDiscordChannels,
  updateCommsDiscordConnection,
  type CommsConnection,
} from '../../../../api/admin-communications.ts'
import { useNotifications } from '../../../../contexts/notifications.tsx'
import { useText } from '../../../../core/i18n.ts'
import { lookBriefly } from '../../../../core/pause.ts'
import { PaneLoading } from '../../../../ui/layout/PaneState.tsx'
import { SlidePanel } from '../../../../ui/SlidePanel.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { useAdminLoad } from '../../data/use-admin-load.ts'
import { AdminRetryBanner } from '../../kit/AdminRetryBanner.tsx'
import { useFailureNotice } from '../data/use-campaign-actions.ts'

interface Props {
  isOpen: boolean
  connection: CommsConnection | undefined
  onClose(): void
  onSaved(): Promise<unknown>
}

/** Fails only where the channel isn't chosen afterwards: an answer may get lost. */
async function saveChannel(connectionId: string, channel: { channelId: string; channelName?: string }) {
  try {
    await updateCommsDiscordConnection(connectionId, channel)
  } catch (failure) {
    // A second look decides whether the change arrived. If it brings no list, nothing is proved
    // and the first failure stands.
    const all = await lookBriefly(listCommsConnections())
    // Both ids must match. After saving channel `7` for connection `a`, an entry `a` with `7`
    // turns the failure into a success, while `a` with `5` throws the first failure on.
    if (!all?.some(({ id, channelId }) => id === connectionId && channelId === channel.channelId)) throw failure
  }
}

/** Which channel of the server campaigns are written into. */
function Channels({ connection, onSaved }: { connection: CommsConnection; onSaved: Props['onSaved'] }) {
  const t = useText()
  const { addNotification } = useNotifications()
  const tellFailure = useFailureNotice()
  // The id of the channel being saved. While it is set all the channel buttons are disabled, so a
  // second choice can't overtake the first; the spinner stands on this one alone.
  const [saving, setSaving] = useState<string | null>(null)
  // The connection's id is part of the key, which keeps the channels of one connection apart from
  // those of another.
  const channels = useAdminLoad(
    ['communications', 'channels', connection.id],
    () => listCommsDiscordChannels(connection.id),
    'api.admin.communicationsRequestError',
  )
  const choose = async ({ id, name }: { id: string; name: string }) => {
    setSaving(id)
    try {
      // An empty name is left out altogether; the id alone is enough to choose a channel.
      await saveChannel(connection.id, { channelId: id, ...(name && { channelName: name }) })
      addNotification({ type: 'success', message: t('admin.communications.connections.discordChannelSaved') })
      // Awaited before `saving` is cleared, so the buttons stay disabled until both reloads have
      // ended.
      await Promise.all([onSaved(), channels.reload()])
    } catch (failure) {
      tellFailure(failure)
    }
    // Reached after success and failure alike, as the catch doesn't throw again. Otherwise the
    // list would stay disabled after the first error.
    setSaving(null)
  }
  return (
    <div className="grid gap-3">
      <p className="text-muted">
        {t('admin.communications.connections.discordGuild', {
          guild: connection.guildName || connection.externalName || 'Discord',
        })}
      </p>
      <AdminRetryBanner load={channels} />
      {channels.isLoading && <PaneLoading />}
      {channels.data?.length === 0 && (
        <p className="text-muted">{t('admin.communications.connections.discordNoChannels')}</p>
      )}
      <ul className="grid gap-1">
        {channels.data?.map((channel) => {
          // Taken from the connection and not from the click, so the mark shows what is stored and
          // not what was tried.
          const isChosen = channel.id === connection.channelId
          return (
            <li key={channel.id}>
              <button
                type="button"
                aria-pressed={isChosen}
                disabled={saving !== null}
                onClick={() => void choose(channel)}
                className="flex min-h-9 w-full items-center gap-2 rounded-md border border-line px-3 py-1.5 text-left hover:bg-hover aria-pressed:border-accent/40 aria-pressed:bg-accent/10"
              >
                <Hash size={14} aria-hidden className="shrink-0 text-faint" />
                <span className="min-w-0 flex-1 truncate">{channel.name || channel.id}</span>
                {saving === channel.id && <Spinner />}
                {isChosen && (
                  <span className="flex shrink-0 items-center gap-1 text-xs text-accent-text">
                    <Check size={12} aria-hidden />
                    {t('admin.communications.connections.selected')}
                  </span>
                )}
              </button>
            </li>
          )
        })}
      </ul>
    </div>
  )
}

/**
 * Stays shut without a connection, even when asked to open. The key gives another connection a
 * fresh list, so a save still marked for the old one isn't carried over.
 */
export function DiscordPanel({ isOpen, connection, onClose, onSaved }: Props) {
  const t = useText()
  return (
    <SlidePanel
      open={isOpen && connection !== undefined}
      onClose={onClose}
      title={t('admin.communications.connections.discordTitle')}
    >
      {connection && <Channels key={connection.id} connection={connection} onSaved={onSaved} />}
    </SlidePanel>
  )
}
