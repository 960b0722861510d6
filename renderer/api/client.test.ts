import { describe, expect, it, vi } from 'vitest'
import { call, callJsonOrNull, download, form, given, inWorkspace, path, query } from './client.ts'
import { answer, sent, fakeCloud } from '../../tests/support/api-calls.ts'

describe('addresses', () => {
  fakeCloud()
  it('keep every inserted value one segment, and never lead elsewhere', async () => {
    expect(inWorkspace('acme', 'a b')`/cards/${'x/../y?z#'}/files`).toBe(
      '/orgs/acme/workspaces/a%20b/cards/x%2F..%2Fy%3Fz%23/files',
    )
    for (const id of ['.', '..']) await expect(call('DELETE', path`/cards/${id}`, 'common.retry')).rejects.toThrow()
    expect(sent).toEqual([])
  })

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

  it('are saved as a file under the given name, and their address is released', async () => {
    const clicked = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (
      this: HTMLAnchorElement,
    ) {
      expect([this.download, this.href]).toEqual(['plan.pdf', 'blob:1'])
    })
    URL.createObjectURL = () => 'blob:1'
    URL.revokeObjectURL = vi.fn()
    await download('/x', 'common.retry', 'plan.pdf')
    expect(clicked).toHaveBeenCalledOnce()
    expect(URL.revokeObjectURL).toHaveBeenCalledWith('blob:1')
  })
})

it('only what says something travels', () => {
  expect(given({ name: 'A', note: '', order: 0, open: false, owner: null })).toEqual({ name: 'A' })
  const files = [new File(['a'], 'a.txt'), new File(['b'], 'b.txt')]
  const parts = [...form({ files, size: 0, scope: { type: 'card' }, note: undefined })]
  expect(parts.map(([name, value]) => [name, value instanceof File ? value.name : value])).toEqual([
    ['files', 'a.txt'],
    ['files', 'b.txt'],
    ['size', '0'],
    ['scope', '{"type":"card"}'],
  ])
})
