import { beforeEach, expect, it, vi } from 'vitest'
import { createScriptedCloud } from '../../../../tests/support/cockpit/scripted-cloud.ts'
import { createVirtualTime } from '../../../../tests/support/cockpit/virtual-time.ts'
import type { Draft, News } from './surroundings.ts'
import { runSignOutReset } from '../../../core/sign-out.ts'
import { keepViews } from './kept-views.ts'
import type { CockpitLayout, CockpitView, ViewPatch } from '../../../api/cockpit-views.ts'

const studio: CockpitView = {
  id: 'studio',
  name: 'Studio',
  layout: {
    items: ['missions', 'todos', 'agents'].map((widgetType, n) => ({ i: `${widgetType}-1`, widgetType, y: n })),
  },
  isDefault: true,
  visibility: 'shared',
  projectId: null,
  order: 0,
  createdById: 'ada',
  updatedAt: '2027-01-01T00:00:00.000Z',
}

let time: ReturnType<typeof createVirtualTime>
beforeEach(() => {
  time = createVirtualTime()
  vi.stubGlobal('setTimeout', time.setTimeout)
  vi.stubGlobal('clearTimeout', time.clearTimeout)
  return () => vi.unstubAllGlobals()
})

/** A window on a cloud that takes 200 ms, with what it sent and what the person was told. */
async function openWindow(
  refuse: (patch: ViewPatch) => number | undefined = () => undefined,
  kept = new Map<string, Draft | undefined>(),
  name = 'Studio',
) {
  const cloud = createScriptedCloud([{ ...studio, name }])
  const sent: ViewPatch[] = []
  const news: News[] = []
  const link = cloud.connect(
    'ada',
    () => ({ there: 100, back: 100, ends: 'answered' }),
    () => {},
  )
  const update: typeof link.update = async (viewId, patch) => {
    sent.push(patch)
    const status = refuse(patch)
    if (status) throw Object.assign(new Error(), { status })
    return link.update(viewId, patch)
  }
  const drafts = {
    read: (id: string) => kept.get(id),
    write: (id: string, draft: Draft | undefined) => void kept.set(id, draft),
  }
  const views = keepViews({ ...link, update }, { clientId: 'ada', drafts, tell: (item) => news.push(item) })
  const reading = views.read()
  await time.pass(300)
  await reading
  return { cloud, sent, news, views, view: views.view('studio')! }
}
const titled = (title: string) => (layout: CockpitLayout) => ({
  ...layout,
  items: layout.items.map((item, n) => (n ? item : { ...item, config: { title } })),
})
const titleIn = (layout: CockpitLayout | undefined) => layout?.items[0]?.config?.title

it('sends the first of three quick changes, then the last', async () => {
  const { cloud, sent, view } = await openWindow()
  for (const title of ['one', 'two', 'three']) {
    view.edit(titled(title))
    await time.pass(30)
  }
  expect(view.shown().saveStatus).toBe('saving')
  await time.pass(500)
  expect(sent.map((patch) => 'layout' in patch && titleIn(patch.layout))).toEqual(['one', 'three'])
  expect([titleIn(cloud.views.get('studio')?.layout), view.shown().saveStatus]).toEqual(['three', 'saved'])
  await time.pass(2_000)
  expect(view.shown().saveStatus).toBe('idle')
})

it('waits until somebody has typed, and saves their text with whatever comes first', async () => {
  const { sent, view } = await openWindow()
  const type = async (text: string) => {
    for (let end = 1; end <= text.length; end++) {
      view.edit(titled(text.slice(0, end)), { waitMs: 500 })
      await time.pass(150)
    }
  }
  await type('This week')
  expect(sent).toHaveLength(0)
  await time.pass(600)
  await type('Next')
  view.set({ name: 'Plans' })
  await time.pass(1_000)
  expect(sent.map((patch) => ('layout' in patch ? titleIn(patch.layout) : patch))).toEqual([
    'This week',
    'Next',
    { name: 'Plans' },
  ])
})

it('hands back a new name that the cloud refuses for good', async () => {
  const { view, news } = await openWindow(() => 403)
  const before = view.shown().name
  view.set({ name: 'Plans' })
  await time.pass(500)
  expect(news).toMatchObject([{ kind: 'failed', name: 'Plans' }])
  expect(view.shown().name).toBe(before)
})

it('sends a name again that the cloud could not take', async () => {
  let isAway = true
  const { cloud, view, news } = await openWindow(() => (isAway ? 503 : undefined))
  view.set({ name: 'Plans' })
  await time.pass(500)
  expect([view.shown().name, view.shown().saveStatus, news.length]).toEqual(['Plans', 'error', 1])
  isAway = false
  await time.pass(3_000)
  expect([cloud.views.get('studio')?.name, view.shown().name]).toEqual(['Plans', 'Plans'])
})

it.each([
  ['sends a name that had no answer', 'Studio', 'Plans'],
  ['leaves the name that somebody else has given the view since', 'Office', 'Office'],
])('%s after the window has closed', async (_, found, left) => {
  const kept = new Map<string, Draft | undefined>()
  const before = await openWindow(() => 503, kept)
  before.view.set({ name: 'Plans' })
  await time.pass(500)
  const { cloud } = await openWindow(undefined, kept, found)
  await time.pass(1_000)
  expect([cloud.views.get('studio')?.name, kept.get('studio')]).toEqual([left, undefined])
})

it('sees no conflict where a colleague only renamed the view', async () => {
  const { cloud, news, view } = await openWindow()
  const marc = cloud.connect(
    'marc',
    () => ({ there: 1, back: 1, ends: 'answered' }),
    () => {},
  )
  void marc.update('studio', { name: 'Our studio' })
  await time.pass(10)
  view.edit(titled('mine'))
  await time.pass(2_000)
  expect([cloud.views.get('studio')?.name, titleIn(cloud.views.get('studio')?.layout), news]).toEqual([
    'Our studio',
    'mine',
    [],
  ])
})

it('saves what is unsaved before an older layout takes its place', async () => {
  const { cloud, view, news } = await openWindow()
  cloud.keep('studio', titled('older')(cloud.views.get('studio')!.layout!))
  view.edit(titled('mine'), { waitMs: 500 })
  void view.restore(cloud.snapshots[0]!.id)
  expect(view.shown().isRestoring).toBe(true)
  await time.pass(2_000)
  expect([titleIn(view.shown().layout), view.shown().isRestoring, news]).toEqual(['older', false, []])
  expect(cloud.snapshots.map(({ layout }) => titleIn(layout))).toEqual(['mine', 'older'])
})

it.each<[string, number, string[], string | undefined]>([
  ['a right that was taken away: told once, and the cloud’s layout is back', 403, ['failed'], undefined],
  ['a view that somebody deleted: not a word', 404, [], undefined],
  ['a cloud in trouble: told once, and the layout stays', 500, ['failed'], 'mine'],
  ['a cloud that refuses its own token: told once, and the layout stays', 409, ['failed'], 'mine'],
])('%s', async (_, status, told, title) => {
  const { sent, news, view } = await openWindow(() => status)
  view.edit(titled('mine'))
  await time.pass(60_000)
  expect([news.map(({ kind }) => kind), titleIn(view.shown().layout)]).toEqual([told, title])
  // Sent again with growing pauses, and never in a circle.
  expect(sent.length).toBeLessThan(12)
})

it('sends nothing in the name of whoever signs in after the one who arranged it', async () => {
  let isAway = true
  const { cloud, sent, view } = await openWindow(() => (isAway ? 503 : undefined))
  view.edit(titled('mine'))
  view.set({ name: 'Plans' })
  await time.pass(500)
  expect(sent).toHaveLength(1)
  runSignOutReset('ada')
  isAway = false
  await time.pass(60_000)
  expect([sent.length, cloud.views.get('studio')?.name]).toEqual([1, 'Studio'])
})
