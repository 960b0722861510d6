import { fireEvent, render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import type { Ids } from './choice.ts'
import { Entry } from './Entry.tsx'
import type { Group } from './lines.ts'
import { List } from './List.tsx'
import { Table, type Sort } from './Table.tsx'
import { Tree } from './Tree.tsx'

interface Task {
  id: string
  name: string
  state: string
}
const tasks = (count: number): Task[] =>
  Array.from({ length: count }, (_, at) => ({
    id: `t${at}`,
    name: `${'ABCDE'[at % 5]} task ${at}`,
    state: at % 2 ? 'done' : 'open',
  }))

/** Names end with the number by which a test knows them. */
const numberOf = (element: Element | null) => Number(/\d+/.exec(element?.textContent ?? '')?.[0] ?? Number.NaN)
const focused = () => numberOf(document.activeElement)
const chosen = () => screen.getAllByRole('row', { selected: true }).map(numberOf)
const common = { label: 'Tasks', nameOf: (task: Task) => task.name, rowHeight: 40, place: '' }

interface ListProps {
  rows: readonly Task[]
  place: string
  onOpen?: (task: Task, how: string) => void
  currentId?: string
  takesFocus?: boolean
}

function Tasks({ rows, ...props }: ListProps) {
  const [ids, setIds] = useState<Ids>(new Set())
  return (
    <>
      <button type="button">Before</button>
      <List
        {...common}
        rows={rows}
        chosenIds={ids}
        onChoose={setIds}
        actionsOf={(task) => <button type="button">Archive {task.name}</button>}
        {...props}
      >
        {(task) => <Entry title={task.name} time="now" />}
      </List>
      <button type="button">After</button>
    </>
  )
}

it('is one tab stop of a few drawn rows, in which keys go to any of ten thousand', async () => {
  const user = userEvent.setup()
  const onOpen = vi.fn()
  render(<Tasks rows={tasks(10_000)} place="keys" onOpen={onOpen} />)
  expect(screen.getAllByRole('row').length).toBeLessThan(80)
  screen.getByText('Before').focus()
  await user.tab()
  expect(focused()).toBe(0)
  await user.keyboard('{End}')
  expect(focused()).toBe(9999)
  await user.keyboard('{PageUp}')
  expect(focused()).toBeLessThan(9990)
  await user.keyboard('{Home}{ArrowDown}{ArrowDown}')
  expect(focused()).toBe(2)
  await user.keyboard('d')
  expect(focused()).toBe(3)
  await user.keyboard('{Enter}')
  expect(onOpen).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id: 't3' }), 'by key')
  await user.tab()
  expect(document.activeElement?.textContent).toBe('After')
  await user.tab({ shift: true })
  expect(focused()).toBe(3)
})

it('chooses rows with Shift, Control, Space and a press on the icon, and opens none of them', async () => {
  const user = userEvent.setup()
  const onOpen = vi.fn()
  render(<Tasks rows={tasks(20)} place="choice" onOpen={onOpen} />)
  const row = (at: number) => screen.getByText(new RegExp(` ${at}$`))
  await user.click(row(2))
  expect(onOpen).toHaveBeenCalledOnce()
  await user.keyboard(' {Shift>}{ArrowDown}{ArrowDown}{ArrowDown}{ArrowUp}{/Shift}')
  expect(chosen()).toEqual([2, 3, 4])
  await user.keyboard('{Control>}')
  await user.click(row(8))
  await user.keyboard('{/Control}{Shift>}')
  await user.click(row(10))
  await user.keyboard('{/Shift}')
  expect(chosen()).toEqual([2, 3, 4, 8, 9, 10])
  await user.keyboard('{Control>}a{/Control}')
  expect(chosen()).toHaveLength(20)
  await user.keyboard('{Escape}')
  expect(screen.queryAllByRole('row', { selected: true })).toEqual([])
  expect(onOpen).toHaveBeenCalledOnce()
})

it('keeps the focus where a row was that goes, and takes it out of the choice', async () => {
  const user = userEvent.setup()
  const all = tasks(10)
  const { rerender } = render(<Tasks rows={all} place="going" />)
  await user.click(screen.getByText(/ 4$/))
  await user.keyboard(' {ArrowRight}')
  expect(document.activeElement?.textContent).toBe('Archive E task 4')
  rerender(<Tasks rows={all.filter(({ id }) => id !== 't4')} place="going" />)
  expect(focused()).toBe(5)
  expect(screen.queryAllByRole('row', { selected: true })).toEqual([])
  rerender(<Tasks rows={all.slice(0, 3)} place="going" />)
  expect(focused()).toBe(2)
})

it('opens where it was left, also when rows have come above, and each list at its own place', () => {
  const rows = tasks(1000)
  const scroller = () => document.querySelector('.quillon-rows')!
  const { rerender } = render(<Tasks rows={rows} place="one" />)
  fireEvent.scroll(scroller(), { target: { scrollTop: 8000 } })
  rerender(<Tasks rows={rows} place="other" />)
  expect(scroller().scrollTop).toBe(0)
  rerender(<Tasks rows={[{ id: 'new', name: 'New', state: 'open' }, ...rows]} place="one" />)
  expect(scroller().scrollTop).toBe(8041)
})

it('takes the focus of whoever followed a link to it, and of nobody else', () => {
  location.hash = '#/inbox'
  const screenOf = (place: string) => (
    <>
      <a href="#/inbox?tab=new">Inbox</a>
      {place && <Tasks rows={tasks(3)} place={place} currentId="t1" takesFocus />}
    </>
  )
  const { rerender } = render(screenOf(''))
  screen.getByText('Inbox').focus()
  rerender(screenOf('arrival'))
  expect(focused()).toBe(1)
  screen.getByText('Before').focus()
  rerender(screenOf('another tab'))
  expect(document.activeElement?.textContent).toBe('Before')
})

function Sorted() {
  const [sort, setSort] = useState<Sort>({ by: 'name', isDown: false })
  const rows = sort.isDown ? tasks(5).toReversed() : tasks(5)
  return (
    <Table
      {...common}
      rows={rows}
      columns={[
        { id: 'name', title: 'Name', sorts: 'up', cell: (task) => task.name },
        { id: 'state', title: 'State', width: [80, 90], cell: (task) => task.state },
      ]}
      sort={sort}
      onSort={setSort}
      onOpen={() => {}}
    />
  )
}

it('sorts by its header, which is reached from the first row', async () => {
  const user = userEvent.setup()
  render(<Sorted />)
  await user.tab()
  expect(focused()).toBe(0)
  await user.keyboard('{ArrowUp}{Enter}')
  expect(screen.getByRole('columnheader', { name: 'Name' }).getAttribute('aria-sort')).toBe('descending')
  expect(within(screen.getByRole('columnheader', { name: 'State' })).queryByRole('button')).toBeNull()
  expect(screen.getAllByRole('row').map(numberOf).slice(1)).toEqual([4, 3, 2, 1, 0])
  await user.keyboard('{ArrowDown}')
  expect(focused()).toBe(4)
})

function Grouped({ onAdd }: { onAdd(name: string): void }) {
  const [folded, setFolded] = useState<Ids>(new Set())
  const [ids, setIds] = useState<Ids>(new Set())
  const groups: Group[] = ['open', 'done', 'later'].map((id) => ({
    id,
    head: id,
    isOpen: !folded.has(id),
    foot: <input aria-label={`Add to ${id}`} onChange={({ target }) => onAdd(target.value)} />,
  }))
  return (
    <Table
      {...common}
      rows={tasks(6)}
      columns={[{ id: 'name', title: 'Name', cell: (task) => task.name }]}
      groupOf={(task) => task.state}
      groups={groups}
      onFoldGroup={(id, isOpen) => setFolded(new Set(isOpen ? [] : [id]))}
      chosenIds={ids}
      onChoose={setIds}
    />
  )
}

it('folds groups, shows empty ones, and lets people type below their rows', async () => {
  const user = userEvent.setup()
  const onAdd = vi.fn()
  render(<Grouped onAdd={onAdd} />)
  const names = () => screen.getAllByRole('row').map((row) => row.textContent || 'field')
  expect(names()).toHaveLength(1 + 3 + 6 + 3)
  await user.tab()
  await user.keyboard('{ArrowDown}{ArrowLeft}{ArrowLeft}')
  expect(names().slice(1, 3)).toEqual(['open', 'done'])
  expect(document.activeElement?.getAttribute('aria-expanded')).toBe('false')
  await user.click(screen.getByRole('checkbox', { name: 'Choose all' }))
  expect(chosen()).toEqual([1, 3, 5])
  screen.getByText('later').closest<HTMLElement>('[role=row]')!.focus()
  await user.keyboard('{ArrowDown}{Enter}new')
  expect(onAdd).toHaveBeenLastCalledWith('new')
})

it('unfolds a tree with Right and goes back to the parent with Left', async () => {
  const user = userEvent.setup()
  function Projects() {
    const [openIds, setOpenIds] = useState<Ids>(new Set())
    return (
      <Tree
        {...common}
        rows={tasks(2)}
        childrenOf={({ id }) => (id.includes('/') ? undefined : [{ id: `${id}/`, name: 'Board 7', state: '' }])}
        openIds={openIds}
        onFold={({ id }, isOpen) => setOpenIds(new Set(isOpen ? [id] : []))}
      >
        {(task) => <Entry title={task.name} />}
      </Tree>
    )
  }
  render(<Projects />)
  await user.tab()
  await user.keyboard('{ArrowRight}{ArrowDown}')
  expect([focused(), document.activeElement?.getAttribute('aria-level')]).toEqual([7, '2'])
  await user.keyboard('{ArrowLeft}{ArrowLeft}')
  expect(focused()).toBe(0)
  expect(screen.getAllByRole('row')).toHaveLength(2)
})

it('names a row by all that it says, and its tools by what they do to which', async () => {
  const user = userEvent.setup()
  render(
    <List {...common} rows={tasks(2)} actionsOf={() => <button type="button">Archive</button>}>
      {/* Whatever can be dragged is left out of the name of what holds it. */}
      {(task) => (
        <div draggable>
          <Entry title={task.name} time="now" />
        </div>
      )}
    </List>,
  )
  await user.tab()
  await user.keyboard('{ArrowDown}')
  expect(document.activeElement).toBe(screen.getByRole('row', { name: /^B task 1.*now/ }))
  screen.getByRole('button', { name: 'Archive B task 1' })
})

it('leaves the keys on a heading’s button to it', async () => {
  const user = userEvent.setup()
  const onAdd = vi.fn()
  render(
    <Tree
      {...common}
      rows={tasks(3)}
      childrenOf={() => undefined}
      openIds={new Set()}
      onFold={() => undefined}
      groupOf={() => 'All'}
      headingTools={() => (
        <button type="button" onClick={onAdd}>
          Add
        </button>
      )}
    >
      {(task) => <Entry title={task.name} />}
    </Tree>,
  )
  await user.tab()
  await user.keyboard('{Enter}')
  expect(onAdd).toHaveBeenCalledOnce()
  expect(document.activeElement?.textContent).toBe('Add')
  await user.tab()
  expect(focused()).toBe(0)
})

it('leaves the field in which somebody writes where it is in the page when others change the order', async () => {
  const user = userEvent.setup()
  const draw = (rows: readonly Task[]) => (
    <List {...common} rows={rows}>
      {(task) => <input aria-label={task.name} />}
    </List>
  )
  const rows = tasks(5)
  const { rerender } = render(draw(rows))
  await user.click(screen.getByRole('textbox', { name: 'C task 2' }))
  const moved: Node[] = []
  const watch = new MutationObserver((changes) =>
    moved.push(...changes.flatMap(({ removedNodes }) => [...removedNodes])),
  )
  watch.observe(screen.getByRole('grid'), { childList: true, subtree: true })
  rerender(draw(rows.toReversed()))
  rerender(draw([rows[4]!, rows[2]!, rows[0]!, rows[1]!, rows[3]!]))
  await Promise.resolve()
  watch.disconnect()
  expect(moved.length).toBeGreaterThan(0)
  expect(moved.some((row) => row.contains(document.activeElement))).toBe(false)
  expect(document.activeElement).toBe(screen.getByRole('textbox', { name: 'C task 2' }))
})
