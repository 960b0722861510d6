import { callJson, callJsonOrNull, callList, inMinutes, workspaceApiPath } from './client.ts'
import type { PluginTestResult } from './plugin-accounts.ts'

export interface PluginPropertySchema {
  type?: string | readonly string[]
  anyOf?: readonly PluginPropertySchema[] | null
  oneOf?: readonly PluginPropertySchema[] | null
  description?: string | null
  default?: unknown
}

/** What a plugin asks for when it is installed, as JSON Schema. */
export interface PluginConfigSchema {
  properties?: Record<string, PluginPropertySchema | null> | null
  required?: readonly string[]
}

interface Plugin {
  /** The same in the catalogue and in a workspace. */
  slug: string
  name: string
  description: string
  version: string
}

export interface CatalogPlugin extends Plugin {
  /** One of those that the page filters by, or any other word. */
  category: string
  configSchema?: PluginConfigSchema | null
}

export interface InstalledPlugin extends Plugin {
  enabled: boolean
  /** `needs_reconnect` when it must be connected again; the other values mean nothing here. */
  configStatus?: string | null
  installedBy?: { name: string } | null
  installedAt: string
}

/** Secrets among the values travel in the body alone, and no reply brings them back. */
export type PluginConfig = Record<string, unknown>

export const fetchAvailablePlugins = () => callList<CatalogPlugin>('GET', '/plugins', 'plugins.errors.fetchAvailable')

export const fetchInstalledPlugins = (org: string, ws: string) =>
  callList<InstalledPlugin>('GET', workspaceApiPath(org, ws)`/plugins`, 'plugins.errors.fetchInstalled')

export const installPlugin = (org: string, ws: string, slug: string, config: PluginConfig) =>
  callJsonOrNull<unknown>('POST', workspaceApiPath(org, ws)`/plugins/${slug}/install`, 'plugins.errors.install', {
    mayBeList: true,
    json: { config },
  })

export const updatePluginConfig = (org: string, ws: string, slug: string, config: PluginConfig) =>
  callJsonOrNull<unknown>('PUT', workspaceApiPath(org, ws)`/plugins/${slug}/config`, 'plugins.errors.updateConfig', {
    mayBeList: true,
    json: { config },
  })

export const testPluginConfig = (org: string, ws: string, slug: string, config: PluginConfig) =>
  callJson<PluginTestResult>(
    'POST',
    workspaceApiPath(org, ws)`/plugins/${slug}/test`,
    'plugins.errors.testConnection',
    {
      ...inMinutes(),
      json: { config },
    },
  )

export const togglePlugin = (org: string, ws: string, slug: string) =>
  callJson<{ enabled: boolean }>('PATCH', workspaceApiPath(org, ws)`/plugins/${slug}/toggle`, 'plugins.errors.toggle')

export const uninstallPlugin = (org: string, ws: string, slug: string) =>
  callJsonOrNull<unknown>('DELETE', workspaceApiPath(org, ws)`/plugins/${slug}`, 'plugins.errors.uninstall', {
    mayBeList: true,
  })
