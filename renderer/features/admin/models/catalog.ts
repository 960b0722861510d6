import { skipToken, useQuery, useQueryClient, type QueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { listAdminAiModels } from '../../../api/admin.ts'
import type { AiModelCatalog, AiModelCatalogEntry } from '../../../api/admin-records.ts'
import { useSettled } from '../../../ui/behaviour/useSettled.ts'
import { useAdminLoad } from '../data/use-admin-load.ts'

export const STATUS_FILTERS = ['all', 'pending', 'approved', 'disabled'] as const
export const AI_MODEL_KIND_FILTERS = [
  'all',
  'text',
  'image',
  'video',
  'audio',
  'realtime',
  'transcription',
  'speech',
  'embedding',
  'moderation',
  'search',
  'computer_use',
  'research',
  'code',
] as const

export interface Filters {
  search: string
  status: (typeof STATUS_FILTERS)[number]
  kind: (typeof AI_MODEL_KIND_FILTERS)[number]
}

const QUIET_MS = 180

/** The models that the filters leave, and how many there are of each status. */
export function useCatalog({ search, status, kind }: Filters) {
  const question = useSettled(JSON.stringify([search.trim(), status, kind]), QUIET_MS)
  const load = useAdminLoad(
    ['ai-models', question],
    (signal) => {
      const [wanted, wantedStatus, wantedKind] = JSON.parse(question) as string[]
      return listAdminAiModels({ search: wanted, status: wantedStatus, kind: wantedKind }, { signal })
    },
    'api.admin.fetchAiModelsError',
  )
  // They are the same whatever is searched: they stand while the next list is on its way.
  const [known, setKnown] = useState<Pick<AiModelCatalog, 'counts' | 'lastDiscoveredAt'>>()
  if (load.data && load.data !== known) setKnown(load.data)
  const platform = load.data ?? (load.error ? undefined : known)
  return {
    ...load,
    question,
    models: load.data?.models ?? [],
    counts: platform?.counts,
    lastDiscoveredAt: platform?.lastDiscoveredAt ?? null,
  }
}

const LISTS = { queryKey: ['admin', 'ai-models'] }

const answeredKey = (id: string | undefined) => ['admin', 'ai-model', id]

/** A model as the cloud has last answered a change of it, though no list that is shown may have it any more. */
export const useAnsweredModel = (id: string | undefined) =>
  useQuery<AiModelCatalogEntry>({ queryKey: answeredKey(id), queryFn: skipToken }).data

/** Shows a model as the cloud has just answered it, in every list that has it. */
async function show(queries: QueryClient, latest: AiModelCatalogEntry) {
  // An answer from before that would put the old one back.
  await queries.cancelQueries(LISTS)
  queries.setQueryData(answeredKey(latest.id), latest)
  queries.setQueriesData<AiModelCatalog>(
    LISTS,
    (list) => list && { ...list, models: list.models.map((model) => (model.id === latest.id ? latest : model)) },
  )
}

export function useModelCache() {
  const queries = useQueryClient()
  return {
    show: (latest: AiModelCatalogEntry) => show(queries, latest),
    /** Asks which lists it belongs to by now, and how many there are of each status. */
    reload: () => queries.invalidateQueries(LISTS),
  }
}

export const toAiModelEditDraft = ({ displayName, status, family, category }: AiModelCatalogEntry) => ({
  displayName,
  status,
  family: family ?? '',
  category: category ?? '',
})
export type AiModelEditDraft = ReturnType<typeof toAiModelEditDraft>

/** Under which its changes are kept. */
export const editsOf = ({ id }: AiModelCatalogEntry) => `ai-model ${id}`
