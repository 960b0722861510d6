import { useEffect, useState } from 'react'
import { useAiTasks } from '../../../../contexts/ai-tasks.tsx'
import { useNotifications } from '../../../../contexts/notifications.tsx'
import { createWizard } from './wizard.ts'
import type { WizardHost } from './wizard-core.ts'

/** A wizard that lives as long as the component; what its host says at first holds until then. */
export function useWizard(hostOf: () => Omit<WizardHost, 'tell' | 'tray'>) {
  const { addNotification } = useNotifications()
  const { registerTask, updateTask } = useAiTasks()
  const [wizard] = useState(() =>
    createWizard({ ...hostOf(), tell: addNotification, tray: { registerTask, updateTask } }),
  )
  useEffect(() => wizard.open(), [wizard])
  return wizard
}
