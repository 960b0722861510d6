/*
 * Says how each notification channel looks and which of them have a settings panel, and finds the
 * step that such a panel belongs to. `CHANNELS` is a full record, so a new channel doesn't compile
 * until it has a look here, while `CHANNEL_PANELS` may leave channels out.
 */
import { AtSign, Bell, Gamepad2, Mail, MessagesSquare, type LucideIcon } from 'lucide-react'
import type { NotificationChannel } from '../../../../api/pipeline-steps.ts'
import type { TextKey } from '../../../../core/texts.ts'
import type { Hue } from '../../../../ui/format/hues.ts'

interface ChannelLook {
  title: TextKey
  icon: LucideIcon
  hue: Hue
}

export const CHANNELS: Record<NotificationChannel, ChannelLook> = {
  in_app: { title: 'pipelines.notifications.inApp', icon: Bell, hue: 'emerald' },
  chat: { title: 'pipelines.notifications.chat', icon: MessagesSquare, hue: 'violet' },
  discord: { title: 'pipelines.notifications.discord', icon: Gamepad2, hue: 'indigo' },
  email: { title: 'pipelines.notifications.email', icon: Mail, hue: 'cyan' },
  x: { title: 'pipelines.notifications.x', icon: AtSign, hue: 'sky' },
}

/** The channels with a panel of their own. Its id names the step behind the prefix. */
export const CHANNEL_PANELS = {
  discord: {
    type: 'pipeline_discord_notification',
    title: 'pipelines.notifications.discordSettingsTitle',
    open: 'pipelines.notifications.discordOpenSettings',
    accent: '#818cf8',
  },
  email: {
    type: 'pipeline_email_notification',
    title: 'pipelines.notifications.emailSettingsTitle',
    open: 'pipelines.notifications.emailOpenSettings',
    accent: '#22d3ee',
  },
  x: {
    type: 'pipeline_x_notification',
    title: 'pipelines.notifications.xSettingsTitle',
    open: 'pipelines.notifications.xOpenSettings',
    accent: '#38bdf8',
  },
} as const satisfies Partial<Record<NotificationChannel, { title: TextKey; [more: string]: string }>>
export type PanelChannel = keyof typeof CHANNEL_PANELS

/** The step of a channel's panel. */
export function channelPanelStepIndex({ type, id }: { type: string; id: string }): number | undefined {
  const channel = (Object.keys(CHANNEL_PANELS) as PanelChannel[]).find((known) => CHANNEL_PANELS[known].type === type)
  // Type and prefix have to name the same channel. 'x:0' with the type of the X panel gives 0;
  // 'email:2' with that type gives NaN and so no step.
  const index = channel && id.startsWith(`${channel}:`) ? Number(id.slice(channel.length + 1)) : NaN
  // Tests for a finite number, not for truth, because 0 is the index of the first step.
  return Number.isFinite(index) ? index : undefined
}
