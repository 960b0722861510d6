import type { ChatConversation } from '../../../api/chat.ts'
import type { PipelineStartConfig } from '../../../api/pipeline-steps.ts'
import type { DiscordPluginStatus, EmailPluginStatus, XPluginStatus } from '../../../api/plugin-accounts.ts'
import type { Steps } from '../model/links.ts'

/**
 * An edit starts from the newest value, not from the one last drawn. `act` names what the person is doing: edits of one
 * name that follow each other closely, or `within` so many milliseconds, are undone together.
 */
export type Edit<Value> = (change: (newest: Value) => Value, act?: string, within?: number) => void

/** What another system said, or why it didn't. */
export interface Loaded<Value> {
  value: Value
  isLoading: boolean
  error: string | null
}

export interface Integrations {
  discord: Loaded<DiscordPluginStatus | null>
  email: Loaded<EmailPluginStatus | null>
  x: Loaded<XPluginStatus | null>
  /** Without archived and direct ones. */
  conversations: Loaded<readonly ChatConversation[]>
}

export interface PanelAgent {
  id: string
  name: string
  description?: string
}

export interface PanelMember {
  /** Of the user. */
  id: string
  name: string
  email: string
  role?: string
  jobTitle?: string | null
}

/** What the editor tells its panels, and does for them. */
export interface PanelHost {
  orgSlug: string
  wsSlug: string
  steps: Steps
  startConfig: PipelineStartConfig
  /** The numbers that people see. A step that can't be reached has none. */
  stepDisplayOrder: ReadonlyMap<number, number>
  /** Without it everything is there to be read. */
  canEdit: boolean
  agents: readonly PanelAgent[]
  members: readonly PanelMember[]
  integrations: Integrations
  onChange: Edit<Steps>
  onStartConfigChange: Edit<PipelineStartConfig>
  /** Removes the step and its links; the others keep theirs. */
  onDeleteStep(index: number): void
  onConfigureStart(): void
  /** Opens the step's panel in the place of all others. */
  onShowStep(index: number): void
  /** Marks the step on the canvas. */
  onHighlightNode(index: number): void
  draftSaving: boolean
  draftSaveError: boolean
  hasUnsavedChanges: boolean
  onRetryDraftSave(): void
}
