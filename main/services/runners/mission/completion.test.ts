/*
 * Pins down how an agent's final text becomes a verdict, and how the message that carries it is
 * chosen and shortened. Many cases start from one flawless "done" result, spoil a single thing and
 * expect a lower status, so a rule that stops working shows up by name. The evidence argument adds
 * what the runner saw by itself: failing tools, a mission with pictures, or signs of success
 * without a result line.
 */
import { describe, expect, it } from 'vitest'
import type { LocalMission } from '../../../../shared/missions.ts'
import { selectCompletionMessage, retainCompletionContract } from './completion-message.ts'
import { type LocalCompletionEvidence, parseLocalRunnerCompletion } from './completion.ts'

/**
 * Meets every condition for "done". The ids hold a padded duplicate, a number and an empty text,
 * of which a single `a` must remain.
 */
const done = {
  resolutionStatus: 'done',
  objectiveMet: true,
  summary: 'Wrote it',
  verification: { status: 'passed', summary: 'Read it' },
  remainingWork: [],
  completedSubtaskIds: [' a ', 'a', 7, ''],
  outputVariables: { file: 'a.txt' },
}
/**
 * An override of undefined removes the field, since `JSON.stringify` leaves out such keys; the
 * cases without a check or a list rely on it.
 */
const line = (fields: object = {}) => `QUILLON_RESULT: ${JSON.stringify({ ...done, ...fields })}`
const parse = (text: string) => parseLocalRunnerCompletion(text)

describe('reading the result line', () => {
  // In the last text, neither the braces nor the escaped quotes may end the object early.
  it.each([
    ['as asked', `All good.\n\n${line()}`],
    [
      'in a code fence',
      `All good.
\`\`\`
${line()}
\`\`\``,
    ],
    ['with braces and quotes in its texts', `All good.\n${line({ summary: 'a } "quoted\\" { b' })}`],
  ])('%s', (_, text) => {
    expect(parse(text)).toEqual({
      summary: 'All good.',
      resolutionStatus: 'done',
      objectiveMet: true,
      verification: { status: 'passed', summary: 'Read it' },
      remainingWork: [],
      completedSubtaskIds: ['a'],
      completedChecklistItemIds: [],
      outputVariables: { file: 'a.txt' },
    })
  })

  it('shows what was said after it, which takes a “done” back', () => {
    // The closing brace in the last sentence must stay text: the object ends where its depth first
    // returns to zero.
    const after = parse(`All good.\n\`\`\`\n${line()}\n\`\`\`\nThe tests fail, so I stopped here }.`)
    expect(after).toMatchObject({
      summary: 'All good.\n\nThe tests fail, so I stopped here }.',
      resolutionStatus: 'partial',
      objectiveMet: false,
      verification: { status: 'not_run' },
      remainingWork: ['The tests fail, so I stopped here }.'],
      completedSubtaskIds: [],
    })
  })

  it('takes the last of two', () => {
    expect(parse(`I will end with ${line()}\n${line({ resolutionStatus: 'blocked' })}`).resolutionStatus).toBe(
      'blocked',
    )
  })

  it.each([
    ['it never ends', 'Text QUILLON_RESULT: {"resolutionStatus":"done"'],
    ['it has another status', `Text ${line({ resolutionStatus: 'finished' })}`],
    ['it is missing', 'Text'],
  ])('is partial when %s', (_, text) => {
    // An unclosed object and an unknown status count as `invalid`, plain text as `missing`. Both
    // paths give one item of remaining work, whose wording is left open here.
    const { remainingWork, verification, ...rest } = parse(text)
    expect(rest).toMatchObject({
      summary: 'Text',
      resolutionStatus: 'partial',
      objectiveMet: false,
      outputVariables: {},
    })
    expect([verification.status, remainingWork.length]).toEqual(['not_run', 1])
  })
})

// Among these, only a check reported as failed or not run blocks; the other gaps in a "done" are
// partial. `'true'` in quotes is not true, and the blank entry beside `Docs` isn't counted.
it.each([
  ['a failed check', { verification: { status: 'failed' } }, 'blocked', 0],
  ['no check', { verification: { status: 'not_run' } }, 'blocked', 0],
  ['no word of a check', { verification: undefined }, 'partial', 0],
  ['an objective that is a text', { objectiveMet: 'true' }, 'partial', 0],
  ['no list of remaining work', { remainingWork: undefined }, 'partial', 1],
  ['remaining work', { remainingWork: ['Docs', ' '] }, 'partial', 1],
  ['its own doubt', { resolutionStatus: 'needs_input' }, 'needs_input', 0],
])('does not take "done" with %s', (_, fields, resolutionStatus, remaining) => {
  // With nothing before the marker, the summary comes from the field inside the line.
  const completion = parse(line(fields))
  expect(completion).toMatchObject({
    summary: 'Wrote it',
    resolutionStatus,
    objectiveMet: false,
    completedSubtaskIds: [],
  })
  expect(completion.remainingWork).toHaveLength(remaining)
})

it('names the tools that still fail', () => {
  // Null doesn't trigger the default of 1, so `lint` keeps its unknown exit code.
  const failure = (description: string, exitCode: number | null = 1) => ({ description, exitCode })
  const unresolvedToolFailures = [
    failure('test'),
    failure(' '),
    failure('lint', null),
    failure('build'),
    failure('pack'),
  ]
  const completion = parseLocalRunnerCompletion(line(), { unresolvedToolFailures })
  expect(completion.resolutionStatus).toBe('blocked')
  // The blank one is dropped before the first three are taken, which leaves out `pack`.
  expect(completion.summary).toMatch(/: test \(exit 1\); lint \(exit unknown\); build \(exit 1\)\.$/)
})

const visual: LocalMission = {
  id: 'm1',
  project: { name: 'Atlas' },
  objective: 'Match the mockup',
  pendingGuidance: [{ content: 'here', attachments: [{ originalName: 'a.png', mimeType: 'image/png' }] }],
}
// The sentence already names a screenshot and a reference, so the size alone decides: a capital X
// or a trailing `px` fails.
it.each([
  ['1440x900', 'done'],
  ['1440 × 900', 'done'],
  ['1440X900', 'partial'],
  ['1440x900px', 'partial'],
  ['full size', 'partial'],
])('wants a screenshot at a named size for a mission with pictures: %s', (size, status) => {
  const text = `Screenshot at ${size} matches the reference.\n${line()}`
  expect(parseLocalRunnerCompletion(text, { mission: visual }).resolutionStatus).toBe(status)
})

it('believes a run without a result line only when everything speaks for it', () => {
  const seen = {
    processCompleted: true,
    resultEventReceived: true,
    repositoryChanged: true,
    successfulVerificationCommands: ['npm test', 'Lint'],
  }
  const { resolutionStatus, verification } = parseLocalRunnerCompletion('Did it', { unstructuredCompletion: seen })
  expect([resolutionStatus, verification.summary]).toEqual([
    'done',
    'Verified by local process completion and commands: npm test, Lint',
  ])
  // Each row withdraws one condition from the evidence that was enough above.
  const doubts: [string, LocalCompletionEvidence][] = [
    ['Did it', { unstructuredCompletion: { ...seen, repositoryChanged: false } }],
    ['Did it', { unstructuredCompletion: seen, mission: visual }],
    ['Did it', { unstructuredCompletion: seen, unresolvedToolFailures: [{ description: 'x', exitCode: 1 }] }],
    [' ', { unstructuredCompletion: seen }],
  ]
  for (const [text, evidence] of doubts)
    expect(parseLocalRunnerCompletion(text, evidence).resolutionStatus).toBe('partial')
})

it('keeps the message that says most about the result, and its end when it is long', () => {
  const broken = 'QUILLON_RESULT: soon'
  // The winner climbs from `Hello` through the broken line to the first readable one. The later
  // readable one replaces it as an equal, and nothing after that ranks as high.
  const messages = ['Hello', broken, 'Reconnecting', line(), broken, line({ summary: 'later' }), ' ', 'Bye']
  expect(messages.reduce(selectCompletionMessage, '')).toBe(line({ summary: 'later' }))
  const long = `${'x'.repeat(15_000)}${line()}`
  // The 15,000 characters and the line exceed 12,000 together, so the text is cut to 4,000 and the
  // line stays whole.
  expect(retainCompletionContract(long, { whole: 12_000, summary: 4_000 })).toBe(`${'x'.repeat(4_000)}\n${line()}`)
  expect(retainCompletionContract('x'.repeat(15_000), { whole: 12_000, summary: 4_000 })).toHaveLength(12_000)
})
