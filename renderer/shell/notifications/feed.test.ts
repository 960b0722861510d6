/*
 * Tests how the feed merges pages when answers arrive late or leave gaps. The mocked service
 * answers a list request only when the test calls its resolver, so the test decides the order.
 */
import { expect, it, vi } from 'vitest'
import { createFeed } from './feed.ts'

/**
 * Hoisted because vi.mock moves above the imports and its factories use this object.
 */
const cloud = vi.hoisted(() => ({ pages: [] as ((ids: string[]) => void)[], tell: (_news: object) => {} }))
vi.mock('../../api/notifications.ts', () => ({
  listNotifications: () =>
    new Promise((done) => cloud.pages.push((ids) => done(ids.map((id) => ({ id, type: 'chat_dm' }))))),
  // A constant count keeps poll from asking for a page, so the pages come only from news and
  // loadMore.
  getUnreadNotificationCount: async () => 0,
}))
vi.mock('../../api/realtime.ts', () => ({
  openRooms: (_namespace: string, _rooms: object, { on }: { on: Record<string, typeof cloud.tell> }) => {
    cloud.tell = on['notification:created']!
    return { close() {} }
  },
}))

it('does not let an answer that was overtaken hide what is new', async () => {
  const feed = createFeed(() => {})
  const end = feed.start()
  // The ids differ because the feed ignores an id it has just heard.
  cloud.tell({ activityId: 'a' })
  cloud.tell({ activityId: 'b' })
  const [first, second] = cloud.pages
  second!(['b', 'a'])
  await vi.waitFor(() => expect(feed.state.get().notifications).toHaveLength(2))
  first!(['a'])
  // A timer fires after the pending promise callbacks, so a wrong overwrite would show by now.
  await new Promise((done) => setTimeout(done))
  expect(feed.state.get().notifications.map(({ id }) => id)).toEqual(['b', 'a'])
  end()
})

it('leaves no gap between what is new and what was read back before', async () => {
  const feed = createFeed(() => {})
  const end = feed.start()
  const page = (newest: number, count: number) => Array.from({ length: count }, (_, at) => String(newest - at))
  const answer = async (ids: string[]) => {
    cloud.pages.at(-1)!(ids)
    await new Promise((done) => setTimeout(done))
  }
  const shown = () => feed.state.get().notifications.map(({ id }) => id)
  cloud.tell({ activityId: 'c' })
  await answer(page(60, 31))
  // Not awaited, since it settles only once the next line answers it.
  void feed.loadMore()
  await answer(page(30, 10))
  cloud.tell({ activityId: 'd' })
  await answer(page(61, 31))
  // 61 to 32 are the new first page; 31 to 21 are kept from before, which makes 41.
  expect(shown()).toEqual(page(61, 41))
  cloud.tell({ activityId: 'after a night' })
  await answer(page(200, 31))
  // 200 to 171 share no id with the old rows, so those are dropped and hasMore is true again.
  expect([shown(), feed.state.get().hasMore]).toEqual([page(200, 30), true])
  end()
})
