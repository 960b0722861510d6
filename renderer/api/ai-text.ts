/*
 * Asks an AI for text, either to continue a form field or to transcribe a recording. A refused
 * suggestion counts as none, while a transcription carries an error text for its failure.
 */
import { apiFetch } from '../core/api-fetch.ts'
import { callJson, form, workspaceApiPath } from './client.ts'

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
  // Encoded twice: `{ title: 'A' }` travels as a string inside the JSON body. Without sibling
  // fields this is undefined, and spreading it adds nothing.
  const fields = siblingFields && { siblingFields: JSON.stringify(siblingFields) }
  const response = await apiFetch('/ai/autocomplete', {
    method: 'POST',
    body: JSON.stringify({ ...request, ...fields }),
  })
  // A refusal mustn't disturb typing, so it reads as no suggestion. A good status with a body that
  // isn't JSON still throws.
  if (!response.ok) return ''
  const { suggestion } = (await response.json()) as { suggestion?: string }
  return suggestion ?? ''
}

export const transcribeAudio = (orgSlug: string, wsSlug: string, file: File) =>
  callJson<{ text: string; model: string; durationMs: number }>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/ai/transcriptions`,
    'api.ai.transcribeAudioError',
    { isLong: true, form: form({ file }) },
  )
