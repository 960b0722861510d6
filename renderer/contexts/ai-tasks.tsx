/*
 * Gives the components below it the AI tasks of the signed-in user, with two figures derived from
 * them. The store lives outside React, `useStore` renders its list anew, and an effect enters it
 * for the current user.
 */
import { createContext, use, useEffect, useState, type ReactNode } from 'react'
import { useStore } from '../core/store.ts'
import { createAiTasks } from './ai-tasks/store.ts'
import type { AiTask } from './ai-tasks/task.ts'
import { useAuth } from './auth.tsx'
import { useNotifications } from './notifications.tsx'

interface AiTasks extends Omit<ReturnType<typeof createAiTasks>, 'tasks' | 'subscribe' | 'enter'> {
  /** Of all workspaces, oldest first. */
  tasks: readonly AiTask[]
  hasRunning: boolean
  unreadCount: number
}

const AiTasksContext = createContext<AiTasks | null>(null)

export function AiTasksProvider({ children }: { children: ReactNode }) {
  const userId = useAuth().user?.id
  const { addNotification } = useNotifications()
  // The initializer runs once, so one store lasts as long as the provider and keeps the first
  // `addNotification`.
  const [store] = useState(() => createAiTasks(addNotification))
  const tasks = useStore(store.tasks)
  // What `enter` returns is the cleanup, which runs before another user is entered and on unmount.
  useEffect(() => (userId ? store.enter(userId) : undefined), [store, userId])

  const value: AiTasks = {
    ...store,
    tasks,
    hasRunning: tasks.some(({ status }) => status === 'running'),
    unreadCount: tasks.filter(({ readAt }) => !readAt).length,
  }
  return <AiTasksContext value={value}>{children}</AiTasksContext>
}

export const useOptionalAiTasks = () => use(AiTasksContext)

export function useAiTasks(): AiTasks {
  const tasks = useOptionalAiTasks()
  if (!tasks) throw new Error('useAiTasks must be used within AiTasksProvider')
  return tasks
}
