import { createContext } from 'react'
import type { WorkflowInput } from '../../../../api/pipeline-steps.ts'

interface Named {
  id: string
  name: string
}

/** What the steps of a graph name, and what can be done with them there. */
export interface GraphSurroundings {
  agents: readonly Named[]
  members: readonly Named[]
  /** Absent where nothing is said of the start. */
  inputs?: readonly WorkflowInput[]
  hasSharedInstructions: boolean
  onToggleCollapse?(index: number): void
}

export const GraphContext = createContext<GraphSurroundings>({
  agents: [],
  members: [],
  hasSharedInstructions: false,
})
