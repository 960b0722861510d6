import { act, fireEvent, render, screen, within } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { deferred } from '../../../../tests/support/deferred.ts'
import { defaultProgressStatuses } from '../../../api/progress-status-rules.ts'
import type { ProgressStatus } from '../../../api/progress-statuses.ts'
import { OvertakenError } from '../../../ui/forms/overtaken.ts'
import { mergeStatuses } from './merge.ts'
import ProgressStatusesEditor from './ProgressStatusesEditor.tsx'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

const workspace = defaultProgressStatuses()
const saves: (ReturnType<typeof deferred<void>> & { list: ProgressStatus[] })[] = []
const reset = vi.fn()
beforeEach(() => {
  saves.length = 0
  localStorage.clear()
  reset.mockReset()
})

/** A project whose cloud answers when the test says so. */
function Project({ first = workspace }: { first?: readonly ProgressStatus[] }) {
  const [own, setOwn] = useState<readonly ProgressStatus[] | null>(null)
  return (
    <ProgressStatusesEditor
      variant="project"
      owner="shop"
      inherited={!own}
      statuses={own ?? first}
      onSave={async (list) => {
        const save = { list, ...deferred() }
        saves.push(save)
        await save.promise
        setOwn(list)
      }}
      onRead={async () => own ?? first}
      columnsOf={(id) => (id === 's1' ? 2 : 0)}
      onReset={async () => {
        reset()
        setOwn(null)
      }}
    />
  )
}
const names = () => screen.getAllByRole<HTMLInputElement>('textbox', { name: 'Name' }).map(({ value }) => value)
const name = (at: number) => screen.getAllByRole('textbox', { name: 'Name' })[at]!
const answer = async (at: number) => {
  saves[at]!.resolve()
  await pass(0)
}

it('leaves a name as it is typed, saves several changes once, and nothing while a name is missing', async () => {
  render(<Project />)
  for (const value of ['To', 'To ', 'To be ', 'To be tested ']) fireEvent.change(name(1), { target: { value } })
  expect(names()[1]).toBe('To be tested ')
  const percentage = screen.getAllByRole('textbox', { name: 'Percentage' })[0]!
  fireEvent.change(percentage, { target: { value: '150' } })
  fireEvent.blur(percentage)
  await pass(600)
  expect(saves.map(({ list }) => [list[1]!.name, list[0]!.progress])).toEqual([['To be tested', 100]])
  await answer(0)

  fireEvent.change(name(0), { target: { value: ' ' } })
  await pass(2000)
  expect(screen.getByRole('alert').textContent).toBe('Give the status a name.')
  expect(saves).toHaveLength(1)
  fireEvent.change(name(0), { target: { value: 'Open' } })
  await pass(600)
  expect(saves).toHaveLength(2)
})

it('goes back to the list of the workspace only after a save that still runs, and stays there', async () => {
  render(<Project />)
  fireEvent.change(name(0), { target: { value: 'Ours' } })
  await pass(600)
  await answer(0)
  fireEvent.change(name(0), { target: { value: 'Ours again' } })
  await pass(600)
  fireEvent.click(screen.getByRole('button', { name: 'Back to the workspace’s' }))
  expect(screen.getByRole('alertdialog').textContent).toContain(`The ${workspace.length} statuses`)
  fireEvent.click(screen.getByRole('button', { name: 'Take the workspace’s' }))
  await pass(600)
  expect(reset).not.toHaveBeenCalled()
  await answer(1)
  await pass(2000)
  expect(reset).toHaveBeenCalledOnce()
  expect(names()).toEqual(workspace.map((status) => status.name))
  expect(saves).toHaveLength(2)
})

const away = () => Object.assign(new Error('The cloud is away.'), { status: 503 })
it('keeps what could not be saved, with the reason, until it is sent again, also when it was left', async () => {
  const { unmount } = render(<Project />)
  fireEvent.change(name(0), { target: { value: 'Ours' } })
  await pass(600)
  saves[0]!.reject(away())
  await pass(0)
  expect(names()[0]).toBe('Ours')
  unmount()
  await pass(0)
  saves[1]!.reject(away())
  await pass(0)
  render(<Project />)
  expect(names()[0]).toBe('Ours')
  await pass(600)
  saves[2]!.reject(away())
  await pass(0)
  const status = screen.getByText('The cloud is away.').closest('p')!
  fireEvent.click(within(status).getByRole('button', { name: 'Try again' }))
  await pass(0)
  await answer(3)
  expect(status.textContent).toBe('Saved')
})

it('holds from one to twenty statuses, and asks before one goes for which columns stand', () => {
  const many = Array.from({ length: 20 }, (_, order) => ({ ...workspace[0]!, id: `s${order}`, order }))
  const { unmount } = render(<Project first={many} />)
  const add = screen.getByRole<HTMLButtonElement>('button', { name: 'Add a status' })
  expect(add.disabled).toBe(true)
  fireEvent.click(screen.getAllByRole('button', { name: /^Delete/ })[0]!)
  expect(add.disabled).toBe(false)
  fireEvent.click(screen.getAllByRole('button', { name: /^Delete/ })[0]!)
  expect([names().length, screen.getByRole('alertdialog').textContent]).toEqual([19, expect.stringContaining('2 columns')]) // prettier-ignore
  unmount()
  localStorage.clear()
  render(<Project first={workspace.slice(0, 1)} />)
  expect(screen.getByRole<HTMLButtonElement>('button', { name: /^Delete/ }).disabled).toBe(true)
})

it('lets whoever adds a status type its name at once', async () => {
  render(<Project />)
  fireEvent.click(screen.getByRole('button', { name: 'Add a status' }))
  const added = screen.getAllByRole<HTMLInputElement>('textbox', { name: 'Name' }).at(-1)!
  expect(document.activeElement).toBe(added)
  expect(added.value.slice(added.selectionStart!, added.selectionEnd!)).toBe('New status')
  await pass(600)
  await answer(0)
  expect(document.activeElement).toBe(added)
})

it('leaves what a colleague has stored meanwhile, and asks only where both have changed the same', () => {
  const [first, second, ...rest] = workspace as [ProgressStatus, ProgressStatus, ...ProgressStatus[]]
  const added = { ...first, id: 'new', name: 'On hold', order: 9 }
  const theirs = [{ ...first, name: 'Open' }, second, added]
  const merge = (mine: readonly ProgressStatus[], isSure = false) =>
    mergeStatuses(mine, [workspace], theirs, isSure).map((status) => [status.name, status.color, status.order])
  const red = '#ff0000'
  // They have renamed the first, added one and deleted the last two.
  expect(merge([{ ...first, color: red }, second, ...rest])).toEqual([
    ['Open', red, 0],
    [second.name, second.color, 1],
    ['On hold', first.color, 2],
  ])
  expect(merge([first, ...rest])).toHaveLength(2)
  expect(merge([...workspace, { ...first, id: 'mine', name: 'Mine', order: 9 }]).map(([name]) => name)).toEqual(
    expect.arrayContaining(['On hold', 'Mine']),
  )
  const turned = workspace.toReversed().map((status, order) => ({ ...status, order }))
  const ids = (...lists: [mine: readonly ProgressStatus[], theirs: readonly ProgressStatus[]]) =>
    mergeStatuses(lists[0], [workspace], lists[1], false).map(({ id }) => id)
  expect(ids([...workspace, added], turned)).toEqual([...turned, added].map(({ id }) => id))
  const between = [workspace[0]!, added, ...workspace.slice(1)].map((status, order) => ({ ...status, order }))
  expect(ids(between, workspace)).toEqual(between.map(({ id }) => id))
  expect(ids(turned, [...workspace, added])).toEqual([...turned, added].map(({ id }) => id))
  const renamed = [{ ...first, name: 'Begun' }, second, { ...rest[0]!, name: 'Tested' }, ...rest.slice(1)]
  expect(() => merge(renamed)).toThrow(OvertakenError)
  expect(merge(renamed, true).map(([name]) => name)).toEqual(['Begun', second.name, 'On hold', 'Tested'])
})
