import { useEffect, useState } from 'react'
import type { WizardFraming } from '../../../../api/project-drafts.ts'
import { useAiTasks } from '../../../../contexts/ai-tasks.tsx'
import { useNotifications } from '../../../../contexts/notifications.tsx'
import { createBriefKeeper } from './brief-keeper.ts'
import type { Start, WizardHost } from './wizard-core.ts'
import { createWizard } from './wizard.ts'

interface Host extends Pick<
  WizardHost,
  'orgSlug' | 'wsSlug' | 'projectId' | 'moreOfDraft' | 'nameProject' | 'writesRoadmap'
> {
  /** Finds where the person was. Gets the brief that was left on this computer. */
  find(kept: WizardFraming | null): Promise<Start>
}

/** A wizard that lives as long as the component; what its host says at first holds until then. */
export function useWizard(hostOf: () => Host) {
  const { addNotification } = useNotifications()
  const { registerTask, updateTask } = useAiTasks()
  const [{ wizard, keeper }] = useState(() => {
    const { find, ...host } = hostOf()
    const keeper = createBriefKeeper(host)
    const tray = { registerTask, updateTask }
    return {
      keeper,
      wizard: createWizard({
        ...host,
        tray,
        tell: addNotification,
        keepBrief: keeper.keep,
        find: () => find(keeper.read()),
      }),
    }
  })
  useEffect(() => keeper.guard(), [keeper])
  useEffect(() => wizard.open(), [wizard])
  return { wizard, forgetBrief: () => keeper.keep(null) }
}
