import { expect, it } from 'vitest'
import type { Agent } from '../../../api/agents.ts'
import { configChanges, configOf, isComplete } from './config-form.ts'

const agent = (fields: Partial<Agent>) => ({ autonomyMode: 'supervised', executionMode: 'cloud', ...fields }) as Agent

it('lets only agents in the cloud look for work by themselves', () => {
  const cloud = configOf(agent({ pollingEnabled: true }))
  const external = { ...cloud, executionMode: 'external_mcp' as const }
  expect(configChanges(cloud, {}).pollingEnabled).toBe(true)
  expect(configChanges(external, {})).toMatchObject({ pollingEnabled: false, mcpOnly: true })
})

it('waits for a model before it sends an agent to a computer', () => {
  const local = { ...configOf(agent({})), executionMode: 'local_desktop' as const }
  expect(isComplete(local)).toBe(false)
  expect(isComplete({ ...local, localRunnerModel: 'gpt-5-codex' })).toBe(true)
})
