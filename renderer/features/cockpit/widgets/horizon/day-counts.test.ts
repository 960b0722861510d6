/*
 * Checks that dayCounts gives a plain zero only when nothing is loading or unknown.
 */
import { expect, it } from 'vitest'
import { EMPTY_PILOTAGE_DASHBOARD } from '../../empty-dashboard.ts'
import type { CockpitWidgetData } from '../../widget-data.ts'
import { dayCounts } from './day-counts.ts'

it('tells none from what is not there yet or could not be read', () => {
  const counts = (changes: Partial<CockpitWidgetData>) => {
    const place = { orgSlug: 'acme', wsSlug: 'main', wsBase: '/o/acme/w/main' }
    const all = dayCounts({ dashboard: EMPTY_PILOTAGE_DASHBOARD, events: [], ...place, ...changes })
    // A trouble key stands in for the value here, so one list shows both outcomes.
    return [all.documents, all.gates, all.pipelines].map(({ value, trouble }) => trouble ?? value)
  }
  expect(counts({})).toEqual([0, 0, 0])
  // A total of 3 outranks the loading flag; the two zeros give way to it.
  expect(counts({ tier2Loading: true, documentsTotal: 3 })).toEqual([3, 'common.loading', 'common.loading'])
  expect(counts({ areGatesUnknown: true, unknown: ['documents'] })).toEqual([
    'common.loadingError',
    'common.loadingError',
    0,
  ])
})
