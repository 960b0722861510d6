import { getQuillonBridge } from './bridge.ts'
import { hasOversizedPart, toDesktopRequest } from './desktop-request.ts'
import { streamedFetch } from './desktop-stream.ts'

const SIGNED_OUT = 'Quillon session required.'

/** What the main process refuses before the cloud sees it reads like the cloud's own refusal. */
const refusal = (status: number, code: string) => Response.json({ code }, { status })

/** A cloud call through the main process, which adds the session's token; null where there is no main process. */
export async function desktopApiFetch(path: string, init: RequestInit = {}): Promise<Response | null> {
  const api = getQuillonBridge()?.api
  if (!api?.fetch) return null
  if (hasOversizedPart(init.body)) return refusal(413, 'UPLOAD_FILE_TOO_LARGE')
  const request = await toDesktopRequest(path, init, api.keepFile)
  try {
    return await streamedFetch(api, request, init.signal)
  } catch (error) {
    if (error instanceof Error && error.message === SIGNED_OUT) return refusal(401, 'AUTH_REQUIRED')
    throw error
  }
}
