/*
 * Checks the pure helpers behind the assistant's views: figures and costs, allowed addresses,
 * identifiers and origins. They need no rendering and no cloud, and the time is passed in, so the
 * results don't depend on the clock.
 */
import { expect, it } from 'vitest'
import { cleanSlug, isAllowedAddress } from './entries.ts'
import { formatCost, gaugeOf, parisDay, positiveRate, spentOn } from './figures.ts'
import { cleanOrigin, isOrigin } from './settings.ts'

const day = (dayKey: string, costMicroEur: number | string) => ({
  dayKey,
  costMicroEur,
  userMessages: 0,
  conversations: 0,
})

it('reckons the day in Paris, from costs that may come as text', () => {
  // Paris is two hours ahead of UTC in July, so 22:30 on the 1st is already 00:30 on the 2nd
  // there.
  const lateInLondon = Date.parse('2026-07-01T22:30:00Z')
  expect(parisDay(lateInLondon)).toBe('2026-07-02')
  const daily = [day('2026-07-01', 5), day('2026-07-02', '1500000')]
  // The text '1500000' counts as millionths and gives 1.5 euros. A day without an entry costs 0.
  expect(spentOn(parisDay(lateInLondon), daily)).toBe(1.5)
  expect(spentOn('2026-07-03', daily)).toBe(0)
})

it('never shows more than a full gauge, nor divides by nothing', () => {
  // 3 of 2 would be 150 and is cut to 100. A budget of 0 counts as 0.01, so 0.005 of it is 50
  // percent.
  expect([gaugeOf(3, 2), gaugeOf(0, 0), gaugeOf(0.005, 0), gaugeOf(1, 4)]).toEqual([100, 0, 50, 25])
  const totals = { positiveFeedback: 0, negativeFeedback: 0 } as Parameters<typeof positiveRate>[0]
  expect(positiveRate(totals)).toBe(0)
  // 2 of 3 is 66.7 percent, rounded to 67.
  expect(positiveRate({ ...totals, positiveFeedback: 2, negativeFeedback: 1 })).toBe(67)
  expect([0, 0.004, 0.01].map(formatCost)).toEqual(['€0.000', '€0.0040', '€0.010'])
})

it('lets visitors be led to the own website and to Discord only', () => {
  const addresses = {
    'https://quillon.example/pricing': true,
    'https://discord.gg/abc': true,
    'http://quillon.example/': false,
    'https://quillon.example.evil.test/': false,
    'javascript:alert(1)': false,
    pricing: false,
  }
  for (const [address, isAllowed] of Object.entries(addresses))
    expect(isAllowedAddress(address), address).toBe(isAllowed)
  expect(cleanSlug('See Prices_2!')).toBe('seeprices2')
})

it('takes origins, with the slash that people copy along', () => {
  expect(cleanOrigin(' https://a.test/ ')).toBe('https://a.test')
  expect(isOrigin('https://a.test')).toBe(true)
  expect(['a.test', 'https://a.test/page', 'http://a.test', 'ftp://a.test'].filter(isOrigin)).toEqual([])
})
