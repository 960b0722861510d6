import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { expect, it } from 'vitest'
import { terminateProcessGroup } from './terminate.ts'

it.runIf(process.platform === 'linux')('does not wait for dead processes that nobody has collected', async () => {
  // The group has one member, which ends at once; its parent has become a program that never collects it.
  const parent = spawn('sh', ['-c', "setsid sh -c 'echo $$' & exec sleep 60"])
  const [groupId] = (await once(parent.stdout, 'data')) as [Buffer]
  const startedAt = Date.now()
  await terminateProcessGroup(Number(groupId), 10_000)
  expect(Date.now() - startedAt).toBeLessThan(5_000)
  parent.kill()
})
