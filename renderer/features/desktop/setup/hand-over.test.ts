import { expect, it, vi } from 'vitest'
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import { handOverWorkspace } from './hand-over.ts'

it.each([
  ['none yet', null, ['open'], true],
  ['the open one', 'open', ['open'], false],
  ['another of theirs', 'studio', ['open', 'studio'], false],
  ['one that they have left', 'studio', ['open'], true],
  ['another, while the cloud can’t be asked', 'studio', null, false],
])(
  'serves the workspace that is opened on a computer that serves %s: %s, %j -> %s',
  async (_, served, theirs, isNew) => {
    const select = vi.fn(async () => ({}))
    const desktop = {
      session: { get: async () => ({ user: { id: 'ada' }, selectedWorkspace: served && { id: served } }) },
      workspaces: { select, list: async () => theirs!.map((id) => ({ id })) },
    } as unknown as QuillonBridge
    await handOverWorkspace(desktop, 'open')
    expect(select.mock.calls).toEqual(isNew ? [['open']] : [])
  },
)
