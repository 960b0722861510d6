import { text } from '../core/i18n.ts'
import { callJson, workspaceApiPath } from './client.ts'

interface Place {
  orgSlug: string
  wsSlug: string
}

/** Gives the text in the language `to`. The workspace pays for it. */
export async function translateText(source: string, from: string, to: string, { orgSlug, wsSlug }: Place) {
  if (!orgSlug || !wsSlug) throw new Error(text('api.ai.translationFailed'))
  const address = workspaceApiPath(orgSlug, wsSlug)`/ai/translate`
  const options = { isLong: true, json: { text: source, from, to } }
  return (await callJson<{ translated: string }>('POST', address, 'api.ai.translationFailed', options)).translated
}

/** The same for administrators, who write outside any workspace. */
export async function translateCommsText(source: string, from: string, to: string) {
  const json = { text: source, from, to }
  const reply = await callJson<{ translated: string }>(
    'POST',
    '/admin/communications/translate',
    'api.admin.communicationsRequestError',
    { isLong: true, json },
  )
  return reply.translated
}
