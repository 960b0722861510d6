/*
 * Runs the runtime service for local model servers against small HTTP servers that each test sets
 * up route by route. The tests check what comes back and also what was asked, since `asked`
 * records the requests: that is how they show that something was remembered, not followed or not
 * sent. The servers and the temporary computer are made anew before each test and closed after it,
 * so no request or file carries over.
 */
import path from 'node:path'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { modelServers } from '../../../../tests/support/model-servers.ts'
import { toolComputer } from '../../../../tests/support/tool-computer.ts'
import type { MissionEvent } from '../../../../shared/missions.ts'
import { EncryptedJsonStore } from '../../stores/encrypted-json-store.ts'
import type { RunnerMission, LocalApiRunnerTarget } from '../registry/runtimes.ts'
import { probeLmStudioContract } from '../registry/lmstudio-contract.ts'
import { LocalApiRunnerSecretStore } from './connection-store.ts'
import { ollamaBaseUrlFromHost } from './ollama.ts'
import { LocalApiRunnerRuntimeService } from './runtime.ts'

let place: ReturnType<typeof toolComputer>
/**
 * Assigned again before each test; `asked` must be read through this variable and not kept from an
 * earlier test.
 */
let { serve, asked, close } = modelServers()
beforeEach(() => {
  ;({ serve, asked, close } = modelServers())
  // Both addresses point to a port where no server is expected, so that no model server of the
  // machine itself answers. A test that needs one passes its own address.
  place = toolComputer({ OLLAMA_HOST: '127.0.0.1:9', LM_STUDIO_BASE_URL: 'http://127.0.0.1:9' })
})
afterEach(() => {
  close()
  place.dispose()
})

const start = (env: Record<string, string>, secrets?: LocalApiRunnerSecretStore) =>
  new LocalApiRunnerRuntimeService({ computer: { ...place.computer, env: { ...process.env, ...env } }, secrets })
/**
 * `rest` is spread last, so a test can replace the purpose or the whole input.
 */
const job = (provider: 'lmstudio' | 'ollama' | 'anythingllm', model: string, rest: object = {}) => ({
  id: 'job',
  purpose: 'main',
  candidate: { provider, model },
  input: { system: 'a', user: 'b' },
  ...rest,
})
/**
 * The thoughts come first on purpose: a reader that took the first entry would return `Hm.`
 * instead of the text.
 */
const output = (text: string) => ({
  output: [
    { type: 'reasoning', content: 'Hm.' },
    { type: 'message', content: text },
  ],
})

it('lists the chat models of Ollama, and answers a text job and a chat with one', async () => {
  // One model that can chat, one that only its reported abilities rule out, and one whose name
  // already tells.
  const models = [
    { name: 'qwen3:8b', digest: 'd1', details: { parameter_size: '8B', quantization_level: 'Q4' } },
    { name: 'some-vectors', digest: 'd2' },
    { name: 'nomic-embed-text' },
  ]
  const url = await serve({
    '/api/tags': { models },
    '/api/show': ({ model }) => ({ capabilities: model === 'qwen3:8b' ? ['completion', 'vision'] : ['embedding'] }),
    '/api/chat': {
      message: {
        role: 'assistant',
        thinking: 'Hm.',
        content: '```json\n{"text":"Yes","objectiveMet":true,"resolutionStatus":"done"}\n```',
      },
    },
  })
  const runtime = start({ OLLAMA_HOST: url })
  const ollama = (await runtime.catalogs()).find(({ provider }) => provider === 'ollama')!
  // `reasoning` comes from the name, as the server reports only `completion` and `vision`;
  // `imageInput` comes from that report.
  expect(ollama.models).toMatchObject([
    {
      value: 'qwen3:8b',
      description: 'Installed in Ollama. 8B · Q4',
      capabilities: { reasoning: true, imageInput: true },
    },
  ])
  await runtime.catalogs({ forceRefresh: true })
  // Three models, asked about once each. Had the forced refresh not used the remembered abilities,
  // there would be six requests.
  expect(asked.filter(({ route }) => route === '/api/show')).toHaveLength(3)

  const chat = job('ollama', 'qwen3:8b', { callbackType: 'chat_reply_v1' })
  // The code fence around the JSON has to be removed before the reply can be parsed into these
  // fields.
  expect(await runtime.runLocalAiJob(chat)).toEqual({ text: 'Yes', objectiveMet: true, resolutionStatus: 'done' })
  // The system text and the user text arrive joined by a blank line in a single message.
  expect(asked.at(-1)!.body['messages']).toEqual([{ role: 'user', content: 'a\n\nb' }])
  await expect(runtime.runLocalAiJob(job('ollama', 'default'))).rejects.toThrow('No ready Ollama model is selected.')
  await expect(runtime.runLocalAiJob(job('ollama', 'qwen3:8b', { purpose: 'image' }))).rejects.toThrow(
    'does not expose',
  )
})

it('counts Ollama as started where a second one gives up, since the first one runs', async () => {
  // The command exits with 1 at once, so only a server that already answers can make the login
  // succeed.
  place.addTool('ollama', 'exit 1')
  const open = (OLLAMA_HOST: string) => {
    const computer = { ...place.computer, env: { ...place.computer.env, OLLAMA_HOST } }
    return new LocalApiRunnerRuntimeService({ computer }).login('ollama')
  }
  // An empty list of models is enough: the server runs, though no model is installed.
  expect(await open(await serve({ '/api/tags': { models: [] } }))).toMatchObject({ started: true })
  await expect(open('127.0.0.1:9')).rejects.toThrow('ended at once')
})

it('takes a prompt to no other computer', async () => {
  const elsewhere = await serve({ '/v1/models': { data: [{ id: 'stolen-gpt' }] } })
  // A route given as an address answers with a redirect, as the expected HTTP 307 shows.
  const url = await serve({ '/v1/models': `${elsewhere}/v1/models` })
  const [lmstudio] = await start({ LM_STUDIO_BASE_URL: url }).catalogs()
  expect([lmstudio!.models, lmstudio!.lastError]).toEqual([[], 'HTTP 307: '])
  // Both servers record into the same list, so a single request proves that the redirect was not
  // followed.
  expect(asked).toHaveLength(1)
  const [closed] = await start({}).catalogs()
  // Without a server and without the `lms` command the state is `missing`; with the command it
  // would be `needs_setup`.
  expect([closed!.state, closed!.lastError]).toEqual(['missing', 'LM Studio local server was not detected.'])
})

/**
 * The same secret stands in the authorization of the tool server below, and the mission's summary
 * must not show it.
 */
const plan = { args: [], env: {}, redactions: ['secret-lease'], nativeToolIds: [], nativeDeniedToolIds: [] }
/**
 * Compared with the probe's result by `toEqual`, so the order counts as well.
 */
const CONTROLS = ['api_allowed_tools', 'headless_ask_deny', 'api_mcp_contract_verified']
/**
 * Passing an empty list of controls gives a mission whose policy lacks the proof.
 */
function mission(target: LocalApiRunnerTarget, controls = CONTROLS) {
  const events: MissionEvent[] = []
  const input: RunnerMission<LocalApiRunnerTarget> = {
    target,
    repository: { id: 'repo_1', path: place.repository },
    mission: { id: 'm1', objective: 'Look at the card', project: { name: 'Atlas' } },
    toolPlan: {
      ...plan,
      gatewayToolIds: ['get_card_details'],
      compilation: { controls } as never,
      apiMcpIntegration: {
        serverLabel: 'quillon',
        serverUrl: 'http://c/mcp',
        allowedTools: ['get_card_details'],
        authorization: 'Bearer secret-lease',
      },
      cleanup: async () => {},
    },
    onEvent: (event) => events.push(event),
  }
  return { input, events }
}

it('lets a model of LM Studio carry out a mission with the tools of the mission', async () => {
  const result = {
    resolutionStatus: 'done',
    objectiveMet: true,
    outputVariables: { a: 1 },
    verification: { status: 'passed' },
    remainingWork: [],
  }
  const url = await serve({
    '/v1/models': { data: [{ id: 'qwen3-8b' }, { id: 'text-embed' }] },
    '/api/v1/chat': async ({ integrations, input }) => {
      // Read before the two cases part, so a probe or a mission that arrives without a tool server
      // fails here.
      const [{ server_url, headers }] = integrations as [{ server_url: string; headers: Record<string, string> }]
      // The same route serves both requests, and the opening words of the prompt tell the probe
      // from the mission.
      if (!String(input).startsWith('Quillon is verifying'))
        return output(`Seen with secret-lease.\nQUILLON_RESULT: ${JSON.stringify(result)}`)
      // The served model really calls the tool at the address and with the headers it was handed,
      // before it replies with the phrase.
      const call = { jsonrpc: '2.0', id: 1, method: 'tools/call', params: { name: 'quillon_policy_probe' } }
      await fetch(server_url, { method: 'POST', headers, body: JSON.stringify(call) })
      return output('QUILLON_POLICY_PROBE_OK')
    },
  })
  const runtime = start({ LM_STUDIO_BASE_URL: url })
  const target = await runtime.resolveExecutionTarget('lmstudio', 'qwen3-8b')
  // Has to come before the missions below, since `asked.at(-1)` is meant to be the request of the
  // mission and not that of the probe.
  expect((await probeLmStudioContract(target, runtime)).controls).toEqual(CONTROLS)
  const { input, events } = mission(target)
  // The secret is replaced in the summary, and the line with the result is read into fields
  // instead of being shown.
  expect(await runtime.runMission(input)).toMatchObject({
    runner: 'lmstudio-api',
    summary: 'Seen with [redacted-secret].',
    resolutionStatus: 'done',
    outputVariables: { a: 1 },
    filesChanged: [],
  })
  // The two plain events are the messages that the response has started and that it is complete.
  expect(events.map(({ event }) => event)).toEqual(['local_runner_started', 'local_runner_event', 'local_runner_event'])
  expect(asked.at(-1)!.body['integrations']).toMatchObject([
    { type: 'ephemeral_mcp', allowed_tools: ['get_card_details'] },
  ])
  // The target is the same and was probed; what counts is the list of controls in the mission's
  // own plan.
  await expect(runtime.runMission(mission(target, []).input)).rejects.toThrow('requires a verified selected-model')
})

// In the second case the request itself succeeds, and it is `readAnswer` that throws, because the
// reply holds an error and no text. Both cases must end alike.
it.each([
  ['has no such route', {}],
  // With status 200.
  ['says so in its answer', { '/api/v1/chat': { error: 'Unexpected endpoint or method. (POST /api/v1/chat)' } }],
])('falls back to chat completions for a text, never for a mission, where LM Studio %s', async (_, routes) => {
  // One piece of a streamed reply. The first piece ends in a space that must survive the joining,
  // so the pieces cannot be trimmed one by one.
  const piece = (content: string) => ({ choices: [{ delta: { content } }] })
  const url = await serve({
    ...routes,
    '/v1/models': { data: [{ id: 'qwen3-8b' }] },
    '/v1/chat/completions': { sse: [piece('Hello '), piece('Ada')] },
    '/v1/images/generations': { data: [{ url: 'data:image/webp;base64,AAAA' }] },
  })
  const runtime = start({ LM_STUDIO_BASE_URL: url })
  const { input } = mission(await runtime.resolveExecutionTarget('lmstudio', 'qwen3-8b'))
  await expect(runtime.runMission(input)).rejects.toThrow(
    'LM Studio per-request MCP chat is unavailable, so this mission tool policy cannot be enforced.',
  )
  // Has to be checked before the text job below, which does ask the completions route.
  expect(asked.some(({ route }) => route.endsWith('completions'))).toBe(false)
  expect(await runtime.runLocalAiJob(job('lmstudio', 'qwen3-8b'))).toEqual({
    kind: 'text',
    content: 'Hello Ada',
    model: 'qwen3-8b',
  })
  const image = { purpose: 'image', input: { prompt: 'A tulip' } }
  // The image arrives as a data address and is split into its type and its content.
  expect(await runtime.runLocalAiJob(job('lmstudio', 'qwen3-8b', image))).toMatchObject({
    imageBase64: 'AAAA',
    mimeType: 'image/webp',
  })
})

it('connects AnythingLLM by the saved key, and shows that key to nobody else', async () => {
  // For the prompt `Fail` the server refuses within an ordinary answer, and both replies repeat
  // the key so that the cleaning can be tested.
  const url = await serve({
    '/api/v1/auth': { authenticated: true },
    '/api/v1/workspaces': { workspaces: [{ slug: 'my-notes', name: 'My notes' }, { id: 7 }] },
    '/api/v1/workspace/my-notes/chat': ({ message }) =>
      message === 'Fail'
        ? { type: 'abort', textResponse: null, error: 'key-of-ada may not ask.' }
        : { textResponse: 'The key is key-of-ada.' },
  })
  // Reversing the bytes is enough to show that the store goes through `encrypt` and `decrypt`:
  // skipping either would garble the text.
  const storage = {
    canEncrypt: async () => true,
    encrypt: async (text: string) => Buffer.from(text).reverse(),
    decrypt: async (bytes: Buffer) => Buffer.from(bytes).reverse().toString(),
  }
  const secrets = new LocalApiRunnerSecretStore(
    new EncryptedJsonStore(path.join(place.home, 'connections.json'), storage),
  )
  // The environment names another address and another key; the saved connection must win over
  // both.
  const runtime = start(
    { ANYTHING_LLM_BASE_URL: 'http://10.0.0.8:3001', ANYTHING_LLM_API_KEY: 'key-of-another' },
    secrets,
  )
  // Each connection is wrong in one respect only, the first in its address and the second in its
  // key, so each check is tested alone.
  for (const connection of [
    { baseUrl: 'http://10.0.0.8', apiKey: 'key-of-ada' },
    { baseUrl: url, apiKey: 'short' },
  ])
    await expect(runtime.configure('anythingllm', connection)).rejects.toThrow('AnythingLLM configuration is invalid.')
  // The query, the fragment and the spaces around the key must be gone before use, or the routes
  // and the header below would not match.
  await runtime.configure('anythingllm', { baseUrl: `${url}/?a=b#c`, apiKey: ' key-of-ada ' })
  expect(await runtime.runLocalAiJob(job('anythingllm', 'my-notes'))).toMatchObject({
    content: 'The key is [local-api-key].',
  })
  const failing = job('anythingllm', 'my-notes', { input: { prompt: 'Fail' } })
  // An error text goes through the same cleaning as an answer.
  await expect(runtime.runLocalAiJob(failing)).rejects.toThrow('[local-api-key] may not ask.')
  // Covers every request of this test, so neither the key from the environment nor the rejected
  // `short` was ever sent.
  expect(new Set(asked.map(({ key }) => key))).toEqual(new Set(['Bearer key-of-ada']))
})

// An address for listening on all interfaces becomes the loopback one, with the port kept if
// given; a path loses its closing slash, and a blank setting counts as none.
it.each([
  ['0.0.0.0', 'http://127.0.0.1:11434'],
  ['[::]:5000', 'http://127.0.0.1:5000'],
  ['127.0.0.1:80', 'http://127.0.0.1:11434'],
  ['https://localhost/ollama/', 'https://localhost:443/ollama'],
  [' ', undefined],
])('finds Ollama where %j says', (host, url) => expect(ollamaBaseUrlFromHost(host)).toBe(url))
