/*
 * Runs an HTTP server on the loopback address that answers coding-agent tools from a script
 * instead of a model. Each request is read, recorded and matched by its address to one of four
 * wire formats. That format's function reduces the body to a ModelTurn, asks the script for one
 * step and builds the reply both whole and as stream events. No conversation is kept between
 * requests: how far a mission has come is worked out from the tool results in the body alone.
 */
import http from 'node:http'
import type { AddressInfo } from 'node:net'

type Json = Record<string, unknown>

/** What the model does next: call a tool of the agent, perhaps with some words before, or end the turn with an answer. */
export type ModelStep = { say?: string; tool: string; input: Json } | { answer: string }

/** Thrown by a script: the server turns the agent away, as with a used-up quota. */
export class ModelRefusal extends Error {
  readonly status: number
  constructor(status: number, message: string) {
    super(message)
    this.status = status
  }
}

export interface ModelTurn {
  /** The names of the tools that the agent offers. */
  tools: string[]
  /** How many tool calls have been answered so far. */
  results: number
  /** All that the agent tells the model. */
  text: string
}

/**
 * Both forms are built for each request, and the server sends one of them depending on whether the
 * tool asked for a stream.
 */
interface Reply {
  whole: Json
  events: Json[]
}

/**
 * Anything but an array counts as empty, so a message whose content is a plain string adds no
 * blocks and a missing tool list does not throw.
 */
const asList = (value: unknown) => (Array.isArray(value) ? (value as Json[]) : [])
/**
 * The same counts go into every format. Totals are input plus output, 1200 + 34 = 1234; the cached
 * 200 are not added again.
 */
const usage = { input: 1200, cached: 200, output: 34 }

/** The wire format of OpenAI's Responses, which Codex speaks. */
function respond(body: Json, script: (turn: ModelTurn) => ModelStep): Reply {
  // Namespaces are flattened recursively, the name of the namespace going straight before the
  // tool's without a separator: `a__` holding `b` gives `a__b`.
  const names = (tools: unknown): string[] =>
    asList(tools).flatMap((tool) =>
      tool['type'] === 'namespace'
        ? names(tool['tools']).map((name) => `${String(tool['name'])}${name}`)
        : [String(tool['name'])],
    )
  const input = asList(body['input'])
  // The suffix covers the outputs of different kinds of call, such as `function_call_output`.
  const results = input.filter((item) => String(item['type']).endsWith('_call_output')).length
  // Tools are gathered from the input items as well as from the top of the body, since either may
  // hold a `tools` list.
  const step = script({
    tools: [body, ...input].flatMap((holder) => names(holder['tools'])),
    results,
    text: JSON.stringify(body),
  })
  const words = (text: string) => ({
    type: 'message',
    id: `msg_${results}`,
    role: 'assistant',
    status: 'completed',
    content: [{ type: 'output_text', text, annotations: [] }],
  })
  // Ids are derived from the number of results: the first call is `call_0`, and once its output is
  // in the input the next is `call_1`, so successive calls stay apart.
  const call = (tool: string, given: Json) => ({
    type: 'function_call',
    id: `fc_${results}`,
    call_id: `call_${results}`,
    ...calledName(tool),
    arguments: JSON.stringify(given),
    status: 'completed',
  })
  // Words spoken before a call form an item of their own and must precede it; an empty `say` adds
  // none.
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
  // The opening event shows the same response before any work, so output and usage are blanked and
  // then arrive with the later events.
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
  // The lazy first group stops at the earliest possible `__`: `mcp__quillon__get_card_details`
  // splits into `mcp__quillon` and `get_card_details`. A name without that shape leaves both
  // undefined and is passed on whole.
  const [, namespace, name] = /^(mcp__.+?)__(.+)$/.exec(tool) ?? []
  return namespace ? { namespace, name } : { name: tool }
}

/** The wire format of Anthropic's Messages, which Claude Code speaks. */
function message(body: Json, script: (turn: ModelTurn) => ModelStep): Reply {
  const said = asList(body['messages']).flatMap((entry) => asList(entry['content']))
  const results = said.filter((block) => block['type'] === 'tool_result').length
  const tools = asList(body['tools']).map((tool) => String(tool['name']))
  const step = script({ tools, results, text: JSON.stringify(body) })
  // Each block comes in three pieces: `whole` for the plain reply, `empty` to overwrite its
  // payload when the stream opens it, and `delta` to bring that payload.
  const words = (text: string) => ({
    whole: { type: 'text', text },
    empty: { text: '' },
    delta: { type: 'text_delta', text },
  })
  // Streamed input travels as JSON text, here in a single fragment, while the plain reply carries
  // it as an object.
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
  // The stop reason tells the tool whether to run a call and come back with its result or to treat
  // the turn as over.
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
  // The message opens without content or stop reason. Each block is then started, filled and
  // stopped under its own index, and the stop reason follows once the last block is closed.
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

/** The wire format of OpenAI's Chat Completions, which most tools speak with a server of one's own. */
function complete(body: Json, script: (turn: ModelTurn) => ModelStep): Reply {
  const results = asList(body['messages']).filter((entry) => entry['role'] === 'tool').length
  // The name sits one level down, under `function` or `custom` depending on the kind of tool.
  const tools = asList(body['tools']).map((tool) => String(((tool['function'] ?? tool['custom']) as Json)['name']))
  const step = script({ tools, results, text: JSON.stringify(body) })
  // This is false for an answer, and spreading false adds nothing, so the messages below get
  // `tool_calls` only when there is a call.
  const call = 'tool' in step && {
    id: `call_${results}`,
    type: 'function',
    function: { name: step.tool, arguments: JSON.stringify(step.input) },
  }
  // A call without words has null content.
  const content = 'answer' in step ? step.answer : (step.say ?? null)
  const finish = call ? 'tool_calls' : 'stop'
  const head = { id: `chatcmpl-${results}`, created: 0, model: body['model'] }
  const count = {
    prompt_tokens: usage.input,
    completion_tokens: usage.output,
    total_tokens: usage.input + usage.output,
    prompt_tokens_details: { cached_tokens: usage.cached },
  }
  const chunk = (delta: Json, reason: string | null) => ({
    ...head,
    object: 'chat.completion.chunk',
    choices: [{ index: 0, delta, finish_reason: reason }],
  })
  const message = { role: 'assistant', content, ...(call && { tool_calls: [call] }) }
  // Streamed calls need an `index` by which a client puts fragments together; the plain message
  // has none.
  const delta = { role: 'assistant', content, ...(call && { tool_calls: [{ index: 0, ...call }] }) }
  return {
    whole: {
      ...head,
      object: 'chat.completion',
      choices: [{ index: 0, message, finish_reason: finish }],
      usage: count,
    },
    events: [
      chunk(delta, null),
      chunk({}, finish),
      { ...head, object: 'chat.completion.chunk', choices: [], usage: count },
    ],
  }
}

/** The wire format of Gemini's generateContent. */
function generate(body: Json, script: (turn: ModelTurn) => ModelStep): Reply {
  const parts = asList(body['contents']).flatMap((entry) => asList(entry['parts']))
  const results = parts.filter((part) => part['functionResponse']).length
  const declared = asList(body['tools']).flatMap((tool) => asList(tool['functionDeclarations']))
  const step = script({ tools: declared.map((tool) => String(tool['name'])), results, text: JSON.stringify(body) })
  // A turn consists of one part, and the finish reason is STOP for a call as well as for an
  // answer.
  const part = 'answer' in step ? { text: step.answer } : { functionCall: { name: step.tool, args: step.input } }
  const whole = {
    candidates: [{ index: 0, content: { role: 'model', parts: [part] }, finishReason: 'STOP' }],
    usageMetadata: {
      promptTokenCount: usage.input,
      cachedContentTokenCount: usage.cached,
      candidatesTokenCount: usage.output,
      totalTokenCount: usage.input + usage.output,
    },
  }
  // The stream is the whole reply as one event. It has no `type`, so the server writes it without
  // an event name.
  return { whole, events: [whole] }
}

/**
 * The first pattern that fits the address decides. They are anchored at the end or at a query, so
 * `/v1/messages?beta=true` is answered while `/v1/messages/count_tokens` gets a 404.
 */
const FORMATS: [address: RegExp, format: typeof respond][] = [
  [/\/responses$/, respond],
  [/\/messages(\?|$)/, message],
  [/\/chat\/completions$/, complete],
  [/:(stream)?generateContent(\?|$)/i, generate],
]

/**
 * A body that does not begin with a brace, an empty one included, becomes an empty object instead
 * of a parse error.
 */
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
      // Recorded before any check, so `requests` also lists upgrades, unknown addresses and calls
      // that the script refuses.
      requests.push({ url, body })
      // Codex then leaves web sockets for plain HTTP at once.
      if (request.headers.upgrade) return response.writeHead(426).end()
      const format = FORMATS.find(([address]) => address.test(url))?.[1]
      if (!format || request.method !== 'POST')
        return response.writeHead(404, { 'content-type': 'application/json' }).end('{"error":{"message":"unknown"}}')
      let reply: Reply
      try {
        reply = format(body, script)
      } catch (refusal) {
        // Only a ModelRefusal is turned into an HTTP error; other errors from the script or the
        // format are rethrown.
        if (!(refusal instanceof ModelRefusal)) throw refusal
        const { status, message: said } = refusal
        // 401 is reported as failed authentication, and every other status as a rate limit.
        const type = status === 401 ? 'authentication_error' : 'rate_limit_error'
        // The retry header asks clients that honour it to give up at once, so a refusal is not
        // repeated.
        response.writeHead(status, { 'content-type': 'application/json', 'x-should-retry': 'false' })
        return response.end(JSON.stringify({ type: 'error', error: { type, code: type, message: said } }))
      }
      const { whole, events } = reply
      // Gemini asks for a stream in the address, the other formats in the body.
      if (!body['stream'] && !url.includes(':stream'))
        return response.writeHead(200, { 'content-type': 'application/json' }).end(JSON.stringify(whole))
      response.writeHead(200, { 'content-type': 'text/event-stream' })
      // Events with a `type` are named and numbered from 0 in the order of sending; the rest go
      // out as bare data.
      for (const [number, event] of events.entries())
        response.write(
          typeof event['type'] === 'string'
            ? `event: ${event['type']}\ndata: ${JSON.stringify({ ...event, sequence_number: number })}\n\n`
            : `data: ${JSON.stringify(event)}\n\n`,
        )
      // Chat Completions streams end with this marker; the others close without one.
      return response.end(format === complete ? 'data: [DONE]\n\n' : undefined)
    })
  })
  // Port 0 lets the system pick a free one, so the address can be read only after listening has
  // begun.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    requests,
    // `close` alone stops new connections, while open ones would keep the server alive until they
    // end.
    close() {
      server.close()
      server.closeAllConnections()
    },
  }
}
