import type { AiModelCatalogEntry } from '../../renderer/api/admin-records.ts'
import type { Cloud } from '../server/cloud.ts'

export const modelCatalog = (cloud: Cloud) => cloud.table<AiModelCatalogEntry>('modelCatalog')
