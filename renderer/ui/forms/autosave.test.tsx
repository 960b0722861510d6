/*
 * Tests how `EditableNameField` saves by itself: how long it waits, what follows a failure, and
 * what happens when another value arrives while its own words are unsaved. The tests type, move a
 * fake clock, settle the recorded saves by hand, and rerender with another `value` to play news
 * from the cloud. The messages and `WhichStays` stand beside the field, so they outlast it when it
 * is hidden. `saves` is shared and emptied before each test, together with `localStorage`.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { deferred } from '../../../tests/support/deferred.ts'
import { RefusedError } from '../../api/errors.ts'
import { text } from '../../core/i18n.ts'
import { NotificationProvider, useNotifications } from '../../contexts/notifications.tsx'
import { runSignOutReset } from '../../core/sign-out.ts'
import { WhichStays } from '../compare/WhichStays.tsx'
import { EditableNameField } from '../EditableNameField.tsx'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())
/**
 * The async form also lets promise callbacks run, so `pass(0)` is enough for a settled save to
 * take effect without moving the clock.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

/**
 * Each notification gets a button, even one without an action: where a test finds no button at
 * all, no message is shown either.
 */
const Messages = () =>
  useNotifications().notifications.map(({ id, message, action }) => (
    <p key={id}>
      {message}
      <button type="button" onClick={action?.onAction}>
        {action?.label}
      </button>
    </p>
  ))

describe('a field that saves by itself', () => {
  let saves: (ReturnType<typeof deferred<void>> & { name: string })[]
  // Leaves each save open until the test settles it by its index in `saves`, so the test decides
  // when an answer comes and which one.
  const save = (name: string) => {
    const attempt = { name, ...deferred() }
    saves.push(attempt)
    return attempt.promise
  }
  const saved = () => saves.map(({ name }) => name)
  // With `isShown` false only the field goes away, as when a form is closed, while the provider
  // and its messages stay.
  const field = (value: string, isShown = true, read?: () => Promise<string>) => (
    <NotificationProvider>
      {isShown && (
        <EditableNameField
          label="Name"
          value={value}
          canEdit
          save={save}
          errorFallback="The cloud did not answer."
          draftName="portal"
          {...(read && { read })}
        />
      )}
      <Messages />
      <WhichStays />
    </NotificationProvider>
  )
  /** Opens both versions, and chooses one. */
  const choose = async (opener: string, choice: string) => {
    // Takes the last match, as several buttons can bear the same name; the messages come after the
    // field in the page.
    fireEvent.click(screen.getAllByRole('button', { name: opener }).at(-1)!)
    // Code loaded on demand does not follow the fake clock, so it is awaited before time moves on.
    await act(() => vi.dynamicImportSettled())
    await pass(1000)
    expect(screen.getByRole('dialog').textContent).toContain('Only here')
    fireEvent.click(screen.getByRole('button', { name: choice }))
    await pass(1000)
  }
  const input = () => screen.getByRole<HTMLInputElement>('textbox')
  const type = (value: string) => fireEvent.change(input(), { target: { value } })
  /** The cloud may have stored it or not, but isn't asked again at once. */
  const overloaded = () => Object.assign(new Error('overloaded'), { status: 503 })
  beforeEach(() => {
    saves = []
    localStorage.clear()
  })

  // Each key starts the wait anew: three keys 300 ms apart bring no save within 900 ms, and 400 ms
  // later, 700 ms after the last one, a single trimmed name goes out.
  it('saves once, after the last key, and goes on with what was typed meanwhile', async () => {
    render(field('Portal'))
    for (const name of ['Portal 1', 'Portal 12', ' Portal 123 ']) {
      type(name)
      await pass(300)
    }
    expect(saved()).toEqual([])
    await pass(400)
    expect(saved()).toEqual(['Portal 123'])
    type('Portal 4')
    await pass(2_000)
    // The newer name is long past its 700 ms, but waits for the answer to the running save: two at
    // once could arrive in the wrong order.
    expect(saved()).toEqual(['Portal 123'])
    saves[0]!.resolve()
    await pass(0)
    await pass(700)
    expect(saved()).toEqual(['Portal 123', 'Portal 4'])
  })

  it('saves nothing without a name, nor when the old name is back', async () => {
    const page = render(field('Portal'))
    type('')
    await pass(1_000)
    expect(screen.getByRole('alert').textContent).toBe(text('settings.nameRequired'))
    type('Portal!')
    // Shorter than the 700 ms, so 'Portal!' is still unsent when the old name returns and leaves
    // nothing to save.
    await pass(500)
    type('Portal')
    await pass(1_000)
    expect(saved()).toEqual([])
    // Hidden and shown again, the field must not bring back a draft of the names that were given
    // up.
    page.rerender(field('Portal', false))
    page.rerender(field('Portal'))
    expect(input().value).toBe('Portal')
  })

  it('keeps what was typed when a save fails and the server changes; a retry stores it', async () => {
    const { rerender } = render(field('Portal'))
    type('My portal')
    await pass(700)
    saves[0]!.reject(overloaded())
    await pass(0)
    // A name from elsewhere must not wipe out words that are not stored yet.
    rerender(field('Renamed elsewhere'))
    expect(input().value).toBe('My portal')
    // The cloud now has another name than the one the typing began with, so trying again first
    // asks which of both stays.
    await choose('Not saved. Try again', 'Keep mine')
    expect(saved()).toEqual(['My portal', 'My portal'])
    saves[1]!.resolve()
    await pass(0)
    expect(screen.queryByRole('button', { name: 'Not saved. Try again' })).toBeNull()
    rerender(field('My portal'))
    // After the save has been confirmed nothing here is unsaved, and a name from elsewhere is
    // simply shown.
    rerender(field('Renamed again'))
    expect(input().value).toBe('Renamed again')
  })

  it('stores nothing over what somebody else writes meanwhile until one of both is chosen', async () => {
    const { rerender } = render(field('Portal'))
    type('Mine')
    // Arrives before the 700 ms are over, so nothing has been sent when the two versions part.
    rerender(field('Theirs'))
    type('Mine too')
    await pass(5_000)
    expect([saved(), input().value]).toEqual([[], 'Mine too'])
    await choose(text('forms.seeBoth'), 'Take theirs')
    // Choosing the other version gives up the typed words, and nothing has been saved for it.
    expect(input().value).toBe('Theirs')

    type('Mine')
    rerender(field('Theirs again'))
    // Closed and opened again, it still waits.
    rerender(field('Theirs again', false))
    await pass(0)
    rerender(field('Theirs again'))
    type('Mine again')
    await pass(5_000)
    expect(saved()).toEqual([])
    await choose('Not saved. Try again', 'Keep mine')
    expect(saved()).toEqual(['Mine again'])
  })

  it('stores over the version that was shown, and asks again about one that came since', async () => {
    // Can change without a new `value`, so the field learns of it only by reading.
    let newest = 'Portal'
    const read = async () => newest
    const page = render(field('Portal', true, read))
    // A save finds it.
    type('Mine')
    newest = 'Second'
    // The save is due, reads 'Second' where it expected 'Portal', and is held back.
    await pass(700)
    // Changes once more before the choice: 'Keep mine' was meant for 'Second', so it must not
    // overwrite 'Third'.
    newest = 'Third'
    await choose('Not saved. Try again', 'Keep mine')
    expect(saved()).toEqual([])
    // The message about the second one has gone: nobody is sure by it of the third.
    expect(screen.getAllByRole('button', { name: text('forms.seeBoth') })).toHaveLength(1)
    // Nothing has changed since the last question, so this choice does store.
    await choose('Not saved. Try again', 'Keep mine')
    expect(saved()).toEqual(['Mine'])
    saves[0]!.resolve()
    await pass(0)
    page.rerender(field('Mine', true, read))
    // An event tells of it.
    type('Mine too')
    newest = 'Fourth'
    // This time the other version comes as a new `value`, and no save has to find it.
    page.rerender(field('Fourth', true, read))
    await choose(text('forms.seeBoth'), 'Keep mine')
    expect(saved()).toEqual(['Mine', 'Mine too'])
    // The field goes away while its second save is still running; the failure that follows must
    // not lose the words.
    page.rerender(field('Fourth', false, read))
    saves[1]!.reject(overloaded())
    await pass(0)
    // It was kept, and comes back to another one.
    newest = 'Fifth'
    page.rerender(field('Fifth', true, read))
    await choose('Not saved. Try again', 'Keep mine')
    expect(saved()).toEqual(['Mine', 'Mine too', 'Mine too'])
  })

  // The name is typed with two spaces and comes back with one. That is the field's own save in
  // another spelling, so the next name goes out without a question.
  it('takes what the cloud makes of a save for no other person', async () => {
    const { rerender } = render(field('Portal'))
    type('My  portal')
    await pass(700)
    type('My  portal 2')
    saves[0]!.resolve()
    await pass(0)
    rerender(field('My portal'))
    await pass(700)
    expect(saved()).toEqual(['My  portal', 'My  portal 2'])
  })

  it('shows what was saved, and not for a moment what the save had read', async () => {
    const { rerender } = render(field('Portal'))
    type('Mine')
    await pass(700)
    // Comes while the save is running, and is older than what the save will leave behind.
    rerender(field('Of a colleague'))
    saves[0]!.resolve()
    // Lets only promises run and no time pass, so that a short flash of the colleague's name would
    // be caught here.
    await act(async () => {})
    expect(input().value).toBe('Mine')
    rerender(field('Mine, merged'))
    await pass(0)
    expect(input().value).toBe('Mine, merged')
  })

  it('saves once more at once, without a word, when no answer came', async () => {
    render(field('Portal'))
    type('My portal')
    await pass(700)
    // An error without a `status` means that no answer came, unlike `overloaded()`, after which
    // nothing is repeated at once.
    saves[0]!.reject(new Error('lost'))
    await pass(0)
    // The second try is already out, and no message has been shown for the first.
    expect([saved(), screen.queryByRole('button')]).toEqual([['My portal', 'My portal'], null])
    saves[1]!.reject(new Error('lost'))
    await pass(0)
    expect(saved()).toHaveLength(2)
    screen.getByRole('button', { name: 'Not saved. Try again' })
    // An outage: from now on each try is one.
    await pass(5_000)
    expect(saved()).toHaveLength(3)
    saves[2]!.reject(new Error('lost'))
    await pass(0)
    // After the third failure no further try follows at once, as it did after the first.
    expect(saved()).toHaveLength(3)
  })

  it('takes a save as done that arrived although its answer was lost', async () => {
    const { rerender } = render(field('Portal'))
    type('My portal')
    await pass(700)
    saves[0]!.reject(overloaded())
    await pass(0)
    expect(screen.getByRole('button')).toBeTruthy()
    // The cloud shows the very name whose save seemed to fail, so the message goes without another
    // save.
    rerender(field('My portal'))
    expect(screen.queryByRole('button')).toBeNull()
  })

  it('asks nobody about their own words when somebody types on after a lost answer', async () => {
    const { rerender } = render(field('Portal'))
    type('My portal')
    await pass(700)
    saves[0]!.reject(overloaded())
    await pass(0)
    type('My portal 2')
    await pass(700)
    // This is the name from the first save, whose outcome was unknown: the person's own words, not
    // a second version to choose from.
    rerender(field('My portal'))
    saves[1]!.reject(overloaded())
    await pass(0)
    expect(screen.queryByRole('button', { name: text('forms.seeBoth') })).toBeNull()
    // Sends directly, with no dialog in between.
    fireEvent.click(screen.getByRole('button', { name: 'Not saved. Try again' }))
    expect(saved()).toEqual(['My portal', 'My portal 2', 'My portal 2'])
  })

  it('tries again by itself while no answer comes, but not what was refused', async () => {
    render(field('Portal'))
    type('My portal')
    await pass(700)
    saves[0]!.reject(new Error('offline'))
    await pass(0)
    await pass(5_000)
    saves[1]!.reject(new RefusedError('no', 400))
    await pass(0)
    // Ten minutes bring no third save: a refusal would only be repeated.
    await pass(600_000)
    expect(saved()).toEqual(['My portal', 'My portal'])
  })

  it('takes back from the cloud what was taken back here after its answer was lost, also after a reload', async () => {
    const page = render(field('Portal'))
    type('My portal')
    await pass(700)
    saves[0]!.reject(new Error('lost'))
    await pass(0)
    // Equals the name the field began with, yet is no return to nothing: the lost save may have
    // stored 'My portal', so the old name has to be sent.
    type('Portal')
    page.rerender(field('My portal'))
    expect(input().value).toBe('Portal')
    page.unmount()
    saves.at(-1)!.reject(new Error('offline'))
    await pass(0)
    saves = []
    // A fresh render with the cloud's name plays the reload; the draft wins over it and is saved
    // after the usual wait.
    render(field('My portal'))
    expect(input().value).toBe('Portal')
    await pass(700)
    expect(saved()).toEqual(['Portal'])
  })

  it('hands the words out when somebody has deleted what they were for', async () => {
    render(field('Portal'))
    type('My portal')
    await pass(700)
    // With a 404 there is nothing left to save to, so the words are offered for copying.
    saves[0]!.reject(new RefusedError('gone', 404))
    await pass(0)
    expect(screen.getByText(text('forms.gone'))).toBeTruthy()
    expect(screen.getByRole('button', { name: text('common.copy') })).toBeTruthy()
  })

  it('saves what is left when the form goes away: after a failure, and never before a running save', async () => {
    const first = render(field('Portal'))
    type('Failed')
    await pass(700)
    saves[0]!.reject(new Error('offline'))
    await pass(0)
    first.unmount()
    expect(saved()).toEqual(['Failed', 'Failed'])

    saves = []
    const second = render(field('Portal'))
    type('Older')
    await pass(700)
    type('Newer')
    second.unmount()
    await pass(0)
    // 'Newer' waits for 'Older' even though the field is gone; otherwise the older name could
    // arrive last and stay.
    expect(saved()).toEqual(['Older'])
    saves[0]!.resolve()
    await pass(0)
    expect(saved()).toEqual(['Older', 'Newer'])
    saves[1]!.resolve()
    await pass(0)

    saves = []
    // A field that nobody has typed in sends nothing when it goes away.
    render(field('Portal')).unmount()
    expect(saved()).toEqual([])
  })

  it('keeps what could not be saved on leaving, says so, and shows it when the form comes back', async () => {
    const page = render(field('Portal'))
    type('My portal')
    // Leaving does not wait for the 700 ms: `saves[0]` is there right away.
    page.rerender(field('Portal', false))
    saves[0]!.reject(new Error('refused'))
    await pass(0)
    expect(screen.getByText(text('forms.keptHere'))).toBeTruthy()

    page.rerender(field('Portal'))
    expect(input().value).toBe('My portal')
    await pass(700)
    expect(saved()).toEqual(['My portal', 'My portal'])
    // It arrives, and the answers get lost.
    page.rerender(field('Portal', false))
    saves[1]!.reject(new Error('lost'))
    await pass(0)
    // The cloud has the kept name after all, so the draft is settled and must not come back over
    // 'Renamed later'.
    page.rerender(field('My portal'))
    expect(input().value).toBe('My portal')
    page.rerender(field('My portal', false))
    page.rerender(field('Renamed later'))
    expect(input().value).toBe('Renamed later')
  })

  it('goes on after a reload with what was typed while it saved, and takes its own save for nobody else’s', async () => {
    const page = render(field('Portal'))
    type('Portal 1')
    await pass(700)
    type('Portal 12')
    saves[0]!.resolve()
    await pass(0)
    page.unmount()
    saves = []
    // The cloud's name is the one from the first save, so the rest that was typed meanwhile goes
    // on without a question.
    render(field('Portal 1'))
    expect(input().value).toBe('Portal 12')
    await pass(700)
    expect(saved()).toEqual(['Portal 12'])
  })

  it('stores no older words over newer ones when somebody tries again what failed on leaving', async () => {
    const page = render(field('Portal'))
    type('Older')
    page.rerender(field('Portal', false))
    saves[0]!.reject(new Error('offline'))
    await pass(0)
    // Belongs to the message about 'Older', and is pressed only after 'Newer' has been stored.
    const retry = screen.getByRole('button', { name: text('common.retry') })
    page.rerender(field('Portal'))
    type('Newer')
    await pass(700)
    saves[1]!.resolve()
    await pass(0)
    fireEvent.click(retry)
    await pass(0)
    expect(saved()).toEqual(['Older', 'Newer'])
  })

  it('never stores what was kept over newer words by itself, and forgets it at sign-out', async () => {
    const page = render(field('Portal'))
    type('My portal')
    page.rerender(field('Portal', false))
    saves[0]!.reject(new Error('refused'))
    await pass(0)
    // The draft was written over 'Portal', which is no longer what the cloud has: it is shown, but
    // not sent until somebody chooses.
    page.rerender(field('Renamed elsewhere'))
    expect(input().value).toBe('My portal')
    await pass(5_000)
    expect(saved()).toEqual(['My portal'])
    await choose('Not saved. Try again', 'Keep mine')
    expect(saved()).toEqual(['My portal', 'My portal'])

    // Comes while the second save is running, whose later failure must neither send the words
    // again nor keep them for the next person.
    runSignOutReset()
    page.rerender(field('Portal', false))
    saves[1]!.reject(new Error('signed out'))
    await pass(0)
    // It would go out in the name of whoever has signed in since.
    expect(saved()).toHaveLength(2)
    page.rerender(field('Portal'))
    expect(input().value).toBe('Portal')
  })
})
