/*
 * Lays out the routing settings: a header with the save state and a refresh button, a callout for
 * errors, and a list of purposes beside the route of the chosen one. Everything about routes,
 * loading and saving comes in through `routing`; the only state kept here is which purpose is
 * open. The list and the detail read the same `routes`, so a change made in the detail shows in
 * the counts at once. Until the policy is known the panel shows a loading state, or just the error
 * if loading failed.
 */
import { AudioLines, Brush, Check, Coins, Eye, Image, RefreshCw, Type, Zap } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { AutosaveStatus } from '../../../ui/AutosaveStatus.tsx'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { AI_ROUTING_EDITABLE_PURPOSES, type EditablePurpose } from './routes.ts'
import { RouteDetail } from './RouteDetail.tsx'
import type { Routing } from './use-routing.ts'

/**
 * Keyed by icon names as the catalogue may send them. The type is open because such a name needn't
 * be in this table; a missing one ends in the `Type` icon.
 */
const GLYPHS: Record<string, ReactNode> = {
  zap: <Zap />,
  coin: <Coins />,
  image: <Image />,
  eye: <Eye />,
  brush: <Brush />,
  audio: <AudioLines />,
}
/**
 * Used when the catalogue hasn't come yet, or has no icon for the purpose.
 */
const AI_ROUTING_PURPOSE_ICONS: Record<EditablePurpose, string> = { economic: 'coin', image: 'image', vision: 'eye' }

/** Says for each purpose which source answers, and which ones step in when it can't. */
export function AiRoutingEditor({ routing }: { routing: Routing }) {
  const t = useText()
  // The purpose is also the `key` of the detail, so choosing another one mounts it anew: a picker
  // left open for one purpose doesn't stay open for the next.
  const [purpose, setPurpose] = useState<EditablePurpose>('economic')
  // `saveError` goes before `loadError`: if both are set, the callout shows the failed save and
  // its button sends the save again instead of reloading.
  const { routes, isKnown, catalog, isLoading, loadError, saveError, state } = routing
  // Two fallbacks follow each other: a catalogue without an icon for `economic` gives `coin` and
  // so the coins, while a catalogue icon name unknown to `GLYPHS` skips the local table and gives
  // `Type`.
  const iconOf = (id: EditablePurpose) =>
    GLYPHS[catalog?.purposes.find((one) => one.purpose === id)?.icon ?? AI_ROUTING_PURPOSE_ICONS[id]] ?? <Type />
  // Counts what is arranged, saved or not and usable or not. With 0 the button says that the
  // purpose is still to be configured.
  const countOf = (id: EditablePurpose) => routes.find((route) => route.purpose === id)?.candidates.length ?? 0
  return (
    <section className="@container rounded-lg border border-line bg-base">
      <header className="flex flex-wrap items-center gap-x-3 gap-y-2 border-b border-line px-4 py-3">
        <div className="min-w-[min(100%,14rem)] flex-1">
          <h3 className="font-semibold">{t('aiRouting.title')}</h3>
          <p className="text-xs leading-4.5 text-muted">{t('aiRouting.subtitle')}</p>
        </div>
        {state !== 'idle' ? (
          <AutosaveStatus state={state} errorMessage={saveError} onRetry={routing.retry} />
        ) : (
          isKnown && (
            <Badge variant="success">
              <Check aria-hidden />
              {t('aiRouting.saveState.saved')}
            </Badge>
          )
        )}
        <Button variant="ghost" size="sm" aria-busy={isLoading} onClick={() => !isLoading && void routing.refresh()}>
          {isLoading ? <Spinner /> : <RefreshCw size={14} aria-hidden />}
          {t('aiRouting.refresh')}
        </Button>
      </header>
      {(loadError || saveError) && (
        <RetryCallout
          className="m-3"
          isRetrying={isLoading || state === 'saving'}
          isSave={Boolean(saveError)}
          onRetry={saveError ? routing.retry : routing.refresh}
        >
          {saveError || loadError}
        </RetryCallout>
      )}
      {isKnown ? (
        <div className="flex flex-col @3xl:flex-row">
          <div
            role="group"
            aria-label={t('aiRouting.purposes')}
            className="flex shrink-0 gap-1 overflow-x-auto p-2 @max-3xl:border-b @max-3xl:border-line @3xl:w-60 @3xl:flex-col @3xl:border-r @3xl:border-line"
          >
            {AI_ROUTING_EDITABLE_PURPOSES.map((id) => (
              <button
                key={id}
                type="button"
                aria-pressed={id === purpose}
                onClick={() => setPurpose(id)}
                className="flex shrink-0 items-center gap-3 rounded-md px-3 py-2 text-left transition hover:bg-hover aria-pressed:bg-press [&>svg]:size-4 [&>svg]:shrink-0 [&>svg]:text-muted"
              >
                {iconOf(id)}
                <span className="min-w-0">
                  <span className="block font-medium">{t(`aiRouting.purpose.${id}.label`)}</span>
                  <span className="block text-xs leading-4 text-muted">
                    {countOf(id) ? t('aiRouting.sourceCount', { count: countOf(id) }) : t('aiRouting.toConfigure')}
                  </span>
                </span>
              </button>
            ))}
          </div>
          <RouteDetail key={purpose} routing={routing} purpose={purpose} />
        </div>
      ) : (
        !loadError && <PaneLoading rows={3} />
      )}
    </section>
  )
}
