/*
 * Checks the report reader in two layers: short phrases through the classifier alone, then whole
 * reports through the parser. Blocks are shrunk to a few values, so that each expectation reads as
 * one list in report order.
 */
import { expect, it } from 'vitest'
import { classifyVerificationText } from './outcome.ts'
import { parseMissionReport } from './parse.ts'
import { isReportSectionExpandable } from './sections.ts'

// A failure count of 0 must not read as a failure, and ten passes do not outweigh two failures.
// The null rows hold neither a success nor a failure, '0 tests passed' among them.
it.each([
  ['pass', '12 tests passed, 0 tests failed'],
  ['pass', 'aucun test n’a échoué, build ok'],
  ['pass', '# pass 12 # fail 0'],
  ['pass', 'Build and 12 tests passed, 0 errors'],
  ['pass', 'Aucune erreur, tout est validé'],
  ['fail', '10 tests passed, 2 failures'],
  ['fail', '3 errors; unit tests ok'],
  ['fail', '# pass 10 # fail 2'],
  ['fail', 'le test ne passe pas'],
  ['fail', 'Tests KO'],
  ['fail', 'The build did not pass'],
  [null, 'Non exécuté'],
  [null, '0 tests passed'],
])('reads %s from "%s"', (outcome, text) => {
  expect(classifyVerificationText(text)).toBe(outcome)
})

const REPORT = `**Summary**
Three steps now.

**Changes**
- one
- two

**Verification**
Build and 12 tests passed, 0 errors

**Blockers**
None.`

/**
 * A section becomes its title, the first of its facts that is not null, and whether it opens;
 * other blocks become their kind and content. A null in the middle thus means that no fact was
 * found.
 */
const sectionsOf = (text: string) =>
  parseMissionReport(text).map((block) =>
    block.kind === 'collapse'
      ? [
          block.title,
          block.itemCount ?? block.score ?? block.outcome ?? block.preview,
          isReportSectionExpandable(block),
        ]
      : `${block.kind} ${block.content}`,
  )

it('divides a report into its known sections', () => {
  // 'Summary' is not a known title, so it stays text along with its bold line. 'None.' counts as
  // an empty answer, which leaves its section nothing to open.
  expect(sectionsOf(REPORT)).toEqual([
    'markdown **Summary**\nThree steps now.',
    ['Changes', 2, true],
    ['Verification', 'pass', true],
    ['Blockers', 'None.', false],
  ])
})

it('lets the reason of a refused result stand by itself, wherever it was put', () => {
  const refusal = 'Quillon did not accept completion because a tool still reports a non-zero exit code: make (exit 2).'
  const blocks = sectionsOf(`${REPORT}\n\n${refusal}\n\n**Changed files**\n\n\`\`\`\nmodified a.ts\nb.ts\n\`\`\``)
  expect(blocks[0]).toBe(`refusal ${refusal}`)
  // The slice skips the refusal, the summary and the changes. Verification has lost its 'pass' to
  // the refusal, and only 'modified a.ts' carries a verb, so the count is 1 although the fence
  // holds two lines.
  expect(blocks.slice(3)).toEqual([
    ['Verification', null, true],
    ['Blockers', 'None.', false],
    ['Changed files', 1, true],
  ])
})

// In the fenced list no line has a bullet or a verb, so both 'a' and 'b' count, while '- c'
// outside the fence does not.
it.each([
  ['words with an unknown heading', '**Notes**\nSee below', ['markdown **Notes**\nSee below']],
  ['an unknown title with a colon', 'Notes: see below', ['markdown Notes: see below']],
  ['a score', 'Remaining blockers: 1/3', [['Remaining blockers', '1/3', false]]],
  ['a line with its value', 'Verification: 2 tests failed', [['Verification', 'fail', true]]],
  ['an empty section', '## Changes\n## Verification\nok', ['markdown ## Changes', ['Verification', 'pass', true]]],
  ['a heading in a fence', '```\n## Result\n```', ['markdown ```\n## Result\n```']],
  ['a fence that stays open', '~~~\n## Result\nx', ['markdown ~~~\n## Result\nx']],
  ['a small heading', '#### Changes\n- a', ['markdown #### Changes\n- a']],
  ['a fence in a list of files', '### Changed files ###\n```\na\nb\n```\n- c', [['Changed files', 2, true]]],
  [
    'what is said of the mission itself',
    'Mission exécutée via Quillon\nCodex a exécuté la mission locale.\n\nFait.',
    [['Mission exécutée via Quillon', null, true], 'markdown Fait.'],
  ],
])('reads %s', (_, text, blocks) => {
  expect(sectionsOf(text)).toEqual(blocks)
})
