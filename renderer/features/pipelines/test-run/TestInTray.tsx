/*
 * Mirrors a test run into the tray through two effects: one takes the task while this is mounted
 * and leaves it afterwards, the other registers it anew when its content changes. Without a tray
 * or a task nothing is called.
 */
import { useEffect, useEffectEvent } from 'react'
import { useOptionalAiTasks } from '../../../contexts/ai-tasks.tsx'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import type { TestRun } from './controller.ts'
import { taskOf } from './tray.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  testRun: TestRun
}

/** Tells the tray how a test stands, and hands it over when nobody shows it any more. Draws nothing itself. */
export function TestInTray({ orgSlug, wsSlug, testRun }: Props) {
  const t = useText()
  const tray = useOptionalAiTasks()
  const task = taskOf(useStore(testRun), { orgSlug, wsSlug }, t)
  const id = task?.id
  const take = useEffectEvent((taken: string) => tray?.takeTask(taken))
  const leave = useEffectEvent((left: string) => tray?.leaveTask(left))
  const register = useEffectEvent(() => task && tray?.registerTask(task))
  // When the id changes, the old task is left before the new one is taken.
  useEffect(() => {
    if (id === undefined) return
    take(id)
    return () => leave(id)
  }, [id])
  // Compared as JSON text, so an equal task in a new object is not registered again.
  const known = JSON.stringify(task)
  useEffect(() => void register(), [known])
  return null
}
