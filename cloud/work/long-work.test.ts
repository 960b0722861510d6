/*
 * Walks through the slow features of the cloud by way of its routes: project drafts, roadmaps,
 * card links and orchestration. One test cloud serves the whole run, so what a test changes is
 * there for the next. Answers that come as event streams go through eventsIn, which makes them
 * comparable as plain lists.
 */
import { expect, it } from 'vitest'
import { PROJECTS } from '../seed/plan.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

const WS = '/orgs/acme/workspaces/default'
const WEB = `${WS}/projects/${PROJECTS.relaunch.id}`

const local = testCloud()
const ada = local.as('ada')

/**
 * Expects the data right below the event name and on a single line, since the dot in the pattern
 * stops at a line break.
 */
const eventsIn = (stream: string) =>
  [...stream.matchAll(/event: (\w+)\ndata: (.*)/g)].map(([, event, data]) => ({ event, data: JSON.parse(data!) }))

it('turns a brief into questions, a roadmap and a filled project; whoever comes back misses nothing', async () => {
  const { id } = (await ada('POST', `${WS}/project-drafts`, { name: 'Tea shop', description: 'By the harbour' })).body
  const at = `${WS}/project-drafts/${id}`
  // Each round answers with a stream whose first event carries the whole draft.
  const refine = async (body: object) => eventsIn((await ada('POST', `${at}/refine`, body)).body)[0]!.data.draft
  expect((await refine({})).refinementRounds[0].questions).toHaveLength(3)
  const answered = await refine({ answers: { 'q1-2': 'Tea' }, forceGenerate: true })
  expect(answered).toMatchObject({ status: 'ready_for_roadmap', refinementRounds: [{ answers: { 'q1-2': 'Tea' } }] })
  // Executing is refused while there is no roadmap, although the draft is ready for one. The same
  // call works after the next step.
  expect((await ada('POST', `${at}/execute`, {})).body.code).toBe('DRAFT_ANALYSIS_CONFLICT')
  await ada('POST', `${at}/generate-roadmap`)

  const built = eventsIn((await ada('POST', `${at}/execute`, {})).body)
  expect(built.map(({ event }) => event).slice(0, 3)).toEqual(['columns_created', 'phase_started', 'task_created'])
  // Coming back with lastIndex=5 skips the events at 0 to 4 and replays the rest.
  expect(eventsIn((await ada('GET', `${at}/execute/progress?lastIndex=5`)).body)).toEqual(built.slice(5))
  const { projectId } = built.at(-1)!.data
  expect((await ada('GET', `${WS}/projects/${projectId}/cards`)).body.total).toBe(6)
  expect((await ada('GET', `${WS}/project-drafts/by-project/${projectId}`)).body.status).toBe('completed')
})

it('opens the next phase of a roadmap, and refuses to save over a newer one', async () => {
  const before = (await ada('GET', `${WEB}/roadmap-progress`)).body
  const unlocked = eventsIn((await ada('POST', `${WEB}/unlock-next-phase`)).body)
  expect(unlocked.at(-1)).toMatchObject({ event: 'complete', data: { phaseIndex: 1, executedPhases: [0, 1] } })
  const after = (await ada('GET', `${WEB}/roadmap-progress`)).body
  // Compared with the count from before, because the seeded project already has linked cards.
  expect(after.coverage.linkedCards).toBe(before.coverage.linkedCards + 9)
  const { phases, revision } = (await ada('GET', `${WEB}/roadmap`)).body
  // Both saves send the same revision. The first raises it by one, which makes the second
  // outdated: hence the 409.
  const save = () => ada('PATCH', `${WEB}/roadmap`, { phases, expectedRevision: revision })
  expect((await save()).body.revision).toBe(revision + 1)
  expect((await save()).status).toBe(409)
})

it('links a card to a deliverable only as the editor saw it', async () => {
  const { unlinkedCards } = (await ada('GET', `${WEB}/roadmap-progress`)).body
  // The card is picked once, above, so the three calls concern the same one. The first links it to
  // 1-1; the second still expects no link and conflicts; the third expects rightly but names an
  // unknown deliverable.
  const link = async (deliverableId: string, expectedDeliverableId: string | null) => {
    const items = [{ cardId: unlinkedCards[0].id, deliverableId, expectedDeliverableId }]
    return (await ada('PUT', `${WEB}/roadmap/card-links`, { items })).body.results[0].outcome
  }
  expect(await link('deliverable-1-1', null)).toBe('linked')
  expect(await link('deliverable-1-2', null)).toBe('conflict')
  expect(await link('nowhere', 'deliverable-1-1')).toBe('rejected')
})

it('drives the cards of a project to the end, with the word of people where it is needed', async () => {
  const at = `${WS}/projects/${PROJECTS.mobile.id}/orchestration`
  const current = async () => (await ada('GET', `${at}/current`)).body
  const run = await current()
  expect(run).toMatchObject({ status: 'waiting_input', questions: [{ status: 'open' }] })
  await ada('POST', `${at}/${run.id}/questions/${run.questions[0].id}/answer`, { answer: 'Wait' })
  // The run goes on in the background after the answer, so the test polls until the revision is at
  // least four ahead.
  await expect.poll(async () => (await current()).revision).toBeGreaterThan(run.revision + 3)
  expect((await ada('POST', `${at}/${run.id}/stop`, {})).body.status).toBe('cancelled')
  // A cancelled run is final.
  expect((await ada('POST', `${at}/${run.id}/resume`, {})).status).toBe(409)
})
