/*
 * Checks the panel stack first as plain functions, which give the next state, the time to leave
 * and the shift, and then on rendered hosts. One host stands beside docked content, one is dropped
 * while open, and two share the keyboard of the document. The key events mostly go to the element
 * that has the focus, so each step starts from where the one before left it.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { PanelStackProvider, usePanelStack } from '../../contexts/panel-stack.tsx'
import type { PanelStackEntry } from '../../core/panel-stack.ts'
import { text } from '../../core/i18n.ts'
import { BESIDE_PANELS, useDocked } from '../../ui/behaviour/docked.ts'
import { panelMotion } from './motion.ts'
import { followStack, leaveMs, type ShownStack } from './shown-stack.ts'
import { StackedPanelHost } from './StackedPanelHost.tsx'

/**
 * Each letter becomes a panel: 'abc' gives the ids a, b and c.
 */
const panels = (ids: string): PanelStackEntry[] => Array.from(ids, (id) => ({ type: 't', id, title: `Panel ${id}` }))
const at = (ids: string): ShownStack => ({ live: panels(ids), shown: panels(ids), leaving: 'none', entering: null })

// A shorter stack counts as closing only if it is the beginning of what is shown: 'a' and 'ab'
// are, 'ac' is not and shows at once. Seven panels take 280 + 120 * 4 = 760 ms, because the
// cascade stops at four levels.
it.each([
  ['abc', 'ab', 'abc', 'top', 280],
  ['abc', 'a', 'abc', 'top', 280],
  ['abc', '', 'abc', 'all', 520],
  ['abcdefg', '', 'abcdefg', 'all', 760],
  ['abc', 'ac', 'ac', 'none', 280],
  ['a', 'ab', 'ab', 'none', 280],
])('after %s comes %s: shows %s, leaving %s', (before, live, shown, leaving, ms) => {
  const state = followStack(at(before), panels(live))
  expect([state.shown.map(({ id }) => id).join(''), state.leaving, leaveMs(state)]).toEqual([shown, leaving, ms])
})

it('shifts the panels below by one edge each, four at most', () => {
  // Of six panels, index 0 has five above it and index 1 has four. Both get depth 4, so 4 * 40 =
  // 160 px.
  const shifts = [0, 1, 5].map((index) => panelMotion(at('abcdef'), index).style.transform)
  expect(shifts).toEqual(['translateX(-160px)', 'translateX(-160px)', 'translateX(0px)'])
})

function Host({ name }: { name: string }) {
  const { pushPanel, stack } = usePanelStack()
  // The length before the push numbers the panel, so the second one of host two is called 'two1'.
  // The tests find the dialogs by these titles.
  const open = () => pushPanel({ type: name, id: String(stack.length), title: `${name}${stack.length}` })
  return (
    <>
      <button onClick={open}>open {name}</button>
      <StackedPanelHost renderContent={() => <input aria-label="field" />} />
    </>
  )
}

/** As the chat does it. */
function Docked() {
  useDocked('right', 440)
  return (
    <aside {...BESIDE_PANELS}>
      <input aria-label="message" />
    </aside>
  )
}

it('leaves room and the keyboard to what is docked beside a panel', () => {
  render(
    <>
      <PanelStackProvider>
        <Host name="one" />
      </PanelStackProvider>
      <Docked />
    </>,
  )
  fireEvent.click(screen.getByText('open one'))
  expect(screen.getByTestId('stacked-panel-container').style.right).toBe('440px')
  const message = screen.getByRole('textbox', { name: 'message' })
  // As a shortcut or a button elsewhere would.
  fireEvent.keyDown(document.activeElement!, { key: 'm' })
  // No pointer was pressed, so the focus can't pass as a press beside the panel. It stays only if
  // the aside itself is recognised as belonging there.
  act(() => message.focus())
  expect(document.activeElement).toBe(message)
  fireEvent.keyDown(message, { key: 'Escape' })
  expect(screen.getAllByTestId('stacked-panel')).toHaveLength(1)
})

it('gives the focus back when the screen drops it with its open panel', () => {
  // The same array serves every render, so the stack stays open and only the host comes and goes.
  const stack = panels('a')
  const home = (isOpen: boolean) => (
    <PanelStackProvider stack={stack}>
      <button>card</button>
      {isOpen && <StackedPanelHost renderContent={() => <input aria-label="field" />} />}
    </PanelStackProvider>
  )
  const { rerender } = render(home(false))
  const card = screen.getByText('card')
  // This has to happen before the panel opens, since usePanelFocus remembers what was active at
  // that moment.
  card.focus()
  rerender(home(true))
  expect(document.activeElement).not.toBe(card)
  rerender(home(false))
  expect(document.activeElement).toBe(card)
})

describe('two hosts', () => {
  beforeEach(() => {
    // A closed panel stays on the screen until a timer ends, so the clock is faked before anything
    // is rendered.
    vi.useFakeTimers()
    render(
      <>
        {['one', 'two'].map((name) => (
          <PanelStackProvider key={name}>
            <Host name={name} />
          </PanelStackProvider>
        ))}
      </>,
    )
  })
  afterEach(() => void vi.useRealTimers())
  const settle = () =>
    act(() => {
      // Longer than the slowest exit of 760 ms and the 400 ms for which a panel counts as
      // entering.
      vi.advanceTimersByTime(1000)
    })
  const open = (name: string) => {
    fireEvent.click(screen.getByText(`open ${name}`))
    settle()
  }
  const escape = () => {
    fireEvent.keyDown(document.activeElement!, { key: 'Escape' })
    settle()
  }
  // In document order, not in the order of opening. The query returns an empty list when no panel
  // is left, where getAll would throw.
  const titles = () => screen.queryAllByTestId('stacked-panel').map((panel) => panel.querySelector('h2')!.textContent)

  it('give the keyboard to the one that covers the other, and back', () => {
    open('two')
    open('two')
    // Opened last, but its host comes first in the document, so the panel two1 still covers it and
    // keeps the keyboard.
    open('one')
    expect(document.activeElement).toBe(screen.getByRole('dialog', { name: 'two1' }))
    escape()
    expect(titles()).toEqual(['one0', 'two0'])
    escape()
    expect(titles()).toEqual(['one0'])
    expect(document.activeElement).toBe(screen.getByRole('dialog', { name: 'one0' }))
    escape()
    expect(titles()).toEqual([])
  })

  it('keep Tab inside the panel, and close as a whole', () => {
    open('one')
    open('one')
    const panel = screen.getByRole('dialog', { name: 'one1' })
    // The panel itself has the focus, which counts as outside its tab stops: Shift+Tab goes to the
    // last one, the input. Tab from there wraps to the first.
    fireEvent.keyDown(panel, { key: 'Tab', shiftKey: true })
    expect(document.activeElement).toBe(panel.querySelector('input'))
    fireEvent.keyDown(panel.querySelector('input')!, { key: 'Tab' })
    expect(document.activeElement).toBe(screen.getByLabelText(text('common.back'), { selector: 'header button' }))
    fireEvent.click(screen.getAllByTestId('stacked-panel-close').at(-1)!)
    // Nothing has settled since the first click, so this one comes while a closed panel is still
    // on its way out.
    fireEvent.click(screen.getAllByTestId('stacked-panel-close').at(-1)!)
    settle()
    expect(titles()).toEqual([])
  })
})
