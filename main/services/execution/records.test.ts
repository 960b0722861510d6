/*
 * Checks how stored runs, settings and pending AI results are kept, and how boot identities,
 * output variables and tool snapshots are judged. The file tests write to a temporary folder and
 * mostly read the JSON back from the disk, so they see what is really saved and not only what is
 * in memory. The other tests pass in plain values or stubbed readers and commands, apart from one
 * call that asks the computer they run on.
 */
import { mkdtempSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import type { LocalRunnerSnapshot } from '../../../shared/runners.ts'
import { readLocalRunnerBootIdentity, wasExecutionFromPreviousBoot } from './boot-identity.ts'
import { ExecutionFile, summarizeStoredExecution } from './file.ts'
import { recoverLocalRunnerOutputVariables } from './output-variables.ts'
import { normalizeLocalExecutionSettings } from './settings.ts'
import { ToolRegistryService } from './tools.ts'

describe('the execution file', () => {
  let folder: string
  let file: ExecutionFile
  const filePath = () => path.join(folder, 'local-execution.json')
  const stored = () => JSON.parse(readFileSync(filePath(), 'utf8')) as { executions: { id: string }[] }
  beforeEach(() => {
    folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-execution-'))
    file = new ExecutionFile(filePath())
  })
  afterEach(() => rmSync(folder, { recursive: true, force: true }))

  it('keeps the last hundred runs and everything that the cloud must still hear of', async () => {
    // The last three runs each owe the cloud something in a different way: a result, the
    // acknowledgement of a cancellation, or a failure. They stand at the end of the list, where a
    // plain cut at a hundred would remove them.
    const executions = Array.from({ length: 150 }, (_, at) => ({
      id: `run-${at}`,
      missionRunId: `run-${at}`,
      status: 'completed',
      ...(at === 147 ? { status: 'delivery_pending' } : {}),
      ...(at === 148 ? { cancellationAckPending: true } : {}),
      ...(at === 149 ? { failureDeliveryPending: true } : {}),
    }))
    writeFileSync(filePath(), JSON.stringify({ executions }))
    await file.recordExecution('run-120', { status: 'failed', lastError: 'x', summary: undefined })
    const ids = stored().executions.map(({ id }) => id)
    // The changed `run-120` moves to the front and counts among the hundred, together with `run-0`
    // to `run-98`. The three that owe something come on top: 1 + 99 + 3 = 103.
    expect(ids).toHaveLength(103)
    expect([ids[0], ...ids.slice(-4)]).toEqual(['run-120', 'run-98', 'run-147', 'run-148', 'run-149'])
    // The test created the file with the default mode, so the owner-only mode must come from the
    // write in `recordExecution`.
    expect(statSync(filePath()).mode & 0o777).toBe(0o600)
  })

  it('shows a line of progress at once and writes it with the next change', async () => {
    await file.recordExecution('a', { status: 'running' })
    // The line is laid over what is read back while the file stays as it was. The next
    // `recordExecution` saves it, although that call does not name it.
    file.reportProgress('a', 'reading')
    expect(await file.findStoredExecution('a')).toMatchObject({ lastEventSummary: 'reading' })
    expect(readFileSync(filePath(), 'utf8')).not.toContain('reading')
    await file.recordExecution('a', { status: 'completed' })
    expect(stored().executions).toMatchObject([{ status: 'completed', lastEventSummary: 'reading' }])
  })

  it('drops the oldest of 101 undelivered AI results', async () => {
    const delivery = { workspaceId: 'w', desktopHostId: 'h', result: {}, completedAt: '' }
    // The ids run from 0 to 100, so the last one pushes out 0. Recording 50 again moves it to the
    // front without adding an entry, and clearing 99 leaves 99 entries, from 50 at the front to 1
    // at the end.
    for (let at = 0; at <= 100; at++) await file.recordPendingLocalAiJobDelivery({ ...delivery, jobId: `${at}` })
    await file.recordPendingLocalAiJobDelivery({ ...delivery, jobId: '50', lastError: 'x' })
    await file.clearPendingLocalAiJobDelivery('99')
    const ids = (await file.aiDeliveries()).map(({ jobId }) => jobId)
    expect([ids.length, ids[0], ids.at(-1)]).toEqual([99, '50', '1'])
  })

  it('changes the settings that are named, and reads what earlier versions wrote', async () => {
    await file.changeSettings({ enabled: true, claudeModel: 'opus' })
    // This call names other settings than the first, so `enabled` and `claudeModel` must survive
    // it. `preferredRunner` comes back as `runtimeMode`.
    expect(await file.changeSettings({ localRunnerModel: 'gpt-5', preferredRunner: 'cli' })).toMatchObject({
      enabled: true,
      claudeModel: 'opus',
      localRunnerModel: 'gpt-5',
      runtimeMode: 'cli',
    })
  })
})

// The rows check only the settings they name. Without a stored provider, one is derived from the
// model settings, where `cursorModel` wins over `claudeModel`; a stored provider wins over both. A
// model with a space, a leading dash or 121 characters is not taken over.
it.each([
  [{}, { enabled: false, localRunnerProvider: null, localRunnerModel: null, claudePermissionMode: 'acceptEdits' }],
  [null, { enabled: false, localRunnerOptions: {} }],
  [{ claudeModel: 'opus' }, { localRunnerProvider: 'claude', localRunnerModel: 'opus' }],
  [
    { claudeModel: 'opus', cursorModel: 'c-1' },
    { localRunnerProvider: 'cursor', localRunnerModel: 'c-1' },
  ],
  [{ claudeModel: 'opus', localRunnerProvider: 'codex' }, { localRunnerProvider: 'codex' }],
  [
    { preferredRunner: 'cli', enabled: 'yes', localRunnerOptions: [] },
    { runtimeMode: 'cli', localRunnerOptions: {} },
  ],
  [{ codexModel: 'a b', claudeModel: '-x', cursorModel: 'a'.repeat(121) }, { localRunnerModel: null }],
])('reads the settings %o', (stored, settings) =>
  expect(normalizeLocalExecutionSettings(stored)).toMatchObject(settings),
)

it('says of a run what it last said of itself', () => {
  const record = { id: 'a', missionRunId: 'a', status: 'running' } as const
  expect(summarizeStoredExecution({ ...record, summary: ' done ', lastError: 'x' })).toBe('done')
  // An empty `lastEventSummary` still comes before `lastError`, so the outcome is undefined and
  // not `x`.
  expect(summarizeStoredExecution({ ...record, lastEventSummary: '', lastError: 'x' })).toBeUndefined()
})

describe('boot identity', () => {
  const uuid = '0123abcd-0123-0123-0123-0123456789ab'
  const linux = (status: string) =>
    readLocalRunnerBootIdentity({
      platform: 'linux',
      // The stub answers two reads: the id in upper case with a line break, and the status text
      // for any other file. The expected id is trimmed and in lower case.
      readText: async (file) => (file.endsWith('boot_id') ? `${uuid.toUpperCase()}\n` : status),
    })
  const mac = (time: string) =>
    readLocalRunnerBootIdentity({
      platform: 'darwin',
      // The stub goes by the second argument of the command: the boot time for `kern.boottime`,
      // the uuid for any other name.
      runCommand: async (_, [, name]) => (name === 'kern.boottime' ? time : uuid),
    })

  it('reads the word of each system', async () => {
    expect(await linux('cpu 1\nbtime 100\n')).toEqual({ id: `linux:${uuid}`, startedAt: '1970-01-01T00:01:40.000Z' })
    await expect(linux('cpu 1\n')).rejects.toThrow('Computer restart time is unavailable.')
    // 2000 microseconds are 2 milliseconds, hence `.002` after the 100 seconds. In the next case
    // `usec` is missing and counts as zero.
    expect((await mac('{ sec = 100, usec = 2000 } Thu')).startedAt).toBe('1970-01-01T00:01:40.002Z')
    expect((await mac('{ sec = 100 }')).startedAt).toBe('1970-01-01T00:01:40.000Z')
    const windows = { platform: 'win32', runCommand: async () => '2026-01-01T10:00:00.1234567Z\r\n' }
    // Windows gives seven decimals, of which the id keeps three: `.1234567` becomes `.123`.
    expect((await readLocalRunnerBootIdentity(windows)).id).toBe('win32:2026-01-01T10:00:00.123Z')
    // Without arguments the real computer is asked, so only the shape of the id can be checked.
    expect((await readLocalRunnerBootIdentity()).id).toMatch(/^\w+:/)
  })

  const boot = { id: `linux:${uuid}`, startedAt: '2026-01-01T10:00:00.000Z' }
  // A valid id of the same system decides by itself. Without the id field the times count: a start
  // 120 seconds before the boot belongs to an earlier one, a start 30 seconds before it does not.
  // A recorded boot time one second off still means this boot and outweighs the early start. A
  // `null` id gives false even for a start years ago.
  it.each([
    ['another boot', { localRunnerBootId: `linux:${uuid.replace('0', '1')}` }, true],
    ['this boot', { localRunnerBootId: boot.id }, false],
    ['another system', { localRunnerBootId: `darwin:${uuid}` }, false],
    ['no valid id', { localRunnerBootId: 'linux:x' }, false],
    ['an id that could not be read', { localRunnerBootId: null, startedAt: '2020-01-01T00:00:00Z' }, false],
    ['a start long before the boot', { startedAt: '2026-01-01T09:58:00.000Z' }, true],
    ['a start just before the boot', { startedAt: '2026-01-01T09:59:30.000Z' }, false],
    [
      'the time of this boot',
      { startedAt: '2026-01-01T09:58:00Z', localRunnerBootStartedAt: '2026-01-01T09:59:59Z' },
      false,
    ],
    ['nothing', {}, false],
  ])('judges a record with %s', (_, run, expected) => expect(wasExecutionFromPreviousBoot(run, boot)).toBe(expected))
  // Both ids are from Windows, but `soon` is no time that could be compared, so the record is not
  // put down to an earlier boot.
  it('never trusts a Windows time that it cannot read', () =>
    expect(wasExecutionFromPreviousBoot({ localRunnerBootId: 'win32:soon' }, { ...boot, id: 'win32:x' })).toBe(false))
})

describe('output variables', () => {
  const outcome = {
    summary: 'Built it.',
    filesChanged: ['a.ts', ' ', 'b.ts'],
    diffSummary: '2 files',
    objectiveMet: true,
    resolutionStatus: 'done',
  } as const
  // `more` is spread last, so a row can replace any part of the outcome, even the definitions.
  const recover = (name: string, more: object = {}, description = '') =>
    recoverLocalRunnerOutputVariables({
      ...outcome,
      filesChanged: [...outcome.filesChanged],
      definitions: [{ name, type: 'text', description }],
      ...more,
    }).outputVariables[name]

  // `results` stays undefined because only whole words of the lists count. With a blank diff the
  // file list steps in, without the blank entry among the files.
  it.each([
    ['Résumé', {}, '', 'Built it.'],
    ['x', {}, 'Fichiers modifiés', '2 files'],
    ['Summary of changed files', {}, '', '2 files'],
    ['diff', { diffSummary: ' ' }, '', '- a.ts\n- b.ts'],
    ['summary', { summary: '' }, '', '2 files'],
    ['results', {}, '', undefined],
    ['summary', { outputVariables: { summary: ' ' } }, '', 'Built it.'],
    ['summary', { outputVariables: { summary: 'mine' } }, '', 'mine'],
    ['summary', { objectiveMet: false }, '', undefined],
    ['summary', { objectiveMet: false, resolutionStatus: 'partial' }, '', 'Built it.'],
    ['summary', { resolutionStatus: 'blocked' }, '', undefined],
    ['summary', { definitions: [{ name: 'summary', type: 'json' }] }, '', undefined],
  ])('fills %s (%o, %s) with %s', (name, more, description, value) =>
    expect(recover(name, more, description)).toBe(value),
  )
})

it('lists the tools of this computer', async () => {
  const snapshot = (provider: LocalRunnerSnapshot['provider'], more: Partial<LocalRunnerSnapshot> = {}) =>
    ({ provider, name: provider, cliAvailable: false, state: 'missing', ...more }) as const
  const tools = await new ToolRegistryService({
    snapshots: async () => [
      snapshot('codex', { cliAvailable: true, state: 'fallback_cli' }),
      snapshot('claude', { cliAvailable: true, version: '2.0', lastError: 'slow' }),
      snapshot('antigravity'),
      snapshot('ollama', { lastError: 'refused' }),
    ],
  }).list()
  // Four snapshots give five entries, since `shell` is added by the registry itself. An error is
  // listed in the details even when the tool is available; for the missing `ollama` it also
  // becomes the reason.
  expect(tools.map(({ id, status, reason, details }) => [id, status, reason, details])).toEqual([
    [
      'codex-runtime',
      'available',
      'Automatic mode ready.',
      ['CLI available', 'Local server can be started automatically', 'Using CLI fallback'],
    ],
    ['claude-code', 'available', 'Claude Code runner is available.', ['2.0', 'slow']],
    ['antigravity-cli', 'missing', 'Antigravity CLI (agy) was not detected.', []],
    ['ollama-local', 'missing', 'refused', ['refused']],
    ['shell', 'disabled', 'Desactive volontairement dans le squelette MVP.', undefined],
  ])
})
