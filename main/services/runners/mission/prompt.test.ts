/*
 * Checks the prompt as text: cases build a small mission, run it through buildMissionPrompt, and
 * look at the beginning, at a contained sentence or at the lines below one heading. Sections from
 * other modules, such as the work breakdown and the completion contract, are tested through the
 * whole prompt and not alone, so a change of a heading there fails here. The cases share only
 * constant fixtures and can run in any order.
 */
import { describe, expect, it } from 'vitest'
import type { LocalMission, MissionGuidance } from '../../../../shared/missions.ts'
import { buildLocalPromptTelemetry, buildMissionPrompt } from './prompt.ts'
import { requiresVisualReferenceFidelity } from './visual-reference.ts'

/**
 * The least that these cases need; later fields win, so a case names only what it is about.
 */
const mission = (fields: Partial<LocalMission> = {}): LocalMission => ({
  id: 'm1',
  project: { name: 'Atlas' },
  ...fields,
})
/**
 * The upper-case subtype makes the picture cases below depend on a check that ignores case.
 */
const image = { originalName: 'home.png', mimeType: 'image/PNG', localPath: '/staged/1-home.png' }
/** The lines that follow a heading, up to the next empty line. */
const under = (prompt: string, heading: string) => {
  // A missing heading gives indexOf -1, so start becomes 0 and the result is undefined, which
  // differs from a heading with nothing below it. The heading must match a whole line, and an
  // empty line has to follow the section, because that is where the slice ends.
  const lines = prompt.split('\n')
  const start = lines.indexOf(heading) + 1
  return start ? lines.slice(start, lines.indexOf('', start)) : undefined
}

describe('which prompt a mission gets', () => {
  // The second row has both a reply's kind and the decision role: it fixes that the role is looked
  // at first. The French row checks that the language sentence comes before the prompt, with one
  // empty line between.
  it.each([
    ['a decision session', { kind: 'orchestration' }, 'Act as the technical director'],
    [
      'a decision that replies',
      { kind: 'comment_reply', orchestrationRole: 'decision' },
      'Act as the technical director',
    ],
    ['a comment reply', { kind: 'comment_reply' }, 'You are preparing a direct reply'],
    ['a card', { kind: 'card' }, 'Execute this Quillon mission'],
    [
      'a mission in French',
      { language: 'fr' },
      'Write everything people will read (the summary and its headings, comments, replies) in French.\n\nExecute',
    ],
  ] as const)('%s', (_, fields, beginning) => {
    expect(buildMissionPrompt(mission(fields)).startsWith(beginning)).toBe(true)
  })

  it('tells isolated workspaces, gateway tools and the runner apart', () => {
    // The prefix of the repository's id alone selects the isolated wording; no such folder has to
    // exist.
    const prompt = buildMissionPrompt(mission(), {
      runnerLabel: 'Claude Code',
      repository: { id: 'isolated-m1' },
      toolPlan: { gatewayToolIds: ['create_card', 'update_card'] },
    })
    expect(prompt).toContain('This project has no linked local repository.')
    expect(prompt).toContain('You may use only these Quillon tools: create_card, update_card.')
    expect(prompt).toContain('after this local Claude Code run exits')
    expect(buildMissionPrompt(mission(), { toolPlan: { gatewayToolIds: [] } })).toContain(
      'No Quillon MCP tool is authorized',
    )
  })
})

// The marker counts only at the very start and with its line break. The description that stands in
// for a missing objective keeps its outer spaces, as ' Do it ' shows.
it.each([
  ['its objective without the marker', { objective: '[quillon:local-chat-reply]\nWhy?' }, ['Why?']],
  [
    'a marker elsewhere as ordinary text',
    { objective: 'See [quillon:local-chat-reply]\nWhy?' },
    ['See [quillon:local-chat-reply]', 'Why?'],
  ],
  ['the description where there is no objective', { card: { description: ' Do it ' } }, [' Do it ']],
  ['nothing at all', {}, ['No objective.']],
])('gives the objective: %s', (_, fields, lines) => {
  expect(under(buildMissionPrompt(mission(fields)), 'Mission objective:')).toEqual(lines)
})

it('adds the description unless the objective holds it', () => {
  const heading = 'Additional card description:'
  // The double space, the line break and the capitals differ from the objective on purpose: both
  // sides normalize to "write the notes", so the description counts as held. When it is printed,
  // its inner spacing and line break survive.
  const card = { description: 'Write  the\nNotes' }
  expect(under(buildMissionPrompt(mission({ objective: 'Please write the notes', card })), heading)).toBeUndefined()
  expect(under(buildMissionPrompt(mission({ objective: '', card })), heading)).toEqual(['Write  the', 'Notes'])
})

it('lists the guidance that the objective does not say, at most ten items', () => {
  // Exactly 24 characters, the shortest text that can count as a repeat. Without its first letter
  // it has 23 and is kept, although the objective holds it too.
  const said = 'use the blue theme there'
  const item = (content: string, more: Partial<MissionGuidance> = {}) => ({ content, ...more })
  // The first item is dropped for blank content despite its picture, the second as a repeat. The
  // third is too short to be a repeat and the fourth has an attachment, so both stay, as does the
  // long one.
  const guidance = [
    item('  ', { attachments: [image] }),
    item(said),
    item(said.slice(1), { authorName: 'Ada', createdAt: 'noon' }),
    item(said, { attachments: [{ originalName: 'a.pdf', mimeType: 'application/pdf' }] }),
    item(`long\n\n${'x'.repeat(5000)}`),
    ...Array.from({ length: 12 }, (_, i) => item(`more ${i}`)),
  ]
  const prompt = buildMissionPrompt(mission({ objective: `Now ${said.toUpperCase()}.`, pendingGuidance: guidance }))
  // Skips the two fixed rules below the heading, so index 0 is the first item.
  const lines = under(prompt, 'Live human guidance sent before this local Codex checkpoint:')!.slice(2)
  expect(lines[0]).toBe(`- Ada at noon: ${said.slice(1)}`)
  expect(lines[1]).toBe(`- User: ${said}`)
  expect(lines[2]).toContain('could not be prepared locally')
  // "long" and the one space left of the two line breaks take 5 of the 1200 characters, which
  // leaves 1195.
  expect(lines[3]).toBe(`- User: long ${'x'.repeat(1195)}`)
  // Three items come before the numbered ones, so seven of those fit under the limit of ten: 0 to
  // 6.
  expect(lines.at(-1)).toBe('- User: more 6')
})

// Both a wording about looks and an image are needed: the PDF fails with the same words that pass
// with a picture, and the picture fails with "fix the crash". "UI / UX" counts, "ui-ux" does not.
it.each([
  ['match the new layout', image, true],
  ['the UI / UX is off', image, true],
  ['the ui-ux is off', image, false],
  ['match the new layout', { originalName: 'a.pdf', mimeType: 'application/pdf' }, false],
  ['fix the crash', image, false],
])('judges "%s" by its pictures', (content, attachment, expected) => {
  const subject = mission({ pendingGuidance: [{ content, attachments: [attachment] }] })
  expect(requiresVisualReferenceFidelity(subject)).toBe(expected)
  // The prompt has to agree with the judgement, so the section cannot appear without its reason or
  // be missing when it is due.
  expect(buildMissionPrompt(subject).includes('1 image reference(s): /staged/1-home.png.')).toBe(expected)
})

it('lays out the work of a card, nested and in order', () => {
  // The checklist is given in the wrong order to prove that the order field decides. The finished
  // entry has no id, and its line then shows none; a subtask without a status reads as unknown.
  const prompt = buildMissionPrompt(
    mission({
      card: {
        checklist: [
          { id: 'c3', title: 'Third', done: false, order: 3 },
          { title: 'First', done: true, order: 1 },
        ],
        subtasks: [
          {
            id: 's1',
            title: 'Build',
            priority: 'high',
            subtasks: [
              {
                id: 's2',
                title: 'Parse',
                status: 'done',
                subtasks: [{ id: 's3', title: 'Lex', description: ' words ' }],
              },
            ],
          },
        ],
      },
    }),
  )
  expect(under(prompt, 'Subtask tree:')).toEqual([
    '1. Build (subtaskId: s1, status: unknown, priority: high)',
    '   Nested subtasks:',
    '  1.1. Parse (subtaskId: s2, status: done)',
    '     Nested subtasks:',
    '    1.1.1. Lex (subtaskId: s3, status: unknown)',
    '       Description: words',
  ])
  expect(under(prompt, 'Parent acceptance checklist:')).toEqual(['- [x] First', '- [ ] Third (checklistItemId: c3)'])
  expect(buildMissionPrompt(mission({ card: { checklist: [] } }))).toContain('No subtasks or checklist are attached')
})

it('shows which output variables it wants back', () => {
  // One variable of each type, so that the sample line must show a fitting value for each. A
  // default of null still counts as a default: "a" may be omitted, while "d" is required.
  const prompt = buildMissionPrompt(
    mission({
      outputVariableDefinitions: [
        { name: 'a', type: 'number', defaultValue: null },
        { name: 'b', type: 'boolean' },
        { name: 'c', type: 'json' },
        { name: 'd', type: 'text', description: 'the release notes' },
      ],
    }),
  )
  expect(prompt).toContain('  - a (number): No description provided. A Cloud default is available when omitted.')
  expect(prompt).toContain('  - d (text): the release notes Required.')
  // The result line must be the last of the prompt, and its sample values must have the JSON type
  // that is asked for, such as 0 for a number.
  expect(prompt.split('\n').at(-1)).toMatch(
    /^QUILLON_RESULT: \{"resolutionStatus":"[a-z_|]+","objectiveMet":true\|false,"outputVariables":\{"a":0,"b":false,"c":\{"value":"replace with the requested JSON value"\},"d":"replace with the release notes"\},"summary"/,
  )
})

it('measures a prompt in characters that people see', () => {
  // The emoji takes two UTF-16 units but counts as one character: 9 in all, and 9 / 4 = 2.25 is
  // rounded up to 3.
  expect(buildLocalPromptTelemetry('12345678😀')).toEqual({ promptChars: 9, promptEstimatedTokens: 3 })
  expect(buildLocalPromptTelemetry('')).toEqual({ promptChars: 0, promptEstimatedTokens: 1 })
})
