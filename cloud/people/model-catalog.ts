import type { AiModelCatalogEntry } from '../../renderer/api/admin-records.ts'
import type { Cloud } from '../server/cloud.ts'

export const modelCatalog = (cloud: Cloud) => cloud.table<AiModelCatalogEntry>('modelCatalog')

/** What the provider brings out next: each look at its list finds one more, until all are known. */
const COMING: readonly Pick<AiModelCatalogEntry, 'modelId' | 'displayName' | 'kind' | 'family' | 'tier'>[] = [
  { modelId: 'gpt-5-mini', displayName: 'GPT-5 mini', kind: 'text', family: 'gpt-5', tier: 'fast' },
  { modelId: 'gpt-image-2', displayName: 'GPT Image 2', kind: 'image', family: 'gpt-image', tier: 'specialized' },
  { modelId: 'gpt-5-nano', displayName: 'GPT-5 nano', kind: 'text', family: 'gpt-5', tier: 'economic' },
]

/** Looks which models there are. A new one waits for an administrator's approval. */
export function discoverModels(cloud: Cloud) {
  const catalog = modelCatalog(cloud)
  const seen = new Date().toISOString()
  const known = catalog.all()
  for (const model of known) model.lastSeenAt = seen
  const found = COMING.find(({ modelId }) => !known.some((model) => model.modelId === modelId))
  const updated = known.length
  if (found)
    catalog.add({
      ...found,
      provider: 'openai',
      status: 'pending',
      category: null,
      source: 'discovery',
      releasedAt: seen,
      lastSeenAt: seen,
    })
  return { created: found ? 1 : 0, updated }
}
