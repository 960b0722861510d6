/*
 * Checks two kinds of panel state: a stack that a reducer changes and that can be written as text,
 * and the single application panel, whose navigation carries a state along. Stacks are spelled as
 * short strings, which `stack` and `textOf` turn into entries and back.
 */
import { describe, expect, it } from 'vitest'
import { appPanelNavigation, isInvisibleStep } from './app-panel.ts'
import {
  parsePanelStack,
  reducePanelStack,
  serializePanelStack,
  type PanelStackAction,
  type PanelStackEntry,
} from './panel-stack.ts'

/** `doc:a doc:b card:c`, bottom first. */
const stack = (text: string): PanelStackEntry[] =>
  text.split(' ').filter(Boolean).map((entry) => ({ type: entry.split(':')[0]!, id: entry.split(':')[1]! })) // prettier-ignore
const textOf = (entries: readonly PanelStackEntry[]) => entries.map(({ type, id }) => `${type}:${id}`).join(' ')

describe('a stack of panels', () => {
  // Each row holds the stack before, the action and the stack after. Pushing `doc:b` where it is
  // already open drops `card:c` above it, and `replaceExistingType` first takes out every `doc`.
  // `REMOVE` goes by id alone, so `doc:a` and `card:a` both leave, while `BRING_TO_FRONT` needs
  // the type as well and moves only `doc:a`.
  it.each<[string, PanelStackAction, string]>([
    ['doc:a doc:b card:c', { type: 'PUSH', entry: { type: 'doc', id: 'b', title: 'New' } }, 'doc:a doc:b'],
    [
      'doc:a card:c doc:b',
      { type: 'PUSH', entry: { type: 'doc', id: 'd', replaceExistingType: true } },
      'card:c doc:d',
    ],
    ['doc:a card:c', { type: 'REPLACE', entry: { type: 'doc', id: 'd' } }, 'doc:d'],
    ['', { type: 'POP' }, ''],
    ['doc:a doc:b card:c', { type: 'POP_TO', index: 0 }, 'doc:a'],
    ['doc:a card:a doc:b', { type: 'REMOVE', id: 'a' }, 'doc:b'],
    ['doc:a card:a doc:b', { type: 'BRING_TO_FRONT', entryType: 'doc', id: 'a' }, 'card:a doc:b doc:a'],
  ])('%s after %j is %s', (before, action, after) => {
    expect(textOf(reducePanelStack(stack(before), action))).toBe(after)
  })

  it('keeps the panel that is open already, and the list when nothing moves', () => {
    const before = [{ type: 'doc', id: 'a', title: 'Old' }]
    // The title stays "Old". The table above can't show this, as `textOf` leaves titles out.
    expect(reducePanelStack(before, { type: 'PUSH', entry: { type: 'doc', id: 'a', title: 'New' } })).toEqual(before)
    // The very same array must come back, so that a comparison by identity sees no change.
    expect(reducePanelStack(before, { type: 'BRING_TO_FRONT', entryType: 'doc', id: 'a' })).toBe(before)
  })

  it('travels as text', () => {
    const text = serializePanelStack(stack('agent:a1').concat({ type: 'memory', id: 'm:2,3' }))
    // Colons and commas separate the parts, so those inside an id are escaped.
    expect(text).toBe('agent:a1,memory:m%3A2%2C3')
    // Dropped without an error: a blank entry, one without a colon, one without a type, one
    // without an id, and a broken percent escape.
    expect(parsePanelStack(`${text}, ,bad,:x,y:,a:%E0%A4%A`)).toEqual([
      { type: 'agent', id: 'a1' },
      { type: 'memory', id: 'm:2,3' },
    ])
    expect(parsePanelStack(null)).toEqual([])
  })
})

describe('the application panel', () => {
  const here = { pathname: '/o/a/w/b', search: '?view=list', hash: '#c' }
  // Makes a location out of a navigation, as if the router had gone there, so that the next step
  // can start from it.
  const goTo = ({ to, state }: ReturnType<typeof appPanelNavigation>) => ({ ...to, state })

  it('leaves a trace when it closes, over which Back steps', () => {
    const opened = appPanelNavigation(here, 'notifications')
    expect(opened).toMatchObject({ to: { search: '?view=list&appPanel=notifications' }, replace: false })
    const closed = appPanelNavigation(goTo(opened), null)
    expect(closed).toMatchObject({ to: here, replace: true })
    // Closing replaced the opened entry, so `here` now stands twice in a row in the history; the
    // state it carries tells the second from an ordinary visit.
    expect(isInvisibleStep(goTo(closed), here)).toBe(true)
    expect(isInvisibleStep(here, here)).toBe(false)
    expect(isInvisibleStep(goTo(closed), { ...here, hash: '' })).toBe(false)
  })

  it('stays an opened one when another takes its place', () => {
    const swapped = appPanelNavigation(goTo(appPanelNavigation(here, 'search')), 'tasks', { replace: true })
    expect(swapped.state).toEqual({ quillonPanelOpened: true })
    // Without an opened panel before it, a replacement has no mark to carry on.
    expect(appPanelNavigation(here, 'tasks', { replace: true }).state).toBeUndefined()
  })
})
