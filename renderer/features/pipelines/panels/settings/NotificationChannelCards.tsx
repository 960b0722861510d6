/*
 * Draws one card for each notification channel of a step, where an editor can switch the channel
 * on or off and a reader sees just those in use. Nothing is stored here: whether a card is on,
 * available and complete is worked out from the step and the host's integrations at each render,
 * and a click hands the changed fields to `update`. A card that is on can also show extra content
 * below it and a button that pushes the channel's own panel onto the panel stack.
 */
import { Check, Hash, Settings2 } from 'lucide-react'
import type { ReactNode } from 'react'
import type { NotificationChannel, NotificationStep } from '../../../../api/pipeline-steps.ts'
import { usePanelStack } from '../../../../contexts/panel-stack.tsx'
import { useText } from '../../../../core/i18n.ts'
import { hueStyle } from '../../../../ui/format/hues.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { useCanEdit } from '../../fields/reading.tsx'
import { CHANNEL_STATES, channelsOf, withChannel } from '../channels/channel-states.ts'
import { CHANNEL_PANELS, CHANNELS, type PanelChannel } from '../channels/channels.ts'
import { ChatDelivery } from './ChatDelivery.tsx'
import type { SettingsProps } from './props.ts'

type Props = SettingsProps<NotificationStep>

/**
 * The key order of `CHANNELS` is the order of the cards on screen.
 */
const ALL = Object.keys(CHANNELS) as NotificationChannel[]
/**
 * The type guard lets `CHANNEL_PANELS` be indexed without a cast; a channel without an entry there
 * gets no settings button.
 */
const hasPanel = (channel: NotificationChannel): channel is PanelChannel => channel in CHANNEL_PANELS

function ChannelCard({ channel, children, ...props }: Props & { channel: NotificationChannel; children?: ReactNode }) {
  const { step, index, host, update } = props
  const t = useText()
  const canEdit = useCanEdit()
  const { pushPanel } = usePanelStack()
  const { title, icon: Icon, hue } = CHANNELS[channel]
  const { isAvailable, isComplete, text } = CHANNEL_STATES[channel](step, host.integrations, t)
  const isOn = channelsOf(step).includes(channel)
  const panel = hasPanel(channel) ? CHANNEL_PANELS[channel] : undefined
  // Being on is tested before being available, so a channel that is on keeps the "on" look even
  // when its integration has gone.
  const look = isOn
    ? 'border-(--hue)/40 bg-(--hue)/8'
    : isAvailable
      ? 'border-line hover:border-(--hue)/40'
      : 'border-dashed border-line-strong opacity-60'
  const content = (
    <>
      <Icon size={16} aria-hidden className={`shrink-0 ${isOn ? 'text-(--hue)' : 'text-muted'}`} />
      <span className="min-w-0 flex-1">
        <span className="block leading-4.5 font-medium">{t(title)}</span>
        <span className="block text-2xs leading-4 text-muted">{text}</span>
      </span>
      {isOn && <Check size={14} aria-hidden className="shrink-0 text-(--hue)" />}
    </>
  )
  // Readers don't see channels that are off. This return has to stay below the hooks above, since
  // React needs them called in the same order at each render.
  if (!canEdit && !isOn) return null
  // Amber replaces the channel's hue while it is on but incomplete. The button is disabled just
  // when the channel is both unavailable and off, so one that is on can still be pressed after it
  // became unavailable. The panel id joins channel and step index, which keeps the same channel of
  // two steps apart.
  return (
    <div style={hueStyle(isOn && !isComplete ? 'amber' : hue)} className={`rounded-lg border transition ${look}`}>
      <div className="flex items-center gap-1 pr-2">
        {canEdit ? (
          <button
            type="button"
            aria-pressed={isOn}
            disabled={!isAvailable && !isOn}
            className="flex min-h-12 min-w-0 flex-1 items-center gap-2.5 rounded-lg px-3 py-2 text-left"
            onClick={() => update(withChannel(step, channel, host.integrations))}
          >
            {content}
          </button>
        ) : (
          <div className="flex min-h-12 min-w-0 flex-1 items-center gap-2.5 px-3 py-2">{content}</div>
        )}
        {isOn && panel && (
          <IconButton
            size="sm"
            icon={<Settings2 />}
            label={t(panel.open)}
            onClick={() =>
              pushPanel({ type: panel.type, id: `${channel}:${index}`, title: t(panel.title), accent: panel.accent })
            }
          />
        )}
      </div>
      {isOn && children}
    </div>
  )
}

/** Where a notification goes, and what is missing for it to arrive. */
export function NotificationChannelCards(props: Props) {
  const t = useText()
  const label = t('pipelines.stepLabels.channels')
  // `ChatDelivery` is passed to the chat card whatever its state; `ChannelCard` decides to show it
  // once the channel is on. The last row is a plain `div` without a handler, and readers don't get
  // it.
  return (
    <div role="group" aria-label={label} className="grid gap-1.5">
      <p className="text-xs leading-4 font-semibold text-muted">{label}</p>
      {ALL.map((channel) => (
        <ChannelCard key={channel} {...props} channel={channel}>
          {channel === 'chat' && <ChatDelivery {...props} />}
        </ChannelCard>
      ))}
      {useCanEdit() && (
        <div className="flex min-h-12 items-center gap-2.5 rounded-lg border border-dashed border-line-strong px-3 py-2 text-faint">
          <Hash size={16} aria-hidden className="shrink-0" />
          <span>
            <span className="block leading-4.5 font-medium">{t('pipelines.notifications.slack')}</span>
            <span className="block text-2xs leading-4">{t('pipelines.notifications.comingSoon')}</span>
          </span>
        </div>
      )}
    </div>
  )
}
