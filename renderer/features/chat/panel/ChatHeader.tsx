import { Maximize2, Minimize2, PanelBottom, PanelLeft, PanelRight, SlidersHorizontal, Users, X } from 'lucide-react'
import type { ReactNode, TouchEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Badge, type BadgeVariant } from '../../../ui/Badge.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'

export type PanelStatus = 'readOnly' | 'live' | 'unavailable' | 'reconnecting'

const BADGES: Record<PanelStatus, [TextKey, BadgeVariant]> = {
  readOnly: ['appChat.readOnlyBadge', 'default'],
  live: ['appChat.live', 'success'],
  unavailable: ['appChat.unavailableBadge', 'error'],
  reconnecting: ['appChat.reconnecting', 'warning'],
}

interface Toggle {
  isOn: boolean
  label: string
  onPress(): void
}

/** Where the chat stands beside the screens, and how to move it. */
export interface Dock {
  position: 'right' | 'bottom'
  /** The window is too narrow for any other position. */
  isForced: boolean
  isFull: boolean
  isPhone: boolean
  onPosition(position: 'right' | 'bottom'): void
  onFull(): void
  onClose(): void
  /** A finger begins to pull a chat that lies over everything away. */
  onGrab?: ((event: TouchEvent) => void) | undefined
}

interface Props {
  title: string
  status: PanelStatus | null
  /** Those of the persona. */
  tools: ReactNode
  settings: (Toggle & { disabled: boolean }) | null
  members: Toggle | null
  navigation: Toggle | null
  /** Missing in a widget, whose place the dashboard decides. */
  dock: Dock | null
  isNarrow: boolean
  /** The chat stays where it is: the conversations lie over the messages, and a finger means those. */
  isHeld: boolean
}

/** What the chat is, how it stands, and what can be shown beside the messages. */
export function ChatHeader({ title, status, tools, settings, members, navigation, dock, ...room }: Props) {
  const { isNarrow, isHeld } = room
  const t = useText()
  const badge = status && BADGES[status]
  const Heading = dock?.isFull ? 'h1' : 'h2'
  return (
    <div onTouchStart={isHeld ? undefined : dock?.onGrab} className="shrink-0 border-b border-line">
      {dock?.onGrab && <div aria-hidden className="mx-auto my-2 h-1 w-9 rounded-full bg-line-strong" />}
      <div className="flex h-14 items-center gap-1 pr-2 pl-4">
        <Heading className="min-w-0 truncate text-base font-semibold">{title}</Heading>
        {badge && (
          <Badge variant={badge[1]} className="ml-2">
            {t(badge[0])}
          </Badge>
        )}
        {/* As wide as most have the chat, title and badge need the room. */}
        <div className="ml-auto flex shrink-0 items-center @max-xl:[&_button]:size-7">
          {tools}
          {settings && (
            <IconButton
              icon={<SlidersHorizontal />}
              label={settings.label}
              selected={settings.isOn}
              disabled={settings.disabled}
              tooltipPosition="bottom"
              onClick={settings.onPress}
            />
          )}
          {members && (
            <IconButton
              icon={<Users />}
              label={members.label}
              selected={members.isOn}
              tooltipPosition="bottom"
              onClick={members.onPress}
            />
          )}
          {navigation && (
            <IconButton
              icon={<PanelLeft />}
              label={navigation.label}
              selected={navigation.isOn}
              tooltipPosition="bottom"
              onClick={navigation.onPress}
            />
          )}
          {dock && (
            <>
              {!isNarrow && !dock.isForced && (
                <>
                  <IconButton
                    icon={<PanelRight />}
                    label={t('appChat.positionRight')}
                    selected={!dock.isFull && dock.position === 'right'}
                    tooltipPosition="bottom"
                    onClick={() => dock.onPosition('right')}
                  />
                  <IconButton
                    icon={<PanelBottom />}
                    label={t('appChat.positionBottom')}
                    selected={!dock.isFull && dock.position === 'bottom'}
                    tooltipPosition="bottom"
                    onClick={() => dock.onPosition('bottom')}
                  />
                </>
              )}
              {!dock.isPhone && (
                <IconButton
                  icon={dock.isFull ? <Minimize2 /> : <Maximize2 />}
                  label={t(dock.isFull ? 'appChat.exitFullscreen' : 'appChat.enterFullscreen')}
                  selected={dock.isFull}
                  tooltipPosition="bottom"
                  onClick={dock.onFull}
                />
              )}
              <IconButton icon={<X />} label={t('appChat.close')} tooltipPosition="bottom" onClick={dock.onClose} />
            </>
          )}
        </div>
      </div>
    </div>
  )
}
