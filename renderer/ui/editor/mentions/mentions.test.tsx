/*
 * Tests the mention menu from its data to its place on the screen. One small set of data feeds
 * both the candidates and the rendered menu, so the expected lists follow from the ids that link
 * its projects, scopes, folders and documents. The keyboard tests press real key sequences and
 * read labels and highlight from the page; what they expect depends on the steps before, so the
 * order of the keys matters.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import type { MentionData } from '../../../contexts/mention-data.ts'
import { getMentionCandidates } from './candidates.ts'
import type { MentionItem } from './item.ts'
import MentionMenu, { type MentionMenuProps } from './MentionMenu.tsx'
import { placeMentionMenu } from './placement.ts'
import { buildReferenceHref, getMentionInsertLabel, toPlainReferenceText } from './reference-text.ts'

/**
 * Fourteen members exceed the limit of twelve. Old plans and Budget lie in the folder Plans, which
 * lies on Board in Zebra; Loose belongs nowhere, so it shows at the top.
 */
const data: MentionData = {
  members: Array.from({ length: 14 }, (_, at) => ({ id: `m${at}`, name: `Member ${at}`, email: `m${at}@acme.test` })),
  projects: [
    { id: 'p1', name: 'Zebra' },
    { id: 'p2', name: 'Apple' },
  ],
  scopes: [{ id: 's1', name: 'Board', projectName: 'Zebra', projectId: 'p1' }],
  tasks: [
    { id: 'c1', title: 'Zoom', number: 7, projectName: 'Apple', projectId: 'p2' },
    { id: 'c2', title: 'Arrow', projectName: 'Zebra', projectId: 'p1' },
  ],
  folders: [
    { id: 'f1', name: 'Plans', scopeId: 's1', projectId: 'p1' },
    { id: 'f2', name: 'Old plans', parentId: 'f1', scopeId: 's1', projectId: 'p1' },
  ],
  documents: [
    { id: 'd1', title: 'Loose' },
    { id: 'd2', title: 'Budget', folderId: 'f1', scopeId: 's1', projectId: 'p1' },
  ],
}
const labels = (trigger: string, query: string) => getMentionCandidates(data, trigger, query).map(({ label }) => label)

it('offers people after @ and everything else after #', () => {
  expect(labels('@', '')).toHaveLength(12)
  expect(labels('@', ' M13@ACME ')).toEqual(['Member 13'])
  // People are not searched after `#`, though their names would match.
  expect(labels('#', 'member')).toEqual([])
  // By the name of their project, projects first.
  expect(labels('#', 'z')).toEqual(['Zebra', '#7 Zoom', 'Arrow', 'Board'])
  expect(getMentionCandidates(undefined, '@', '')).toEqual([])
  // One more than the limit for found entries, so the last is cut.
  const many = Array.from({ length: 41 }, (_, at) => ({ id: `${at}`, name: `x${at}` }))
  expect(getMentionCandidates({ projects: many }, '#', 'x')).toHaveLength(40)
})

it('writes references by their kind', () => {
  const item = (category: MentionItem['category'], label: string): MentionItem => ({ id: 'id', category, label })
  const forms = (each: MentionItem) => [
    buildReferenceHref(each),
    getMentionInsertLabel(each),
    toPlainReferenceText(each),
  ]
  // In plain text a run of spaces becomes a single hyphen, so the two spaces behind Ada leave one.
  expect(forms(item('member', 'Ada  B. King'))).toEqual(['#mention:id', '@Ada  B. King', '@Ada-B.-King'])
  expect(forms(item('task', '#7 Zoom'))).toEqual(['#task:id', '#7 Zoom', '#task:id'])
  expect(forms(item('document', 'Budget'))).toEqual(['#doc:id', 'Budget', '#doc:id'])
})

const show = (props: Partial<MentionMenuProps> = {}) => {
  const all = {
    items: getMentionCandidates(data, '#', ''),
    trigger: '#',
    query: '',
    position: { top: 0, left: 0 },
    onSelect: vi.fn(),
    onClose: vi.fn(),
    ...props,
  }
  const { rerender } = render(<MentionMenu {...all} />)
  // Keeps the mocks and other props of the first render and replaces just those given.
  return { ...all, rerender: (next: Partial<MentionMenuProps>) => rerender(<MentionMenu {...all} {...next} />) }
}
const shown = () => screen.queryAllByRole('option').map((row) => row.querySelector('.truncate')!.textContent)
/**
 * getByRole throws unless exactly one option is selected, so this also checks that the highlight
 * is unique.
 */
const current = () => screen.getByRole('option', { selected: true }).querySelector('.truncate')!.textContent

it('leads through projects, boards and folders by keyboard', async () => {
  const user = userEvent.setup()
  const { onSelect, rerender } = show()
  // Plans is missing because it belongs to a board. Within a category the order of the data stays,
  // so Zebra comes before Apple.
  expect(shown()).toEqual(['Zebra', 'Apple', 'Board', '#7 Zoom', 'Arrow', 'Loose'])
  // Up from the first entry wraps to the last; the next Down wraps back to Zebra, which the right
  // arrow opens.
  await user.keyboard('{ArrowUp}')
  expect(current()).toBe('Loose')
  await user.keyboard('{ArrowDown}{ArrowRight}')
  expect(shown()).toEqual(['..', 'Board', 'Arrow'])
  // A newly opened level starts on "..", so one Down is needed to reach Board.
  await user.keyboard('{ArrowDown}{ArrowRight}')
  expect(shown()).toEqual(['..', 'Plans'])
  await user.keyboard('{ArrowDown}{ArrowRight}')
  expect(shown()).toEqual(['..', 'Old plans', 'Budget'])
  await user.keyboard('{ArrowLeft}')
  // Going back highlights the folder that was left, not the first entry.
  expect(current()).toBe('Plans')
  // The entry that leads back, by Enter.
  await user.keyboard('{ArrowUp}{Enter}')
  expect(current()).toBe('Board')
  expect(onSelect).not.toHaveBeenCalled()
  // Tab chooses the board itself, where the right arrow would open it.
  await user.keyboard('{Tab}')
  expect(onSelect).toHaveBeenCalledWith(expect.objectContaining({ id: 's1' }))
  rerender({ items: [] })
  expect(shown()).toEqual([])
})

it('takes no key that it has no use for', async () => {
  const user = userEvent.setup()
  // Returns the flag at the moment the key arrives at the body, so the results below show which
  // keys had their default prevented by then.
  const onKey = vi.fn((event: KeyboardEvent) => event.defaultPrevented)
  document.body.addEventListener('keydown', onKey)
  const { onClose, onSelect } = show()
  // The mocked onClose hides nothing, so the menu is still there for Enter. Enter is missing from
  // the keys below because the menu takes it and chooses the first entry.
  await user.keyboard('{ArrowLeft}x{Escape}{Enter}')
  document.body.removeEventListener('keydown', onKey)
  // Escape closes the menu and goes on.
  expect(onKey.mock.calls.map(([{ key }]) => key)).toEqual(['ArrowLeft', 'x', 'Escape'])
  expect(onKey.mock.results.map(({ value }) => value as boolean)).toEqual([false, false, true])
  expect(onClose).toHaveBeenCalledOnce()
  expect(onSelect).toHaveBeenCalledOnce()
  // While a text is composed, Enter ends the composition.
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, isComposing: true }))
  // Still the one call from before: the Enter of the composition chose nothing.
  expect(onSelect).toHaveBeenCalledOnce()
})

// A menu 200 high fits below 100 and stays there. From 590 it would end at 790 in a window of 600,
// so it goes above the line: 590 - 200 - 12 = 378. From left 700 it would end at 1052, so it moves
// to 440, eight short of the right edge; a left of -5 becomes 8.
it.each([
  [
    { top: 100, left: 50 },
    { top: 100, left: 50 },
  ],
  [
    { top: 590, left: 700 },
    { top: 590 - 200 - 12, left: 800 - 352 - 8 },
  ],
  [
    { top: 590, left: -5, lineHeight: 24 },
    { top: 590 - 200 - 32, left: 8 },
  ],
])('stands in the window for a line at %j', (anchor, place) => {
  // A plain object is enough here, as the placement takes the window as an argument.
  const window = { innerWidth: 800, innerHeight: 600 }
  expect(placeMentionMenu({ anchor, drawn: { width: 352, height: 200 }, count: 4, window })).toMatchObject(place)
})
