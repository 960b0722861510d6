import { expect, it } from 'vitest'
import type { Agent } from '../../../api/agents.ts'
import { configChanges, configOf } from './config-form.ts'

const agent = (fields: Partial<Agent>) => ({ autonomyMode: 'supervised', executionMode: 'cloud', ...fields }) as Agent

it('lets only agents in the cloud look for work by themselves', () => {
  const cloud = configOf(agent({ pollingEnabled: true }))
  const external = { ...cloud, executionMode: 'external_mcp' as const }
  expect(configChanges(cloud, {}).pollingEnabled).toBe(true)
  expect(configChanges(external, {})).toMatchObject({ pollingEnabled: false, mcpOnly: true })
})
