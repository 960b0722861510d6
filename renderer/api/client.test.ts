/*
 * Pins down what the helpers of `client.ts` promise to the calls built on them: how addresses are
 * encoded, which replies count, what is dropped or cut from them, how long an answer may take and
 * what an error tells. The reply tests put one body in place with `answer`, ask for `/x` and
 * compare; a reply that doesn't count has to fail with the text of `common.retry`. The timing test
 * uses a bridge that never answers and a fake clock instead.
 */
import { describe, expect, it, vi } from 'vitest'
import { text } from '../core/i18n.ts'
import {
  call,
  callJson,
  callJsonOrNull,
  callList,
  download,
  form,
  given,
  workspaceApiPath,
  path,
  query,
  type CallOptions,
} from './client.ts'
import { answer, sent, fakeCloud } from '../../tests/support/api-calls.ts'

describe('addresses', () => {
  fakeCloud()
  it('keep every inserted value one segment, and never lead elsewhere', async () => {
    // Only inserted values are encoded. The slashes written in the template stay, while those
    // inside the id become `%2F` and can't open a new segment.
    expect(workspaceApiPath('acme', 'a b')`/cards/${'x/../y?z#'}/files`).toBe(
      '/orgs/acme/workspaces/a%20b/cards/x%2F..%2Fy%3Fz%23/files',
    )
    // Dots hold nothing to encode, yet a URL parser takes them as steps: `/cards/..` would end up
    // as `/`. Such an id has to be refused, and before anything is sent.
    for (const id of ['.', '..']) await expect(call('DELETE', path`/cards/${id}`, 'common.retry')).rejects.toThrow()
    expect(sent).toEqual([])
  })

  // The number 0, false and empty text are left out, but the text '0' stays. A blank becomes a
  // plus here, unlike the `%20` of a path.
  it.each([
    [{ search: '', page: 0, archived: false, cursor: undefined }, ''],
    [{ search: 'a b', archived: true, limit: 20 }, '?search=a+b&archived=true&limit=20'],
    [{ page: '0' }, '?page=0'],
  ])('%j asks %s', (filters, expected) => {
    expect(query(filters)).toBe(expected)
  })
})

describe('replies', () => {
  fakeCloud()
  it('may be empty where the route allows it', async () => {
    for (const body of [undefined, ' ']) {
      answer({ body })
      expect(await callJsonOrNull('GET', '/x', 'common.retry')).toBeNull()
    }
  })

  it('of another kind than expected count as none, and what is no row hides no other', async () => {
    const list = () => callList('GET', '/x', 'common.retry')
    // Nothing, plain text, a part of the wrong kind and a record in place of a list: each has to
    // fail instead of reaching the caller.
    for (const [body, read] of [
      [null, () => callJson('GET', '/x', 'common.retry')],
      ['<html>', () => callJson('GET', '/x', 'common.retry')],
      [{ rows: {} }, () => callJson('GET', '/x', 'common.retry', { lists: ['rows'] })],
      [{}, list],
    ] as const) {
      answer({ body })
      await expect(read()).rejects.toThrow(text('common.retry'))
    }
    // Null is never a row. Without options a and b remain, whatever their tags are; once `tags`
    // must be a list, a goes too.
    answer({ body: [null, { id: 'a', tags: {} }, { id: 'b', tags: [] }] })
    expect(await list()).toHaveLength(2)
    expect(await callList('GET', '/x', 'common.retry', { lists: ['tags'] })).toEqual([{ id: 'b', tags: [] }])
  })

  // A question mark allows a part to be missing or null, but not to be of another kind. A dot
  // reaches into each row of a part.
  it.each<[string, unknown, CallOptions, boolean]>([
    ['a part that may be missing', { id: 'a' }, { lists: ['tags?'] }, true],
    ['another kind in its place', { id: 'a', tags: {} }, { lists: ['tags?'] }, false],
    ['a list in each row of a part', { rows: [{ tags: [] }, { tags: null }] }, { lists: ['rows.tags'] }, false],
    ['a list in place of a record', { usage: [] }, { records: ['usage'] }, false],
    ['no words that a form could show', { id: 'a', prompt: null }, { texts: ['prompt'] }, false],
    ['nothing written yet', { id: 'a', content: null }, { texts: ['content?'] }, true],
    ['another kind in place of words', { id: 'a', content: {} }, { texts: ['content?'] }, false],
  ])('with %s count or not', async (_, row, options, counts) => {
    answer({ body: row })
    const one = callJson('GET', '/x', 'common.retry', options)
    await (counts ? expect(one).resolves.toEqual(row) : expect(one).rejects.toThrow(text('common.retry')))
    // The same row as the only one of a list: if it doesn't count, the list fails as a whole and
    // isn't passed off as empty.
    answer({ body: [row] })
    const all = callList('GET', '/x', 'common.retry', options)
    await (counts ? expect(all).resolves.toEqual([row]) : expect(all).rejects.toThrow(text('common.retry')))
  })

  it('lose what is no row of a part, but no step, which others name by its place', async () => {
    // Dropping the null step would move 'b' from place 1 to place 0, and whatever names a step by
    // its place would then mean another one.
    answer({ body: { rows: [null, 'a'], steps: [null, 'b'] } })
    const read = callJson('GET', '/x', 'common.retry', { lists: ['rows', 'steps'] })
    expect(await read).toEqual({ rows: ['a'], steps: [null, 'b'] })
  })

  it('lack a list that may be missing also when it comes as nothing', async () => {
    answer({ body: { id: 'a', rows: null, files: null } })
    // `rows` comes as null and loses its key; `files` has a value in `plain` and takes that.
    const options = { lists: ['rows?', 'files?'], plain: { files: [] } }
    expect(await callJson('GET', '/x', 'common.retry', options)).toEqual({ id: 'a', files: [] })
  })

  it('lose what is no row among records, however deep it stands, but no gap among figures', async () => {
    const others = { figures: [1, null], gaps: [null, null] }
    answer({
      body: { days: [{ rows: [null, { id: 'a' }], files: [null] }, null], steps: [null, { id: 'b' }], ...others },
    })
    // The null step turns into an empty record, so b keeps place 1, while the null among the days
    // and the one among the rows inside a day are gone.
    const sound = { days: [{ rows: [{ id: 'a' }], files: [] }], steps: [{}, { id: 'b' }], ...others }
    expect(await callJson('GET', '/x', 'common.retry')).toEqual(sound)
  })

  it('of nothing but holes are empty', async () => {
    // A hole is not a row that lacks its name, so this list is empty and not refused.
    answer({ body: [null] })
    expect(await callList('GET', '/x', 'common.retry', { texts: ['name'] })).toEqual([])
  })

  it('that are saved as a whole have all their rows, as they are stored', async () => {
    // To be shown, the list may lose its hole. To be saved as a whole it may not: writing back the
    // one remaining row would erase whatever stood in the other place.
    answer({ body: [{ id: 'a', name: null }, null] })
    expect(await callList('GET', '/x', 'common.retry')).toEqual([{ id: 'a', name: null }])
    const whole = callList('GET', '/x', 'common.retry', { isSavedWhole: true })
    await expect(whole).rejects.toThrow(text('common.retry'))
  })

  it('have their endless names cut, but not what people have written', async () => {
    // The name lies above the limit of 100,000 characters and the title below it. A cut name keeps
    // its first 100,000 and gains an ellipsis.
    const [name, title] = ['n'.repeat(110_000), 'o'.repeat(90_000)]
    answer({ body: { name, subject: name, checklist: [{ title }] } })
    const cut = `${name.slice(0, 100_000)}…`
    expect(await callJson('GET', '/x', 'common.retry')).toEqual({ name: cut, subject: cut, checklist: [{ title }] })
    // A text that will be saved again comes uncut, or its shortened form would replace the full
    // one.
    expect(await callJson('GET', '/x', 'common.retry', { isSavedWhole: true })).toMatchObject({ name })
  })

  it('count as lost after a minute, unless they may take longer', async () => {
    vi.useFakeTimers()
    // The browser's own clock stands for nobody.
    vi.spyOn(AbortSignal, 'timeout').mockImplementation((ms) => {
      // Rebuilds the time limit on `setTimeout`, which the fake clock drives, and aborts with the
      // same kind of error as the platform's own.
      const ends = new AbortController()
      setTimeout(() => ends.abort(new DOMException('', 'TimeoutError')), ms)
      return ends.signal
    })
    // Nothing here ever answers, so a call can end only through its own time limit.
    window.quillon = { api: { stream: () => ({ abort() {} }), fetch() {} } } as unknown as typeof window.quillon
    const begun = Date.now()
    const ended: string[] = []
    const note = (name: string) => (error: Error) => void ended.push(`${name}: ${error.message}`)
    callJson('GET', '/x', 'common.retry').catch(note('ordinary'))
    callJson('POST', '/x', 'common.retry', { isLong: true }).catch(note('long'))
    const data = form({ file: new Blob(['a'.repeat(240_000)]) })
    callJson('POST', '/x', 'common.retry', { form: data }).catch(note('upload'))
    callJson('POST', '/x', 'common.retry', { form: data, isLong: true }).catch(note('recording'))
    const lost = text('api.noAnswer')
    // Minutes since the start, and who has been given up by then. The ordinary call ends between
    // 0.9 and 1.1, the upload between 1.1 and 1.3 because its size earns it more time, and the
    // recording, which is both long and an upload, between 15 and 16. The call named 'long' is in
    // no row: it still waits after 16 minutes.
    for (const [minutes, names] of [
      [0.9, []],
      [1.1, ['ordinary']],
      [1.3, ['ordinary', 'upload']],
      [15, ['ordinary', 'upload']],
      [16, ['ordinary', 'upload', 'recording']],
    ] as const) {
      // oxlint-disable-next-line no-await-in-loop -- one clock
      await vi.advanceTimersByTimeAsync(minutes * 60_000 - (Date.now() - begun))
      expect(ended).toEqual(names.map((name) => `${name}: ${lost}`))
    }
    vi.useRealTimers()
    vi.restoreAllMocks()
  })

  it('are saved as a file under the given name, and their address is released', async () => {
    // Checks at the moment of the click that name and address are already set. It is a plain
    // function because an arrow would have no `this` for the link.
    const clicked = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (
      this: HTMLAnchorElement,
    ) {
      expect([this.download, this.href]).toEqual(['plan.pdf', 'blob:1'])
    })
    URL.createObjectURL = () => 'blob:1'
    URL.revokeObjectURL = vi.fn()
    await download('/x', 'common.retry', 'plan.pdf')
    expect(clicked).toHaveBeenCalledOnce()
    // An object address keeps its data in memory until it is released.
    expect(URL.revokeObjectURL).toHaveBeenCalledWith('blob:1')
  })
})

it('only what says something travels', () => {
  // Zero, false and null go as well as empty text, so `given` can't be used to clear a field or to
  // send a 0.
  expect(given({ name: 'A', note: '', order: 0, open: false, owner: null })).toEqual({ name: 'A' })
  const files = [new File(['a'], 'a.txt'), new File(['b'], 'b.txt')]
  // A form is less strict: 0 travels as text and only the undefined note is left out. A list
  // repeats its name for each file, and a record becomes JSON.
  const parts = [...form({ files, size: 0, scope: { type: 'card' }, note: undefined })]
  expect(parts.map(([name, value]) => [name, value instanceof File ? value.name : value])).toEqual([
    ['files', 'a.txt'],
    ['files', 'b.txt'],
    ['size', '0'],
    ['scope', '{"type":"card"}'],
  ])
})

describe('refusals', () => {
  fakeCloud()
  it('tell their status, also as an error of the caller’s own', async () => {
    // The caller's own error knows nothing of the status, so `call` has to add it; 409 must be
    // readable from both.
    for (const refusal of [undefined, () => new Error('Somebody works on it.')]) {
      answer({ status: 409 })
      await expect(call('PUT', '/x', 'common.retry', { ...(refusal && { refusal }) })).rejects.toMatchObject({
        status: 409,
      })
    }
  })
})
