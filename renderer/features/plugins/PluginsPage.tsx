/*
 * Shows the plugins of one workspace and opens their panels. What is open is held by the panel
 * state as a short address: a press on a card checks permission and then sets it, and an address
 * that arrives in another way is checked afterwards and taken back if refused. The modal, the
 * drawer and the service panels all stay rendered and are told what to show. Everything is keyed
 * by workspace, so a switch starts afresh.
 */
import { ArrowLeft, Blocks, WandSparkles } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useLocation } from 'react-router'
import { useNotifications } from '../../contexts/notifications.tsx'
import { useOnboarding } from '../../contexts/onboarding.ts'
import { useWorkspaceSlugs } from '../../contexts/org-workspace.tsx'
import { usePermissions } from '../../contexts/permissions.ts'
import { workspacePath } from '../../contexts/session/last-workspace.ts'
import { useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'
import { ButtonLink } from '../../ui/ButtonLink.tsx'
import { Callout } from '../../ui/layout/Callout.tsx'
import { ScreenHeader } from '../../ui/layout/ScreenHeader.tsx'
import { PluginDrawer } from './components/PluginDrawer.tsx'
import { PluginGrid } from './components/PluginGrid.tsx'
import { PluginConfigModal } from './config/PluginConfigModal.tsx'
import { useAccountConnect } from './data/account-connect.ts'
import { useGithubConnect } from './data/github-connect.ts'
import { usePluginOperations } from './data/operations.ts'
import { PluginsPageContext, usePluginsPage, type PluginsPageState } from './data/page-context.ts'
import { usePluginPanel } from './data/panel.ts'
import { usePluginsData } from './data/plugins.ts'
import { checkPluginPanel, isService, parsePluginPanel, refusalOf, type Refused } from './logic/catalog.ts'
import { DiscordWorkspacePanel } from './panels/DiscordWorkspacePanel.tsx'
import { EmailWorkspacePanel } from './panels/EmailWorkspacePanel.tsx'
import { GitHubWorkspacePanel } from './panels/GitHubWorkspacePanel.tsx'
import { XWorkspacePanel } from './panels/XWorkspacePanel.tsx'

/**
 * The reason for the refusal is part of the text key, so each reason passed here needs a text
 * under plugins.notifications.
 */
function useRefusal() {
  const t = useText()
  const { addNotification } = useNotifications()
  return (refused: Refused) => addNotification({ type: 'info', message: t(`plugins.notifications.${refused}`) })
}

/** Takes an address back that opens nothing, or what its card would refuse. */
function useAddressCheck({ plugins, panel }: PluginsPageState) {
  const { can } = usePermissions()
  const refuse = useRefusal()
  const { value } = panel
  // Counts as open until the plugins are known and loaded. Judged earlier, a good address could be
  // taken back just because its plugin is not in the list yet.
  const answer = value && plugins.isKnown && !plugins.isLoading ? checkPluginPanel(value, plugins, can) : 'open'
  // An effect event sees the latest value, panel and permissions without making the effect run
  // again whenever one of them changes.
  const takeBack = useEffectEvent((refused: string) => {
    if (value) panel.close(value)
    // These two reasons are told to the person. Other refused addresses are closed without a word.
    if (refused === 'comingSoon' || refused === 'adminOnly') refuse(refused)
  })
  // The value is a dependency too: two bad addresses in a row can give the same answer, and the
  // second must be taken back as well.
  useEffect(() => {
    if (answer !== 'open') takeBack(answer)
  }, [answer, value])
  // Null while an address is refused, so no modal or drawer is filled in the render before it is
  // closed.
  return answer === 'open' && plugins.isKnown ? parsePluginPanel(value) : null
}

function Header() {
  const t = useText()
  const place = usePluginsPage()
  const { open } = useOnboarding()
  // Location state is null on a plain visit and can hold anything, hence the fallback and the
  // strict comparison with true below.
  const { setupPaused } = (useLocation().state ?? {}) as { setupPaused?: unknown }
  return (
    <>
      {setupPaused === true && (
        <Callout
          role="status"
          className="mx-4 mt-4"
          action={
            <Button variant="secondary" size="sm" onClick={() => open()}>
              <WandSparkles size={14} aria-hidden />
              {t('plugins.resumeSetup')}
            </Button>
          }
        >
          {t('plugins.setupPaused')}
        </Callout>
      )}
      <ScreenHeader icon={<Blocks aria-hidden />} title={t('plugins.title')} detail={t('plugins.subtitle')}>
        <ButtonLink variant="ghost" to={`${workspacePath(place)}/settings`}>
          <ArrowLeft size={14} aria-hidden />
          {t('plugins.backToSettings')}
        </ButtonLink>
      </ScreenHeader>
    </>
  )
}

function Content({ page }: { page: PluginsPageState }) {
  const { plugins, panel } = page
  const { can } = usePermissions()
  const refuse = useRefusal()
  const operations = usePluginOperations()
  const [guildId, setGuildId] = useState<string | null>(null)
  // The keys are the slugs of the services, because openPlugin looks connections up by slug. Email
  // has no entry. A Discord connection that reports an id also selects that server; without an id
  // the selection stays.
  const connections = {
    github: useGithubConnect(page),
    discord: useAccountConnect('discord', page, { onConnected: (id) => id && setGuildId(id) }),
    x: useAccountConnect('x', page),
  }
  const opened = useAddressCheck(page)

  // Permission comes first, so a refused press leaves the panel untouched. A service opens under
  // its bare slug; a plugin called notes opens as install:notes or config:notes.
  const openPlugin = (slug: string, needs: 'install' | 'manage') => {
    const refused = refusalOf(slug, needs, can)
    if (refused) return refuse(refused)
    if (!isService(slug)) return panel.open(needs === 'install' ? `install:${slug}` : `config:${slug}`)
    // Removes the error of an earlier attempt, which would otherwise greet the person on opening.
    // Email is left out as it has no connection here.
    if (slug !== 'email') connections[slug].clearError()
    panel.open(slug)
  }
  // Gives the slug only if the open address is of this kind. Otherwise it is undefined, matches no
  // plugin below, and the modal or drawer gets nothing to show.
  const named = (kind: 'install' | 'config') => (opened?.kind === kind ? opened.slug : undefined)
  const installing = plugins.catalog.find(({ slug }) => slug === named('install'))
  const managing = plugins.installed.find(({ slug }) => slug === named('config'))
  return (
    <div className="flex h-full min-h-0 flex-col">
      <Header />
      <PluginGrid onInstall={(slug) => openPlugin(slug, 'install')} onManage={(slug) => openPlugin(slug, 'manage')} />
      <PluginConfigModal
        plugin={installing}
        onClose={() => installing && panel.close(`install:${installing.slug}`)}
        onInstall={operations.install}
        onTest={operations.test}
      />
      <PluginDrawer
        plugin={managing}
        onClose={() => managing && panel.close(`config:${managing.slug}`)}
        onToggle={operations.toggle}
        onUninstall={operations.uninstall}
      />
      <GitHubWorkspacePanel connection={connections.github} />
      <DiscordWorkspacePanel connection={connections.discord} selected={guildId} onSelect={setGuildId} />
      <EmailWorkspacePanel />
      <XWorkspacePanel connection={connections.x} />
    </div>
  )
}

function WorkspacePlugins({ orgSlug, wsSlug }: { orgSlug: string; wsSlug: string }) {
  // The same object goes to the children by context and to Content as a prop, so both work on one
  // set of plugins and one panel.
  const page = { orgSlug, wsSlug, plugins: usePluginsData(orgSlug, wsSlug), panel: usePluginPanel() }
  return (
    <PluginsPageContext value={page}>
      <Content page={page} />
    </PluginsPageContext>
  )
}

/** Whatever is open or under way here belongs to one workspace, and goes with it. */
export default function PluginsPage() {
  const place = useWorkspaceSlugs()
  // Without both slugs there is no workspace to load for, so the data hooks further down are not
  // mounted.
  if (!place.orgSlug || !place.wsSlug) return null
  // A changed key mounts a new tree. Open connections, the selected guild and other state of the
  // former workspace cannot leak into the next.
  return <WorkspacePlugins key={`${place.orgSlug}/${place.wsSlug}`} {...place} />
}
