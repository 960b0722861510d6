/*
 * Asks for the models of one source with a separate query for each kind, and folds the answers
 * into one state: options by kind, a single error, the latest fetch time and a stale flag. A null
 * source sends nothing, because it disables the queries and turns `canList` off. The other
 * functions put that state into words: one dates the last sync, one turns the options of a kind
 * into entries for a select.
 */
import { useQueries } from '@tanstack/react-query'
import { getAiModelOptions, type AiModelOption } from '../../../api/ai-config.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text, useText } from '../../../core/i18n.ts'
import { currentLocale, formatDateTime } from '../../../ui/format/date-format.ts'
import type { SelectOption } from '../../../ui/select/options.ts'
import { formatModelReleaseMonth } from '../../agents/public.ts'
import type { ModelKind } from './profile-form.ts'

const KINDS = ['text', 'image', 'transcription'] as const

/** Whose models are listed: the platform's, or those of an account of the workspace; null when nobody can tell. */
export type ModelSource = { source: 'server' } | { source: 'profile'; profileId: string } | null

/** The models that a source offers now, by kind. */
export function useModelOptions(orgSlug: string, wsSlug: string, source: ModelSource) {
  const t = useText()
  const lists = useQueries({
    queries: KINDS.map((kind) => ({
      queryKey: ['ai-model-options', orgSlug, wsSlug, source, kind],
      // Spreading null adds nothing, so the leading 'server' only counts where the query is
      // disabled anyway; a real source overwrites it.
      queryFn: () => getAiModelOptions(orgSlug, wsSlug, { source: 'server', ...source, kind }),
      enabled: source !== null,
    })),
  })
  // A request that failed outranks an error that an answer carries inside its data.
  const failure = lists.find(({ error }) => error)?.error
  const known = lists.flatMap(({ data }) => data ?? [])
  // An answer without a time becomes an empty array, which flatMap drops. The times are compared
  // as text, so the last is the newest only while they share a sortable form such as ISO.
  const fetched = known.flatMap(({ fetchedAt }) => fetchedAt ?? []).toSorted((a, b) => a.localeCompare(b))
  return {
    canList: source !== null,
    isLoading: lists.some(({ isLoading }) => isLoading),
    error: failure
      ? safeErrorMessage(failure, t('aiConfig.modelOptionsUnavailable'))
      : (known.find(({ error }) => error)?.error ?? ''),
    // The queries come back in the order of KINDS, so the index of a kind finds its list.
    of: (kind: ModelKind) => lists[KINDS.indexOf(kind)]?.data?.options ?? [],
    fetchedAt: fetched.at(-1) ?? null,
    from: lists[0]?.data?.source ?? 'none',
    isStale: known.some(({ stale }) => stale),
  }
}
export type ModelOptions = ReturnType<typeof useModelOptions>

export const formatModelSyncDate = (fetchedAt: string | null) =>
  !fetchedAt || Number.isNaN(Date.parse(fetchedAt))
    ? text('aiConfig.modelSyncNever')
    : formatDateTime(fetchedAt, { month: 'short', day: 'numeric', hour: '2-digit', minute: '2-digit' })

function describeModelOption({ family, category, releasedAt }: AiModelOption) {
  const released = formatModelReleaseMonth(releasedAt, currentLocale())
  return [family, category, released].filter(Boolean).join(' · ')
}

/** What a slot can be set to: what it holds, whatever is offered, and the usual model. */
export function buildModelSelectOptions(
  options: readonly AiModelOption[],
  value: string,
  standard: string,
): SelectOption[] {
  // A Set keeps the order of insertion and drops repeats: value 'b', options 'a' and 'b', standard
  // 'c' give b, a, c. Empty ids are filtered out.
  const ids = new Set([value, ...options.map(({ id }) => id), standard].filter(Boolean))
  return [...ids].map((id) => {
    const option = options.find((one) => one.id === id)
    const gone = text('aiConfig.currentModelUnavailable')
    return {
      value: id,
      label: id,
      description: option ? describeModelOption(option) : gone,
      ...(option?.status === 'unavailable' && { badge: text('aiConfig.modelOff'), tooltip: gone }),
    }
  })
}
