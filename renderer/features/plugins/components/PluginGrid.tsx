/*
 * Shows the plugin catalogue of the current workspace as a grid of cards under a toolbar with
 * category tabs and a search field. The catalogue, the installed plugins and the load state come
 * from the page context, while the search text and the category live here and narrow the list on
 * every render. Loading comes before all else; an error takes over the pane only when there is no
 * catalogue to show, and otherwise sits above the cards. Installing and managing are handed on to
 * the parent through the cards.
 */
import { useState } from 'react'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { PaneEmpty, PaneFailed } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import { Toolbar } from '../../../ui/layout/Toolbar.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { usePluginsPage } from '../data/page-context.ts'
import { isComingSoon, PLUGIN_CATEGORIES, pluginsInView, type PluginCategory } from '../logic/catalog.ts'
import { PluginCard } from './PluginCard.tsx'

const GRID = 'grid gap-3 p-4 @2xl:grid-cols-2 @5xl:grid-cols-3'

/**
 * Six placeholders fade in one after another, 50 ms apart: the first at 0 ms, the last at 250 ms.
 * The status role and the hidden text tell a screen reader what the grey boxes mean.
 */
function LoadingCards() {
  const t = useText()
  return (
    <div role="status" className={GRID}>
      <span className="sr-only">{t('common.loading')}</span>
      {Array.from({ length: 6 }, (_, card) => (
        // oxlint-disable-next-line react/no-array-index-key -- they are all alike
        <div key={card} className="animate-fade-in" style={{ animationDelay: `${card * 50}ms` }}>
          <Skeleton className="h-42 rounded-lg" />
        </div>
      ))}
    </div>
  )
}

interface Props {
  onInstall(slug: string): void
  onManage(slug: string): void
}

/** The catalogue, narrowed down by category and search. */
export function PluginGrid({ onInstall, onManage }: Props) {
  const t = useText()
  const { can } = usePermissions()
  const { orgSlug, wsSlug, plugins } = usePluginsPage()
  const { catalog, installed, isLoading, error, reload } = plugins
  const [search, setSearch] = useState('')
  const [category, setCategory] = useState<PluginCategory>('all')

  // Used by both error displays; void drops the promise, since neither waits for it.
  const retry = () => void reload({ showLoading: true })
  const shown = pluginsInView(catalog, category, search)
  // Lets each card find its installed counterpart by slug without searching the list again. A
  // plugin that is not installed gets undefined.
  const bySlug = new Map(installed.map((plugin) => [plugin.slug, plugin]))
  return (
    <>
      <Toolbar end={<SearchField value={search} onChange={setSearch} label={t('plugins.searchPlaceholder')} />}>
        <Segments
          size="sm"
          label={t('plugins.categories.label')}
          tabs={PLUGIN_CATEGORIES.map((id) => ({ id, label: t(`plugins.categories.${id}`) }))}
          current={category}
          onChange={setCategory}
        />
      </Toolbar>
      {isLoading ? (
        <div className="@container min-h-0 flex-1 overflow-hidden">
          <LoadingCards />
        </div>
      ) : error && !catalog.length ? (
        <PaneFailed description={error} onRetry={retry} />
      ) : (
        <>
          {error && (
            <RetryCallout className="mx-4 mt-4" onRetry={retry}>
              {error}
            </RetryCallout>
          )}
          {shown.length ? (
            <ScrollArea place={`plugins ${orgSlug}/${wsSlug} ${category}`} className="@container">
              <div className={GRID}>
                {shown.map((plugin, index) => (
                  <PluginCard
                    key={plugin.slug}
                    plugin={plugin}
                    installed={bySlug.get(plugin.slug)}
                    onInstall={onInstall}
                    onManage={onManage}
                    index={index}
                    comingSoon={isComingSoon(plugin.slug)}
                    adminOnly={!can('plugin.install')}
                  />
                ))}
              </div>
            </ScrollArea>
          ) : (
            !error && (
              <PaneEmpty
                title={t(search ? 'plugins.emptySearch' : 'plugins.emptyTitle')}
                description={t(search ? 'plugins.emptySearchDescription' : 'plugins.emptyDescription')}
              />
            )
          )}
        </>
      )}
    </>
  )
}
