/*
 * Runs one keyboard scenario against two hosts, the roadmap phase editor and the view dialog: open
 * by a button, type at once, press Enter. Each host reports its current names to a shared mock
 * while rendering, and the last report must hold exactly one complete name.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState, type ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import type { RoadmapPhase } from '../../../api/roadmap.ts'
import { loadTexts } from '../../../core/i18n.ts'
import { RoadmapPhaseEditor } from '../../../ui/roadmap/RoadmapPhaseEditor.tsx'
import { CreateViewModal } from './CreateViewModal.tsx'

await loadTexts('roadmap')

const made = vi.fn<(names: (string | undefined)[]) => void>()

function Phases() {
  const [phases, setPhases] = useState<readonly RoadmapPhase[]>([])
  made(phases.map(({ name }) => name))
  return <RoadmapPhaseEditor phases={phases} onChange={setPhases} />
}
function Views() {
  const [isOpen, setOpen] = useState(false)
  const [names, setNames] = useState<(string | undefined)[]>([])
  made(names)
  return (
    <>
      <button onClick={() => setOpen(true)}>Add a view</button>
      <CreateViewModal
        draftName="view"
        isOpen={isOpen}
        onClose={() => setOpen(false)}
        onCreate={async ({ name }) => setNames((all) => [...all, name])}
      />
    </>
  )
}

it.each<[button: string, host: ReactNode]>([
  ['Add a phase', <Phases key="phases" />],
  ['Add a view', <Views key="views" />],
])('%s: whoever types at once names one new thing, spaces and all', async (button, host) => {
  const user = userEvent.setup()
  render(host)
  await user.click(screen.getByRole('button', { name: button }))
  // No field is clicked first, so the focus must already be there. The view form starts with a
  // proposed name, which the typing has to replace: text added to it would fail the exact
  // comparison.
  await user.keyboard('Monday round table{Enter}')
  await vi.waitFor(() => expect(made).toHaveBeenLastCalledWith(['Monday round table']))
})
