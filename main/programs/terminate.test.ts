import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { expect, it, vi } from 'vitest'
import { listProcesses } from './process-list.ts'
import { terminateLocalRunnerProcess, terminateProcessGroup } from './terminate.ts'

it.runIf(process.platform === 'linux')('ends the shells of a hung tool that have a session of their own', async () => {
  // The inner one ignores the polite signal too.
  const shell = `trap "" TERM; setsid sh -c "trap : TERM; echo \\$\\$; while :; do sleep 0.1; done" & while :; do sleep 1; done`
  const tool = spawn('sh', ['-c', `setsid sh -c '${shell}' & while :; do sleep 1; done`], { detached: true })
  const [inner] = (await once(tool.stdout, 'data')) as [Buffer]
  process.kill(tool.pid!, 'SIGSTOP')
  // Somebody sets the clock back.
  vi.spyOn(Date, 'now').mockReturnValue(0)
  await terminateLocalRunnerProcess(tool, 300)
  vi.restoreAllMocks()
  const left = (await listProcesses()).find(({ id }) => id === Number(inner))
  expect(left?.isDead ?? true).toBe(true)
})

it.runIf(process.platform === 'linux')('does not wait for dead processes that nobody has collected', async () => {
  // The group has one member, which ends at once; its parent has become a program that never collects it.
  const parent = spawn('sh', ['-c', "setsid sh -c 'echo $$' & exec sleep 60"])
  const [groupId] = (await once(parent.stdout, 'data')) as [Buffer]
  const startedAt = Date.now()
  await terminateProcessGroup(Number(groupId), 10_000)
  expect(Date.now() - startedAt).toBeLessThan(5_000)
  parent.kill()
})
