/** The words in what a model server answers, in any of their shapes. */
import { createHash } from 'node:crypto'
import { errorTextOf, isRecord, type JsonRecord, recordOf, textOf } from '../../json.ts'
import { createOutputRedactor } from '../mission/redaction.ts'
import type { LmStudioMcpIntegration, LocalRunnerExecutionPlan } from '../policy/plan.ts'
import type { LocalApiRunnerTarget } from '../registry/runtimes.ts'
import { hideLocalEndpoints } from './http.ts'

const TEXT_FIELDS = ['output_text', 'textResponse', 'response', 'text', 'result', 'content', 'message']

function extractAssistantText(reply: unknown): string {
  if (typeof reply === 'string') return reply.trim()
  if (Array.isArray(reply))
    return (textOfEvents(reply) ?? reply.map(extractAssistantText).filter(Boolean).join('\n')).trim()
  // A model's thoughts are no answer.
  if (!isRecord(reply) || reply['type'] === 'reasoning') return ''
  const found = TEXT_FIELDS.map((field) => extractAssistantText(reply[field])).find(Boolean)
  if (found) return found
  const { choices, output } = reply
  const choice = Array.isArray(choices) ? extractAssistantText(choices[0]) : ''
  return choice || (Array.isArray(output) ? extractAssistantText(output) : '')
}

/** A server that streams although it was not asked to: the whole stands in the last event, or the pieces make it. */
function textOfEvents(events: unknown[]): string | undefined {
  const records = events.filter(isRecord)
  const end = records.find((event) => event['type'] === 'chat.end')
  if (end) return extractAssistantText(end['result'])
  const pieces = records.flatMap(({ choices }) =>
    Array.isArray(choices) ? [recordOf(recordOf(choices[0])['delta'])] : [],
  )
  return pieces.length ? pieces.map((delta) => textOf(delta['content'])).join('') : undefined
}

/**
 * The words of an answer; fails when it only tells of an error. LM Studio has status 200 for a route that it doesn't know,
 * and a stream has begun with it before anything goes wrong.
 */
export function readAnswer(reply: unknown): string {
  const text = extractAssistantText(reply)
  if (text) return text
  const error = [reply]
    .flat()
    .map((part) => recordOf(part)['error'])
    .find(Boolean)
  if (!error) return ''
  throw new Error(errorTextOf(error) || 'The local model server reported an error.')
}

interface ImagePayload {
  data: string
  type: string
  revisedPrompt: string | null
}

export function extractImagePayload(reply: unknown): ImagePayload | undefined {
  const answer = recordOf(reply)
  const record: JsonRecord = Array.isArray(answer['data']) ? recordOf(answer['data'][0]) : answer
  const data = textOf(record['b64_json']) || textOf(record['imageBase64'])
  const revisedPrompt = textOf(record['revised_prompt']) || null
  if (data) return { data, type: textOf(record['mime_type']), revisedPrompt }
  const [, type, inAddress] = /^data:(image\/[a-z0-9.+-]+);base64,(.+)$/is.exec(textOf(record['url'])) ?? []
  return type && inAddress ? { data: inAddress, type, revisedPrompt } : undefined
}

/** Keeps the server's address and key, and whatever the mission was given, out of a text. */
export function replyCleaner(target: LocalApiRunnerTarget, toolPlan?: LocalRunnerExecutionPlan) {
  const redact = createOutputRedactor({ toolPlan, executableLabel: `[local-${target.provider}-api]` })
  return (text: string) => {
    const withoutKey = target.apiKey ? text.replaceAll(target.apiKey, '[local-api-key]') : text
    return redact(hideLocalEndpoints(withoutKey.replaceAll(target.baseUrl, '[local-endpoint]')))
  }
}

/** A tool server as LM Studio is handed it for one request. */
export const toLmStudioEphemeralMcpIntegration = (
  given: LmStudioMcpIntegration,
  allowedTools = given.allowedTools,
) => ({
  type: 'ephemeral_mcp',
  server_label: given.serverLabel,
  server_url: given.serverUrl,
  allowed_tools: allowedTools,
  headers: { Authorization: given.authorization },
})

/** Names what was proven, and none of the secrets by which it was. The order of the keys counts. */
export const lmStudioProbeDigest = (
  { baseUrl, model, provider }: LocalApiRunnerTarget,
  serverLabel: string,
  tools: string[],
) =>
  createHash('sha256')
    .update(
      JSON.stringify({
        api: '/api/v1/chat',
        contract: 'lmstudio-ephemeral-mcp-v1',
        endpoint: baseUrl.replace(/\/+$/, ''),
        model,
        provider,
        serverLabel,
        tools,
      }),
    )
    .digest('hex')
