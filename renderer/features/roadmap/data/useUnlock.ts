import { useEffect, useEffectEvent } from 'react'
import { useAiTasks } from '../../../contexts/ai-tasks.tsx'
import { text } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import type { RoadmapPlace } from './place.ts'
import { unlockNextPhase, unlockOf, unlockTaskId } from './unlock.ts'

/**
 * The opening of the next phase, whoever follows it: this window since it began, or the list of AI work after a restart.
 * `onEnd` is told once the cards are there.
 */
export function useUnlock(place: RoadmapPlace, onEnd: () => void) {
  const store = unlockOf(place.projectId)
  const state = useStore(store)
  const { tasks, ...tray } = useAiTasks()
  const id = unlockTaskId(place.projectId)
  const status = tasks.find((task) => task.id === id)?.status

  const end = useEffectEvent((isDone: boolean) => {
    tray.removeTask(id)
    if (isDone) onEnd()
    else store.set((now) => ({ ...now, error: now.error || text('roadmapView.unlockInterrupted') }))
  })
  useEffect(() => {
    if (status === 'complete' || status === 'error') end(status === 'complete')
  }, [status])

  const notify = useEffectEvent((notifyOnComplete: boolean) => tray.updateTask(id, { notifyOnComplete }))
  useEffect(() => {
    if (status !== 'running') return
    // Who is here sees it; who leaves is told.
    notify(false)
    return () => notify(true)
  }, [status])

  return {
    ...state,
    isRunning: state.isRunning || status === 'running',
    start(name: string) {
      if (status !== 'running') void unlockNextPhase(place, name, tray)
    },
  }
}
