import { expect, it } from 'vitest'
import { answer, AT, fakeCloud } from '../../tests/support/api-calls.ts'
import { fetchAgentSwimlanes, fetchStaleCards } from './cockpit-data.ts'
import { resolveCharts, resolveMetrics } from './cockpit-figures.ts'

fakeCloud()

it('gives no question the answer of another one when a figure is missing', async () => {
  answer(
    { body: [null, { value: 2 }] },
    { body: [{ labels: null, datasets: [null, { data: null }] }, null, { labels: [null, 'May'] }] },
  )
  expect(await resolveMetrics(...AT, [])).toEqual([null, { value: 2, groups: [] }])
  expect(await resolveCharts(...AT, [])).toEqual([
    { labels: [], datasets: [{ label: '', data: [] }] },
    null,
    { labels: ['—', 'May'], datasets: [] },
  ])
})

it('reads a report without some of its lists as one in which they are empty, and a figure that is missing as none', async () => {
  answer(
    { body: { lanes: [{ agentId: 'a', runs: null }] } },
    { body: { total: null, cards: null } },
    { body: { cards: {} } },
  )
  expect((await fetchAgentSwimlanes(...AT)).lanes).toEqual([{ agentId: 'a', name: '', runs: [] }])
  expect(await fetchStaleCards(...AT)).toMatchObject({ total: null, cards: [] })
  await expect(fetchStaleCards(...AT)).rejects.toThrow()
})
