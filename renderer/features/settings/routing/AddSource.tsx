/*
 * Shows a searchable list of the sources that can be added to a route and hands the chosen one to
 * the parent. The offered sources are filtered by the search text, then split into labelled
 * groups, and each one becomes a button. Only the search text is kept here: the route and the open
 * state belong to the parent, which gets both back through the callbacks. Sources that can't be
 * chosen stay in the list, disabled, with the reason or a check mark beside them.
 */
import { Check } from 'lucide-react'
import { useState } from 'react'
import type { AiRoutingCatalogCandidate } from '../../../api/ai-config.ts'
import { useText } from '../../../core/i18n.ts'
import { useEscapeLayer } from '../../../ui/behaviour/escape.ts'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { AiRoutingCapabilityIcons, AiRoutingSourceIcon, sourceLine } from './AiRoutingCandidateRow.tsx'
import { aiRouteCandidateKey, filterRoutingCandidates, groupRoutingCandidates } from './routes.ts'

interface Props {
  offered: readonly AiRoutingCatalogCandidate[]
  /** The keys of those that the route has already. */
  taken: readonly string[]
  /**
   * Shown whenever no group is left, so both when nothing is offered and when the search matches
   * nothing.
   */
  emptyText: string
  onAdd(source: AiRoutingCatalogCandidate): void
  onClose(): void
}

/** Every source that could serve a purpose, those that can't now too. */
export function AddSource({ offered, taken, emptyText, onAdd, onClose }: Props) {
  const t = useText()
  const [search, setSearch] = useState('')
  useEscapeLayer(true, onClose)
  // Filtering comes first, because grouping drops the kinds with no sources: a heading whose
  // sources were all filtered out disappears with them.
  const groups = groupRoutingCandidates(filterRoutingCandidates(offered, search))
  return (
    <div className="mb-3 rounded-lg border border-line-strong bg-elevated p-2">
      <SearchField
        autoFocus
        value={search}
        onChange={setSearch}
        label={t('aiRouting.searchSource')}
        className="w-full"
      />
      <div className="mt-1 max-h-80 overflow-y-auto">
        {groups.length === 0 && <p className="px-3 py-4 text-center text-xs leading-4.5 text-muted">{emptyText}</p>}
        {groups.map(({ label, candidates }) => (
          <div key={label} role="group" aria-label={t(label)}>
            <p className="px-2.5 pt-2 pb-1 text-xs leading-4 font-semibold text-faint">{t(label)}</p>
            {candidates.map((source) => {
              // Compared by the computed key, since what a route keeps of a source has no `key`
              // field. A local source with provider ollama, model qwen and no host gives
              // `local:ollama:qwen:any` on both sides.
              const isTaken = taken.includes(aiRouteCandidateKey(source))
              return (
                <button
                  key={source.key}
                  type="button"
                  disabled={source.status !== 'available' || isTaken}
                  onClick={() => onAdd(source)}
                  className="flex w-full items-center gap-2.5 rounded-md px-2.5 py-1.5 text-left -outline-offset-2 transition hover:bg-hover disabled:opacity-50 disabled:hover:bg-transparent"
                >
                  <AiRoutingSourceIcon sourceType={source.sourceType} />
                  <span className="min-w-0 flex-1">
                    <span className="block truncate font-medium">{source.label}</span>
                    <span className="block truncate text-xs leading-4 text-muted">
                      {sourceLine(source, source.status === 'available', t)}
                    </span>
                  </span>
                  <AiRoutingCapabilityIcons capabilities={source.capabilities} />
                  {isTaken && <Check size={14} aria-label={t('aiRouting.taken')} className="shrink-0 text-muted" />}
                </button>
              )
            })}
          </div>
        ))}
      </div>
    </div>
  )
}
