/*
 * Draws the side panel in which a workspace connects Discord, picks one of its guilds, and
 * activates, configures or removes it. The connect flow and the selected guild id come from the
 * parent, while the status comes from the plugins page context. `useDiscordServers` turns the
 * selection into the current guild, its channels and the calls that change it. These calls go
 * through a single `useRowActions` runner, whose busy id and error text the markup reads back.
 * Removal takes two steps: the detail view only stores a guild id, and the confirm dialog then
 * starts the call.
 */
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import type { AccountConnect } from '../data/account-connect.ts'
import { useDiscordServers } from '../data/discord-servers.ts'
import { useRowActions } from '../data/operations.ts'
import { usePluginsPage } from '../data/page-context.ts'
import { DiscordGuildDetail, DiscordGuildRow } from './DiscordServer.tsx'
import { ConnectButton, ErrorLine, ServiceSummary, Waiting } from './ServiceSummary.tsx'

interface Props {
  connection: AccountConnect
  selected: string | null
  /**
   * The rows below pass a guild id. The same callback also goes to `useDiscordServers`, and null
   * is allowed as "no guild".
   */
  onSelect(guildId: string | null): void
}

export function DiscordWorkspacePanel({ connection, selected, onSelect }: Props) {
  const t = useText()
  const { plugins, panel } = usePluginsPage()
  const { discord: status, discordError, installed, isLoading } = plugins
  // `stop` can be missing. The waiting note then has no cancel button and uses the popup text in
  // place of the browser text.
  const { isPending, error, start, stop } = connection
  const servers = useDiscordServers(selected, onSelect)
  const actions = useRowActions()
  // Tells a removal apart from other changes, because `actions.busyId` names the guild at work but
  // not the kind of work.
  const [removing, setRemoving] = useState<string | null>(null)
  // Guild id the confirm dialog is asking about, or null while there is no question.
  const [asked, setAsked] = useState<string | null>(null)
  // Must be the same object as its entry in `status.guilds`, since the rows find the current one
  // by identity. Without it, no detail is drawn.
  const { current } = servers

  const isOpen = panel.value === 'discord'
  const [wasOpen, setWasOpen] = useState(isOpen)
  // Compared during render and not in an effect, so React renders again before the old state is
  // painted. Updating `wasOpen` makes the condition false on the next pass; without that it would
  // loop. Only opening clears the error, so a message from an earlier visit doesn't show up again.
  if (wasOpen !== isOpen) {
    setWasOpen(isOpen)
    if (isOpen) actions.clearError()
  }
  const isConnected = status.workspaceConnected
  /** A change may have been made, with only its answer lost. */
  const readAgain = () => void plugins.reload()
  // Runs a change under the guild's id, which is how `busyWith` can find it. The promise is
  // dropped, so the callers have nothing to wait for.
  const save = (guildId: string, change: () => Promise<unknown>) =>
    void actions.run(guildId, change, t('discord.workspacePanel.saveError'), readAgain)
  // Clearing `asked` first closes the dialog before the call starts. `removing` is set before the
  // run and cleared once it has settled, so it covers the whole time in which `busyId` may name
  // this guild.
  const remove = async (guildId: string) => {
    setAsked(null)
    setRemoving(guildId)
    await actions.run(guildId, () => servers.remove(guildId), t('discord.workspacePanel.removeError'), readAgain)
    setRemoving(null)
  }
  // While g1 is being removed, `busyId` and `removing` are both g1 and the answer for g1 is
  // 'removing'. With `removing` null it is 'saving', and for g2 it is null in both cases.
  const busyWith = (guildId: string) =>
    actions.busyId === guildId ? (removing === guildId ? 'removing' : 'saving') : null
  // The confirm dialog stands beside the slide panel and also depends on `isOpen`, so its question
  // can't stay on screen after the panel has closed.
  return (
    <>
      <SlidePanel
        open={isOpen}
        onClose={() => panel.close('discord')}
        title={t('discord.workspacePanel.title')}
        width={560}
      >
        <div className="grid gap-4">
          <ServiceSummary
            service="discord"
            isConnected={isConnected}
            notes={
              status.authMode === 'manual_token' && (
                <p className="mt-1 text-xs text-warning">{t('discord.workspacePanel.manualBanner')}</p>
              )
            }
          >
            <ConnectButton
              label={t('discord.workspacePanel.connectButton')}
              isPending={isPending}
              isLoading={isLoading}
              onClick={start}
            />
            {!installed.some(({ slug }) => slug === 'discord') && (
              <Badge>{t('discord.workspacePanel.pluginAutoInstall')}</Badge>
            )}
          </ServiceSummary>
          {isPending && (
            <Waiting onStop={stop}>
              {t(stop ? 'discord.workspacePanel.pendingInBrowser' : 'discord.workspacePanel.popupPending')}
            </Waiting>
          )}
          <ErrorLine>{error || discordError}</ErrorLine>
          <ErrorLine>{actions.error}</ErrorLine>
          {!isConnected && !isLoading && !isPending && (
            <EmptyState
              title={t('discord.workspacePanel.emptyTitle')}
              description={t('discord.workspacePanel.emptyDesc')}
            />
          )}
          {isConnected && (
            <section className="grid gap-2">
              <SectionHeading title={t('discord.workspacePanel.serversTitle')} level={3}>
                <span className="text-xs text-faint">
                  {t('discord.workspacePanel.serversCount', { count: status.guilds.length })}
                </span>
              </SectionHeading>
              <ul className="grid gap-2">
                {status.guilds.map((guild) => (
                  <DiscordGuildRow
                    key={guild.guildId}
                    guild={guild}
                    isActive={guild.guildId === status.activeGuildId}
                    isCurrent={guild === current}
                    onSelect={() => onSelect(guild.guildId)}
                  />
                ))}
              </ul>
              {current && (
                <DiscordGuildDetail
                  guild={current}
                  isActive={current.guildId === status.activeGuildId}
                  channels={servers.channels}
                  busy={busyWith(current.guildId)}
                  onActivate={() => save(current.guildId, () => servers.activate(current.guildId))}
                  onChannel={(channelId) =>
                    save(current.guildId, () => servers.setDefaultChannel(current.guildId, channelId))
                  }
                  onRemove={() => setAsked(current.guildId)}
                />
              )}
            </section>
          )}
          <p className="text-xs leading-4 text-faint">{t('discord.workspacePanel.messageContentNote')}</p>
        </div>
      </SlidePanel>
      <ConfirmDialog
        danger
        isOpen={isOpen && asked !== null}
        title={t('discord.workspacePanel.removeServerConfirmTitle')}
        message={t('discord.workspacePanel.removeServerConfirm')}
        confirmLabel={t('common.remove')}
        onConfirm={() => asked && void remove(asked)}
        onCancel={() => setAsked(null)}
      />
    </>
  )
}
