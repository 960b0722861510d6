/*
 * Drives a running test cloud over HTTP, and over a socket where messages matter, and checks what
 * comes back. Most steps act as ada through local.as, which sends a request and gives status,
 * headers and body. The cloud is set up once for the file, so tests create their own cards or read
 * the state beforehand where earlier changes could disturb them. hear wraps an action to prove
 * that its messages reach those who joined a room.
 */
import { io, type Socket } from 'socket.io-client'
import { expect, it } from 'vitest'
import type { Card } from '../../renderer/api/cards.ts'
import type { MindmapCard, ScopeTask } from '../../renderer/api/scopes.ts'
import { PEOPLE } from '../seed/ids.ts'
import { CARDS, PROJECTS } from '../seed/plan.ts'
import { LARGE_PROJECT } from '../seed/projects.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

const WS = '/orgs/acme/workspaces/default'
const WEB = `${WS}/projects/${PROJECTS.relaunch.id}`

const local = testCloud({ scenario: 'large' })
const ada = local.as('ada')

/** What arrives on a room while something is done. */
async function hear(join: [event: string, id: string][], events: string[], act: () => Promise<unknown>) {
  const { token } = (await ada('GET', '/auth/socket-token')).body
  const socket: Socket = io(`${local.server.url}/scope`, { auth: { token }, transports: ['websocket'], forceNew: true })
  // Each join is acknowledged before the action starts; otherwise a message could be sent before
  // the socket is in the room and be missed.
  for (const room of join) expect(await socket.emitWithAck(...room)).toEqual({ ok: true })
  const heard: string[] = []
  socket.onAny((event: string) => heard.push(event))
  await act()
  // Messages may arrive after the request is answered, hence the polling. Other messages may come
  // in between, and their order does not matter.
  await expect.poll(() => heard).toEqual(expect.arrayContaining(events))
  socket.disconnect()
}

it('pages thousands of cards, each once and in order', async () => {
  const { id, cards, subtasks } = LARGE_PROJECT
  const count = cards + subtasks
  const page = async (at: number) => (await ada('GET', `${WS}/projects/${id}/cards?page=${at}&limit=500`)).body
  // Works only while 500 divides the number of cards: the length is cut to a whole number, so a
  // remainder would leave the last page unasked. Pages count from 1.
  const pages = await Promise.all(Array.from({ length: count / 500 }, (_, at) => page(at + 1)))
  const numbers = pages.flatMap(({ data }) => data.map(({ number }: Card) => number))
  expect(pages[0].totalPages).toBe(pages.length)
  // Comparing with the full run from 1 to count catches a missing card, a repeated one and a wrong
  // order at once.
  expect(numbers).toEqual(Array.from({ length: count }, (_, at) => at + 1))
})

it('drops a card where it is seen to land, below an archived one too', async () => {
  const at = `${WS}/projects/${PROJECTS.mobile.id}`
  const [scope] = (await ada('GET', `${at}/scopes`)).body
  const { id: columnId } = (await ada('POST', `${at}/scopes/${scope.id}/columns`, { name: 'Drop here' })).body
  const add = async (title: string) => (await ada('POST', `${at}/columns/${columnId}/cards`, { title })).body.id
  // The cards are added one after another, so they stand in the column in the order 1 to 4.
  const [first, gone, second, moved] = [await add('1'), await add('2'), await add('3'), await add('4')]
  await ada('PATCH', `${at}/cards/${gone}`, { archived: true })
  // Order 1 counts visible cards only. With the second card archived, first is at 0 and second at
  // 1, so the moved card has to land right before second, not before the archived one.
  await ada('PATCH', `${at}/scopes/${scope.id}/tasks/${moved}`, { columnId, order: 1 })
  const shown = (await ada('GET', `${at}/scopes/${scope.id}/tasks`)).body
    .filter((task: ScopeTask) => task.columnId === columnId)
    .toSorted((a: ScopeTask, b: ScopeTask) => a.order - b.order)
  expect(shown.map(({ taskId }: ScopeTask) => taskId)).toEqual([first, moved, second])
  // The archived card must leave no gap in the numbers of those that are shown.
  expect(shown.map(({ order }: ScopeTask) => order)).toEqual([0, 1, 2])
})

it('hangs a card under another one of its project, never below itself', async () => {
  const at = `${WS}/projects/${PROJECTS.onboarding.id}`
  const add = async (title: string) => (await ada('POST', `${at}/cards`, { title })).body.id as string
  const [top, middle, low] = [await add('Top'), await add('Middle'), await add('Low')]
  const hang = (id: string, parentTaskId: string | null) => ada('PATCH', `${at}/cards/${id}`, { parentTaskId })
  expect((await hang(middle, top)).body.parentTaskId).toBe(top)
  expect((await hang(low, middle)).status).toBe(200)
  // Middle hangs under top and low under middle, so top under low would close the circle.
  expect((await hang(top, low)).body.code).toBe('CARD_PARENT_CYCLE')
  // The pricing card belongs to the relaunch project; from here it is answered as if it did not
  // exist.
  expect((await hang(top, CARDS.pricing.id)).body.code).toBe('CARD_NOT_FOUND')

  // A map begins where the board does: the middle one stands there by itself once the top has left.
  const [scope] = (await ada('GET', `${at}/scopes`)).body
  await ada('DELETE', `${at}/scopes/${scope.id}/tasks/${top}`)
  const map = (await ada('GET', `${at}/scopes/${scope.id}/mindmap-cards`)).body as MindmapCard[]
  const placeOf = (id: string) => map.find((card) => card.id === id)?.mindmap
  // Top has no entry any more, middle starts a tree at depth 0, and low is one step below with
  // middle as its root.
  expect([placeOf(top), placeOf(middle), placeOf(low)]).toEqual([
    undefined,
    { isRoot: true, rootCardId: middle, depth: 0 },
    { isRoot: false, rootCardId: middle, depth: 1 },
  ])
})

it('takes the cards of a deleted column to another one of its board, or to the first board', async () => {
  const [first, second] = (await ada('GET', `${WEB}/scopes`)).body
  const columnsOf = async (scopeId: string) => (await ada('GET', `${WEB}/scopes/${scopeId}/columns`)).body
  // Takes the first column of the first board as home, but all columns of the second board.
  const [[home], board] = [await columnsOf(first.id), await columnsOf(second.id)]
  const { id } = (await ada('POST', `${WEB}/columns/${board[0].id}/cards`, { title: 'Announce it' })).body
  const remove = (columnId: string, target = '') => ada('DELETE', `${WEB}/columns/${columnId}?moveCardsTo=${target}`)
  // Gives undefined when the card does not stand on that board.
  const columnIn = async (scopeId: string) =>
    (await ada('GET', `${WEB}/scopes/${scopeId}/tasks`)).body.find(({ taskId }: ScopeTask) => taskId === id)?.columnId
  // The target column exists, but on another board, so it is refused and the column with its card
  // stays for the next step.
  expect((await remove(board[0].id, home.id)).status).toBe(404)
  await remove(board[0].id, board[1].id)
  expect(await columnIn(second.id)).toBe(board[1].id)
  // No target is named this time: the card leaves the second board and turns up in the first
  // column of the first one.
  await remove(board[1].id)
  expect([await columnIn(second.id), await columnIn(first.id)]).toEqual([undefined, home.id])
})

it('refuses to overwrite a description that changed meanwhile, and gives the stored one', async () => {
  const path = `${WEB}/cards/${CARDS.pricing.id}`
  // Both saves name the same base text, so the second one rests on a description that the first
  // has already replaced.
  const save = (description: string) => ada('PATCH', path, { description, baseDescription: '' })
  expect((await save('First')).status).toBe(200)
  expect(await save('Second')).toMatchObject({
    status: 409,
    body: { code: 'CARD_DESCRIPTION_CONFLICT', currentDescription: 'First' },
  })
})

it('moves a card, counts its column anew and tells the board', async () => {
  const [scope] = (await ada('GET', `${WEB}/scopes`)).body
  const at = `${WEB}/scopes/${scope.id}`
  const columns = (await ada('GET', `${at}/columns`)).body
  const { id } = CARDS.images
  const move = () => ada('PATCH', `${at}/tasks/${id}`, { columnId: columns[3].id, order: 1 })
  // Two rooms are joined because the move is expected to send two kinds of message; the test does
  // not tell which room brings which.
  const rooms: [string, string][] = [
    ['join:project', PROJECTS.relaunch.id],
    ['join:scope', scope.id],
  ]
  await hear(rooms, ['scopeTask:moved', 'card:updated'], move)
  const placed = (await ada('GET', `${at}/tasks`)).body.filter(
    (task: { columnId: string }) => task.columnId === columns[3].id,
  )
  expect(placed.find((task: { taskId: string }) => task.taskId === id).order).toBe(1)
  // As many different orders as cards means that no two cards share a place after the recount.
  expect(new Set(placed.map((task: { order: number }) => task.order)).size).toBe(placed.length)
  const { data } = (await ada('GET', `${WEB}/cards`)).body
  // The move sent only a column and an order; the status follows from the column, which is also
  // why 'card:updated' is expected above.
  expect(data.find((card: Card) => card.id === id).status).toBe('done')
})

it('holds back work on a card that waits for another one, unless there is a reason', async () => {
  const add = async (title: string) => (await ada('POST', `${WEB}/cards`, { title })).body.id as string
  const [first, second] = [await add('First'), await add('Second')]
  const relate = (from: string, toCardId: string) =>
    ada('POST', `${WEB}/cards/${from}/relations`, { toCardId, type: 'blocks' })
  expect((await relate(first, second)).status).toBe(200)
  // First already blocks second, so the reverse relation would make each wait for the other.
  expect((await relate(second, first)).body.code).toBe('CARD_DEPENDENCY_CYCLE')
  const start = (more: object) => ada('PATCH', `${WEB}/cards/${second}`, { status: 'in_progress', ...more })
  // First is still open, so second may not start. The same change with a reason goes through.
  expect((await start({})).body.code).toBe('CARD_DEPENDENCIES_UNSATISFIED')
  expect((await start({ dependencyOverrideReason: 'The customer waits.' })).body.status).toBe('in_progress')
})

it('lets a subtask take over what its parent says until it says something itself', async () => {
  const { id: parent } = (await ada('POST', `${WEB}/cards`, { title: 'Parent', priority: 'high' })).body
  // No priority is given here, so the subtask has none of its own and shows the parent's 'high'.
  const { body: subtask } = await ada('POST', `${WEB}/cards/${parent}/subtasks`, { title: 'Child' })
  expect(subtask).toMatchObject({ priority: 'high', inheritedFields: { priority: true } })
  const change = async (patch: object) => (await ada('PATCH', `${WEB}/cards/${subtask.id}`, patch)).body
  // Naming the field in a patch is what makes it the subtask's own; from then on the parent's
  // value no longer covers it.
  expect(await change({ priority: 'low' })).toMatchObject({
    priority: 'low',
    inheritanceState: { overrides: { priority: true } },
  })
  // The reset gives the field back to the parent, so 'high' shows again without being sent.
  expect(await change({ inheritanceReset: { fields: ['priority'] } })).toMatchObject({ priority: 'high' })
})

it('stores a file with its type, and gives it back', async () => {
  const form = new FormData()
  form.append('file', new File(['<svg/>'], 'plan.svg', { type: 'image/svg+xml' }))
  const at = `${WEB}/cards/${CARDS.search.id}/attachments`
  const { body: attachment } = await ada('POST', at, form)
  // The text '<svg/>' is six bytes long.
  expect(attachment).toMatchObject({ originalName: 'plan.svg', size: 6 })
  const file = await ada('GET', `${at}/${attachment.id}`)
  expect([file.headers.get('content-type'), file.body]).toEqual(['image/svg+xml', '<svg/>'])
})

it('a copy of an exported project has the same board', async () => {
  const exported = (await ada('GET', `${WEB}/export`)).body
  let copy = ''
  const join: [string, string][] = [['join:workspace-projects', PROJECTS.relaunch.workspaceId]]
  // The import runs inside hear, so that its message is listened for; copy gets its id there and
  // can be used only after this await.
  await hear(
    join,
    ['project:created'],
    async () => (copy = (await ada('POST', `${WS}/projects/import`, exported)).body.id),
  )
  const again = (await ada('GET', `${WS}/projects/${copy}/export`)).body
  // The time of export differs between the two, so it is left out of the comparison. toMatchObject
  // lets the second export hold further fields, but everything in the first must be there again.
  const { exportedAt: _, ...rest } = exported
  expect(again).toMatchObject(rest)
})

it('deletes a project only once it is decided what becomes of its documents', async () => {
  const contextId = PROJECTS.onboarding.id
  const at = `${WS}/projects/${contextId}`
  await ada('POST', `${WS}/documents`, { title: 'Notes', contextType: 'project', contextId })
  // The number is read rather than written down, because the project may hold documents besides
  // the one just added.
  const documentCount = (await ada('GET', `${at}/documents/all`)).body.length
  expect((await ada('DELETE', at)).body).toMatchObject({ code: 'HAS_DOCUMENTS', documentCount, folderCount: 0 })
  // Saying what happens to the documents lifts the refusal, and afterwards the project itself is
  // gone.
  expect((await ada('DELETE', `${at}?documents=archive`)).status).toBe(204)
  expect((await ada('GET', at)).status).toBe(404)
})

it('tells the people whom a card concerns, and nobody of their own doing', async () => {
  const marc = local.as('marc')
  const news = async (who: typeof ada) => (await who('GET', '/notifications/count')).body.count as number
  const before = [await news(marc), await news(ada)]
  const path = `${WEB}/cards/${CARDS.pricing.id}`
  await ada('PATCH', path, { assigneeIds: [PEOPLE.marc, PEOPLE.ada] })
  await ada('POST', `${path}/comments`, { content: 'Have a look?' })
  // Marc hears twice, of being assigned and of the comment. Ada is assigned as well but did both
  // things herself, so her count stays the same.
  expect([await news(marc), await news(ada)]).toEqual([before[0]! + 2, before[1]])
})

it('lets the rules of a project act on its cards', async () => {
  const card = (await ada('POST', `${WEB}/cards`, { title: 'Pack', checklist: [{ title: 'Tape' }] })).body
  const rule = { name: 'Urgent', trigger: 'checklist_complete', action: { type: 'set_priority', priority: 'high' } }
  await ada('POST', `${WEB}/automations`, rule)
  // Ticking the only item completes the checklist, which is what the rule waits for.
  const checklist = card.checklist.map((item: object) => ({ ...item, done: true }))
  const changed = (await ada('PATCH', `${WEB}/cards/${card.id}`, { checklist })).body
  const last = (await ada('GET', `${WEB}/columns`)).body.findLast((column: { name: string }) => column.name === 'Done')
  // The answer to the patch already shows the work of the rule. The rule names only the priority,
  // yet the card also stands in the last column called Done.
  expect(changed).toMatchObject({ priority: 'high', columnId: last.id })
})
