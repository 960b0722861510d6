import http from 'node:http'
import type { AddressInfo } from 'node:net'

type Json = Record<string, unknown>

/** What the model does next: call a tool of the agent, perhaps with some words before, or end the turn with an answer. */
export type ModelStep = { say?: string; tool: string; input: Json } | { answer: string }

export interface ModelTurn {
  /** The names of the tools that the agent offers. */
  tools: string[]
  /** How many tool calls have been answered so far. */
  results: number
}

interface Reply {
  whole: Json
  events: Json[]
}

const asList = (value: unknown) => (Array.isArray(value) ? (value as Json[]) : [])
const usage = { input: 1200, cached: 200, output: 34 }

/** The wire format of OpenAI's Responses, which Codex speaks. */
function respond(body: Json, script: (turn: ModelTurn) => ModelStep): Reply {
  const names = (tools: unknown): string[] =>
    asList(tools).flatMap((tool) =>
      tool['type'] === 'namespace'
        ? names(tool['tools']).map((name) => `${String(tool['name'])}${name}`)
        : [String(tool['name'])],
    )
  const input = asList(body['input'])
  const results = input.filter((item) => String(item['type']).endsWith('_call_output')).length
  const step = script({ tools: [body, ...input].flatMap((holder) => names(holder['tools'])), results })
  const words = (text: string) => ({
    type: 'message',
    id: `msg_${results}`,
    role: 'assistant',
    status: 'completed',
    content: [{ type: 'output_text', text, annotations: [] }],
  })
  const call = (tool: string, given: Json) => ({
    type: 'function_call',
    id: `fc_${results}`,
    call_id: `call_${results}`,
    ...calledName(tool),
    arguments: JSON.stringify(given),
    status: 'completed',
  })
  const output =
    'answer' in step ? [words(step.answer)] : [...(step.say ? [words(step.say)] : []), call(step.tool, step.input)]
  const whole = {
    id: `resp_${results}`,
    object: 'response',
    created_at: 0,
    model: body['model'],
    status: 'completed',
    output,
    usage: {
      input_tokens: usage.input,
      input_tokens_details: { cached_tokens: usage.cached },
      output_tokens: usage.output,
      output_tokens_details: { reasoning_tokens: 0 },
      total_tokens: usage.input + usage.output,
    },
  }
  const created = { ...whole, status: 'in_progress', output: [], usage: null }
  const events = [
    { type: 'response.created', response: created },
    ...output.map((item, at) => ({ type: 'response.output_item.done', output_index: at, item })),
    { type: 'response.completed', response: whole },
  ]
  return { whole, events }
}

/** Codex names the tools of a server apart from the server. */
function calledName(tool: string) {
  const [, namespace, name] = /^(mcp__.+?)__(.+)$/.exec(tool) ?? []
  return namespace ? { namespace, name } : { name: tool }
}

/** The wire format of Anthropic's Messages, which Claude Code speaks. */
function message(body: Json, script: (turn: ModelTurn) => ModelStep): Reply {
  const said = asList(body['messages']).flatMap((entry) => asList(entry['content']))
  const results = said.filter((block) => block['type'] === 'tool_result').length
  const tools = asList(body['tools']).map((tool) => String(tool['name']))
  const step = script({ tools, results })
  const words = (text: string) => ({
    whole: { type: 'text', text },
    empty: { text: '' },
    delta: { type: 'text_delta', text },
  })
  const call = (name: string, input: Json) => ({
    whole: { type: 'tool_use', id: `toolu_${results}`, name, input },
    empty: { input: {} },
    delta: { type: 'input_json_delta', partial_json: JSON.stringify(input) },
  })
  const blocks =
    'answer' in step ? [words(step.answer)] : [...(step.say ? [words(step.say)] : []), call(step.tool, step.input)]
  const count = {
    input_tokens: usage.input,
    cache_read_input_tokens: usage.cached,
    cache_creation_input_tokens: 0,
    output_tokens: usage.output,
  }
  const stop = { stop_reason: 'answer' in step ? 'end_turn' : 'tool_use', stop_sequence: null }
  const whole = {
    id: `msg_${results}`,
    type: 'message',
    role: 'assistant',
    model: body['model'],
    content: blocks.map((block) => block.whole),
    ...stop,
    usage: count,
  }
  const events = [
    { type: 'message_start', message: { ...whole, content: [], stop_reason: null } },
    ...blocks.flatMap(({ whole: block, empty, delta }, index) => [
      { type: 'content_block_start', index, content_block: { ...block, ...empty } },
      { type: 'content_block_delta', index, delta },
      { type: 'content_block_stop', index },
    ]),
    { type: 'message_delta', delta: stop, usage: count },
    { type: 'message_stop' },
  ]
  return { whole, events }
}

const readBody = async (request: http.IncomingMessage) => {
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk as Buffer)
  const text = Buffer.concat(chunks).toString()
  return text.startsWith('{') ? (JSON.parse(text) as Json) : {}
}

/** A model server on this computer that plays a script for the real coding-agent tools. */
export async function startFakeModel(script: (turn: ModelTurn) => ModelStep) {
  const requests: { url: string; body: Json }[] = []
  const server = http.createServer((request, response) => {
    void readBody(request).then((body) => {
      const url = request.url ?? ''
      requests.push({ url, body })
      // Codex then leaves web sockets for plain HTTP at once.
      if (request.headers.upgrade) return response.writeHead(426).end()
      const format = url.endsWith('/responses') ? respond : /\/messages(\?|$)/.test(url) ? message : undefined
      if (!format || request.method !== 'POST')
        return response.writeHead(404, { 'content-type': 'application/json' }).end('{"error":{"message":"unknown"}}')
      const { whole, events } = format(body, script)
      if (!body['stream'])
        return response.writeHead(200, { 'content-type': 'application/json' }).end(JSON.stringify(whole))
      response.writeHead(200, { 'content-type': 'text/event-stream' })
      for (const [number, event] of events.entries())
        response.write(
          `event: ${String(event['type'])}\ndata: ${JSON.stringify({ ...event, sequence_number: number })}\n\n`,
        )
      return response.end()
    })
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    requests,
    close() {
      server.close()
      server.closeAllConnections()
    },
  }
}
