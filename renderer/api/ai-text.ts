import { apiFetch } from '../core/api-fetch.ts'
import { text as say, type Language } from '../core/i18n.ts'
import { callJson, form, inWorkspace } from './client.ts'

export interface AutocompleteRequest {
  projectId: string
  fieldName: string
  currentValue: string
  siblingFields?: Record<string, unknown>
  cardId?: string
  scopeId?: string
  columnId?: string
  parentTaskId?: string
}

/** How a field could go on; an empty text when there is no suggestion. */
export async function fetchAutocompleteSuggestion({ siblingFields, ...request }: AutocompleteRequest): Promise<string> {
  const fields = siblingFields && { siblingFields: JSON.stringify(siblingFields) }
  const response = await apiFetch('/ai/autocomplete', {
    method: 'POST',
    body: JSON.stringify({ ...request, ...fields }),
  })
  if (!response.ok) return ''
  const { suggestion } = (await response.json()) as { suggestion?: string }
  return suggestion ?? ''
}

export async function translateText(
  text: string,
  from: Language,
  to: Language,
  { orgSlug, wsSlug }: { orgSlug?: string | undefined; wsSlug?: string | undefined },
): Promise<string> {
  if (!orgSlug || !wsSlug) throw new Error(say('api.ai.translationFailed'))
  const reply = await callJson<{ translated: string }>(
    'POST',
    inWorkspace(orgSlug, wsSlug)`/ai/translate`,
    'api.ai.translationFailed',
    { json: { text, from, to } },
  )
  return reply.translated
}

export const transcribeAudio = (orgSlug: string, wsSlug: string, file: File) =>
  callJson<{ text: string; model: string; durationMs: number }>(
    'POST',
    inWorkspace(orgSlug, wsSlug)`/ai/transcriptions`,
    'api.ai.transcribeAudioError',
    { form: form({ file }) },
  )
