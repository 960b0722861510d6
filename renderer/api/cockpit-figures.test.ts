import { expect, it } from 'vitest'
import { answer, AT, fakeCloud } from '../../tests/support/api-calls.ts'
import { resolveCharts, resolveMetrics } from './cockpit-figures.ts'

fakeCloud()

it('gives no question the answer of another one when a figure is missing', async () => {
  answer({ body: [null, { value: 2 }] }, { body: [{ labels: null, datasets: [null, { data: null }] }, null] })
  expect(await resolveMetrics(...AT, [])).toEqual([null, { value: 2, groups: [] }])
  expect(await resolveCharts(...AT, [])).toEqual([{ labels: [], datasets: [{ label: '', data: [] }] }, null])
})
