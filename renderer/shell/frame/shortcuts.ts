import { useEffect, useEffectEvent } from 'react'
import { useNavigate } from 'react-router'
import { toggleFavoriteProject } from '../projects/favourites.ts'
import { useProjectList } from '../projects/project-list.ts'
import { useFramePlace } from './frame-place.ts'

const TYPING = 'input, textarea, [contenteditable]:not([contenteditable="false"])'

/** What has the keyboard for itself while it is open. */
const OPEN = '[aria-modal="true"], [aria-haspopup][aria-expanded="true"]'

/** Whoever types has the keys for themselves, and so has a control that has used one. */
const isFree = ({ defaultPrevented, target }: KeyboardEvent) =>
  !defaultPrevented && !(target instanceof Element && target.closest(TYPING))

/** So has whatever is open: a key that led to another project would take the card with it. */
export const isForFrame = (event: KeyboardEvent) => isFree(event) && !document.querySelector(OPEN)

/** The keys of the frame. */
export function useFrameShortcuts(toggleSidebar: () => void) {
  const navigate = useNavigate()
  const { wsBase, projectId } = useFramePlace()
  const { projects } = useProjectList()

  const inProject = ({ key }: KeyboardEvent): (() => void) | undefined => {
    const at = projects.findIndex(({ id }) => id === projectId)
    if (projectId === undefined || projects.length < 2) return
    const steps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 }
    const step = steps[key]
    if (step !== undefined && at >= 0)
      return () => void navigate(`${wsBase}/projects/${projects.at((at + step) % projects.length)!.id}`)
    if (key.toLowerCase() === 'f') return () => toggleFavoriteProject(projectId)
  }
  const press = useEffectEvent((event: KeyboardEvent) => {
    const isToggle = (event.ctrlKey || event.metaKey) && event.key === 'b'
    if (!(isToggle ? isFree(event) : isForFrame(event))) return
    const action = isToggle ? toggleSidebar : event.altKey ? inProject(event) : undefined
    if (!action) return
    event.preventDefault()
    action()
  })
  useEffect(() => {
    const listener = (event: KeyboardEvent) => press(event)
    document.addEventListener('keydown', listener)
    return () => document.removeEventListener('keydown', listener)
  }, [])
}
