import { fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it } from 'vitest'
import type { RoadmapPhase } from '../../api/roadmap.ts'
import { RoadmapPhaseEditor } from './RoadmapPhaseEditor.tsx'

function show(...titles: string[]) {
  let latest: RoadmapPhase[] = [
    {
      id: 'shop',
      name: 'The shop',
      description: '',
      estimatedDuration: '',
      deliverables: titles.map((title) => ({ id: title, title })),
    },
  ]
  function Host() {
    const [phases, setPhases] = useState(latest)
    latest = phases
    return <RoadmapPhaseEditor phases={phases} onChange={setPhases} />
  }
  render(<Host />)
  return () => latest.map(({ name, deliverables }) => [name, ...deliverables.map(({ title }) => title)])
}
const field = () => screen.getByRole<HTMLInputElement>('textbox')
const type = (value: string) => fireEvent.change(field(), { target: { value } })

it('goes on from title to title with Tab, and lets go of the keyboard with Shift and Tab', () => {
  const phases = show('Search', 'Basket')
  fireEvent.click(screen.getByRole('button', { name: 'Search' }))
  type(' A search that forgives ')
  fireEvent.keyDown(field(), { key: 'Tab' })
  expect(phases()).toEqual([['The shop', 'A search that forgives', 'Basket', '']])
  expect(document.activeElement).toBe(field())
  expect(fireEvent.keyDown(field(), { key: 'Tab' })).toBe(false)
  expect(phases()[0]).toHaveLength(4)
  expect(fireEvent.keyDown(field(), { key: 'Tab', shiftKey: true })).toBe(true)
  type('Payment')
  fireEvent.blur(field())
  expect(phases()[0]?.at(-1)).toBe('Payment')
  expect(screen.queryByRole('textbox')).toBeNull()
})

it('keeps a phase name that was typed when the person goes elsewhere, and not what was cancelled or is blank', () => {
  const phases = show()
  const rename = () => fireEvent.click(screen.getByRole('button', { name: /^Rename/ }))
  rename()
  type('The new shop')
  fireEvent.blur(field())
  expect(phases()).toEqual([['The new shop']])
  rename()
  type('   ')
  fireEvent.keyDown(field(), { key: 'Enter' })
  rename()
  type('Nothing')
  fireEvent.blur(field(), { relatedTarget: screen.getByRole('button', { name: 'Cancel' }) })
  fireEvent.click(screen.getByRole('button', { name: 'Cancel' }))
  expect(phases()).toEqual([['The new shop']])
})

it('lets whoever adds a phase type its name at once', async () => {
  const phases = show()
  const user = userEvent.setup()
  await user.click(screen.getByRole('button', { name: 'Add a phase' }))
  await user.keyboard('The new shop{Enter}')
  expect(phases()).toEqual([['The shop'], ['The new shop']])
  expect(screen.queryByRole('textbox', { name: 'Name of the phase' })).toBeNull()
})
