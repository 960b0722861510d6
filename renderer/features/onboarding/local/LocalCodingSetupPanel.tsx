/*
 * Shows the side panel that leads from choosing a computer, through its apps, to an agent working
 * on it. The default export waits for a user, an organisation and a workspace, then mounts
 * `Panel`, which creates one setup store and hands it to both sections. Their actions change that
 * store, and the panel renders again from it. While a command is pending the panel keeps polling,
 * and once an agent is created it refreshes the cached lists that should contain it.
 */
import { useQueryClient } from '@tanstack/react-query'
import { RefreshCw } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { useAuth } from '../../../contexts/auth.tsx'
import { useOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { usePlatform } from '../../../contexts/platform.tsx'
import { textFor, useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { agentsKey } from '../../agents/public.ts'
import { openThisComputer } from '../../desktop/public.ts'
import { projectKeys } from '../../projects/public.ts'
import { chosenOf, createLocalSetup, type LocalPlace } from '../data/local-setup.ts'
import { commandsOf } from '../logic/activation.ts'
import { AgentSection } from './AgentSection.tsx'
import { AppsSection } from './AppsSection.tsx'

const POLL_MS = 3000

interface Props {
  place: LocalPlace
  canCreate: boolean
  onClose(): void
}

function Panel({ place, canCreate, onClose }: Props) {
  const t = useText()
  const navigate = useNavigate()
  const platform = usePlatform()
  // The initializer runs once per mount, so the store keeps the place and desktop it was given
  // first. Another workspace or user reaches it only through a remount, which the key in the
  // default export forces.
  const [setup] = useState(() => createLocalSetup(place, platform?.desktop ?? null))
  const state = useStore(setup.state)
  const queries = useQueryClient()
  const { activation, readAt, busy, error, created } = state
  const { host } = chosenOf(state, place.workspaceId)
  // Null until the first activation has been read; the sections get these commands narrowed to
  // `state.hostId`.
  const commands = activation && commandsOf(activation, readAt)
  // Counts commands of any computer, so polling goes on even if the user selects a different one
  // meanwhile.
  const isWaiting = commands?.isAnyPending ?? false
  // Holds only once an activation is read and no host could be chosen from it. It then takes
  // precedence over both the error and the offer to download the desktop app.
  const isElsewhere = state.isElsewhere && activation !== null && !host

  useEffect(() => {
    setup.open()
    // Handed over as the cleanup itself, so `close` is called without a receiver and must not rely
    // on `this`.
    return setup.close
  }, [setup])
  useEffect(() => {
    // The effect depends on this boolean rather than on the commands, so a new reading does not
    // restart the chain while something is still pending.
    if (!isWaiting) return
    let isOver = false
    // Each reading takes the place of the one before it: a slow cloud needs the time to answer.
    const pollSoon = () => {
      // The wait starts after the answer: if a poll takes 5 s, the next one begins 8 s after it
      // did. `isOver` is checked before scheduling and again when the timer fires, so a timer left
      // over from the cleanup does not poll.
      if (!isOver) setTimeout(() => isOver || void setup.poll().then(pollSoon), POLL_MS)
    }
    pollSoon()
    return () => void (isOver = true)
  }, [setup, isWaiting])

  // Taken out as strings because the parent builds a new `place` object on each render; depending
  // on that object would invalidate the queries again each time.
  const { orgSlug, wsSlug } = place
  useEffect(() => {
    if (!created) return
    // The project may be open below, where the agent is to get its first card.
    const { members } = projectKeys({ orgSlug, wsSlug, projectId: created.projectId })
    for (const queryKey of [agentsKey(orgSlug, wsSlug), members]) void queries.invalidateQueries({ queryKey })
  }, [queries, created, orgSlug, wsSlug])

  /** The address of the next screen has no `setup`, so the panel is gone there. */
  const leaveFor = (path: string) => void navigate(`/o/${orgSlug}/w/${wsSlug}/${path}`)
  // What both sections share. An offline computer shows neither of them; one that does not accept
  // missions shows only the apps, where missions can be enabled.
  const given = { setup, state, place, commands: commands?.on(state.hostId) }
  return (
    <SlidePanel open onClose={onClose} title={t('activation.title')} width={520}>
      <div className="grid gap-5">
        <p className="leading-5 text-muted">{t('activation.description')}</p>
        <section className="grid gap-2">
          <SectionHeading title={t('activation.computer')} level={3}>
            <Button variant="ghost" size="sm" disabled={busy !== null} onClick={() => void setup.refresh()}>
              <RefreshCw size={14} aria-hidden className={busy === 'refresh' ? 'animate-spin' : ''} />
              {t('common.refresh')}
            </Button>
          </SectionHeading>
          {isElsewhere && (
            <Callout
              tone="warning"
              action={
                <Button
                  variant="secondary"
                  size="sm"
                  onClick={() => {
                    onClose()
                    openThisComputer()
                  }}
                >
                  {t('activation.changeServed')}
                </Button>
              }
            >
              {t('activation.wrongSession')}
            </Callout>
          )}
          {error && !isElsewhere && (
            <Callout tone="error" role="alert">
              {error}
            </Callout>
          )}
          {!activation && !error && <PaneLoading rows={3} label={t('common.loading')} />}
          {activation && host && (
            <SelectField
              ariaLabel={t('activation.computer')}
              value={host.id}
              disabled={busy !== null}
              options={activation.desktop.hosts.map(({ id, displayName, status }) => ({
                value: id,
                label: displayName,
                badge: textFor(`activation.host.${status}`, status),
              }))}
              onChange={setup.chooseHost}
            />
          )}
          {activation && !host && !isElsewhere && (
            <Callout
              action={
                <Button
                  variant="secondary"
                  size="sm"
                  onClick={() => platform?.openExternal(activation.desktop.downloadUrl)}
                >
                  {t('activation.download')}
                </Button>
              }
            >
              {t('activation.noDesktop')} {t('activation.openDesktop')}
            </Callout>
          )}
          {host?.status === 'offline' && <Callout tone="warning">{t('activation.offline')}</Callout>}
        </section>
        {host && host.status !== 'offline' && (
          <>
            <AppsSection {...given} host={host} desktop={platform?.desktop ?? null} />
            {host.acceptsMissions && <AgentSection {...given} canCreate={canCreate} leaveFor={leaveFor} />}
          </>
        )}
      </div>
    </SlidePanel>
  )
}

/** Leads to an agent that codes on this computer. */
export default function LocalCodingSetupPanel({ onClose }: { onClose(): void }) {
  const { user } = useAuth()
  const { currentOrg, currentWorkspace } = useOrgWorkspace()
  // Nothing is rendered until all three are known, so `Panel` can count on a complete place.
  if (!user || !currentOrg || !currentWorkspace) return null
  const { id: workspaceId, slug: wsSlug, myPermissions } = currentWorkspace
  // The key ties the panel to one workspace and one user. When either changes, React discards the
  // old panel with its store and its polling, and no choice carries over to the new place.
  return (
    <Panel
      key={`${workspaceId}/${user.id}`}
      place={{ orgSlug: currentOrg.slug, wsSlug, workspaceId, userId: user.id }}
      canCreate={myPermissions.includes('workspace.manage_members')}
      onClose={onClose}
    />
  )
}
