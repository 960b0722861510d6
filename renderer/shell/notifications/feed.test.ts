import { expect, it, vi } from 'vitest'
import { createFeed } from './feed.ts'

const cloud = vi.hoisted(() => ({ pages: [] as ((ids: string[]) => void)[], tell: (_news: object) => {} }))
vi.mock('../../api/notifications.ts', () => ({
  listNotifications: () =>
    new Promise((done) => cloud.pages.push((ids) => done(ids.map((id) => ({ id, type: 'chat_dm' }))))),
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
  cloud.tell({ activityId: 'a' })
  cloud.tell({ activityId: 'b' })
  const [first, second] = cloud.pages
  second!(['b', 'a'])
  await vi.waitFor(() => expect(feed.state.get().notifications).toHaveLength(2))
  first!(['a'])
  await new Promise((done) => setTimeout(done))
  expect(feed.state.get().notifications.map(({ id }) => id)).toEqual(['b', 'a'])
  end()
})
