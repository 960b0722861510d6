import type { PipelineStep } from '../../../../api/pipeline-steps.ts'
import type { PanelHost } from '../host.ts'

/** What the settings of one kind of step get. */
export interface SettingsProps<Step extends PipelineStep> {
  step: Step
  index: number
  host: PanelHost
  /** Lays fields over the step. `undefined` takes one away. */
  update(fields: Partial<Step>): void
}
