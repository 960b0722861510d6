/*
 * Checks how Cursor's model ids, which carry effort and speed in their endings, are split, grouped
 * and put together again. The first table reads single ids, the next test folds a list into one
 * choice per model, and the last goes back from a choice and an effort to an id that is in the
 * list.
 */
import { expect, it } from 'vitest'
import type { LocalRunnerModelOption, ReasoningEffort } from '../../../../shared/runners.ts'
import {
  cursorModelBaseValue,
  cursorModelDisplayName,
  cursorModelReasoningEffort,
  resolveCursorConcreteModel,
  toCursorSelectableModelOptions,
} from './model-variants.ts'

/**
 * Reasoning is off in each option, so where a test expects it on, that must come from the
 * grouping.
 */
const option = (value: string): LocalRunnerModelOption => ({
  provider: 'cursor',
  value,
  label: value,
  source: 'cursor-agent-models',
  ready: true,
  capabilities: { chat: true, reasoning: false, repoEdits: true },
})

// Both "max" and "x-high" are read as xhigh, and "fast" and "thinking" drop out of the base but
// stay in the name. The id "high-fast" consists of endings alone and is kept whole as its base.
it.each([
  ['gpt-5-codex-high', 'gpt-5-codex', 'high', 'GPT-5 Codex High'],
  ['gpt-5-codex-high-fast', 'gpt-5-codex', 'high', 'GPT-5 Codex High Fast'],
  ['gpt-5.1-codex-max', 'gpt-5.1-codex', 'xhigh', 'GPT-5.1 Codex Max'],
  ['gpt-5-x-high', 'gpt-5', 'xhigh', 'GPT-5 X High'],
  ['claude-4.5-opus-high-thinking', 'claude-4.5-opus', 'high', 'Claude 4.5 Opus High Thinking'],
  ['sonnet-4.5-thinking', 'sonnet-4.5', undefined, 'Sonnet 4.5 Thinking'],
  ['claude-4-5-sonnet', 'claude-4-5-sonnet', undefined, 'Claude 4.5 Sonnet'],
  ['gpt_4_1', 'gpt_4_1', undefined, 'GPT-4.1'],
  ['o3', 'o3', undefined, 'O3'],
  ['high-fast', 'high-fast', 'high', 'High Fast'],
])('reads %s', (id, base, effort, name) => {
  expect([cursorModelBaseValue(id), cursorModelReasoningEffort(id), cursorModelDisplayName(id)]).toEqual([
    base,
    effort,
    name,
  ])
})

it('offers each model once, with its efforts', () => {
  const ids = [
    'auto',
    'gpt-5-codex-low',
    'gpt-5-codex',
    'gpt-5-codex-high',
    'gpt-5-codex-high-fast',
    'sonnet-4.5',
    'sonnet-4.5-thinking',
  ]
  const options = toCursorSelectableModelOptions([...ids.map(option), { ...option('o3'), ready: false }])
  expect(
    options.map(({ label, capabilities, supportedReasoningEfforts }) => [
      label,
      capabilities.reasoning,
      supportedReasoningEfforts?.map(({ effort }) => effort),
    ]),
  ).toEqual([
    ['Auto', false, undefined],
    ['GPT-5 Codex', true, ['low', 'high']],
    ['Sonnet 4.5', true, undefined],
  ])
})

// Without a medium variant the bare id is run. In the plain list there is no bare id, and no
// effort leads to "gpt-5-high". That one is also preferred to the fast variant listed before it. A
// blank choice or a model outside the list gives undefined.
it.each<[string, string, ReasoningEffort | undefined, string | undefined]>([
  ['codex', 'gpt-5-codex', 'high', 'gpt-5-codex-high'],
  ['codex', 'gpt-5-codex', 'low', 'gpt-5-codex-low'],
  ['codex', 'gpt-5-codex', 'medium', 'gpt-5-codex'],
  ['codex', 'gpt-5-codex-high-fast', undefined, 'gpt-5-codex-high-fast'],
  ['plain', 'gpt-5', undefined, 'gpt-5-high'],
  ['plain', 'gpt-5', 'high', 'gpt-5-high'],
  ['plain', ' ', 'high', undefined],
  ['plain', 'o3', 'high', undefined],
])('of the %s models, %s with effort %s runs as %s', (list, selected, effort, id) => {
  const ids = {
    codex: ['gpt-5-codex-low', 'gpt-5-codex', 'gpt-5-codex-high-fast', 'gpt-5-codex-high'],
    plain: ['gpt-5-low', 'gpt-5-high-fast', 'gpt-5-high'],
  }[list as 'codex' | 'plain']
  expect(resolveCursorConcreteModel(ids.map(option), selected, effort)).toBe(id)
})
