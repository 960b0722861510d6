/*
 * Checks what the pipeline, run and progress-status calls send to the cloud and what they make of
 * its replies. The first block is a table for `proveRoutes`: a row pairs a method and path with
 * the call that should produce it and the text key of its failure, and may add the body sent, the
 * reply and the value given. The second block queues replies with `answer` and covers results that
 * differ from the plain reply, such as missing records, gaps and refusals. Queued replies are used
 * up in order, so within a test the calls must run in the same order as their replies.
 */
import { describe, expect, it, vi } from 'vitest'
import { text } from '../core/i18n.ts'
import { PipelineRunNotFoundError, PipelineValidationError } from './errors.ts'
import * as runs from './pipeline-runs.ts'
import * as pipelines from './pipelines.ts'
import * as statuses from './progress-statuses.ts'
import { answer, AT, fakeCloud, jsonOf, proveRoutes, sent } from '../../tests/support/api-calls.ts'

/**
 * Spread into the rows of calls that resolve to nothing. The key is present with the value
 * undefined, which is not the same as a row that leaves `gives` out.
 */
const nothing = { gives: undefined }
/**
 * The casts let one field stand for a whole request or draft, which is enough because these rows
 * check that the object goes out as the body unchanged.
 */
const request = { prompt: 'p' } as pipelines.AiWorkflowDraftRequest
const draft = { name: 'A' } as pipelines.PipelineDraft
const configuration = { expectedDefinitionVersion: 'v', inputValues: [] }

describe('each call', () => {
  // Rows with `{ws}` spread `AT` as the leading arguments, while approve, reject and recover name
  // a run by its id alone. The first row passes its filter as dedicatedOnly, cardId, mode but
  // expects mode, cardId, dedicatedOnly: the order comes from the query builder, and the unset
  // projectId and scopeId leave no trace.
  proveRoutes([
    [
      'GET {ws}/pipelines/assignable?mode=card&cardId=c&dedicatedOnly=true',
      () => pipelines.listAssignablePipelines(...AT, { dedicatedOnly: true, cardId: 'c', mode: 'card' }),
      'pipelines.api.fetchError',
    ],
    [
      'POST {ws}/pipelines/ai-draft/questions',
      () => pipelines.generatePipelineDraftQuestions(...AT, request),
      'pipelines.aiWizard.errors.questions',
      {
        body: request,
        reply: { questions: [{ id: 'q', question: 'Who?', options: null }] },
        gives: [{ id: 'q', question: 'Who?', options: [] }],
      },
    ],
    [
      'POST {ws}/pipelines/ai-draft/generate',
      () => pipelines.generatePipelineAiDraft(...AT, request),
      'pipelines.aiWizard.errors.generate',
      { body: request },
    ],
    [
      'PUT {ws}/pipelines/p',
      () => pipelines.updatePipeline(...AT, 'p', { enabled: false }),
      'pipelines.api.updateError',
      { body: { enabled: false } },
    ],
    [
      'GET {ws}/pipelines/draft?pipelineId=p',
      () => pipelines.getPipelineDraft(...AT, 'p'),
      'pipelines.api.fetchError',
      { reply: {} },
    ],
    [
      'PUT {ws}/pipelines/draft',
      () => pipelines.savePipelineDraft(...AT, draft),
      'pipelines.api.updateError',
      { body: draft },
    ],
    [
      'POST {ws}/pipelines/draft/publish?pipelineId=p',
      () => pipelines.publishPipelineDraft(...AT, 'p'),
      'pipelines.api.updateError',
    ],
    [
      'PUT {ws}/pipelines/p/cards/c/configuration',
      () => pipelines.savePipelineCardConfiguration(...AT, 'p', 'c', configuration),
      'pipelines.api.updateError',
      { body: configuration, ...nothing },
    ],
    ['POST {ws}/pipelines/p/run', () => runs.runPipeline(...AT, 'p'), 'pipelines.api.runError', { body: {} }],
    [
      'POST {ws}/pipelines/resolve-run',
      () => runs.runResolvedPipeline(...AT, configuration),
      'pipelines.api.runError',
      { body: configuration },
    ],
    ['POST /pipeline-runs/r/approve', () => runs.approvePipelineRun('r'), 'pipelines.api.approveError', { body: {} }],
    [
      'POST /pipeline-runs/r/reject',
      () => runs.rejectPipelineRun('r', { stepIndex: 0 }),
      'pipelines.api.rejectError',
      { body: { stepIndex: 0 } },
    ],
    [
      'POST /pipeline-runs/r/recover',
      () => runs.recoverPipelineRun('r', { action: 'stop' }),
      'pipelines.api.retryError',
      { body: { action: 'stop' }, ...nothing },
    ],
    [
      'POST {ws}/pipelines/resolve-test-run',
      () => runs.testRunResolvedPipeline(...AT, { type: 'card', cardId: 'c' }),
      'pipelines.api.testRunError',
      { body: { presetType: 'card', cardId: 'c' } },
    ],
    [
      'PATCH {ws}/progress-statuses',
      () => statuses.updateWorkspaceProgressStatuses(...AT, []),
      'api.progressStatuses.updateError',
      { body: { statuses: [] } },
    ],
    [
      'PATCH {ws}/projects/p/progress-statuses',
      () => statuses.updateProjectProgressStatuses(...AT, 'p', []),
      'api.progressStatuses.updateError',
      { body: { statuses: [] }, gives: expect.objectContaining({ id: 'reply', statuses: [] }) },
    ],
  ])
})

describe('answers of their own', () => {
  fakeCloud()

  it('no draft, no run and an empty approval are no failures in disguise', async () => {
    // One reply for each call below. The same 404 means null for a draft but a typed error for a
    // run, and the 204 has no body to parse, so the approval gives undefined.
    answer({ status: 404 }, { status: 404 }, { status: 204 })
    expect(await pipelines.getPipelineDraft(...AT)).toBeNull()
    await expect(runs.getPipelineRun('r')).rejects.toBeInstanceOf(PipelineRunNotFoundError)
    expect(await runs.approvePipelineRun('r')).toBeUndefined()
  })

  it('the results of a run may stand in a record of their own', async () => {
    const stepResults = [{ stepIndex: 0, status: 'completed' }]
    // The first reply wraps the list in `results` and has to come out as the bare list. The second
    // has no `stepResults` at all and has to come out with an empty one.
    answer({ body: { id: 'r', stepResults: { results: stepResults } } }, { body: [{ id: 'r' }] })
    expect(await runs.getPipelineRun('r')).toMatchObject({ id: 'r', stepResults })
    expect(await runs.listPipelineRuns(...AT, 'p')).toMatchObject([{ id: 'r', stepResults: [] }])
  })

  it('a run that came without who works in it, and where it stands, has nobody and nothing there', async () => {
    // Two kinds of gap at once: `roles` and `activeSteps` are null, `values` is absent. All three
    // must end as empty lists.
    answer({ body: { id: 'r', agentBindings: { roles: null }, inputSnapshot: {}, dagState: { activeSteps: null } } })
    const filled = { agentBindings: { roles: [] }, inputSnapshot: { values: [] }, dagState: { activeSteps: [] } }
    expect(await runs.getPipelineRun('r')).toMatchObject(filled)
  })

  it('a refused publication names the steps to mend, as far as they can be read', async () => {
    // Only the first entry can be read. The second has its step index as the string '1', and the
    // third is null, which must be dropped without a throw.
    const errors = [
      { stepIndex: 1, field: 'label', message: 'Name it' },
      { stepIndex: '1', field: 'x', message: '' },
      null,
    ]
    answer({ status: 400, body: { code: 'PIPELINE_VALIDATION_FAILED', errors } }, { status: 502, body: 'gone' })
    // The catch turns the rejection into a value, so that its class and its fields can both be
    // checked. Had the call succeeded, the class check would fail.
    const refused = await pipelines.publishPipelineDraft(...AT).catch((error: unknown) => error)
    expect(refused).toBeInstanceOf(PipelineValidationError)
    expect(refused).toMatchObject({ issues: [errors[0]], message: text('api.error.pipelineValidationFailed') })
    // Set up after the first refusal, so the single warning counted below belongs to the 502
    // reply, whose body is not JSON.
    const warned = vi.spyOn(console, 'warn').mockReturnValue()
    await expect(pipelines.publishPipelineDraft(...AT)).rejects.toThrow(text('api.error.serverError'))
    expect(warned).toHaveBeenCalledOnce()
  })

  it('a project shows with the progress statuses that can be read, and knows whether these are all', async () => {
    const sound = { id: 'a', name: 'To do', color: '#64748b' }
    const read = () => statuses.listProjectProgressStatuses(...AT, 'p')
    // The first reply is whole. The second loses null and the row without a name, leaving one
    // status and `isPartial` true. In the third neither field is a list, so both become empty, and
    // that counts as partial too.
    answer(
      { body: { inherited: false, statuses: [sound], workspaceStatuses: [sound] } },
      { body: { inherited: false, statuses: [sound, null, { ...sound, name: null }], workspaceStatuses: [sound] } },
      { body: { inherited: false, statuses: {}, workspaceStatuses: null } },
    )
    expect(await read()).toMatchObject({ statuses: [sound], isPartial: false })
    expect(await read()).toMatchObject({ statuses: [sound], isPartial: true })
    expect(await read()).toMatchObject({ statuses: [], workspaceStatuses: [], isPartial: true })
  })

  it('a try carries unsaved steps only as a list', async () => {
    // An empty list is still a list and is sent, whereas the `{}` of the second call is left out
    // of the body. In both bodies `type` travels as `presetType`.
    await runs.testRunPipeline(...AT, 'p', { type: 'sample', sampleName: 's', dryRun: true, steps: [] })
    await runs.testRunPipeline(...AT, 'p', { type: 'sample', steps: {} as never })
    expect(sent.map(jsonOf)).toEqual([
      { presetType: 'sample', sampleName: 's', dryRun: true, steps: [] },
      { presetType: 'sample' },
    ])
  })

  // A 404 and a blank body both mean that no workflow applies, while text that is not JSON is an
  // error. The last row names only `canLaunch`: the parts filled in beside it pass, because
  // `toMatchObject` ignores extra fields.
  it.each([
    [{ status: 404 }, { status: 'none' }],
    [{ body: ' ' }, { status: 'none' }],
    [{ body: 'oops' }, { status: 'error', kind: 'http', message: 'Invalid preview response' }],
    [{ status: 418 }, { status: 'error', kind: 'http', message: 'pipelines.api.fetchError' }],
    [{ body: { canLaunch: true } }, { status: 'ok', preview: { canLaunch: true } }],
  ])('the workflow that would run: %j gives %j', async (reply, expected) => {
    answer(reply)
    const { message } = expected as { message?: string }
    // A message in the table that starts with `pipelines.` is a text key and is swapped for its
    // translation before comparing. 'Invalid preview response' is compared as it stands, and rows
    // without a message add nothing.
    const translated = message?.startsWith('pipelines.') ? { message: text('pipelines.api.fetchError') } : {}
    expect(await pipelines.previewResolvedPipeline(...AT, {})).toMatchObject({ ...expected, ...translated })
  })

  it('the workflow that would run: an unreachable cloud is told too', async () => {
    // The throw must come back as an outcome of kind `network`, not as a rejection of the call.
    window.quillon!.api.stream = () => {
      throw new Error('offline')
    }
    expect(await pipelines.previewResolvedPipeline(...AT, {})).toMatchObject({ status: 'error', kind: 'network' })
  })
})
