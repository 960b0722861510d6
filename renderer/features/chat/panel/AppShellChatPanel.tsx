/*
 * Puts the chat together from a header, the navigation, the open thread and the member list.
 * `useChat` yields the chat, `useChatData` reads from it, and `useChoice` works on what both
 * return. Each render derives the layout anew from the dock, the measured widths and the stored
 * sizes: navigation is a column, a rail or a drawer, and members are a column or an overlay.
 * Drawer and overlay share the single `cover` state, so they cannot be open together. Menus and
 * dialogs are driven by `menu` and `request`, which children set through callbacks.
 */
import { Hash, PanelLeft, User } from 'lucide-react'
import { useState, type MouseEvent } from 'react'
import { useLocation } from 'react-router'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PHONE_WIDTH, useMediaQuery } from '../../../ui/behaviour/useMediaQuery.ts'
import ChannelDialogs from '../channels/ChannelDialogs.tsx'
import ChatMenus from '../channels/ChatMenus.tsx'
import { openMenuByKey } from '../channels/menu-key.ts'
import type { ChannelRequest, ChatMenusProps, ChatSpace, MenuTarget, SpaceGroup } from '../contract.ts'
import { LEAST, RAIL, readChatPanelSizes, storeSizes, type ChatPanelSizes } from '../logic/sizes.ts'
import HeaderTools from '../pell/HeaderTools.tsx'
import { ChatPresencePanel } from '../spaces/ChatPresencePanel.tsx'
import { SpacesNav, SpacesRail, type NavProps } from '../spaces/SpacesNav.tsx'
import { ChatHeader, type Dock, type PanelStatus } from './ChatHeader.tsx'
import { Cover } from './Cover.tsx'
import { ChannelsHandle, MembersHandle } from './handles.tsx'
import { Thread } from './Thread.tsx'
import { useChat, type ChatSetting } from './useChat.ts'
import { useChatData } from './useChatData.ts'
import { useChoice } from './useChoice.ts'
import { usePanelWidth } from './usePanelWidth.ts'

interface Props extends ChatSetting {
  /** Where it is docked; a widget is not. */
  dock: Dock | null
  /** Grows when the frame wants the focus in the composer. */
  focusRequest?: number
  /**
   * When false, the navigation, its drawer and the header buttons for navigation and settings are
   * all left out.
   */
  showsChannels?: boolean
  /**
   * When false, neither the docked list nor the overlay appears, whatever `wishes` and `cover`
   * hold.
   */
  showsMembers?: boolean
}

/**
 * One header button walks through the modes in a circle: expanded, rail, hidden, and expanded
 * again.
 */
const NEXT_MODE = { expanded: 'rail', rail: 'hidden', hidden: 'expanded' } as const
/**
 * Each label tells what the next press does, not what is shown now, so it has to agree with
 * `NEXT_MODE`: at `rail` the next mode is `hidden`, hence the label for hiding.
 */
const MODE_LABELS = {
  expanded: 'appChat.compactNavigation',
  rail: 'appChat.hideNavigation',
  hidden: 'appChat.showNavigation',
} as const

/** The chat of a workspace: its conversations, the open one, and who takes part in it. */
export function AppShellChatPanel({
  dock,
  focusRequest = 0,
  showsChannels = true,
  showsMembers = true,
  ...setting
}: Props) {
  const t = useText()
  const { chat, person } = useChat(setting)
  const { rights, place } = chat
  const data = useChatData(chat)
  const { conversations, conversation, spaces, group, people, link, list } = data
  const opening = useChoice({
    chat,
    conversationId: data.conversationId,
    conversations,
    agents: people.agents,
    areAgentsLoading: people.isLoading,
    haveAgentsFailed: people.hasFailed,
    reloadAgents: people.reload,
    isEmbedded: !dock,
    dmTarget: setting.dmTarget,
    asked: new URLSearchParams(useLocation().search).get('chat'),
  })

  const { ref, isBelow } = usePanelWidth()
  const isPhoneWide = useMediaQuery(PHONE_WIDTH)
  const [sizes, setSizes] = useState(readChatPanelSizes)
  // State and storage get the same merged object, so a partial change such as a new mode keeps the
  // other sizes.
  const changeSizes = (changes: Partial<ChatPanelSizes>) => {
    const next = { ...sizes, ...changes }
    setSizes(next)
    storeSizes(next)
  }
  // Whether the docked member list is wanted, kept separately for each group: at first it shows
  // beside channels and not beside direct messages. Unlike the sizes, this is not passed to
  // `storeSizes`.
  const [wishes, setWishes] = useState({ channels: true, dms: false })
  /** What lies over the messages, and over which conversation. */
  const [cover, setCover] = useState<{ kind: 'members' | 'spaces'; of: string } | null>(null)
  const [request, setRequest] = useState<ChannelRequest | null>(null)
  const [menu, setMenu] = useState<ChatMenusProps['menu']>(null)

  // Undefined while no conversation is open or the open one is not among the spaces, so every use
  // below has to allow for that.
  const space = spaces.find(({ id }) => id === conversation?.id)
  /** Only below a wide screen, and over all of it, is there room for a second line about everybody. */
  const isDense = !dock || (!dock.isFull && (dock.position === 'right' || dock.isForced))
  const hasDrawer = Boolean(dock?.isPhone && dock.isFull) || (isPhoneWide && showsChannels)
  // A drawer takes the place of the column, so the stored mode has no say while there is one.
  const isNavHidden = hasDrawer || !showsChannels || sizes.spaceNavMode === 'hidden'
  // Below 390 an expanded navigation is drawn as a rail too, but the stored mode stays `expanded`
  // and the full column returns once there is room.
  const isRail = !isNavHidden && (sizes.spaceNavMode === 'rail' || isBelow(390))
  const asOverlay = isBelow(560)
  // Going to another conversation puts it away, and so does room for it beside the messages.
  const open = (kind: 'members' | 'spaces') => setCover({ kind, of: data.conversationId })
  const isOverlayOpen = cover?.kind === 'members' && showsMembers && asOverlay
  const isDrawerOpen = cover?.kind === 'spaces' && hasDrawer
  // Setting state while rendering makes React render again at once, before the stale cover is
  // painted. It cannot loop, because the next pass finds `cover` null. An example is a member
  // overlay opened at a width of 500: widening the panel to 600 turns `asOverlay` false, and the
  // cover is dropped.
  if (cover && (cover.of !== data.conversationId || !(isOverlayOpen || isDrawerOpen))) setCover(null)
  const areMembersDocked = showsMembers && wishes[group] && !asOverlay
  // The same switch works on the cover in a narrow panel and on the wish of the current group in a
  // wide one, so closing the overlay leaves the docked choice untouched.
  const showMembers = (isShown: boolean) =>
    asOverlay ? (isShown ? open('members') : setCover(null)) : setWishes({ ...wishes, [group]: isShown })
  const areMembersShown = isOverlayOpen || areMembersDocked
  const settingsOf = request?.kind === 'settings' ? request.spaceId : null

  const channels = spaces.filter(({ type }) => type === 'channel')
  const directs = spaces.filter(({ type }) => type === 'dm')
  const openMenu = (event: MouseEvent, target: MenuTarget) => {
    event.preventDefault()
    setMenu({ x: event.clientX, y: event.clientY, target })
  }
  // The cover is cleared here as well, because picking the conversation that is already open
  // changes no id, and the check during render would then keep the drawer open.
  const openSpace = ({ id }: ChatSpace) => {
    chat.open(id)
    setCover(null)
    // On a phone it would bring the keyboard, over what one came to read.
    if (!isPhoneWide) chat.focusComposer()
  }
  const nav: NavProps = {
    chat,
    categories: data.categories,
    channels,
    directs,
    openId: data.conversationId,
    group,
    isDense,
    // Changing the group also opens its first conversation, unless the open one is already of that
    // type. An empty group opens nothing, and only the stored group changes.
    onGroup(next: SpaceGroup) {
      const [first] = next === 'channels' ? channels : directs
      if (first && space?.type !== first.type) chat.open(first.id)
      chat.state.set((now) => ({ ...now, group: next }))
    },
    onOpen: openSpace,
    onMenu: openMenu,
    onCreate: rights.manageChannels ? (categoryId) => setRequest({ kind: 'create', categoryId }) : undefined,
  }
  // Undefined conversations are still unknown, so they do not count as nothing to read.
  const hasNothingToRead = !rights.write && conversations !== undefined && !conversation
  // The first match wins: read-only comes before a missing place or a failed list, and those come
  // before the state of the link. A list that failed after conversations were loaded does not make
  // the chat unavailable, and a link state of null counts as live.
  const status: PanelStatus =
    rights.isSupport || hasNothingToRead
      ? 'readOnly'
      : !place.orgSlug || !place.wsSlug || (list.isError && !conversations)
        ? 'unavailable'
        : link.state === 'joined' || link.state === null
          ? 'live'
          : 'reconnecting'
  // Serves both the docked column and the overlay; the overlay passes true, which makes the list
  // dense in any dock.
  const members = (isNarrow: boolean) => (
    <ChatPresencePanel
      own={person}
      entries={data.entries}
      isLoading={data.participants.participants.length === 0 && people.isLoading}
      hasFailed={people.hasFailed && !data.entries.length}
      isPartial={people.isPartial}
      isDense={isDense || isNarrow}
      openUserId={space?.peer?.userId}
      onOpen={({ userId }) => void chat.openDirect(userId)}
      onMenu={openMenu}
    />
  )
  // Shared by the dialogs and the menus, so a menu can start a dialog through `onRequest`.
  const dialogs = {
    chat,
    onRequest: setRequest,
    spaces,
    categories: data.categories,
    conversations: conversations ?? [],
    roster: data.roster,
  }
  // The rail has a fixed width and leaves the stored one alone. The sum below uses it to limit the
  // member overlay: an expanded column of 240 gives 240 + 56 = 296 to keep free, and a hidden one
  // gives 56.
  const channelsWidth = isRail ? RAIL : sizes.channelsWidthPx
  /** Of the conversations and the messages that stay in sight. */
  const besideMembers = (isNavHidden ? 0 : channelsWidth) + (isRail ? 24 : 56)

  return (
    <div
      ref={ref}
      role="presentation"
      onKeyDown={openMenuByKey}
      className="@container relative flex size-full min-h-0 min-w-0 flex-col bg-surface text-sm"
    >
      <ChatHeader
        title={dock ? t('appChat.title') : (space?.label ?? t('appChat.title'))}
        status={isBelow(360) ? null : status}
        tools={<HeaderTools chat={chat} conversation={conversation} agents={people.agents} />}
        settings={
          showsChannels && rights.manageChannels
            ? {
                isOn: settingsOf !== null,
                label: t('appChat.channelSettingsTitle'),
                disabled: space?.type !== 'channel',
                // A second press closes the settings, since `settingsOf` is then set; without an
                // open space the request becomes null as well.
                onPress: () => setRequest(settingsOf || !space ? null : { kind: 'settings', spaceId: space.id }),
              }
            : null
        }
        members={
          showsMembers
            ? {
                isOn: areMembersShown,
                label: t(areMembersShown ? 'appChat.hideMembers' : 'appChat.showMembers'),
                onPress: () => showMembers(!areMembersShown),
              }
            : null
        }
        navigation={
          !showsChannels
            ? null
            : hasDrawer
              ? {
                  isOn: isDrawerOpen,
                  label: t('appChat.showNavigation'),
                  onPress: () => (isDrawerOpen ? setCover(null) : open('spaces')),
                }
              : {
                  isOn: sizes.spaceNavMode !== 'expanded',
                  label: t(MODE_LABELS[sizes.spaceNavMode]),
                  // Only the stored mode changes here, so on a panel below 390 going from
                  // `expanded` to `rail` looks the same apart from the handle beside it.
                  onPress: () => changeSizes({ spaceNavMode: NEXT_MODE[sizes.spaceNavMode] }),
                }
        }
        dock={dock}
        isNarrow={isBelow(430)}
        isHeld={isDrawerOpen}
      />
      <div className="relative flex min-h-0 flex-1">
        {!isNavHidden && (
          <>
            <div className="flex min-h-0 shrink-0 flex-col" style={{ width: channelsWidth }}>
              {isRail ? <SpacesRail {...nav} /> : <SpacesNav {...nav} />}
            </div>
            {!isRail || sizes.spaceNavMode === 'rail' ? (
              <ChannelsHandle sizes={sizes} onSizes={changeSizes} />
            ) : (
              <div className="w-px shrink-0 bg-line" />
            )}
          </>
        )}
        <div className="flex min-h-0 min-w-0 flex-1 flex-col">
          {isNavHidden && dock && (
            <div className="flex h-10 shrink-0 items-center gap-2 border-b border-line pr-2 pl-4 text-xs">
              {space?.type === 'dm' ? <User size={14} aria-hidden /> : <Hash size={14} aria-hidden />}
              <p className="min-w-0 flex-1 truncate font-medium">{space?.label ?? t('appChat.title')}</p>
              <IconButton
                size="sm"
                icon={<PanelLeft />}
                label={t('appChat.showNavigation')}
                onClick={() => (hasDrawer ? open('spaces') : changeSizes({ spaceNavMode: 'rail' }))}
              />
            </div>
          )}
          <Thread
            chat={chat}
            person={person}
            data={data}
            opening={opening}
            focusRequest={focusRequest}
            onMenu={(at, target) => setMenu({ ...at, target })}
          />
        </div>
        {areMembersDocked && (
          <>
            <MembersHandle sizes={sizes} onSizes={changeSizes} />
            <div className="flex min-h-0 shrink-0 flex-col" style={{ width: sizes.membersWidthPx }}>
              {members(false)}
            </div>
          </>
        )}
        {(isOverlayOpen || isDrawerOpen) && (
          <Cover
            label={t(isOverlayOpen ? 'appChat.hideMembers' : 'appChat.hideNavigation')}
            side={isOverlayOpen ? 'right' : 'left'}
            width={isOverlayOpen ? `max(${LEAST}px, min(${sizes.membersWidthPx}px, 100% - ${besideMembers}px))` : 280}
            onClose={() => setCover(null)}
          >
            {isOverlayOpen ? members(true) : <SpacesNav {...nav} isDense={false} />}
          </Cover>
        )}
      </div>
      <ChannelDialogs {...dialogs} request={request} />
      <ChatMenus
        {...dialogs}
        menu={menu}
        onClose={() => setMenu(null)}
        space={space}
        areMembersShown={areMembersShown}
        onShowMembers={showMembers}
      />
    </div>
  )
}
