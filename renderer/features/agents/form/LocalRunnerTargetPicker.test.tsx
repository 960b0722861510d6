/*
 * Checks what the picker reports by itself and what only after a click. A small stateful form
 * plays the parent: it records each change in a spy and lays it over its fields, so the picker is
 * drawn again with the values it asked for. The spy is shared, so each test clears it before
 * rendering.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import type { LocalRunnerCatalog } from '../../../api/local-runners.ts'
import { EMPTY_LOCAL_RUNNER, type LocalRunnerFields } from './form-state.ts'
import { LocalRunnerTargetPicker } from './LocalRunnerTargetPicker.tsx'

const model = (value: string, efforts: string[]) => ({
  provider: 'codex' as const,
  value,
  label: value,
  capabilities: {},
  selectable: true,
  machineCount: 1,
  supportedReasoningEfforts: efforts.map((effort) => ({ effort })),
  hosts: [],
})
/**
 * The only computer is offline on purpose of no test here: the picker counts computers without
 * looking at their status.
 */
const catalogOf = (...models: ReturnType<typeof model>[]): LocalRunnerCatalog => ({
  hosts: [{ id: 'h', displayName: 'Laptop', status: 'offline', ownerName: 'Ada', repositoryCount: 1 }],
  models,
  groups: [{ provider: 'codex', models }],
  emptyState: { kind: 'none' },
})

const changed = vi.fn<(changes: Partial<LocalRunnerFields>) => void>()
function Form({ start, ...rest }: { start: Partial<LocalRunnerFields>; catalog: LocalRunnerCatalog; auto?: boolean }) {
  const [fields, setFields] = useState({ ...EMPTY_LOCAL_RUNNER, ...start })
  const change = (changes: Partial<LocalRunnerFields>) => {
    changed(changes)
    // One choice can report two changes in a row, so each must build on the state before it, not
    // on the fields of the last render.
    setFields((before) => ({ ...before, ...changes }))
  }
  return (
    <LocalRunnerTargetPicker
      catalog={rest.catalog}
      loading={false}
      error={null}
      autoSelectSingleModel={rest.auto ?? false}
      provider={fields.localRunnerProvider}
      model={fields.localRunnerModel}
      targetMode={fields.localRunnerTargetMode}
      hostId={fields.localRunnerHostId}
      reasoningEffort={fields.localRunnerReasoningEffort}
      onModelChange={(localRunnerProvider, localRunnerModel) => change({ localRunnerProvider, localRunnerModel })}
      onTargetModeChange={(localRunnerTargetMode) => change({ localRunnerTargetMode })}
      onHostChange={(localRunnerHostId) => change({ localRunnerHostId })}
      onReasoningEffortChange={(localRunnerReasoningEffort) => change({ localRunnerReasoningEffort })}
    />
  )
}

it('changes nothing by itself until somebody does, then takes the only computer', async () => {
  changed.mockClear()
  render(<Form start={{ localRunnerTargetMode: 'specific_host' }} catalog={catalogOf(model('small', []))} />)
  // The mode is 'specific_host', no host is chosen and there is one computer, so only the missing
  // touch holds the picker back.
  expect(changed).not.toHaveBeenCalled()
  // This click marks the picker as touched and clears the host. The next one asks for a computer
  // again, and the effect then takes 'h'.
  await userEvent.click(screen.getByRole('button', { name: 'Any that can' }))
  await userEvent.click(screen.getByRole('button', { name: 'One computer' }))
  expect(changed).toHaveBeenLastCalledWith({ localRunnerHostId: 'h' })
})

it('takes the only model of a new agent, with the effort that suits it', () => {
  changed.mockClear()
  render(<Form auto start={{}} catalog={catalogOf(model('small', ['low', 'high']))} />)
  // Each call has one argument, so flat() gives the changes in order: the model first, then its
  // effort.
  expect(changed.mock.calls.flat()).toEqual([
    { localRunnerProvider: 'codex', localRunnerModel: 'small' },
    { localRunnerReasoningEffort: 'low' },
  ])
  // The model lists only 'low' and 'high', so the button for 'medium' is drawn but can't be used.
  expect(screen.getByRole('button', { name: 'Medium' }).hasAttribute('disabled')).toBe(true)
})
