/*
 * Checks the plain functions behind the editor without rendering: which kind an id falls into, how
 * a model value is split, and which options a select gets. The option test uses a catalogue of
 * three models, one on the reader's own host, one offline and one shared by somebody else.
 */
import { expect, it } from 'vitest'
import type { LocalRunnerCatalog, LocalRunnerModel } from '../../../api/local-runners.ts'
import type { Translate } from '../../../core/i18n.ts'
import { capabilityPresentation } from './capabilities.ts'
import {
  buildLocalModelOptions,
  formatLocalModelValue,
  getSupportedReasoningEfforts,
  parseLocalModelValue,
  pickDefaultReasoningEffort,
} from './local-models.ts'

/**
 * Returns the last part of the key, so agent.localRunner.reason.offline reads offline and no texts
 * have to be loaded.
 */
const t: Translate = (key) => key.split('.').at(-1)!

// The near misses matter most: prune contains run, but the terminal pattern wants it alone or at
// the end after a dot, so the id stays general.
it.each([
  ['card.comments', 'communication'],
  ['local.web', 'web'],
  ['run', 'terminal'],
  ['shop.run', 'terminal'],
  ['prune', 'general'],
  ['plugin.email', 'integration'],
  ['mailbox', 'ai'],
])('shows %s among %s', (id, key) => {
  expect(capabilityPresentation({ id, name: 'Own' }, t).key).toBe(key)
})

it.each([
  ['ollama:qwen:14b', 'ollama', 'qwen:14b'],
  ['Codex:gpt', 'codex', 'gpt'],
  [' gpt ', 'codex', 'gpt'],
])('reads the model "%s"', (value, provider, model) => {
  expect(parseLocalModelValue(value)).toEqual({ provider, model })
})

const host = { hostId: 'h1', displayName: 'Laptop', selectable: true, isMine: true, ownerName: 'Ada' }
const model = (value: string, changes: Partial<LocalRunnerModel> = {}): LocalRunnerModel => ({
  provider: 'codex',
  value,
  label: value,
  capabilities: {},
  selectable: true,
  machineCount: 1,
  hosts: [host],
  ...changes,
})
const models = [
  model('gpt', { supportedReasoningEfforts: [{ effort: 'low' }, { effort: 'high' }] }),
  model('old', { selectable: false, unavailableReasonCode: 'offline', hosts: [{ ...host, selectable: false }] }),
  model('hers', { hosts: [{ ...host, isMine: false }], capabilities: { repoEdits: false } }),
]
/**
 * The models are given twice because options are built from groups, while reasoning efforts are
 * looked up in models.
 */
const catalog: LocalRunnerCatalog = {
  hosts: [],
  models,
  groups: [{ provider: 'codex', models }],
  emptyState: { kind: 'none' },
}

it('offers the models of the computers, and keeps the present one in sight', () => {
  const options = (current: string, mode: 'any_compatible' | 'specific_host' = 'any_compatible') =>
    buildLocalModelOptions(catalog, { codex: 'Codex' }, mode, null, 'codex', current, t)
  const brief = (current: string) => options(current).map(({ value, group, disabled }) => [value, group, disabled])
  const rest = [
    ['codex:gpt', 'codex', false],
    ['codex:old', 'codex', true],
    ['codex:hers', 'codex', false],
  ]
  expect(brief('gpt')).toEqual(rest)
  expect(brief('gone')).toEqual([['codex:gone', '__current', true], ...rest])
  // The model old is listed but can't be picked, so it keeps its second place and only moves to
  // the group of the present model.
  expect(brief('old')).toEqual(rest.with(1, ['codex:old', '__current', true]))
  expect(options('').map(({ description }) => description)).toEqual([
    'availableOne',
    'offline',
    'sharedBy · responseOnly',
  ])
  // The mode asks for one host but the host id is null, so all three count as unavailable, without
  // a reason code to tell more.
  expect(options('', 'specific_host').map(({ description }) => description)).toEqual(Array(3).fill('unavailable'))
  expect(formatLocalModelValue('codex', ' ')).toBe('')
  expect(pickDefaultReasoningEffort(getSupportedReasoningEfforts(catalog, 'codex', 'gpt'))).toBe('low')
})
