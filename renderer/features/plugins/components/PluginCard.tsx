/*
 * Draws one plugin of the catalog as a pressable card with a line of status at its foot. The
 * installed record decides where a press goes: to managing if there is one, to installing if not.
 * The card checks no permission itself and only shows the state it is given, so the caller has to
 * refuse what is not allowed.
 */
import { Check, TriangleAlert } from 'lucide-react'
import type { CatalogPlugin, InstalledPlugin } from '../../../api/plugins.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { PremiumCard } from '../../../ui/PremiumCard.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { categoryStyle } from '../logic/catalog.ts'
import { PluginIcon } from './PluginIcon.tsx'

interface Props {
  plugin: CatalogPlugin
  /**
   * Undefined means the plugin is not installed in this workspace; its presence switches both the
   * foot and the press.
   */
  installed: InstalledPlugin | undefined
  onInstall(slug: string): void
  onManage(slug: string): void
  /** The person may not install plugins. */
  adminOnly?: boolean
  index?: number
  comingSoon?: boolean
}

/**
 * Shared with the drawer, so that card and drawer agree on when a connection counts as lost.
 */
export const needsReconnect = ({ configStatus }: InstalledPlugin) => configStatus === 'needs_reconnect'

function InstalledBadge({ plugin }: { plugin: InstalledPlugin }) {
  const t = useText()
  // Comes before the check of enabled: a plugin that is switched on but has lost its connection
  // shows the warning and not the green badge.
  if (needsReconnect(plugin))
    return (
      <Tooltip text={t('plugins.card.needsReconnectHint')}>
        <Badge variant="warning">
          <TriangleAlert aria-hidden />
          {t('plugins.card.needsReconnect')}
        </Badge>
      </Tooltip>
    )
  return (
    <Tooltip text={t(plugin.enabled ? 'plugins.card.enabled' : 'plugins.card.disabled')}>
      <Badge variant={plugin.enabled ? 'success' : 'default'}>
        {plugin.enabled && <Check aria-hidden />}
        {t('plugins.card.installed')}
      </Badge>
    </Tooltip>
  )
}

/**
 * The two flags are optional and count as false when left out.
 */
export function PluginCard({ plugin, installed, onInstall, onManage, index, ...state }: Props) {
  const { adminOnly = false, comingSoon = false } = state
  const t = useText()
  const { slug, name, description, category, version } = plugin
  const { hue, tint } = categoryStyle(category)
  // The foot shows the first state that applies: coming soon, installed, admin only, install. An
  // installed plugin thus keeps its badge for somebody who may not install. An admin-only card
  // stays pressable and still calls onInstall, which leaves the caller to explain the refusal;
  // only coming soon disables the card.
  return (
    <PremiumCard
      index={index}
      tint={tint}
      disabled={comingSoon}
      className={comingSoon ? 'saturate-50' : ''}
      onClick={() => (installed ? onManage(slug) : onInstall(slug))}
    >
      <div className="flex items-start justify-between gap-3">
        <PluginIcon slug={slug} category={category} />
        <Tag hue={hue}>{textFor(`plugins.categories.${category}`, category)}</Tag>
      </div>
      <h2 className="mt-3 text-md leading-5 font-semibold wrap-anywhere">{name}</h2>
      <Tooltip text={description} onlyWhenTruncated className="mt-1 mb-3 block">
        <p className="line-clamp-2 text-xs leading-4.5 text-muted">{description}</p>
      </Tooltip>
      <div className="mt-auto flex min-h-6 items-center justify-between gap-3 text-xs text-faint">
        <span>v{version}</span>
        {comingSoon ? (
          <Tooltip text={t('plugins.card.comingSoonHint')}>
            <Badge>{t('plugins.card.comingSoon')}</Badge>
          </Tooltip>
        ) : installed ? (
          <InstalledBadge plugin={installed} />
        ) : adminOnly ? (
          t('plugins.card.adminOnly')
        ) : (
          <span className="font-medium text-accent-text">{t('plugins.card.install')}</span>
        )}
      </div>
    </PremiumCard>
  )
}
