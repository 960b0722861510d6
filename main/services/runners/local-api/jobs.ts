/** The AI jobs of a workspace: one prompt, one answer, no tools and no files. */
import type { LocalAiJob, LocalAiJobResult } from '../../../../shared/missions.ts'
import { runnerProviderLabel } from '../../../../shared/runners.ts'
import { textOf } from '../../json.ts'
import { normalizeLocalChatReplyResult } from '../registry/chat-reply.ts'
import type { LocalApiRunnerTarget } from '../registry/runtimes.ts'
import { cancellationError, fetchJson } from './http.ts'
import { LOCAL_API_RUN_TIMEOUT_MS, EMPTY_ANSWER } from './missions.ts'
import { extractImagePayload, readAnswer, replyCleaner } from './replies.ts'

/**
 * 230 seconds for the whole exchange, as a picture takes far longer than the few seconds that
 * requests get by default.
 */
const LOCAL_API_IMAGE_JOB_TIMEOUT_MS = 230_000
const TEXT_PURPOSES = ['main', 'fast', 'economic', 'vision']

/**
 * One cleaner, made for the target, serves both the answers and the errors. A failure reaches the
 * caller as a new Error with only the cleaned message; something thrown that is no Error leaves
 * the message empty before cleaning.
 */
export async function runJob(
  job: LocalAiJob,
  target: LocalApiRunnerTarget,
  signal?: AbortSignal,
): Promise<LocalAiJobResult> {
  const clean = replyCleaner(target)
  // The cloud gets to read the reason too, and some servers quote the key that they refuse.
  return answerJob(job, target, clean, signal).catch((error: unknown) => {
    throw new Error(clean(error instanceof Error ? error.message : ''))
  })
}

async function answerJob(
  job: LocalAiJob,
  target: LocalApiRunnerTarget,
  clean: (text: string) => string,
  signal: AbortSignal | undefined,
): Promise<LocalAiJobResult> {
  // A job without a purpose gets '', which is in no list and therefore ends in the error about
  // unsupported jobs.
  const { purpose = '', callbackType, input } = job
  const field = (name: string) => textOf(input[name]).trim()
  // Pictures branch off before the check of the text purposes, which would reject them.
  if (purpose === 'image') return runImageJob(target, field, signal)
  const label = runnerProviderLabel(target.provider)
  if (!TEXT_PURPOSES.includes(purpose)) throw new Error(`${label} does not support this workspace job yet.`)
  // A system text 'Be brief' and a user text 'Hello' become one message with a blank line between
  // them. The field 'prompt' counts only if both are empty.
  const prompt = [field('system'), field('user')].filter(Boolean).join('\n\n') || field('prompt')
  if (!prompt) throw new Error('Local text job is missing a prompt.')
  const answer = await ask(target, prompt, signal)
  if (callbackType !== 'chat_reply_v1') return { kind: 'text', content: clean(answer), model: target.model }
  // Read first: a label in the middle of a record could break it.
  const reply = normalizeLocalChatReplyResult(answer)
  return { ...reply, text: clean(reply.text) }
}

/**
 * Sends the prompt by the route that the provider understands. An empty answer is replaced by a
 * sentence, so the result is never an empty string.
 */
async function ask(target: LocalApiRunnerTarget, prompt: string, signal: AbortSignal | undefined): Promise<string> {
  const { provider, baseUrl, model, apiKey } = target
  const post = async (route: string, body: object) =>
    readAnswer(await fetchJson(baseUrl + route, { body, apiKey, signal, timeoutMs: LOCAL_API_RUN_TIMEOUT_MS }))
  const messages = [{ role: 'user', content: prompt }]
  if (provider === 'ollama')
    return (await post('/api/chat', { model, messages, stream: false })) || 'Ollama returned an empty response.'
  if (provider === 'anythingllm') {
    // Checked before anything is sent, since the key is optional in the target.
    if (!apiKey) throw new Error('AnythingLLM API key is required.')
    // Here the model is the slug of a workspace. Encoding keeps it a single segment of the path,
    // whatever characters it has.
    const route = `/api/v1/workspace/${encodeURIComponent(model)}/chat`
    return (await post(route, { message: prompt, mode: 'chat' })) || 'AnythingLLM returned an empty response.'
  }
  // Any failure but a cancellation leads to the second route, a timeout included. That request has
  // its own time limit, so both together can take twice as long. An empty answer is no failure and
  // does not lead there.
  const answer = await post('/api/v1/chat', { model, input: prompt, stream: false }).catch(() => {
    const stopped = cancellationError(signal)
    if (stopped) throw stopped
    // Earlier versions have this route alone.
    return post('/v1/chat/completions', { model, messages, stream: false })
  })
  return answer || EMPTY_ANSWER
}

async function runImageJob(
  { provider, baseUrl, model }: LocalApiRunnerTarget,
  field: (name: string) => string,
  signal: AbortSignal | undefined,
): Promise<LocalAiJobResult> {
  if (provider !== 'lmstudio')
    throw new Error(`${runnerProviderLabel(provider)} does not expose a local image generation endpoint.`)
  const prompt = field('prompt')
  if (!prompt) throw new Error('Local image job is missing a prompt.')
  // Asks for one picture as base64, so that the reply carries the data itself and nothing has to
  // be fetched afterwards.
  const body = { model, prompt, n: 1, size: field('size') || '1024x1024', response_format: 'b64_json' }
  const reply = await fetchJson(`${baseUrl}/v1/images/generations`, {
    body,
    signal,
    timeoutMs: LOCAL_API_IMAGE_JOB_TIMEOUT_MS,
  })
  const image = extractImagePayload(reply)
  if (!image) throw new Error('LM Studio returned no image payload.')
  // The type found in the reply goes first, then the format that the job asked for: 'webp' gives
  // 'image/webp'. With neither it is 'image/png'.
  const mimeType = image.type || `image/${field('outputFormat') || 'png'}`
  return { kind: 'image', imageBase64: image.data, mimeType, revisedPrompt: image.revisedPrompt, model }
}
