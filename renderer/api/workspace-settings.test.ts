/*
 * Checks the requests that the memory, AI configuration, role and setup wizard calls send, and
 * what they make of the replies. Most of it is one table for `proveRoutes`, whose rows pair a call
 * with its route, its error key and the data expected. The second part looks at how memory filters
 * turn into a query string. `AT` is spread into the calls as their leading arguments, and `{ws}`
 * in a route is literal text for the helper.
 */
import { describe, expect, it } from 'vitest'
import * as config from './ai-config.ts'
import * as memory from './memory.ts'
import * as roles from './roles.ts'
import { answer, AT, fakeCloud, proveRoutes, sent } from '../../tests/support/api-calls.ts'
import * as wizard from './setup-wizard.ts'

/**
 * An explicit `gives` of undefined, spread into the row for `setAiDefault`, whose caller gets
 * nothing back.
 */
const nothing = { gives: undefined }
/**
 * The cast allows a partial object. One field is enough, since the rows only compare what goes in
 * with what is sent.
 */
const optimization = { handoffMode: 'manual' } as wizard.SetupWizardOptimization
/**
 * Serves as both the argument and the expected body, so its row shows that `applySetupWizard`
 * sends the set-up unchanged. `profile` below does the same for creating and updating a profile.
 */
const setup = { answers: [], blockIds: ['agents'], agentBlueprints: [], optimization }
const profile = { name: 'A', apiKey: 'k' }

describe('each call', () => {
  // In a row's last part, `body` is the JSON sent, `reply` what the fake cloud answers and `gives`
  // what the caller receives. Several rows are there for defaults. `saveAiRouting` wraps its list
  // with `schemaVersion: 1`, the wizard's questions send an empty object when no language is
  // named, and `proposeSetupAssistant` adds an empty `usedTemplateIds`. The row for model options
  // repairs a poor reply: null options become an empty list, the missing `fetchedAt` becomes null,
  // the missing source becomes 'none', and a `stale` of 'yes' becomes true.
  proveRoutes([
    [
      'PATCH {ws}/memory/m',
      () => memory.updateMemory(...AT, 'm', { title: 'A' }),
      'api.memory.updateFailed',
      { body: { title: 'A' } },
    ],
    [
      'POST {ws}/memory/m/pin',
      () => memory.pinMemory(...AT, 'm', false),
      'api.memory.pinFailed',
      { body: { pinned: false } },
    ],
    [
      'POST {ws}/memory/consolidate',
      () => memory.consolidateMemories(...AT, { dryRun: true }),
      'api.memory.consolidateFailed',
      { body: { dryRun: true } },
    ],
    [
      'POST {ws}/memory/m/resolve-conflict',
      () => memory.resolveMemoryConflict(...AT, 'm', { winnerId: 'm', loserId: 'n', action: 'supersede' }),
      'api.memory.resolveConflictFailed',
      { body: { winnerId: 'm', loserId: 'n', action: 'supersede' } },
    ],
    [
      'GET {ws}/ai-config/server-profile',
      () => config.getAiServerProfile(...AT),
      'api.aiConfig.loadServerProfileFailed',
      { reply: '', gives: {} },
    ],
    [
      'PUT {ws}/ai-config/server-profile',
      () => config.saveAiServerProfile(...AT, { mainModel: 'm' }),
      'api.aiConfig.saveServerProfileFailed',
      { body: { mainModel: 'm' } },
    ],
    [
      'GET {ws}/ai-config/model-options?source=profile&kind=text',
      () => config.getAiModelOptions(...AT, { source: 'profile', kind: 'text' }),
      'api.aiConfig.loadModelOptionsFailed',
      { reply: { options: null, stale: 'yes' }, gives: { options: [], fetchedAt: null, source: 'none', stale: true } },
    ],
    [
      'GET {ws}/ai-config/profiles',
      () => config.listAiProfiles(...AT),
      'api.aiConfig.loadProfilesFailed',
      { reply: { profiles: null }, gives: [] },
    ],
    [
      'POST {ws}/ai-config/profiles',
      () => config.createAiProfile(...AT, profile),
      'api.aiConfig.createProfileFailed',
      { body: profile },
    ],
    [
      'PUT {ws}/ai-config/profiles/p',
      () => config.updateAiProfile(...AT, 'p', profile),
      'api.aiConfig.updateProfileFailed',
      { body: profile },
    ],
    [
      'PUT {ws}/ai-config/default',
      () => config.setAiDefault(...AT, 'server'),
      'api.aiConfig.setDefaultFailed',
      { body: { mode: 'server' }, ...nothing },
    ],
    [
      'GET {ws}/ai-config/routing',
      () => config.getAiRouting(...AT),
      'api.aiConfig.loadRoutingFailed',
      { reply: {}, gives: { routes: [] } },
    ],
    [
      'PUT {ws}/ai-config/routing',
      () => config.saveAiRouting(...AT, []),
      'api.aiConfig.saveRoutingFailed',
      { body: { schemaVersion: 1, routes: [] } },
    ],
    ['POST {ws}/roles', () => roles.createRole(...AT, { name: 'A' }), 'api.roles.createError', { body: { name: 'A' } }],
    [
      'PATCH {ws}/roles/r',
      () => roles.updateRole(...AT, 'r', { name: 'A' }),
      'api.roles.updateError',
      { body: { name: 'A' } },
    ],
    [
      'POST {ws}/roles/r/duplicate',
      () => roles.duplicateRole(...AT, 'r', 'B'),
      'api.roles.duplicateError',
      { body: { name: 'B' } },
    ],
    [
      'POST {ws}/setup-wizard/questions',
      () => wizard.generateSetupWizardQuestions(...AT),
      'workspaceSetup.errors.questions',
      { body: {}, reply: { questions: [] } },
    ],
    [
      'POST {ws}/setup-wizard/questions',
      () => wizard.generateSetupWizardQuestions(...AT, 'fr'),
      'workspaceSetup.errors.questions',
      { body: { language: 'fr' }, reply: { questions: [] } },
    ],
    [
      'POST {ws}/setup-wizard/draft',
      () => wizard.generateSetupWizardDraft(...AT, [], undefined, optimization),
      'workspaceSetup.errors.draft',
      { body: { answers: [], optimization } },
    ],
    [
      'POST {ws}/setup-wizard/propose-assistant',
      () => wizard.proposeSetupAssistant(...AT, 'n'),
      'workspaceSetup.errors.agentSuggestions',
      { body: { need: 'n', usedTemplateIds: [] } },
    ],
    [
      'POST {ws}/setup-wizard/apply',
      () => wizard.applySetupWizard(...AT, setup),
      'workspaceSetup.errors.apply',
      { body: setup },
    ],
  ])
})

// An empty list of statuses leaves no trace in the query, while `distilled: false` does, so false
// must not be mistaken for an absent filter. Two statuses share one parameter, and their comma is
// encoded as %2C.
describe('the filters of memories', () => {
  fakeCloud()
  it.each([
    [{ statuses: [], horizons: ['long_term'], q: '' }, 'horizons=long_term'],
    [{ statuses: ['active', 'confirmed'], limit: 80 }, 'statuses=active%2Cconfirmed&limit=80'],
    [{ distilled: false }, 'distilled=false'],
  ] as const)('%j ask %s', async (filters, expected) => {
    // The reply has to be in place before the call that uses it.
    answer({ body: { items: [] } })
    await memory.listMemories(...AT, filters)
    // Only the part after the question mark is compared, so the order of the parameters counts
    // too.
    expect(sent[0]!.path.split('?')[1]).toBe(expected)
  })
})
