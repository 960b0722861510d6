/*
 * Tests that the description editor keeps words typed during a running save and can save them
 * next. The cloud is replaced by two mocks, one for reading and one for writing, and the first
 * write is held back until more has been typed. A small page around the editor feeds each saved
 * project back in, as the editor compares its draft with the project it is given.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { deferred } from '../../../../tests/support/deferred.ts'
import type { Project } from '../../../api/projects.ts'
import { loadTexts, text } from '../../../core/i18n.ts'
import { ProjectSlices, type ProjectData, type ProjectOperations } from '../page-context.ts'
import { ProjectDescriptionEditor } from './ProjectDescriptionEditor.tsx'

await loadTexts('projects')

/**
 * Hoisted because `vi.mock` is moved above the imports, where an ordinary constant would not exist
 * yet.
 */
const cloud = vi.hoisted(() => ({ read: vi.fn<() => Promise<object>>(), write: vi.fn<() => Promise<object>>() }))
vi.mock('../../../api/projects.ts', async (original) => ({
  ...(await original()),
  getProject: cloud.read,
  updateProject: cloud.write,
}))
vi.mock('../../../contexts/auth.tsx', () => ({ useAuth: () => ({ user: { id: 'ada' } }) }))
vi.mock('../../../contexts/project-abilities.ts', () => ({ useProjectAbilities: () => ({ editProject: true }) }))

const saying = (description: string) => ({ id: 'p', description }) as Project

/**
 * Holds the project in state, so that `projectUpdated` changes what the editor shows.
 */
function Page() {
  const [project, projectUpdated] = useState(saying('A shop'))
  return (
    <ProjectSlices.data value={{ project } as Partial<ProjectData> as ProjectData}>
      <ProjectSlices.project value={{ projectUpdated } as Partial<ProjectOperations> as ProjectOperations}>
        <ProjectDescriptionEditor />
      </ProjectSlices.project>
    </ProjectSlices.data>
  )
}

test('words that were written while others were saved are saved after them', async () => {
  const first = deferred<Project>()
  // The second read returns what the first save wrote. It equals the draft's new base, so no
  // conflict is found.
  cloud.read.mockResolvedValueOnce(saying('A shop')).mockResolvedValueOnce(saying('A shop for tea'))
  cloud.write.mockReturnValueOnce(first.promise).mockResolvedValueOnce(saying('A shop for tea and cups'))
  render(<Page />)
  fireEvent.click(screen.getByRole('button', { name: text('overview.editDescription') }))
  const write = (value: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value } })
  const save = () => act(async () => fireEvent.click(screen.getByRole('button', { name: text('common.save') })))
  write('A shop for tea')
  await save()
  write('A shop for tea and cups')
  // The first save ends while the draft already says more, so the field stays open with 'A shop
  // for tea' as its base.
  await act(async () => first.resolve(saying('A shop for tea')))
  await save()
  expect(screen.queryByRole('alert')).toBeNull()
  expect(screen.queryByRole('textbox')).toBeNull()
  expect(cloud.write).toHaveBeenCalledTimes(2)
})
