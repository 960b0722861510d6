/*
 * Keeps which plugins a workspace has installed and how they are configured. checkConfig judges
 * the shape of a configuration and throws; keepPlugin doesn't call it, but runs refusalOf, whose
 * answer only decides the stored status. installedPlugins joins the rows with the catalog for
 * replies.
 */
import type { InstalledPlugin, PluginConfigSchema } from '../../renderer/api/plugins.ts'
import { accounts } from '../server/accounts.ts'
import { Refusal } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { now } from '../server/input.ts'
import { pluginCatalog } from './plugin-catalog.ts'

/** A plugin that a workspace has installed. Its configuration stays here: no reply holds it. */
export interface PluginRow {
  id: string
  workspaceId: string
  slug: string
  enabled: boolean
  configStatus: string
  installedById: string
  installedAt: string
  config: Record<string, unknown>
}
export const workspacePlugins = (cloud: Cloud) => cloud.table<PluginRow>('workspacePlugins')

/**
 * Slugs repeat across workspaces, so a row is found by both. keepPlugin relies on this to have one
 * row for each pair.
 */
export const pluginRowOf = (cloud: Cloud, workspaceId: string, slug: string) =>
  workspacePlugins(cloud)
    .of('workspaceId', workspaceId)
    .find((row) => row.slug === slug)

/** Nothing outside can be reached from here: names that never resolve fail, and so does a password "wrong". */
export function refusalOf(config: Record<string, unknown>): string | undefined {
  // Only strings at the top level count, whatever their field is called; numbers and lists are
  // passed over.
  const values = Object.values(config).filter((value) => typeof value === 'string')
  if (values.includes('wrong')) return '535 5.7.8 Authentication failed'
  const host = values.find((value) => value.endsWith('.invalid'))
  // With smtpHost "mail.invalid" the answer is "getaddrinfo ENOTFOUND mail.invalid"; without such
  // a value it is undefined, which means accepted.
  return host && `getaddrinfo ENOTFOUND ${host}`
}

/** Installs a plugin, or gives the one that is there its new configuration. */
export function keepPlugin(
  cloud: Cloud,
  place: { workspaceId: string; slug: string; userId: string },
  config?: Record<string, unknown>,
): PluginRow {
  const { workspaceId, slug, userId } = place
  const row = pluginRowOf(cloud, workspaceId, slug)
  const configStatus = config && refusalOf(config) ? 'needs_reconnect' : 'ready'
  // Installing again hands over neither enabled nor who installed it and when: those are set only
  // for a new row.
  if (row) return workspacePlugins(cloud).change(row.id, { configStatus, ...(config && { config }) })
  return workspacePlugins(cloud).add({
    workspaceId,
    slug,
    enabled: true,
    configStatus,
    installedById: userId,
    installedAt: now(),
    config: config ?? {},
  })
}

export function installedPlugins(cloud: Cloud, workspaceId: string, language?: 'en' | 'fr'): InstalledPlugin[] {
  const catalog = new Map(pluginCatalog(language).map((plugin) => [plugin.slug, plugin]))
  return workspacePlugins(cloud)
    .of('workspaceId', workspaceId)
    .flatMap(({ slug, enabled, configStatus, installedById, installedAt }) => {
      const plugin = catalog.get(slug)
      // A row whose slug the catalog no longer has is left out instead of failing the whole list.
      if (!plugin) return []
      const { name, description, version } = plugin
      const by = accounts(cloud).get(installedById)
      const installedBy = by ? { name: by.name } : null
      return { slug, name, description, version, enabled, configStatus, installedBy, installedAt }
    })
}

const isOfType = (value: unknown, type: string) => {
  // These two are no results of typeof. The text "587" is no integer, and neither is 587.5.
  if (type === 'integer') return Number.isInteger(value)
  if (type === 'array') return Array.isArray(value)
  return typeof value === type
}

/** Refuses a configuration that its schema doesn't describe. */
export function checkConfig({ properties, required = [] }: PluginConfigSchema, config: Record<string, unknown>) {
  const refuse = (field: string) => {
    throw new Refusal(400, 'INVALID_REQUEST_BODY', `${field} is missing or wrong.`)
  }
  // Compared with undefined and the empty text rather than tested for truth, so that useTls: false
  // or a port of 0 counts as given.
  for (const field of required) if (config[field] === undefined || config[field] === '') refuse(field)
  for (const [field, property] of Object.entries(properties ?? {})) {
    // A property without a type is taken as text; with several types, one match is enough.
    const type = property?.type ?? 'string'
    const types = typeof type === 'string' ? [type] : type
    if (config[field] !== undefined && !types.some((one) => isOfType(config[field], one))) refuse(field)
  }
}
