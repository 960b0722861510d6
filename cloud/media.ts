/*
 * Stores media by workspace with a file id in place of the URL.
 */
import type { MediaAsset } from '../renderer/api/media.ts'
import type { Cloud } from './cloud.ts'

export interface MediaRow extends Omit<MediaAsset, 'url'> {
  workspaceId: string
  fileId: string
}

export const mediaAssets = (cloud: Cloud) => cloud.table<MediaRow>('mediaAssets')
