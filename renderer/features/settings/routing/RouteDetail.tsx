/*
 * Shows the route of one purpose and turns what the person does with it into a new list of
 * sources. Adding, moving and removing each build a changed copy and pass it to `arrange`; nothing
 * is edited in place, and the new order comes back through `routing`. The rows join the stored
 * sources with what the catalogue says of them now, so a source that is gone from the catalogue
 * can still be shown, moved and removed.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import type { AiRoutingCatalogCandidate } from '../../../api/ai-config.ts'
import { useText } from '../../../core/i18n.ts'
import { focusHeirOf } from '../../../ui/behaviour/focus-heir.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { useFocusBack } from '../frame/useFocusBack.ts'
import { AddSource } from './AddSource.tsx'
import { AiRoutingCandidateRow } from './AiRoutingCandidateRow.tsx'
import {
  aiRouteCandidateKey,
  isDefaultRoutingSource,
  normalizeAiRouteCandidate,
  resolveRouteCandidate,
  routingEmptyStateText,
  type EditablePurpose,
} from './routes.ts'
import type { Routing } from './use-routing.ts'

/** The sources of one purpose, in the order in which they are asked. */
export function RouteDetail({ routing, purpose }: { routing: Routing; purpose: EditablePurpose }) {
  const t = useText()
  const [isAdding, setAdding] = useState(false)
  const addButton = useFocusBack(isAdding)
  const { routes, catalog, arrange } = routing
  // The one list that the rest goes by: a row finds its source by index, and the source that must
  // stay is recognised by being the same object. Sorting or copying its entries on the way would
  // break both.
  const candidates = routes.find((route) => route.purpose === purpose)?.candidates ?? []
  const offered = catalog?.candidatesByPurpose?.[purpose] ?? []
  // One row for each source, in the same order, so `rows[at]` and `candidates[at]` are about the
  // same one. Changes are made to `candidates`, since the rows carry catalogue texts that don't
  // belong in a route.
  const rows = candidates.map((candidate) => resolveRouteCandidate(candidate, offered, t('aiRouting.currentModel')))
  /** One of them has to stay. */
  const lastResorts = candidates.filter((candidate) => isDefaultRoutingSource(purpose, candidate))
  const emptyText = t(routingEmptyStateText(purpose, catalog))

  const add = (source: AiRoutingCatalogCandidate) => {
    const key = aiRouteCandidateKey(source)
    // Checked here too, although the picker disables such buttons: rows use this key as their
    // React key, so it may occur only once in a route.
    if (source.status !== 'available' || candidates.some((one) => aiRouteCandidateKey(one) === key)) return
    // A new source goes to the end and is asked last. Normalizing leaves out its label, status and
    // other catalogue data.
    arrange(purpose, [...candidates, normalizeAiRouteCandidate(source)])
    setAdding(false)
  }
  const move = (at: number, by: 1 | -1) => {
    // Past either end one of the two is undefined, at index -1 for example, and the move does
    // nothing.
    const [one, other] = [candidates[at], candidates[at + by]]
    // Swaps two neighbours in copies. For a, b, c with `at` 2 and `by` -1, the first step gives a,
    // b, b and the second a, c, b.
    if (one && other) arrange(purpose, candidates.with(at, other).with(at + by, one))
  }
  return (
    <div className="min-w-0 flex-1 p-3">
      <div className="mb-3 flex flex-wrap items-center gap-x-3 gap-y-2">
        <div className="min-w-[min(100%,14rem)] flex-1">
          <p className="flex flex-wrap items-center gap-2">
            <span className="font-semibold">{t(`aiRouting.purpose.${purpose}.label`)}</span>
            <Badge className="max-w-full">
              <span className="truncate">{rows[0]?.label ?? t('aiRouting.noSource')}</span>
            </Badge>
          </p>
          <p className="mt-0.5 text-xs leading-4.5 text-muted">{t(`aiRouting.purpose.${purpose}.description`)}</p>
        </div>
        <Button
          ref={addButton}
          variant="secondary"
          size="sm"
          aria-expanded={isAdding}
          onClick={() => setAdding(!isAdding)}
        >
          <Plus size={14} aria-hidden />
          {t('aiRouting.addSource')}
        </Button>
      </div>
      {isAdding && (
        <AddSource
          offered={offered}
          taken={candidates.map(aiRouteCandidateKey)}
          emptyText={emptyText}
          onAdd={add}
          onClose={() => setAdding(false)}
        />
      )}
      {rows.length === 0 ? (
        <div className="rounded-lg border border-dashed border-line-strong px-4 py-6 text-center">
          <p className="font-medium">{t('aiRouting.noSourceConfigured')}</p>
          <p className="mx-auto mt-1 max-w-90 text-xs leading-4.5 text-muted">{emptyText}</p>
        </div>
      ) : (
        <ol className="grid gap-1.5">
          {rows.map((row, at) => (
            <AiRoutingCandidateRow
              key={aiRouteCandidateKey(candidates[at]!)}
              candidate={row}
              place={at}
              isLast={at === rows.length - 1}
              isKept={lastResorts.length === 1 && lastResorts[0] === candidates[at]}
              onMove={(by) => move(at, by)}
              onRemove={() => {
                // Has to run before the route changes: the focused button goes away with its row,
                // and afterwards there would be nothing to start from.
                focusHeirOf(document.activeElement).watch()
                arrange(purpose, candidates.toSpliced(at, 1))
              }}
            />
          ))}
        </ol>
      )}
    </div>
  )
}
