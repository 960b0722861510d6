/*
 * Checks three text functions from `description.ts` against tables of input and exact output, with
 * no setup or shared state. Text that must not change is listed as its own result.
 */
import { describe, expect, it } from 'vitest'
import { normalizeCardDescription, normalizeIfStructured, splitInlineHeadings } from './description.ts'

describe('a description', () => {
  // Accents matter: `Périmètre` matches no known section, as the list has only `perimetre`, so
  // that text stays untouched.
  it.each([
    ['## Goal: Ship it ## Notes: Ask Ada', '**Goal**\n\nShip it\n\n**Notes**\n\nAsk Ada'],
    [
      '## Scope of work\r\n\r\n\r\n\r\nAll\tof  it  \n## Risks\nNone',
      '**Scope**\n\nof work\n\nAll of it\n\n**Risks**\n\nNone',
    ],
    ['## Goal ## Notes: Ask Ada', '**Goal**\n\n**Notes**\n\nAsk Ada'],
    // One section alone may be any heading, and so may one of another name.
    ['## Goal\nShip it', '## Goal\nShip it'],
    ['  # Plan ## Notes: x', '  # Plan ## Notes: x'],
    ['## Périmètre ## Notes: x', '## Périmètre ## Notes: x'],
  ])('with known sections reads as paragraphs: %j', (text, shown) => {
    expect(normalizeIfStructured(text)).toBe(shown)
  })

  it('keeps no heading where everything is tidied', () => {
    expect(normalizeCardDescription('# Plan \n\n### Week 1\nStart')).toBe('**Plan**\n\n**Week 1**\nStart')
  })

  // A heading ends before the first capital after its own first word: `Goal` ends at `Ship`. Text
  // with a line break comes back with even its outer spaces.
  it.each([
    ['Intro ## Goal Ship the new page ## Risks None', 'Intro\n\n## Goal\n\nShip the new page\n\n## Risks\n\nNone'],
    [' before ## nothing with a capital follows ', 'before ## nothing with a capital follows'],
    [' several\nlines ## Goal Ship ', ' several\nlines ## Goal Ship '],
  ])('gives headings within a line their own: %j', (text, lines) => {
    expect(splitInlineHeadings(text)).toBe(lines)
  })
})
