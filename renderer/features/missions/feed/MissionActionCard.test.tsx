/*
 * Renders the action card with a mocked card detail and mocked permissions, and checks when it
 * takes room and when it vanishes. The mocks hand out two shared objects that the tests change in
 * place and do not put back, so whatever runs after the second test finds no start function and no
 * permission.
 */
import { render } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { MissionActionCard } from './MissionActionCard.tsx'

const detail = vi.hoisted(() => ({ mission: { run: vi.fn() as (() => void) | undefined }, project: {} }))
const rights = vi.hoisted(() => ({ may: true }))
vi.mock('../../cards/public.ts', () => ({ useCardDetail: () => detail }))
vi.mock('../../../contexts/permissions.ts', () => ({ usePermissions: () => ({ can: () => rights.may }) }))

const props = { run: null, agentName: 'Quill', pipelineRunId: null, isWaiting: false, onOpenAttention: vi.fn() }
const resume = { isResuming: false, error: undefined, resume: vi.fn() }

it('keeps the toast of a run that has ended off the next step', () => {
  const top = window.innerHeight - 110
  // Elements report a top that is 110 above the window's bottom, which is where the expected
  // `110px` comes from.
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, top, 500, 45))
  // Observing calls back at once, so the offset is there right after rendering, without any real
  // layout.
  vi.stubGlobal(
    'ResizeObserver',
    class {
      observe: () => void
      constructor(tell: () => void) {
        this.observe = tell
      }
      disconnect() {}
    },
  )
  const room = () => document.documentElement.style.getPropertyValue('--quillon-action-toast-offset')
  const { rerender } = render(<MissionActionCard {...props} resume={resume} state="blocked" />)
  expect(room()).toBe('110px')
  rerender(<MissionActionCard {...props} resume={resume} state="none" />)
  expect(room()).toBe('')
})

it('takes no room where this person can do nothing', () => {
  detail.mission.run = undefined
  const { container, rerender } = render(<MissionActionCard {...props} resume={resume} state="replay" />)
  expect(container.childElementCount).toBe(0)
  rerender(<MissionActionCard {...props} isWaiting resume={resume} state="live" />)
  // The one button is the one that resumes: nothing can be started, cancelled or opened here.
  expect(container.querySelectorAll('button')).toHaveLength(1)
  rights.may = false
  rerender(<MissionActionCard {...props} isWaiting resume={resume} state="blocked" />)
  expect(container.childElementCount).toBe(0)
})
