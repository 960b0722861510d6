/*
 * Gives a component the controller for the test of one workflow, and a new controller as soon as
 * the workspace or the pipeline changes.
 */
import { useEffect, useState } from 'react'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { createTestRun } from './controller.ts'

/** The test of the workflow that is open. Read it with `useStore`. */
export function usePipelineTestRun(orgSlug: string, wsSlug: string, pipelineId: string | undefined) {
  const { addNotification } = useNotifications()
  const key = [orgSlug, wsSlug, pipelineId].join(' ')
  const make = () => ({ key, testRun: createTestRun({ orgSlug, wsSlug, pipelineId }, addNotification) })
  const [made, setMade] = useState(make)
  const current = made.key === key ? made : make()
  // Setting state while rendering makes React render again at once, and `current` is already the
  // new controller, so the old one is never used for the new key.
  if (current !== made) setMade(current)
  const { testRun } = current
  // What `enter` returns goes to React as the cleanup of the effect.
  useEffect(() => testRun.enter(), [testRun])
  return testRun
}
