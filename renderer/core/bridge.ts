import type { QuillonBridge } from '../../shared/bridge/contract.ts'

declare global {
  interface Window {
    quillon?: QuillonBridge
  }
}

/** The way to this computer; none when the page runs in an ordinary browser. */
export const getQuillonBridge = (): QuillonBridge | null =>
  (typeof window === 'undefined' ? null : window.quillon) ?? null

/** Whether cloud calls go through the main process instead of straight to the cloud. */
export const hasBridgeApiFetch = () => Boolean(getQuillonBridge()?.api?.fetch)

/** The address of the cloud that the main process talks to. */
export async function resolveApiBaseUrl(fallback: string): Promise<string> {
  try {
    return (await getQuillonBridge()?.api.getBaseUrl()) ?? fallback
  } catch {
    return fallback
  }
}
