import { hasBridgeApiFetch, resolveApiBaseUrl } from './bridge.ts'
import { desktopApiFetch } from './desktop-fetch.ts'

declare global {
  interface Window {
    __quillonDesktopFetchPatched?: boolean
  }
}

const addressOf = (input: RequestInfo | URL) => (input instanceof Request ? input.url : String(input))

function apiPathOf(address: string, bases: string[]): string | undefined {
  for (const base of bases) {
    if (!URL.canParse(address, base)) continue
    const { origin, pathname, search } = new URL(address, base)
    if (origin === new URL(base).origin) return pathname + search
  }
  return undefined
}

/** What a call asks for, whether it is given as an address with options or as a request of its own. */
async function optionsOf(input: RequestInfo | URL, given: RequestInit = {}): Promise<RequestInit> {
  if (!(input instanceof Request)) return given
  const { method, headers, signal } = input
  const hasBody = method !== 'GET' && method !== 'HEAD'
  return { method, headers, signal, ...(hasBody && { body: await input.clone().arrayBuffer() }), ...given }
}

/**
 * Code that fetches a full address of the cloud goes through the main process too, which signs the call. A relative
 * address counts as one of the cloud's: files of the page itself are imported, never fetched.
 */
export function installDesktopFetchPatch(apiBase: string) {
  if (window.__quillonDesktopFetchPatched) return
  window.__quillonDesktopFetchPatched = true
  const direct = window.fetch.bind(window)
  let reportedBase: Promise<string> | undefined

  window.fetch = async (input, init) => {
    const address = addressOf(input)
    if (!hasBridgeApiFetch() || !address || /^(blob|data):/.test(address)) return direct(input, init)
    reportedBase ??= resolveApiBaseUrl(apiBase)
    const path = apiPathOf(address, [await reportedBase, apiBase])
    const relayed = path === undefined ? null : await desktopApiFetch(path, await optionsOf(input, init))
    return relayed ?? direct(input, init)
  }
}
