import { callJson } from './client.ts'

/** Whether the link of a mail still says whose it is, and whether that address gets such mails. */
export const fetchUnsubscribeInfo = (token: string) =>
  callJson<{ valid: boolean; subscribed: boolean }>(
    'GET',
    `/communications/unsubscribe?token=${encodeURIComponent(token)}`,
    'api.unsubscribeLoadError',
  )

export const confirmUnsubscribe = (token: string) =>
  callJson<{ ok: boolean }>('POST', '/communications/unsubscribe', 'api.unsubscribeError', { json: { token } })
