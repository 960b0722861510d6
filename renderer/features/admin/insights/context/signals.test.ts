/*
 * Checks the way from a report to its signals, score and tone in one go. Each case starts from a
 * quiet report, replaces some sections, and compares short strings of id, severity and metric
 * together with the score and the tone. The limits are tested from both sides where it matters,
 * such as nine and ten pending candidates.
 */
import { expect, it } from 'vitest'
import type { AdminContextIntelligence } from '../../../../api/admin-records.ts'
import { contextHealthScore, contextHealthTone, contextIntelligenceSignals, totalsOf } from './signals.ts'

/**
 * The name stands both as key and as feature, because one check looks gates up by key and another
 * reads the feature field.
 */
const gate = (feature: string, enabled = true) => ({ [feature]: { feature, enabled, reason: '' } })
const candidates = { total: 0, confirmed: 0, rejected: 0, confirmationRate: 0, rejectionRate: 0 }

/**
 * No check fires on this. A success rate of 0 does no harm while there are no missions.
 */
const QUIET: AdminContextIntelligence = {
  gates: gate('retrieval'),
  memory: { byStatus: {}, byKind: {}, candidates },
  tools: { byStatus: {}, byTool: {} },
  digests: { byStatus: {}, bySource: {} },
  audit: { byAction: {} },
  missions: { byStatus: {}, successRate: 0 },
  aiUsage: { promptTokens: 0, estimatedCost: 0 },
}

const said = (changes: Partial<AdminContextIntelligence>) => {
  // The merge is shallow: a changed section replaces the whole quiet one, so a case must give it
  // in full.
  const report = { ...QUIET, ...changes }
  const signals = contextIntelligenceSignals(report, totalsOf(report))
  const score = contextHealthScore(signals)
  // join writes a missing metric as nothing, hence the space at the end of 'healthy healthy '.
  return [signals.map(({ id, severity, metric }) => [id, severity, metric].join(' ')), score, contextHealthTone(score)]
}
const memoryWith = (more: Partial<typeof candidates>, byStatus = {}) => ({
  memory: { byStatus, byKind: {}, candidates: { ...candidates, ...more } },
})

it.each<[string, Partial<AdminContextIntelligence>, unknown]>([
  ['nothing wrong', {}, [['healthy healthy '], 100, 'good']],
  ['a vital gate closed', { gates: gate('retrieval', false) }, [['disabled-gates critical 1'], 65, 'watch']],
  ['another gate closed', { gates: gate('digests', false) }, [['disabled-gates warning 1'], 82, 'watch']],
  ['nine to look at', memoryWith({ total: 9 }), [['pending-candidates info 9'], 93, 'good']],
  ['ten to look at', memoryWith({ total: 12, confirmed: 2 }), [['pending-candidates warning 10'], 82, 'watch']],
  ['more answers than questions', memoryWith({ total: 1, confirmed: 2 }), [['healthy healthy '], 100, 'good']],
  [
    'half rejected',
    memoryWith({ total: 5, confirmed: 2, rejected: 3, rejectionRate: 50 }),
    [['high-rejection warning 50%'], 82, 'watch'],
  ],
  ['refused tools', { tools: { byStatus: { Denied: 2 }, byTool: {} } }, [['tool-errors info 2'], 93, 'good']],
  [
    'failed tools',
    { tools: { byStatus: { FAILED: 1, denied: 1 }, byTool: {} } },
    [['tool-errors warning 2'], 82, 'watch'],
  ],
  ['missions at 70 %', { missions: { byStatus: { done: 7 }, successRate: 70 } }, [['healthy healthy '], 100, 'good']],
  ['a quarter out of date', memoryWith({}, { deprecated: 1, active: 3 }), [['deprecated-share info 1'], 93, 'good']],
])('judges the context intelligence: %s', (_, changes, expected) => {
  expect(said(changes)).toEqual(expected)
})

it('names five things at most, and never goes below zero', () => {
  // Seven checks fire here. The five that are kept cost 35 + 4 × 18 = 107, which would make the
  // score -7 without the lower bound.
  const everything = {
    gates: { ...gate('retrieval', false), ...gate('digests') },
    ...memoryWith({ total: 40, rejected: 20, rejectionRate: 50 }, { deprecated: 4 }),
    tools: { byStatus: { failed: 3 }, byTool: {} },
    missions: { byStatus: { failed: 3 }, successRate: 0 },
  }
  const [signals, score, tone] = said(everything)
  expect(signals).toHaveLength(5)
  expect([score, tone]).toEqual([0, 'risk'])
})
