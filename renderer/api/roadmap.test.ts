/*
 * Checks which requests the roadmap and orchestration calls send, and what they make of refusals,
 * partial replies and empty ones. Plain routes stand in tables for `proveRoutes`: the route, the
 * call, the key of its failure text, and the body or reply that goes with it. The other tests set
 * a reply with `answer` and then look at the result or the error. Whether a roadmap was read in
 * part is remembered per project between calls, so the order of reads matters there.
 */
import { describe, expect, it } from 'vitest'
import { text } from '../core/i18n.ts'
import * as orchestration from './orchestration.ts'
import * as roadmap from './roadmap.ts'
import { answer, AT, fakeCloud, proveRoutes } from '../../tests/support/api-calls.ts'

/**
 * Organisation, workspace and project, spread as the first three arguments of each roadmap call.
 * The orchestration calls take one object instead, hence `location`.
 */
const IN = [...AT, 'p'] as const
const location = { orgSlug: 'acme', wsSlug: 'studio', projectId: 'p' }
/**
 * The card was seen without a deliverable and is to be put on `d`.
 */
const link = { cardId: 'c', deliverableId: 'd', expectedDeliverableId: null }
const failed = 'orchestration.requestError'

describe('the roadmap', () => {
  const phases = { phases: [], expectedRevision: 3 }
  // Generating without feedback leaves `feedback` undefined, which JSON drops, so the expected
  // body is empty. The outcome `linked` passes because only `conflict` and `rejected` count as
  // failures.
  proveRoutes([
    [
      'PATCH {ws}/projects/p/roadmap',
      () => roadmap.saveProjectRoadmap(...IN, phases),
      'api.projects.saveRoadmapError',
      { body: phases },
    ],
    [
      'PUT {ws}/projects/p/roadmap/card-links',
      () => roadmap.linkRoadmapCards(...IN, [link]),
      'roadmapView.linkError',
      { body: { items: [link] }, reply: { results: [{ outcome: 'linked' }] } },
    ],
    [
      'POST {ws}/projects/p/generate-roadmap',
      () => roadmap.generateProjectRoadmap(...IN),
      'api.projects.generateRoadmapError',
      { body: {}, reply: { phases: [{ id: 'f', name: 'Build' }] } },
    ],
    [
      'POST {ws}/projects/p/unlock-next-phase',
      () => roadmap.streamUnlockNextPhase(...IN),
      'api.projects.unlockPhaseError',
      { reply: 'event: complete\ndata: 1\n', gives: [{ event: 'complete', data: 1 }] },
    ],
  ])

  it('says that somebody saved a newer one, whatever code the refusal carries', async () => {
    // The code could suggest another error, but the save looks at status 409 alone.
    answer({ status: 409, body: { code: 'UNIQUE_CONSTRAINT_VIOLATION' } })
    await expect(roadmap.saveProjectRoadmap(...IN, phases)).rejects.toThrow(text('roadmapView.revisionConflict'))
  })

  // The first failed row decides the message: a conflict has its own text, a rejection gives the
  // service's message or, without one, the general text.
  it.each([
    [[{ outcome: 'ok' }, { outcome: 'conflict' }, { outcome: 'rejected' }], text('roadmapView.linkConflict')],
    [[{ outcome: 'ok' }, { outcome: 'rejected' }], text('roadmapView.linkError')],
    [[{ outcome: 'rejected', message: 'The card is archived.' }], 'The card is archived.'],
  ])('a link that was not made is a failure: %j', async (results, message) => {
    answer({ body: { results } })
    await expect(roadmap.linkRoadmapCards(...IN, [link])).rejects.toThrow(message)
  })
})

describe('a roadmap of which a part can not be read', () => {
  fakeCloud()
  // Has all that a whole phase needs: id, name and a title for each deliverable. The empty
  // description and duration do not make it partial.
  const whole = {
    id: 'f',
    name: 'Build',
    description: '',
    estimatedDuration: '',
    deliverables: [{ id: 'd', title: 'Deck' }],
  }
  const read = (...phases: unknown[]) => {
    answer({ body: { phases } })
    return roadmap.getProjectRoadmap(...IN)
  }

  it('shows the rest in its places, and is not edited until it comes whole', async () => {
    // One named phase is enough for the roadmap to be shown. The nameless one keeps its place as a
    // dash, and its unreadable deliverables become an empty list.
    const { phases } = await read(
      { id: null, name: null, deliverables: {} },
      { ...whole, deliverables: [{ id: 'd' }] },
      whole,
    )
    expect(phases.map(({ name, deliverables }) => [name, ...deliverables.map(({ title }) => title)])).toEqual([
      ['—'],
      ['Build', '—'],
      ['Build', 'Deck'],
    ])
    expect(() => roadmap.refuseEditInPart(...IN)).toThrow()
    // Deliverables that are undefined count as none, unlike the `{}` above, so this reading is
    // whole and lifts the refusal.
    await read(whole, { ...whole, deliverables: undefined })
    roadmap.refuseEditInPart(...IN)
  })

  it('is a failure when nothing of it can be read', async () => {
    // The only phase has no name, so the read fails before anything is filled in. An empty list of
    // phases would pass.
    await expect(read({ ...whole, name: null })).rejects.toThrow(text('api.projects.fetchRoadmapError'))
  })
})

describe('the orchestration', () => {
  const at = '{ws}/projects/p/orchestration'
  const setup = { objective: 'Ship' } as orchestration.OrchestrationSetup
  // These lists serve as a run by themselves and, with `team` and `activeRun` added, as the one
  // reply that all routes share.
  const run = { acceptanceCriteria: [], teamUserIds: [], cards: [], questions: [], events: [] }
  const reply = { ...run, team: [], activeRun: run }
  const pause = () => orchestration.runOrchestrationAction(location, 'r', 'pause')
  // The action `pause` becomes the last part of its path. A milestone note of blanks is left out
  // of the body.
  proveRoutes([
    [`GET ${at}/preparation`, () => orchestration.getOrchestrationPreparation(location), failed, { reply }],
    [`GET ${at}/current`, () => orchestration.getCurrentOrchestrationRun(location), failed, { reply }],
    [`POST ${at}/start`, () => orchestration.startOrchestration(location, setup), failed, { body: setup, reply }],
    [`POST ${at}/r/pause`, pause, failed, { body: {}, reply }],
    [
      `POST ${at}/r/questions/q/answer`,
      () => orchestration.answerOrchestrationQuestion(location, 'r', 'q', 'Yes'),
      failed,
      { body: { answer: 'Yes' }, reply },
    ],
    [
      `POST ${at}/r/cards/c/submit`,
      () => orchestration.submitOrchestrationCard(location, 'r', 'c', 'Done', { notes: [] }),
      failed,
      { body: { summary: 'Done', evidence: { notes: [] } }, reply },
    ],
    [
      `POST ${at}/r/cards/c/milestone`,
      () => orchestration.decideOrchestrationMilestone(location, 'r', 'c', false, ' '),
      failed,
      { body: { approved: false }, reply },
    ],
  ])
})

describe('an empty answer', () => {
  fakeCloud()
  it('means that no run is going on, and is a failure anywhere else', async () => {
    // Status 204 brings no body: for the current run that is a valid null, while the preparation
    // can't do without one.
    answer({ status: 204 })
    expect(await orchestration.getCurrentOrchestrationRun(location)).toBeNull()
    await expect(orchestration.getOrchestrationPreparation(location)).rejects.toThrow(text(failed))
  })
})
