/*
 * Runs real shell commands through the process manager, in two fresh git repositories under a
 * temporary folder. Each is linked to a workspace of its own, `app` to `app-space` and `site` to
 * `site-space`, so that a test can cross from one to the other. Commands go on after `run`
 * resolves, so the tests poll for an end or for output before they look at the result.
 */
import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { ProcessSnapshot } from '../../../shared/bridge/processes.ts'
import { RepositoryRegistryService } from '../repositories/registry.ts'
import { agentCommandEnvironment } from './agent-environment.ts'
import { ProcessManagerService } from './manager.ts'

let folder: string
let processes: ProcessManagerService
let repoId: string
/**
 * Approved, so that commands outside the allowlist start too; a test of the approval itself leaves
 * this out.
 */
const agent = { startedBy: 'agent', approved: true } as const

beforeEach(async () => {
  folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-processes-'))
  const registry = new RepositoryRegistryService(path.join(folder, 'repositories.json'))
  for (const name of ['app', 'site']) {
    mkdirSync(path.join(folder, name))
    execFileSync('git', ['init', '--quiet', path.join(folder, name)])
    const { id } = await registry.addRepository(path.join(folder, name))
    await registry.linkProject(id, { workspaceId: `${name}-space`, projectId: name, projectName: name })
    if (name === 'site') repoId = id
  }
  processes = new ProcessManagerService(registry)
})
afterEach(async () => {
  // The commands must end before their working folders are removed below.
  await processes.dispose()
  vi.unstubAllEnvs()
  rmSync(folder, { recursive: true, force: true })
})

const find = (id: string) => processes.list().find((command) => command.id === id)!
const ended = (id: string) =>
  vi.waitFor(
    () => {
      expect(find(id).endedAt).not.toBeNull()
      return find(id)
    },
    { timeout: 10_000, interval: 20 },
  )

it('runs a command in a repository and keeps how it ended and what it said', async () => {
  const seen: ProcessSnapshot[][] = []
  const forget = processes.onChange((list) => seen.push(list))
  // The `;` and `>` are no plain words, hence `allowlisted: false`; the user's command runs all
  // the same.
  const started = await processes.run({ command: ' pwd; echo é >&2; exit 3 ', repoId })
  expect(started).toMatchObject({ status: 'running', repoName: 'site', allowlisted: false, startedBy: 'user' })
  expect(await ended(started.id)).toMatchObject({ status: 'failed', exitCode: 3 })
  expect(processes.output(started.id).output).toContain(`${path.join(folder, 'site')}\n`)
  expect(find(started.id).outputTail).toContain('é\n')
  expect(seen.at(-1)).toMatchObject([{ status: 'failed' }])
  forget()
  // The shell kills itself with a signal, so there is no exit code to report.
  expect((await ended((await processes.run({ command: 'kill -9 $$' })).id)).exitCode).toBeNull()
  // A second command has run since `forget()`, yet the last list heard still holds one.
  expect(seen.at(-1)).toHaveLength(1)
  expect(processes.output('unknown')).toEqual({ id: 'unknown', output: '' })
  await expect(processes.run({ command: '  ' })).rejects.toThrow('A command is required.')
  await expect(processes.run({ command: 'ls', repoId: 'other' })).rejects.toThrow('repository is not linked')
})

it('keeps the last of a long output, whole characters included', async () => {
  // Each `é` takes two bytes, so a piece of the stream may end in the middle of one; the pattern
  // below would not match a replacement character.
  const script = "process.stdout.write('é'.repeat(700000)+'end')"
  const { id } = await processes.run({ command: `node -e "${script}"` })
  await ended(id)
  const { output } = processes.output(id)
  // Of 700,003 characters the last 262,144 remain, behind the mark.
  expect(output).toHaveLength(262_144 + '…(output truncated)…\n'.length)
  expect(output).toMatch(/^…\(output truncated\)…\né+end$/)
  expect(find(id).outputTail).toHaveLength(4_096)
})

it('stops a command with what it started, and restarts it as a new one', async () => {
  const pidFile = path.join(folder, 'pid')
  // `$!` is the background `sleep`, a grandchild of this process. The shell ignores TERM from the
  // trap on, while the `sleep` was started before it.
  const { id } = await processes.run({ command: `sleep 60 & echo $! > ${pidFile}; trap '' TERM; wait; wait` })
  // The file may be missing, or created but still empty: both throw here, and `waitFor` tries
  // again.
  const grandchild = await vi.waitFor(() => Number(readFileSync(pidFile, 'utf8').trim() || expect.fail()))
  const next = await processes.restart(id)
  expect(find(id)).toMatchObject({ status: 'killed' })
  // Signal 0 only asks whether the process exists, and throws when it is gone.
  expect(() => process.kill(grandchild, 0)).toThrow()
  expect(next.id).not.toBe(id)
  expect((await processes.stop(next.id)).status).toBe('killed')
  // A second stop is no error and leaves the status alone.
  expect((await processes.stop(next.id)).status).toBe('killed')
  await expect(processes.stop('unknown')).rejects.toThrow('Process not found.')
}, 30_000)

it('forgets the oldest that has ended, never one that runs', async () => {
  const first = await processes.run({ command: 'sleep 60' })
  const second = await processes.run({ command: 'true' })
  await ended(second.id)
  // With the two above this makes 41: the last start pushes out `true`, the only one that has
  // ended, and 40 remain.
  for (let at = 0; at < 39; at++) await processes.run({ command: 'sleep 60' })
  expect(processes.list()).toHaveLength(40)
  expect(processes.list().map(({ id }) => id)).toContain(first.id)
  // Now all 40 are running, so nothing can be forgotten and the list grows past its limit.
  await processes.run({ command: 'sleep 60' })
  expect(processes.list()).toHaveLength(41)
}, 30_000)

describe("an agent's command", () => {
  const needsApproval = 'This command needs approval before an agent can run it.'

  it('needs approval unless it is harmless, and stays in its workspace', async () => {
    await expect(processes.run({ command: 'rm -rf x', startedBy: 'agent' }, 'app-space')).rejects.toThrow(needsApproval)
    expect(await processes.run({ command: 'git status', startedBy: 'agent' }, 'app-space')).toMatchObject({
      repoName: 'app',
      allowlisted: true,
    })
    // `repoId` is that of `site`, which exists but is not linked to `app-space`.
    await expect(processes.run({ ...agent, command: 'ls', repoId }, 'app-space')).rejects.toThrow('is not linked')
    const signal = AbortSignal.abort(new Error('Signed out.'))
    await expect(processes.run({ ...agent, command: 'ls', signal }, 'app-space')).rejects.toThrow('Signed out.')
    await expect(processes.run({ ...agent, command: 'ls' }, 'elsewhere')).rejects.toThrow('No repository linked to one')
    const users = await processes.run({ command: 'sleep 60', repoId })
    // The ended `git status` is still listed; the user's `sleep` in `site` is hidden.
    expect((await processes.listInWorkspace('app-space')).map(({ repoName }) => repoName)).toEqual(['app'])
    await expect(processes.stop(users.id, 'app-space')).rejects.toThrow('Process not found.')
    await processes.run({ command: 'sleep 60; true', repoId })
    // Refused runs were never tracked, so the third in order of start is the command just run.
    const [, , own] = processes.list()
    // The workspace is the right one here, so only the missing approval can refuse it.
    await expect(processes.restart(own!.id, { startedBy: 'agent' }, 'site-space')).rejects.toThrow(needsApproval)
    expect(find(own!.id).status).toBe('running')
  })

  it('gets no secrets, also when the user restarts it, and ends at sign-out', async () => {
    vi.stubEnv('STRIPE_KEY', 'sk-1')
    writeFileSync(path.join(folder, 'site', 'run.sh'), 'echo "key=$STRIPE_KEY."; sleep 60\n')
    const said = (id: string) => vi.waitFor(() => processes.output(id).output || expect.fail())
    const first = await processes.run({ ...agent, command: 'sh run.sh', repoId })
    expect(await said(first.id)).toBe('key=.\n')
    // The new command counts as the user's, but stays confined because an agent started the first.
    const again = await processes.restart(first.id, { startedBy: 'user' })
    expect(await said(again.id)).toBe('key=.\n')
    const users = await processes.run({ command: 'sh run.sh', repoId })
    expect(await said(users.id)).toBe('key=sk-1.\n')
    const last = await processes.run({ ...agent, command: 'sh run.sh', repoId })
    await said(last.id)
    await processes.stopAgentProcesses()
    // `again` survives although it is confined: the sign-out goes by who started a command last.
    expect(processes.list()).toMatchObject([again, users].map(({ id }) => ({ id, status: 'running' })))
    expect(processes.output(last.id).output).toBe('')
  })

  it('is told apart by the names of variables', () => {
    const secret =
      'QUILLON_X GH_TOKEN DB_PASS MYSQL_PWD GH_PAT STRIPE_KEY MONGODB_URI aws_region API_AUTH OPENAI_APIKEY REDIS_URL'
    // Near misses of the names above, such as `PWD` beside `MYSQL_PWD` and `AUTHOR_NAME` beside
    // `API_AUTH`.
    const plain = 'PATH SSH_AUTH_SOCK PWD AUTHOR_NAME HOME KEYBOARD LANG GIT_ASKPASS'
    const names = Object.keys(
      agentCommandEnvironment(Object.fromEntries(`${secret} ${plain}`.split(' ').map((name) => [name, 'x']))),
    )
    expect(names.join(' ')).toBe(plain)
  })
})
