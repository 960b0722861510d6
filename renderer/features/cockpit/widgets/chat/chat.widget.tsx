import { EmbeddedChat } from '../../../chat/public.ts'
import type { CockpitWidgetProps } from '../../registry.ts'

const textOr = (value: unknown, standard: string) => (typeof value === 'string' && value ? value : standard)

/** The workspace's chat, or one conversation of it. */
export default function ChatWidget({ data: { orgSlug, wsSlug }, config }: CockpitWidgetProps) {
  return (
    // The chat has lines and margins of its own: they go to the edge of the widget.
    <div className="relative -m-4 flex min-h-0 flex-1 flex-col overflow-hidden rounded-lg">
      <EmbeddedChat
        key={`${orgSlug}/${wsSlug}`}
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        mode={textOr(config?.['mode'], 'dm')}
        target={textOr(config?.['target'], 'pell')}
        showChannels={config?.['showChannels'] === true}
        showMembers={config?.['showMembers'] === true}
      />
    </div>
  )
}
