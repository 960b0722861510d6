import type { CatalogPlugin, InstalledPlugin } from '../../../api/plugins.ts'
import type { WorkspacePermission } from '../../../api/permissions.ts'
import { compareNames } from '../../../core/names.ts'
import type { Hue } from '../../../ui/format/hues.ts'

export const PLUGIN_CATEGORIES = ['all', 'dev-tools', 'communication', 'productivity', 'automation'] as const
export type PluginCategory = (typeof PLUGIN_CATEGORIES)[number]

/** The colour of its word, and the tint of its card. */
const PLUGIN_CATEGORY_STYLES: Record<string, { hue: Hue; tint: 'indigo' | 'violet' | 'amber' | 'emerald' }> = {
  'dev-tools': { hue: 'blue', tint: 'indigo' },
  communication: { hue: 'violet', tint: 'violet' },
  productivity: { hue: 'amber', tint: 'amber' },
  automation: { hue: 'emerald', tint: 'emerald' },
}
export const categoryStyle = (category: string) =>
  Object.hasOwn(PLUGIN_CATEGORY_STYLES, category)
    ? PLUGIN_CATEGORY_STYLES[category]!
    : ({ hue: 'slate', tint: 'indigo' } as const)

/** Announced: nobody can install these yet, whatever the catalogue says. */
const COMING_SOON_PLUGINS = new Set(
  `cloudflare cursor datadog figma gitlab google-drive grafana intercom jira linear microsoft-365 netlify notion
  prometheus sentry slack stripe vercel zendesk`.split(/\s+/),
)
export const isComingSoon = (slug: string) => COMING_SOON_PLUGINS.has(slug)

/** The cards to show: what is coming soon stands last. */
export function pluginsInView(catalog: readonly CatalogPlugin[], category: PluginCategory, search: string) {
  const wanted = search.trim() && search.toLowerCase()
  return catalog
    .filter((plugin) => category === 'all' || plugin.category === category)
    .filter(({ name, description }) => [name, description].some((said) => said?.toLowerCase().includes(wanted)))
    .toSorted((a, b) => Number(isComingSoon(a.slug)) - Number(isComingSoon(b.slug)) || compareNames(a.name, b.name))
}

/** The services that have a panel of their own, under their slug. */
const SERVICES = ['github', 'discord', 'email', 'x'] as const
export type ServiceSlug = (typeof SERVICES)[number]
export const isService = (slug: string): slug is ServiceSlug => (SERVICES as readonly string[]).includes(slug)

/** What the address says is open: `install:webhooks`, `config:webhooks` or a service. */
export type PluginPanel = ServiceSlug | `install:${string}` | `config:${string}`

export function parsePluginPanel(value: string | null) {
  if (!value) return null
  if (isService(value)) return { kind: 'service', slug: value } as const
  const [, kind, slug] = /^(install|config):(.+)$/s.exec(value) ?? []
  return kind && slug ? { kind: kind as 'install' | 'config', slug } : null
}

export type Refused = 'comingSoon' | 'adminOnly'

/** Why a person may not open a plugin, by its card or by an address. */
export function refusalOf(
  slug: string,
  needs: 'install' | 'manage',
  can: (permission: WorkspacePermission) => boolean,
): Refused | null {
  if (isComingSoon(slug)) return 'comingSoon'
  return can('plugin.install') || (needs === 'manage' && can('plugin.configure')) ? null : 'adminOnly'
}

interface Known {
  catalog: readonly CatalogPlugin[]
  installed: readonly InstalledPlugin[]
}

/** Whether an address names something that can be open; if it is refused, why. */
export function checkPluginPanel(
  value: string,
  { catalog, installed }: Known,
  can: (permission: WorkspacePermission) => boolean,
): 'open' | 'unknown' | Refused {
  const panel = parsePluginPanel(value)
  if (!panel) return 'unknown'
  const { kind, slug } = panel
  const known = kind === 'install' ? catalog : installed
  if (kind !== 'service' && !known.some((plugin) => plugin.slug === slug)) return 'unknown'
  return refusalOf(slug, kind === 'install' ? 'install' : 'manage', can) ?? 'open'
}
