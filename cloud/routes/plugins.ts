/*
 * Serves the plugin endpoints: the catalogue for an account, and within a workspace the listing,
 * installing, configuring, testing, toggling and removing of plugins. Install and configure both
 * pass the body through configOf and then store it with keep, which also updates the GitHub
 * integration. Routes that act on an existing plugin start from installed, which answers 404 when
 * the workspace has no row for the slug.
 */
import type { PluginTestResult } from '../../renderer/api/plugin-accounts.ts'
import { addMailbox, disconnect, integrationsOf, type Service } from '../people/integrations.ts'
import { pluginCatalog } from '../people/plugin-catalog.ts'
import {
  checkConfig,
  installedPlugins,
  keepPlugin,
  pluginRowOf,
  refusalOf,
  workspacePlugins,
} from '../people/plugins.ts'
import { Refusal, type Routes, type WorkspaceCall } from '../server/api.ts'
import { fieldsOf, now } from '../server/input.ts'

const CONFIGURE = 'plugin.configure'
const SERVICES = new Set(['github', 'discord', 'x', 'email'])
const isService = (slug: string): slug is Service => SERVICES.has(slug)

const slugOf = ({ params }: WorkspaceCall) => params['slug'] ?? ''

/** The configuration of a call, for a plugin that exists and can be installed. */
function configOf(call: WorkspaceCall) {
  const plugin = pluginCatalog().find(({ slug }) => slug === slugOf(call))
  if (!plugin) throw new Refusal(404, 'NOT_FOUND', 'There is no such plugin.')
  // A body without config counts as an empty one and still goes through checkConfig.
  const { config = {} } = fieldsOf<{ config: Record<string, unknown> }>(call.body, { config: 'record' })
  checkConfig(plugin.configSchema ?? {}, config)
  return config
}

function installed(call: WorkspaceCall) {
  const row = pluginRowOf(call.cloud, call.workspace.id, slugOf(call))
  if (!row) throw new Refusal(404, 'NOT_FOUND', 'This plugin is not installed.')
  return row
}

/**
 * Install and configure both end here. A configuration that refusalOf objects to is still handed
 * to keepPlugin; for GitHub it only leaves workspaceConnected false.
 */
function keep(call: WorkspaceCall, config: Record<string, unknown>) {
  const { cloud, workspace, user } = call
  keepPlugin(cloud, { workspaceId: workspace.id, slug: slugOf(call), userId: user.id }, config)
  if (slugOf(call) === 'github')
    Object.assign(integrationsOf(cloud, workspace.id).github, {
      workspaceConnected: !refusalOf(config),
      authMode: 'manual_token',
      installationAccountLogin: null,
      connectedAt: now(),
    })
  return { ok: true }
}

/**
 * Judges the configuration in the body, not the stored one, so the plugin need not be installed. A
 * refusal comes back as an ordinary answer with ok false.
 */
async function test(call: WorkspaceCall): Promise<PluginTestResult> {
  const error = refusalOf(configOf(call))
  await call.cloud.pause(0.8)
  return error ? { ok: false, error } : { ok: true }
}

const routes: Routes = (api) => {
  api.account.get('/plugins', ({ user }) => pluginCatalog(user.language))
  api.workspace.get('/plugins', 'plugin.read', ({ cloud, workspace, user }) =>
    installedPlugins(cloud, workspace.id, user.language),
  )
  api.workspace.post('/plugins/:slug/install', 'plugin.install', (call) => {
    const config = configOf(call)
    // Only installing adds a mailbox; a later change of configuration goes through keep alone.
    if (slugOf(call) === 'email') addMailbox(call.cloud, call.workspace.id, config)
    return keep(call, config)
  })
  api.workspace.put('/plugins/:slug/config', CONFIGURE, (call) => {
    // Called only for its 404: keep is the same path that installing takes.
    installed(call)
    return keep(call, configOf(call))
  })
  api.workspace.post('/plugins/:slug/test', CONFIGURE, test)
  api.workspace.patch('/plugins/:slug/toggle', CONFIGURE, (call) => {
    const row = installed(call)
    if (row.configStatus === 'needs_reconnect')
      throw new Refusal(409, 'PLUGIN_NEEDS_RECONNECT', 'This plugin must be connected again.')
    return { enabled: workspacePlugins(call.cloud).change(row.id, { enabled: !row.enabled }).enabled }
  })
  api.workspace.delete('/plugins/:slug', CONFIGURE, (call) => {
    const { id, slug } = installed(call)
    workspacePlugins(call.cloud).remove(id)
    // Only the slugs in SERVICES have an integration to disconnect.
    if (isService(slug)) disconnect(call.cloud, call.workspace.id, slug)
    return { ok: true }
  })
}
export default routes
