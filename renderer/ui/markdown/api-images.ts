import { useEffect, useState } from 'react'
import { apiFetch } from '../../core/api-fetch.ts'
import { getQuillonBridge } from '../../core/bridge.ts'
import { CLOUD_API_BASE_URL } from '../../core/cloud-address.ts'

/** The page runs in a program of ours, which has the session: the browser's own requests go without it. */
export const isNativeShell = () =>
  getQuillonBridge() !== null || document.documentElement.dataset['quillonPlatform'] === 'mobile'

/** The path of an address of the cloud, or null. */
export function toApiRelativePath(address: string): string | null {
  if (!URL.canParse(address)) return null
  const { origin, pathname, search } = new URL(address)
  return origin === new URL(CLOUD_API_BASE_URL).origin ? pathname + search : null
}

/** Fetches an image of the cloud; whoever shows the address it gives also revokes it. */
export async function fetchApiImageObjectUrl(path: string): Promise<string> {
  const response = await apiFetch(path)
  if (!response.ok) throw new Error(`Image request answered ${response.status}`)
  return URL.createObjectURL(await response.blob())
}

/** Fetches an image and hands its address over, until the returned function is called. */
function showApiImage(path: string, show: (url: string | undefined) => void) {
  let isOver = false
  let shown: string | undefined
  fetchApiImageObjectUrl(path).then(
    (url) => {
      if (isOver) return URL.revokeObjectURL(url)
      shown = url
      show(url)
    },
    () => {
      if (!isOver) show(undefined)
    },
  )
  return () => {
    isOver = true
    if (shown) URL.revokeObjectURL(shown)
  }
}

/** The address under which an image can be shown, once there is one. */
export function useApiImageUrl(source: string | null | undefined): { url: string | undefined; failed: boolean } {
  const path = source && isNativeShell() ? toApiRelativePath(source) : null
  const [loaded, setLoaded] = useState<{ path: string; url: string | undefined }>()
  useEffect(() => (path ? showApiImage(path, (url) => setLoaded({ path, url })) : undefined), [path])
  if (!path) return { url: source ?? undefined, failed: false }
  const isCurrent = loaded?.path === path
  return { url: isCurrent ? loaded.url : undefined, failed: isCurrent && !loaded.url }
}

/** Loads the images of the cloud inside an element; `data-api-image` has the path of each. */
export function loadApiImages(container: HTMLElement) {
  const ends = [...container.querySelectorAll<HTMLImageElement>('img[data-api-image]')].map((image) =>
    showApiImage(image.dataset['apiImage']!, (url) => {
      if (url) image.src = url
    }),
  )
  return () => {
    for (const end of ends) end()
  }
}
