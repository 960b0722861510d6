/*
 * Checks what becomes of input whose answer is late or lost, from `makeOnce` alone up to forms and
 * fields on the screen. The first group uses a small cloud in memory that can store a thing and
 * still fail to answer. The second leaves forms while they send, or opens them again over a newer
 * record, and checks who hears of the end and which words survive. The last two cases follow a
 * line that failed and came back into its field. Storage and the attempts in memory are shared by
 * the cases, so names differ or an attempt is brought to its end before its name is used again.
 */
import { act, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { describe, expect, it, vi } from 'vitest'
import { deferred } from '../../../tests/support/deferred.ts'
import { NotificationProvider, useNotifications } from '../../contexts/notifications.tsx'
import { text } from '../../core/i18n.ts'
import { Input } from '../Input.tsx'
import { FormDialog } from './FormDialog.tsx'
import { makeOnce } from './made-once.ts'
import { QuickAddLine } from './QuickAddLine.tsx'
import { useFormDraft } from './useFormDraft.ts'
import { useOutbox } from './useOutbox.ts'
import { useSubmission } from './useSubmission.ts'

interface Thing {
  id: string
  name: string
}

describe('making something once', () => {
  /** A cloud that makes every thing it is asked for. Its line is cut as often before the answer comes. */
  const cloud = (cuts: number, things: Thing[] = []) => {
    let isCut = false
    return {
      things,
      async make(name: string) {
        const made = { id: `t${things.length}`, name }
        things.push(made)
        // The count is compared before it is lowered: with `cuts` at 1 the first call stores its
        // thing and throws, and the second one answers.
        isCut = cuts-- > 0
        if (isCut) throw new Error('lost')
        return made
      },
      async list() {
        // The look that follows a lost answer fails as well, so the caller gets `lost` and the
        // attempt stays open until `mend`.
        if (isCut) throw new Error('out of reach')
        return [...things]
      },
      mend: () => void (isCut = false),
    }
  }
  // The key is not handed to the cloud here, so an earlier success can be recognised only by its
  // name and by the ids that stood there before.
  const send = ({ make, list }: ReturnType<typeof cloud>, name: string, known?: Thing[]) =>
    makeOnce(['thing', name], () => make(name), { known, list, isIt: (thing) => thing.name === name })

  it('finds what an attempt without an answer has made, and makes another input anew', async () => {
    const one = cloud(1, [{ id: 'old', name: 'Plan' }])
    await expect(send(one, 'Plan', [...one.things])).rejects.toThrow('lost')
    one.mend()
    expect((await send(one, 'Plan B')).id).toBe('t2')
    // Before the first sending only `old` had this name, so `t1` is taken as its result and
    // nothing is made. Success ends the attempt: the call after this one counts `old` and `t1` as
    // there before, and makes `t3`.
    expect((await send(one, 'Plan')).id).toBe('t1')
    expect(one.things).toHaveLength(3)
    // The next one of the same name is meant.
    expect((await send(one, 'Plan')).id).toBe('t3')
  })

  it('takes nothing for an attempt of long ago that looks like it', async () => {
    const one = cloud(0)
    const make = () => Promise.reject<Thing>(new Error('refused'))
    await expect(makeOnce(['thing', 'Plan'], make, { known: [], list: one.list, isIt: () => true })).rejects.toThrow()
    one.things.push({ id: 'of a colleague', name: 'Plan' })
    // An hour is past the ten minutes for which an attempt is still meant. A new one begins, notes
    // the colleague's thing as there before and makes `t1`; the old one, with an empty list from
    // before, would have returned the colleague's. Only the date is faked, so real timers go on.
    vi.useFakeTimers({ now: Date.now() + 3_600_000, toFake: ['Date'] })
    expect((await send(one, 'Plan')).id).toBe('t1')
    vi.useRealTimers()
  })

  it('looks at once where only the answer got lost', async () => {
    const one = cloud(0)
    const make = async () => {
      await one.make('Plan')
      throw new Error('lost')
    }
    // The list copies the array but not the things in it, so the very object that `make` stored
    // comes back, and the caller sees no error.
    expect(await makeOnce(['lost'], make, { known: [], list: one.list, isIt: () => true })).toBe(one.things[0])
  })

  it('sends the same key again, and once only while the first is on its way', async () => {
    const keys: string[] = []
    const answer = deferred<Thing>()
    const make = (key: string) => {
      keys.push(key)
      return keys.length === 1 ? Promise.reject(new Error('lost')) : answer.promise
    }
    await expect(makeOnce(['b'], make)).rejects.toThrow('lost')
    // The second call finds the first one running and gets its promise. `make` has then run twice
    // in all: once for the failure and once for both of these.
    const both = [makeOnce(['b'], make), makeOnce(['b'], make)]
    answer.resolve({ id: 'made', name: '' })
    expect(await Promise.all(both)).toEqual([
      { id: 'made', name: '' },
      { id: 'made', name: '' },
    ])
    expect(keys).toHaveLength(2)
    expect(keys[0]).toBe(keys[1])
  })
})

describe('a dialog with a form', () => {
  const Messages = () => useNotifications().notifications.map(({ id, message }) => <p key={id}>{message}</p>)
  function Dialog({ work, done }: { work(): Promise<string>; done(made: string): void }) {
    const [isOpen, setOpen] = useState(true)
    const [name, setName] = useState('Plan')
    const { isBusy, error, submit } = useSubmission(isOpen, 'common.error', 'New board')
    return (
      <>
        <button type="button" onClick={() => setOpen(true)}>
          open
        </button>
        <FormDialog
          isOpen={isOpen}
          title="New board"
          submitLabel="Create"
          busyLabel="Creating"
          isBusy={isBusy}
          canSubmit
          error={error}
          onSubmit={() => void submit(work, done)}
          onClose={() => setOpen(false)}
        >
          <Input label="Name" value={name} onChange={({ target }) => setName(target.value)} />
        </FormDialog>
      </>
    )
  }

  it('can be left while it sends, and a message says how it ended', async () => {
    const answers = [deferred<string>(), deferred<string>()]
    let sent = 0
    const done = vi.fn()
    render(
      <NotificationProvider>
        <Dialog work={() => answers[sent++]!.promise} done={done} />
        <Messages />
      </NotificationProvider>,
    )
    const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))
    press('Create')
    const field = screen.getByRole<HTMLInputElement>('textbox')
    fireEvent.change(field, { target: { value: 'Plan 2' } })
    expect(field.value).toBe('Plan 2')
    expect(field.matches(':disabled')).toBe(false)
    // This is the submit button under its busy label; pressing it must not start a second sending.
    press('Creating')
    expect(sent).toBe(1)
    fireEvent.click(screen.getAllByRole('button', { name: 'Close' }).at(-1)!)
    press('open')
    // The second sending starts while the first is unanswered, so the dialog is open again when
    // `answers[0]` arrives. That answer still belongs to the opening that was left: it ends in a
    // message, and `done` is called for the second one only.
    press('Create')
    await act(async () => answers[0]!.resolve('made'))
    expect(screen.getByText(text('forms.endedWell', { title: 'New board' }))).toBeTruthy()
    expect(done).not.toHaveBeenCalled()
    await act(async () => answers[1]!.resolve('made too'))
    expect(done).toHaveBeenCalledWith('made too')
  })
  it('keeps the words of a form that is left while it sends, until the cloud has them', async () => {
    const answer = deferred<void>()
    function Form() {
      const { form, change, taken } = useFormDraft('test', { name: '', role: 'guest' })
      const { submit } = useSubmission(true)
      // `taken` hangs on the work itself and not on the second callback, since that one is not
      // called for a form that was left.
      const send = () =>
        submit(
          () => answer.promise.then(taken),
          () => {},
        )
      return (
        <>
          <Input label="Name" value={form.name} onChange={({ target }) => change({ name: target.value })} />
          <button type="button" onClick={() => void send()}>
            {`Send ${form.role}`}
          </button>
        </>
      )
    }
    const field = () => screen.getByRole<HTMLInputElement>('textbox')
    const { unmount } = render(<Form />)
    fireEvent.change(field(), { target: { value: 'Plan' } })
    fireEvent.click(screen.getByRole('button', { name: 'Send guest' }))
    unmount()
    render(<Form />)
    expect(field().value).toBe('Plan')
    // The `taken` that runs now comes from the unmounted form, yet the one on the screen has to
    // lose the words too.
    await act(async () => answer.resolve())
    expect(field().value).toBe('')
  })
  it('still knows on which record the changes rest when the form comes back to a newer one', () => {
    const open = (name: string, role: string) => renderHook(() => useFormDraft('begun', { name, role })).result
    const first = open('Plan', 'guest')
    act(() => first.current.change({ role: 'member' }))
    act(() => first.current.change({ role: 'admin' }))
    // The name was never changed here, so the newer `Plans` shows in both. The role keeps the
    // typed `admin`, and `begun` keeps `guest`, on which that change rests: neither `member`, an
    // earlier step of the person's own, nor the newer `viewer`.
    const { form, begun } = open('Plans', 'viewer').current
    expect([form, begun]).toEqual([
      { name: 'Plans', role: 'admin' },
      { name: 'Plans', role: 'guest' },
    ])
  })
})

it('forgets words that could not be added once somebody deletes them', async () => {
  // The counts below are of the whole storage, where cases above may have left a form.
  localStorage.clear()
  const line = (
    <QuickAddLine
      name="todo"
      at={null}
      label="Add"
      shown={[]}
      add={() => Promise.reject(new Error('lost'))}
      fallback="common.error"
    />
  )
  render(line)
  const field = screen.getByRole<HTMLInputElement>('textbox')
  fireEvent.change(field, { target: { value: 'Call Marc' } })
  fireEvent.keyDown(field, { key: 'Enter' })
  await waitFor(() => expect(field.value).toBe('Call Marc'))
  // Words that are back in their field remain stored until the field is emptied.
  expect(localStorage.length).toBe(1)
  fireEvent.change(field, { target: { value: '' } })
  expect([field.value, localStorage.length]).toEqual(['', 0])
})

it('keeps words that are sent again when their field is emptied right after', async () => {
  // It is never resolved, so the second sending is still on its way at the final check.
  const answer = deferred()
  const send = vi.fn<() => Promise<void>>().mockRejectedValueOnce(new Error('lost')).mockReturnValue(answer.promise)
  const { result } = renderHook(() => {
    const [typed, write] = useState('')
    return { typed, write, ...useOutbox<string>('again', null, send, 'common.error', { isEmpty: typed === '', write }) }
  })
  act(() => result.current.add('Call Marc'))
  await waitFor(() => expect(result.current.typed).toBe('Call Marc'))
  // No render comes between these three calls. `forgetReturned` therefore has to go by the state
  // that the entry has now, after `add` has revived it, and not by the `returned` of the last
  // render; else the words would be dropped while they are being sent.
  act(() => {
    result.current.add('Call Marc')
    result.current.forgetReturned()
    result.current.write('')
  })
  expect(result.current.entries).toMatchObject([{ input: 'Call Marc', state: 'sending' }])
})
