/*
 * Runs one chat job from the queue of a simulated cloud through the real local API runtime to a
 * simulated Ollama server. The cloud is told to lose an answer on the job's completion route, and
 * the test then waits until the job is completed all the same. Each test gets a fresh host, which
 * is disposed of afterwards together with the model servers.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { aiJobs, queueAiJob } from '../../../../cloud/agents/desktop-hosts.ts'
import { WORKSPACE } from '../../../../cloud/seed/ids.ts'
import { executionHost, until, type ExecutionHost } from '../../../../tests/support/execution-host.ts'
import { fakeRuntimes } from '../../../../tests/support/fake-runtimes.ts'
import { modelServers } from '../../../../tests/support/model-servers.ts'
import { LocalRunnerRegistryService } from '../registry/registry.ts'
import { LocalApiRunnerRuntimeService } from './runtime.ts'

let host: ExecutionHost
const { serve, asked, close } = modelServers()
beforeEach(async () => {
  host = await executionHost()
})
afterEach(async () => {
  await host.dispose()
  close()
})

it('answers a chat with Ollama, and asks the model once although the answer got lost', async () => {
  const url = await serve({
    '/api/tags': { models: [{ name: 'llama3' }] },
    '/api/show': { capabilities: ['completion'] },
    '/api/chat': { message: { content: 'Hello Ada' } },
  })
  // These values come after the spread of process.env, so they win over the settings of the
  // machine that runs the test.
  const computer = {
    ...host.computer,
    env: { ...process.env, OLLAMA_HOST: url, LM_STUDIO_BASE_URL: 'http://127.0.0.1:9' },
  }
  const localApi = new LocalApiRunnerRuntimeService({ computer })
  // Only the local API runtime is real here; the others come from the fakes.
  await host.open({ runners: new LocalRunnerRegistryService({ ...fakeRuntimes().runtimes, localApi }) }).start()
  const { cloud } = host.server
  const job = queueAiJob(cloud, {
    workspaceId: WORKSPACE,
    desktopHostId: host.desktopHostId,
    purpose: 'main',
    callbackType: 'chat_reply_v1',
    candidate: { provider: 'ollama', model: 'llama3' },
    input: { user: 'Hello' },
  })
  const path = `/orgs/acme/workspaces/default/desktop/local-ai/jobs/${job.id}/complete`
  // The fault can be set only after queueing, because the path contains the job's id.
  cloud.faults.add({ path, kind: 'lose' })
  await until(() => expect(aiJobs(cloud).get(job.id)!.status).toBe('completed'))
  expect(aiJobs(cloud).get(job.id)!.result).toMatchObject({ text: 'Hello Ada', resolutionStatus: 'partial' })
  // Completion alone would not show this: a single request means that the answer was delivered
  // without asking the model again.
  expect(asked.filter(({ route }) => route === '/api/chat')).toHaveLength(1)
})
