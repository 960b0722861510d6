import type { DesktopApiRequest } from '../../shared/bridge/api.ts'
import type { QuillonBridge } from '../../shared/bridge/contract.ts'

declare global {
  interface Window {
    quillon?: QuillonBridge
  }
}

export const getQuillonBridge = (): QuillonBridge | null =>
  (typeof window === 'undefined' ? null : window.quillon) ?? null

/** Every cloud call of the page: the main process relays it with the session's token. */
export async function apiFetch(path: string, init: { method?: string; json?: unknown } = {}): Promise<Response> {
  const bridge = getQuillonBridge()
  if (!bridge) throw new Error('This page has no bridge.')
  const request: DesktopApiRequest = { path, method: init.method ?? 'GET' }
  if (init.json !== undefined) request.body = { kind: 'text', text: JSON.stringify(init.json) }
  const { status, statusText, headers, bodyBase64 } = await bridge.api.fetch(request)
  const body = bodyBase64 ? Uint8Array.from(atob(bodyBase64), (char) => char.charCodeAt(0)) : null
  return new Response(body, { status, statusText, headers })
}
