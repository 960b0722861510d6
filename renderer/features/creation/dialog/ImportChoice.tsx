import type { Creation } from '../data/creation.ts'
import { AgentConfigImportPanel } from './AgentConfigImportPanel.tsx'

/** The files for agents in the folder that the project begins from. */
export function ImportChoice({ plan, desktop, form, change, importIds, canCreateSkills, isLocked }: Creation) {
  if (!plan.importFrom || !desktop) return null
  return (
    <AgentConfigImportPanel
      source={plan.importFrom}
      desktop={desktop}
      selected={importIds}
      onChange={(next) => change({ ...form, importIds: next })}
      canCreateSkills={canCreateSkills}
      disabled={isLocked}
    />
  )
}
