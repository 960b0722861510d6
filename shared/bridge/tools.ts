import type { LocalRunnerProvider } from '../runners.ts'

export interface ToolDescriptor {
  id: string
  name: string
  description: string
  status: 'available' | 'missing' | 'disabled'
  executionEnabled: boolean
  provider?: LocalRunnerProvider
  reason: string
  details?: string[]
  runtimeState?: string
  requiresApproval: true
}

export interface ToolsBridge {
  list(): Promise<ToolDescriptor[]>
}
