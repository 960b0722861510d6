/*
 * Pins down the edges of title shortening and of the figures above the list.
 */
import { expect, it } from 'vitest'
import type { AgentMemory } from '../../../api/memory.ts'
import { shortenMemoryTitle, statisticsOf } from './vocabulary.ts'

it('shortens titles to 52 characters, without a blank before the dots', () => {
  expect(shortenMemoryTitle('x'.repeat(52))).toBe('x'.repeat(52))
  expect(shortenMemoryTitle('x'.repeat(53))).toBe(`${'x'.repeat(49)}...`)
  // 55 characters are cut to 49, which end in three blanks; those go before the dots are added.
  expect(shortenMemoryTitle(`${'x'.repeat(46)}   yyyyyy`)).toBe(`${'x'.repeat(46)}...`)
})

it('counts what agents learned by themselves until somebody confirms it', () => {
  const memory = (fields: Partial<AgentMemory>) => fields as AgentMemory
  const shown = [
    memory({ distilled: true, status: 'active', confidence: 0.5 }),
    memory({ distilled: true, status: 'confirmed', confidence: 0.956 }),
    memory({ distilled: false, status: 'draft', confidence: 0.75 }),
  ]
  // The draft isn't distilled and so is no candidate. Confidence is 2.206 / 3, about 0.735.
  expect(statisticsOf(shown)).toEqual({ candidates: 1, confirmed: 1, confidence: '74%' })
  expect(statisticsOf([]).confidence).toBe('0%')
})
