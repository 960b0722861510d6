/*
 * Chooses the side panel for the entry on top of the editor's stack: the start panel, a channel
 * panel of a notification, or the general step panel when neither fits. The exported component
 * first puts the host's start config and edit permission into contexts, so fields further down
 * read them without props. Edits from a channel panel go back to the host as a function over the
 * newest steps, not as a finished list.
 */
import type { NotificationStep } from '../../../api/pipeline-steps.ts'
import type { PanelStackEntry } from '../../../core/panel-stack.ts'
import { CanEditContext } from '../fields/reading.tsx'
import { PipelineStartConfigContext } from '../fields/start-config-context.ts'
import { changeStep } from '../model/edits.ts'
import { CHANNEL_PANELS, channelPanelStepIndex } from './channels/channels.ts'
import { DiscordNotificationPanel } from './channels/DiscordNotificationPanel.tsx'
import { EmailNotificationPanel } from './channels/EmailNotificationPanel.tsx'
import { XNotificationPanel } from './channels/XNotificationPanel.tsx'
import type { PanelHost } from './host.ts'
import { PipelineStepPanel } from './PipelineStepPanel.tsx'
import type { SettingsProps } from './settings/props.ts'
import { PipelineStartPanel } from './start/PipelineStartPanel.tsx'

interface Props {
  entry: PanelStackEntry
  host: PanelHost
}

const CHANNEL_CONTENT: Partial<Record<string, (props: SettingsProps<NotificationStep>) => React.ReactNode>> = {
  [CHANNEL_PANELS.discord.type]: DiscordNotificationPanel,
  [CHANNEL_PANELS.email.type]: EmailNotificationPanel,
  [CHANNEL_PANELS.x.type]: XNotificationPanel,
}

function Content({ entry, host }: Props) {
  if (entry.type === 'pipeline_start') return <PipelineStartPanel host={host} />
  const Channel = CHANNEL_CONTENT[entry.type]
  // An entry type without a channel panel lands here. Its id is the step's index as text, so "3"
  // opens host.steps[3].
  if (!Channel) return <PipelineStepPanel index={Number(entry.id)} host={host} />
  const index = channelPanelStepIndex(entry)
  const step = index === undefined ? undefined : host.steps[index]
  // An entry can outlive its step. When the index is missing or another kind of step now sits
  // there, nothing is drawn, and the channel form gets only notifications.
  if (index === undefined || step?.type !== 'notification') return null
  return (
    <div className="grid content-start gap-4">
      <Channel
        step={step}
        index={index}
        host={host}
        update={(fields) =>
          host.onChange((newest) => changeStep(newest, index, fields), `${index} ${Object.keys(fields).join()}`)
        }
      />
    </div>
  )
}

/** What any of the editor's side panels shows. Those of steps and of the start scroll by themselves. */
export const PipelinePanel = (props: Props) => (
  <PipelineStartConfigContext value={props.host.startConfig}>
    <CanEditContext value={props.host.canEdit}>
      <Content {...props} />
    </CanEditContext>
  </PipelineStartConfigContext>
)
