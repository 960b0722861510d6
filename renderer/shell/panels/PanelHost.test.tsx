import { act, render, screen } from '@testing-library/react'
import { MemoryRouter, useLocation } from 'react-router'
import { expect, it } from 'vitest'
import { usePanelStack } from '../../contexts/panel-stack.tsx'
import { registerFeatures, type PanelProps } from '../../core/features.ts'
import { PanelHeader } from './PanelHeader.tsx'
import { PanelHost } from './PanelHost.tsx'

const Note = ({ id, data }: PanelProps<string>) => (
  <>
    <PanelHeader title={`Note ${id}`} />
    <p>{data ?? `read by ${id}`}</p>
  </>
)
registerFeatures({ notes: { panels: [{ type: 'note', load: async () => ({ default: Note }) }] } })

function Screen() {
  const { pushPanel } = usePanelStack()
  return (
    <>
      <button onClick={() => pushPanel({ type: 'note', id: '2', title: 'Opening', data: 'handed over' })}>open</button>
      <output>{useLocation().search}</output>
    </>
  )
}

it('opens panels of any feature from the address and from a screen, which may hand something over', async () => {
  render(
    <MemoryRouter initialEntries={['/?panel=unknown:1,note:1']}>
      <PanelHost parameter="panel">
        <Screen />
      </PanelHost>
    </MemoryRouter>,
  )
  expect(await screen.findByText('read by 1')).toBeTruthy()
  expect(screen.getByRole('dialog', { name: 'Note 1' })).toBeTruthy()
  await act(async () => screen.getByText('open').click())
  expect(await screen.findByText('handed over')).toBeTruthy()
  expect(decodeURIComponent(screen.getByRole('status', { hidden: true }).textContent)).toBe('?panel=note:1,note:2')
})
