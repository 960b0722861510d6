import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import type { LocalExecutionRecord } from '../../../../shared/bridge/localExecution.ts'
import type { LocalRepository } from '../../../../shared/bridge/repos.ts'
import type { LocalRunnerModelOption, ReasoningEffort } from '../../../../shared/runners.ts'
import { changeLanguage, loadTexts, text } from '../../../core/i18n.ts'
import { DEFAULT_LOCAL_EXECUTION_SNAPSHOT } from './defaults.ts'
import { effectiveReasoningEffort, isReasoningDisabled, reasoningOptions } from './reasoning.ts'
import { runnerMessage } from './runner-messages.ts'
import { canResumeRun, sortRunsInterruptedFirst } from './runs.ts'
import {
  dedupeSharedModels,
  executionSettingsForModel,
  normalizeCursorModel,
  parseModelValue,
  selectedModelValue,
  type SelectedProvider,
} from './selection.ts'
import { apiUrlKind } from './texts.ts'

const settings = DEFAULT_LOCAL_EXECUTION_SNAPSHOT.settings

describe('the chosen model', () => {
  it.each([
    ['foo:bar', 'codex', 'bar'],
    ['gpt-5', 'codex', 'gpt-5'],
    ['lmstudio:qwen/qwen3:8b', 'lmstudio', 'qwen/qwen3:8b'],
  ])('reads %s', (value, provider, model) => expect(parseModelValue(value)).toEqual({ provider, model }))

  it.each([
    ['gpt-5-codex-high-fast', 'gpt-5-codex'],
    ['gpt-5-x-high', 'gpt-5'],
    ['composer-1', 'composer-1'],
    ['max', 'max'],
  ])('takes effort and speed off %s', (id, model) => expect(normalizeCursorModel(id)).toBe(model))

  it('understands what earlier versions stored', () => {
    const claude = { ...settings, localRunnerProvider: 'claude' as const, localRunnerModel: 'sonnet' }
    expect(selectedModelValue(claude)).toBe('claude:claude-sonnet-4-6')
    expect(selectedModelValue({ ...settings, cursorModel: 'gpt-5-codex-high-fast' })).toBe('cursor:gpt-5-codex')
    expect(selectedModelValue(settings)).toBe('')
  })

  it('is stored so that it reads the same, and only Claude forgets the reasoning level', () => {
    for (const value of ['', 'codex:gpt-5', 'claude:claude-opus-5', 'cursor:composer-1', 'ollama:qwen3:8b']) {
      const patch = executionSettingsForModel(value)
      expect(selectedModelValue({ ...settings, codexModel: 'old', cursorModel: 'old', ...patch })).toBe(value)
      expect('codexReasoningEffort' in patch).toBe(value.startsWith('claude'))
    }
  })

  it('stands once in the shared list, where it stood first', () => {
    const [a, b] = [
      { provider: 'codex' as const, value: 'a' },
      { provider: 'codex' as const, value: 'b' },
    ]
    expect(dedupeSharedModels([a, b, { ...a }])).toEqual([a, b])
  })
})

describe('the reasoning levels', () => {
  const levels = (selectedProvider: SelectedProvider, efforts: string[], currentEffort: ReasoningEffort | null) => {
    const supportedReasoningEfforts = efforts.map((effort) => ({ effort: effort as ReasoningEffort }))
    const model = { supportedReasoningEfforts } as LocalRunnerModelOption
    const options = reasoningOptions({
      selectedProvider,
      selectedModelOption: model,
      currentCodexModel: 'gpt-5',
      currentEffort,
      codexModels: { models: [{ slug: 'gpt-5', displayName: '', supportedReasoningEfforts }], lastLoadedAt: '' },
      t: (key) => key,
    })
    return {
      values: options.map(({ value }) => value),
      chosen: effectiveReasoningEffort(currentEffort, options),
      isDisabled: isReasoningDisabled(selectedProvider, model),
    }
  }
  it.each([
    ['codex', [], 'xhigh', ['', 'low', 'medium', 'high', 'xhigh'], 'xhigh', false],
    ['codex', ['low', 'medium'], 'high', ['', 'low', 'medium', 'high'], 'high', false],
    // This computer would refuse to store "max".
    ['cursor', ['low', 'max'], 'high', ['', 'low'], '', false],
    ['cursor', ['max'], null, [''], '', true],
    ['claude', ['low'], null, [''], '', true],
    ['default', [], null, [''], '', true],
  ] as const)('of %s with %j and %s stored', (provider, efforts, stored, values, chosen, isDisabled) =>
    expect(levels(provider, [...efforts], stored)).toEqual({ values, chosen, isDisabled }),
  )
})

describe('the last runs', () => {
  const run = (id: string, fields: Partial<LocalExecutionRecord>) =>
    ({ id, missionRunId: id, status: 'failed', ...fields }) as LocalExecutionRecord

  it('begin with the interrupted ones, the latest first', () => {
    const runs = [
      run('failed', { endedAt: '2026-05-09T00:00:00Z' }),
      run('older', { status: 'interrupted', interruptedAt: '2026-05-01T00:00:00Z' }),
      run('unread', { endedAt: 'soon' }),
      run('newer', { status: 'interrupted', interruptedAt: '2026-05-02T00:00:00Z' }),
    ]
    expect(sortRunsInterruptedFirst(runs).map(({ id }) => id)).toEqual(['newer', 'older', 'failed', 'unread'])
  })

  it('resume only where their folder still is', () => {
    const repositories = [
      { id: 'here', name: 'site', exists: true },
      { id: 'gone', name: 'app', exists: false },
    ] as LocalRepository[]
    expect(canResumeRun(run('a', { repositoryId: 'here' }), repositories)).toBe(true)
    expect(canResumeRun(run('b', { repositoryId: 'gone' }), repositories)).toBe(false)
    expect(canResumeRun(run('c', {}), repositories)).toBe(true)
    expect(canResumeRun(run('d', { resumeAvailable: false }), repositories)).toBe(false)
  })
})

it.each([
  ['http://localhost:4000', 'local'],
  ['http://[::1]:4000/api', 'local'],
  ['https://cloud.example.org', 'custom'],
  ['cloud', 'custom'],
])('tells whose cloud %s is', (url, kind) => expect(apiUrlKind(url)).toBe(kind))

describe('what the main process says of runners', () => {
  beforeAll(async () => {
    await loadTexts('desktop')
    await changeLanguage('fr')
  })
  afterAll(() => changeLanguage('en'))

  it.each([
    ['Claude Code runner was not found on this machine.', 'Claude Code est introuvable sur cet ordinateur.'],
    ['Gemini CLI was not found on this machine.', 'Gemini CLI est introuvable sur cet ordinateur.'],
    [
      'Cline is installed, but no configured Cline model was detected.',
      'Cline est installé, mais aucun modèle n’y est configuré.',
    ],
    ['Installed in Ollama. 8B · Q4_0', 'Installé dans Ollama. 8B · Q4_0'],
    ['Codex exited with code 2', 'Codex s’est arrêté avec le code 2'],
    ['error: unknown option', 'error: unknown option'],
    ['', ''],
  ])('reads %s in French', (said, french) => expect(runnerMessage(said, text)).toBe(french))
})
