/*
 * Checks the calls for cards and for their comments, files, links, activity and structuring
 * against a faked cloud. Tables handed to proveRoutes pair a method and address with a call and
 * its failure text, and where needed with the body, the reply and the result. The later groups
 * queue replies with answer, make the call, then compare its result and the requests noted in
 * sent. Replies therefore have to be queued before the call that uses them.
 */
import { describe, expect, it } from 'vitest'
import * as activity from './card-activity.ts'
import * as attachments from './card-attachments.ts'
import * as comments from './card-comments.ts'
import * as relations from './card-relations.ts'
import * as structure from './card-structure.ts'
import * as cards from './cards.ts'
import { CardDescriptionConflictError } from './errors.ts'
import { answer, AT, fakeCloud, jsonOf, proveRoutes, sent } from '../../tests/support/api-calls.ts'

/**
 * These hold the leading arguments that the calls share: AT, then project 'p', and in ON also card
 * 'c'. As const keeps them tuples, so TypeScript accepts them spread into fixed parameters.
 */
const IN = [...AT, 'p'] as const
const ON = [...IN, 'c'] as const
/** What a card tells when nothing is known of it but its id. */
const plain = {
  id: 'a',
  title: '',
  description: '',
  labelIds: [],
  assignees: [],
  checklist: [],
  customFields: {},
  dependencyState: { isBlocked: false, blockers: [] },
  cardAttentionState: 'none',
  pendingApprovalCount: 0,
  subtaskDoneCount: 0,
  createdAt: '',
  updatedAt: '',
}
/**
 * The text ends without the blank line that normally closes a server-sent event, and the event is
 * still expected. Its data arrives parsed.
 */
const oneEvent = { reply: 'event: started\ndata: {"a":1}\n', gives: [{ event: 'started', data: { a: 1 } }] }

describe('cards', () => {
  const page = { data: [], totalPages: 1 }
  // The rows also fix what is left out of a request: search ' a ' is trimmed and ' ' vanishes.
  // Creating in a column drops empty labels and custom fields but keeps an empty description and
  // assignee list. An update keeps priority null, since that is a change in itself. With a page
  // given, listCards reads just that page; without one it starts at page 1 with 200 cards, and
  // takes a bare array as well. Structuring without a body sends {}.
  proveRoutes([
    [
      'GET {ws}/projects/p/cards?page=2&archived=all&search=a',
      () => cards.listCardsPage(...IN, { page: 2, archived: 'all', search: ' a ' }),
      'api.cards.fetchError',
    ],
    [
      'GET {ws}/projects/p/cards?archived=archived',
      () => cards.listArchivedCards(...IN, { search: ' ' }),
      'api.cards.fetchError',
    ],
    [
      'GET {ws}/projects/p/cards?page=3',
      () => cards.listCards(...IN, { page: 3 }),
      'api.cards.fetchError',
      { reply: page, gives: [] },
    ],
    [
      'GET {ws}/projects/p/cards?page=1&limit=200',
      () => cards.listCards(...IN),
      'api.cards.fetchError',
      { reply: [plain] },
    ],
    [
      'POST {ws}/projects/p/columns/k/cards',
      () => cards.createCardInColumn(...IN, 'k', { title: ' A ', assigneeIds: [], labelIds: [], customFields: {} }),
      'api.cards.createError',
      { body: { title: 'A', description: '', assigneeIds: [] } },
    ],
    [
      'POST {ws}/projects/p/cards',
      () => cards.createCard(...IN, { title: 'A', description: ' b ', scopeId: 's', priority: 'low', labelIds: ['l'] }),
      'api.cards.createTaskError',
      { body: { title: 'A', description: 'b', scopeId: 's', priority: 'low', labelIds: ['l'] } },
    ],
    [
      'PATCH {ws}/projects/p/cards/c',
      () => cards.updateCard(...ON, { priority: null }),
      'api.cards.updateError',
      { body: { priority: null } },
    ],
    [
      'POST {ws}/projects/p/cards/c/subtasks',
      () => cards.createCardSubtask(...ON, { title: 'A' }),
      'api.cards.createSubtaskError',
      { body: { title: 'A' } },
    ],
    [
      'PATCH {ws}/projects/p/cards/c/attentions/a',
      () => activity.updateCardAttention(...ON, 'a', { status: 'resolved', resolutionText: null }),
      'api.cards.updateError',
      { body: { status: 'resolved', resolutionText: null } },
    ],
    [
      'GET {ws}/projects/p/cards/c/activity?cursor=x&limit=30',
      () => activity.listCardActivity(...ON, { cursor: 'x', limit: 30 }),
      'api.cards.activityError',
    ],
    [
      'POST {ws}/projects/p/cards/c/structure/context-preview',
      () => structure.previewCardStructureContext(...ON, {} as never),
      'api.cards.structureContextPreviewError',
      { body: {} },
    ],
    [
      'POST {ws}/projects/p/cards/c/structure',
      () => structure.streamCardStructure(...ON),
      'api.cards.structureError',
      { body: {}, ...oneEvent },
    ],
    [
      'POST {ws}/projects/p/cards/c/structure/refine',
      () => structure.streamCardStructureRefine(...ON),
      'api.cards.structureRefineError',
      { body: {}, ...oneEvent },
    ],
  ])
})

describe('comments, attachments and relations', () => {
  // The same object is passed in and expected as the body, which shows that it is sent unchanged.
  const relation = { toCardId: 'd', type: 'blocks' } as const
  proveRoutes([
    [
      'GET {ws}/projects/p/cards/c/comments?page=2',
      () => comments.listCardCommentsPage(...ON, { page: 2 }),
      'api.comments.fetchError',
    ],
    [
      'POST {ws}/projects/p/cards/c/comments',
      () => comments.createCardComment(...ON, ' Hi ', { replyToId: null, attachmentIds: [], mentionedUserIds: ['u'] }),
      'api.comments.createError',
      { body: { content: 'Hi', mentionedUserIds: ['u'] } },
    ],
    [
      'POST {ws}/projects/p/cards/c/comments/m/reactions',
      () => comments.addCommentReaction(...ON, 'm', '👍'),
      'api.comments.reactionError',
      { body: { emoji: '👍' } },
    ],
    [
      'DELETE {ws}/projects/p/cards/c/comments/m/reactions/%F0%9F%91%8D',
      () => comments.removeCommentReaction(...ON, 'm', '👍'),
      'api.comments.reactionError',
    ],
    [
      'POST {ws}/projects/p/cards/c/attachments',
      () => attachments.uploadCardAttachment(...ON, new File(['x'], 'x.txt')),
      'api.attachments.uploadError',
      { body: [['file', 'x.txt']] },
    ],
    [
      'POST {ws}/projects/p/cards/c/relations',
      () => relations.createCardRelation(...ON, relation),
      'api.cardRelations.createError',
      { body: relation },
    ],
  ])
})

describe('long lists', () => {
  fakeCloud()
  // Rows carry nothing but an id, so the other parts have to be filled in by the reader.
  const row = (id: string | number) => ({ id: String(id) })
  const idsOf = (rows: { id: string }[]) => rows.map(({ id }) => id).join()
  // An address without a page number gives NaN, which fails the comparison instead of passing
  // unnoticed.
  const pagesAsked = () => sent.map(({ path }) => Number(/page=(\d+)/.exec(path)?.[1]))

  it('cards come in order, each once, though one slid to the next page meanwhile', async () => {
    // Card b stands on pages 1 and 2, as if it had been pushed on between two reads. Simply
    // joining the pages would give a,b,b,c,d.
    const pages = [['a', 'b'], ['b', 'c'], ['d']]
    answer(...pages.map((ids) => ({ body: { data: ids.map(row), totalPages: 3 } })))
    expect(idsOf(await cards.listCards(...IN))).toBe('a,b,c,d')
    expect(pagesAsked()).toEqual([1, 2, 3])
  })

  it('a card that came without some of its parts, or with others than expected, stands beside the sound ones', async () => {
    // The parts are null, of the wrong kind, lacking inside, or absent altogether, as the
    // description is. Only the id is sound, so the card has to come out equal to plain.
    const faulty = { id: 'a', title: null, labelIds: {}, assignees: null, checklist: {}, dependencyState: {} }
    answer({ body: { data: [faulty, { ...plain, id: 'b' }], totalPages: 1 } })
    expect(await cards.listCards(...IN)).toEqual([plain, { ...plain, id: 'b' }])
    // The empty label list shown for card a stands for labels that could not be read, not for
    // none. Saving a list over them has to fail.
    await expect(cards.updateCard(...IN, 'a', { labelIds: ['new'] })).rejects.toThrow()
    answer({ body: [{ id: 'a' }] })
    expect(await cards.listCardSubtasks(...ON)).toEqual([plain])
  })

  it('a discussion shows its last ten pages, and the first one when nothing is left out between', async () => {
    const read = async (totalPages: number) => {
      // Forgets the requests of the read before, so that pagesAsked tells of the latest one alone.
      sent.length = 0
      // Each page holds one row with an id of its own, so the number of comments equals the number
      // of pages shown.
      answer(...Array.from({ length: totalPages }, (_, at) => ({ body: { data: [row(at)], totalPages } })))
      return comments.listCardComments(...ON)
    }
    // Eleven pages are page 1 and the last ten, pages 2 to 11, with no gap between them.
    expect(await read(11)).toHaveLength(11)
    // With fifteen, page 1 is still asked for to learn the count, but its row is left out. That
    // makes eleven requests and ten comments.
    expect(await read(15)).toHaveLength(10)
    expect(pagesAsked()).toEqual([1, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15])
    // Without totalPages the reply counts as the only page.
    answer({ body: { data: [row(1)] } })
    expect(await comments.listCardComments(...ON)).toHaveLength(1)
  })
})

describe('two people edit one description', () => {
  fakeCloud()
  // Turns the rejection into a value that can be examined. A save that wrongly succeeded would
  // give a value too, and fail the match for the error.
  const save = () =>
    cards.updateCard(...ON, { description: 'b', baseDescription: 'a' }).catch((error: unknown) => error)
  it('the second learns what stands there now', async () => {
    answer({ status: 409, body: { code: 'CARD_DESCRIPTION_CONFLICT', currentDescription: 'c' } })
    expect(await save()).toMatchObject({ name: 'CardDescriptionConflictError', currentDescription: 'c' })
    // A current description that is no text becomes null, but the error is still the conflict
    // error.
    answer({ status: 409, body: { code: 'CARD_DESCRIPTION_CONFLICT', currentDescription: 3 } })
    expect(await save()).toMatchObject({ currentDescription: null })
    // Status 409 alone is not enough: without the code it has to stay another kind of error.
    answer({ status: 409, body: {} })
    expect(await save()).not.toBeInstanceOf(CardDescriptionConflictError)
    // The base description has to go along with the new one, as it tells which text the edit
    // started from.
    expect(jsonOf(sent[0]!)).toEqual({ description: 'b', baseDescription: 'a' })
  })
})

// Missing settings and a missing field both count as permission; of the values tried, only an
// explicit false refuses.
it('a card lets agents read the project brief unless it says no', () => {
  expect([null, {}, { readProjectBrief: true }].every(cards.isProjectBriefReadAllowed)).toBe(true)
  expect(cards.isProjectBriefReadAllowed({ readProjectBrief: false })).toBe(false)
})
