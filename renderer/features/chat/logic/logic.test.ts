/*
 * Checks the pure chat logic through small tables and short sequences: moving channels, naming
 * them, dragging the column, applying proposal outcomes, reading run traces and deriving the app
 * context. Each case passes plain objects straight to the functions, so no page or server is
 * needed. The drag and proposal cases feed each result into the next call, so the order of their
 * steps matters.
 */
import { describe, expect, it } from 'vitest'
import type { ChatConversation, ChatMessage } from '../../../api/chat.ts'
import type { ChatSpace } from '../contract.ts'
import { buildChatAppContext } from './app-context.ts'
import { generatedAssetFromApproval, readGeneratedMediaAssets } from './generated-images.ts'
import { applyProposalOutcome, isImageGenerationPending } from './proposal-outcome.ts'
import { readRunTrace } from './run-trace.ts'
import { clampColumn, dragChannels, withChannelsWidth, type ChannelsDrag } from './sizes.ts'
import { moveChannel, spaceName, toChatSpace } from './spaces.ts'

/**
 * Without a categoryId the channel counts as one of the 'workspace' group.
 */
const channel = (id: string, position: number, categoryId?: string): ChatSpace => ({
  id,
  type: 'channel',
  label: id,
  description: '',
  categoryId,
  position,
  unread: 0,
  archived: false,
  workspaceDefault: false,
})

describe('moving a channel', () => {
  // Positions are counted per group, so a and x can both stand at 1000.
  const all = [channel('a', 1000), channel('b', 2000), channel('c', 3000), channel('x', 1000, 'other')]
  // Each result is flattened to "group position id", which makes the order of the returned places
  // part of the check.
  const places = ([id, to, at]: readonly [string, string, number]) =>
    moveChannel(all, id, to, at).map((place) => `${place.categoryId} ${place.position} ${place.id}`)

  // The index counts among the channels left once the moved one is taken out: a to 2 lands behind
  // b and c. The 9 is cut to the end of the other group, which holds only x, and the source group
  // is renumbered too.
  it.each([
    [
      ['a', 'workspace', 2],
      ['workspace 1000 b', 'workspace 2000 c', 'workspace 3000 a'],
    ],
    [
      ['c', 'workspace', 0],
      ['workspace 1000 c', 'workspace 2000 a', 'workspace 3000 b'],
    ],
    [
      ['b', 'other', 9],
      ['workspace 1000 a', 'workspace 2000 c', 'other 1000 x', 'other 2000 b'],
    ],
    // The group of those without one keeps them.
    [
      ['a', '__other__', 1],
      ['workspace 1000 b', 'workspace 2000 a', 'workspace 3000 c'],
    ],
  ] as const)('%o', (move, expected) => expect(places(move)).toEqual(expected))
})

it('names a channel that came without its name', () => {
  const nameless = { id: 'a', type: 'channel', name: null, unreadCount: 0 } as unknown as ChatConversation
  expect(spaceName(toChatSpace(nameless, 'me', new Set()))).toBe('#Untitled')
})

it('turns the list of conversations into a rail and back while it is dragged', () => {
  let drag: ChannelsDrag = { isRail: false, offset: 0, low: 0 }
  // 200 is wide enough; 120 is the first low move and holds the width at 132; 110 is the second
  // and collapses to the rail, with offset 54 - 110 = -56. Then 112 gives 56, not above 64, so no
  // sizes come back, while 130 gives 74 and opens the list at 172.
  const seen = [200, 120, 110, 112, 130].map((x) => {
    const next = dragChannels(drag, x)
    drag = next.drag
    return next.sizes && `${next.sizes.spaceNavMode} ${next.sizes.channelsWidthPx}`
  })
  expect(seen).toEqual(['expanded 200', 'expanded 132', 'rail 172', undefined, 'expanded 172'])
  // The least width itself already counts as too narrow here.
  expect(withChannelsWidth(132).spaceNavMode).toBe('rail')
  expect(clampColumn(500)).toBe(280)
})

it('writes into a message what has become of its proposal', () => {
  const message = {
    contentJson: { proposal: { toolId: 'generate_image', error: 'Before' } },
    metadata: { proposalId: 'p' },
  } as unknown as ChatMessage
  // The same object must come back, not an equal copy, when the proposal id differs.
  expect(applyProposalOutcome(message, 'other', 'approved')).toBe(message)
  // The id is found in metadata alone and is then written into the proposal as well; the earlier
  // error stays because no new one is given.
  const running = applyProposalOutcome(message, 'p', 'running')
  expect(isImageGenerationPending(running)).toBe(true)
  expect(running.contentJson).toEqual({
    proposal: { toolId: 'generate_image', error: 'Before', id: 'p', status: 'running' },
  })
  // The width is text and so is dropped, while the valid height beside it survives.
  const image = generatedAssetFromApproval('generate_image', {
    success: true,
    data: { id: 'i', width: 'wide', height: 2 },
  })
  const done = applyProposalOutcome(running, 'p', 'approved', { image })
  expect(isImageGenerationPending(done)).toBe(false)
  expect(readGeneratedMediaAssets(done.contentJson)).toEqual([{ id: 'i', title: 'Generated image', height: 2 }])
  expect(generatedAssetFromApproval('create_card', { success: true, data: { id: 'i' } })).toBeUndefined()
})

it('tells of a run only what is worth it', () => {
  const run = (fields: object) =>
    readRunTrace({ agentRun: { runId: 'r', status: 'completed', maxSteps: 5, ...fields } })
  // The step has no success flag and is dropped, which leaves a completed run with nothing to
  // tell.
  expect(run({ steps: [{ number: 0, toolId: 'a' }] })).toBeUndefined()
  // A failed run is reported even without steps.
  expect(run({ status: 'failed' })?.steps).toEqual([])
  expect(run({ maxSteps: 0, status: 'failed' })).toBeUndefined()
  // Step 0 is shown as 1, and the negative one is dropped.
  const steps = [0, -1].map((number) => ({ number, toolId: 'a', success: true }))
  expect(run({ steps })?.steps.map(({ number }) => number)).toEqual([1])
})

// The third row expects a document in the query to outrank the view; the fifth expects a longer
// word that merely begins like a section name to end at the dashboard.
it.each([
  ['/o/a/w/b/projects/p', '?view=documents', null, 'project_documents'],
  ['/o/a/w/b/projects/p', '?view=roadmap', null, 'project_roadmap'],
  ['/o/a/w/b/projects/p', '?view=roadmap&document=d', { id: 'd' }, 'project_documents'],
  ['/o/a/w/b/projects/p', '', null, 'project_board'],
  ['/o/a/w/b/knowledgeable', '', null, 'workspace_dashboard'],
  ['/o/a/w/b/team/x', '', null, 'team'],
  ['', '', null, 'workspace'],
])('calls %s%s %o %s', (pathname, search, document, surface) => {
  // The visible document has a different id on purpose: the row that expects 'd' passes only if
  // the id comes from the address.
  const visible = { document: { id: 'other', title: '' }, cockpit: null }
  const place = {
    contextLabel: 'Here',
    wsSlug: 'b',
    workspaceName: undefined,
    projectId: undefined,
    projectName: undefined,
  }
  const context = buildChatAppContext({
    ...place,
    pathname,
    search,
    visible: document ? visible : { document: null, cockpit: null },
  })
  expect(context).toMatchObject({ surface, document })
})
