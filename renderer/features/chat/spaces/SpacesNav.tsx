/*
 * Draws the navigation between conversations in two forms with the same props: a full one with
 * names and a rail of icons. Both switch between channels and direct conversations through onGroup
 * and show the unread sum of either group. In the full form ChannelList takes over the channels,
 * while direct conversations are drawn here, split into agents and people. Arrow keys are left to
 * stepThrough on the container, and in each list of direct conversations, as in the rail, a single
 * entry is the Tab stop.
 */
import { Plus } from 'lucide-react'
import type { MouseEvent } from 'react'
import type { ChatCategory } from '../../../api/chat.ts'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import type { Chat, ChatSpace, MenuTarget, SpaceGroup } from '../contract.ts'
import { sortSpaces, spaceName } from '../logic/spaces.ts'
import { ChannelList } from './ChannelList.tsx'
import { SpaceIcon, ChatSpaceButton } from './ChatSpaceButton.tsx'
import { stepThrough } from './stepping.ts'
import { Unread } from './Unread.tsx'

/**
 * Shared by both forms, so a caller can swap one for the other. The rail makes no use of chat,
 * categories and isDense.
 */
export interface NavProps {
  chat: Chat
  categories: ChatCategory[]
  channels: ChatSpace[]
  directs: ChatSpace[]
  openId: string
  /**
   * Which of the two lists is shown. It belongs to the caller: a press only calls onGroup, and the
   * view changes when the new value comes back.
   */
  group: SpaceGroup
  isDense: boolean
  onGroup(group: SpaceGroup): void
  onOpen(space: ChatSpace): void
  /**
   * Gets the conversation's id when one was hit, else 'empty-spaces' with the group that is
   * showing.
   */
  onMenu(event: MouseEvent, target: MenuTarget): void
  /** Missing for whoever may not create channels. */
  onCreate?: ((categoryId?: string) => void) | undefined
}

/**
 * Adds up the unread messages, not the conversations that have some: counts of 4 and 1 give 5, and
 * an empty list gives 0.
 */
const unreadOf = (spaces: ChatSpace[]) => spaces.reduce((sum, { unread }) => sum + unread, 0)

/** The conversations of the workspace: channels under their groups, or whom the reader writes to. */
export function SpacesNav({ chat, categories, channels, directs, onMenu, onOpen, onCreate, ...nav }: NavProps) {
  const t = useText()
  const { group, openId, isDense, onGroup } = nav
  // Both sums are worked out whichever group is showing, so news in the hidden one is visible on
  // its button.
  const groups = [
    { id: 'channels', label: t('appChat.channelsTab'), unread: unreadOf(channels) },
    { id: 'dms', label: t('appChat.dmsTab'), unread: unreadOf(directs) },
  ] as const
  const openMenu = (event: MouseEvent, space: ChatSpace) => {
    // Stops the event before the nav around it, which would otherwise ask for the menu of the
    // empty space too.
    event.stopPropagation()
    onMenu(event, { type: 'space', spaceId: space.id })
  }
  // The two filters are exact opposites, so each direct conversation lands in one group. One
  // without a known peer counts as human, just as SpaceIcon draws it. Groups without conversations
  // are dropped along with their headings, and if none is left the empty text appears.
  const people = [
    { id: 'agents', label: t('appChat.dmAgentsGroup'), spaces: directs.filter(({ peer }) => peer?.kind === 'agent') },
    { id: 'humans', label: t('appChat.dmHumansGroup'), spaces: directs.filter(({ peer }) => peer?.kind !== 'agent') },
  ].filter(({ spaces }) => spaces.length)

  // Tab enters the list at the open conversation, or at the first one drawn if the open one is not
  // a direct conversation. Taken from people and not from directs, since agents are drawn first:
  // with directs Ann and then an agent, the agent is the stop. It is undefined if there are none.
  const stopId = directs.some(({ id }) => id === openId) ? openId : people[0]?.spaces[0]?.id

  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- the header has buttons for the same
    <nav
      aria-label={t('appChat.spacesAria')}
      className="flex min-h-0 flex-1 flex-col"
      onContextMenu={(event) => onMenu(event, { type: 'empty-spaces', group })}
    >
      <div className="shrink-0 p-2">
        <div className="flex rounded-lg border border-line p-0.5">
          {groups.map(({ id, label, unread }) => (
            <button
              key={id}
              type="button"
              aria-pressed={id === group}
              onClick={() => onGroup(id)}
              className={`flex h-6 min-w-0 flex-auto items-center justify-center gap-1 rounded-md px-1 text-xs font-medium ${id === group ? 'bg-press text-ink' : 'text-muted hover:text-ink'}`}
            >
              <span className="truncate">{label}</span>
              <Unread count={unread} />
            </button>
          ))}
        </div>
      </div>
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the keys lead from one to the next */}
      <div className="relative min-h-0 flex-1 overflow-y-auto px-2 pb-3" onKeyDown={stepThrough}>
        {group === 'channels' ? (
          <>
            <div className="flex h-8 items-center">
              <h2 className="flex-1 px-1.5 text-xs font-semibold text-ink">{t('appChat.channelsTitle')}</h2>
              {onCreate && (
                <IconButton size="sm" icon={<Plus />} label={t('appChat.createChannel')} onClick={() => onCreate()} />
              )}
            </div>
            <ChannelList
              chat={chat}
              categories={categories}
              channels={channels}
              openId={openId}
              hands={{ isDense, onOpen, onMenu: openMenu }}
              onCreate={onCreate}
            />
          </>
        ) : (
          <>
            <h2 className="flex h-8 items-center px-1.5 text-xs font-semibold text-ink">{t('appChat.dmsTitle')}</h2>
            {!people.length && <p className="px-1.5 py-1 text-xs leading-4.5 text-muted">{t('appChat.dmsEmpty')}</p>}
            {people.map(({ id, label, spaces }) => (
              <section key={id} className="mb-2">
                <h3 className="flex h-7 items-center px-1.5 text-xs font-medium text-muted">{label}</h3>
                <ul className="grid gap-px">
                  {spaces.map((space) => (
                    <li key={space.id}>
                      <ChatSpaceButton
                        space={space}
                        isOpen={space.id === openId}
                        isStop={space.id === stopId}
                        isDense={isDense}
                        onClick={() => onOpen(space)}
                        onContextMenu={(event) => openMenu(event, space)}
                      />
                    </li>
                  ))}
                </ul>
              </section>
            ))}
          </>
        )}
      </div>
    </nav>
  )
}

/** The same as icons alone, where there is no room for names. */
export function SpacesRail({ channels, directs, group, openId, onGroup, onOpen, onMenu, onCreate }: NavProps) {
  // A channel is shown by the first two characters of its label, so "general" becomes "ge", set in
  // capitals by the style. Array.from splits by code points, which keeps an emoji's surrogate pair
  // in one piece. The full name is in the tooltip and the aria-label.
  const t = useText()
  // The rail has no groups, so channels are sorted as one flat list. Direct conversations keep the
  // order they come in, without the split into agents and people.
  const spaces = group === 'channels' ? sortSpaces(channels) : directs
  const groups = [
    { id: 'channels', label: t('appChat.channelsTitle'), sign: '#', unread: unreadOf(channels) },
    { id: 'dms', label: t('appChat.dmsTitle'), sign: '@', unread: unreadOf(directs) },
  ] as const
  // Works on the list as drawn here, after sorting. If a direct conversation is open while the
  // channels are showing, the first channel becomes the stop, so that Tab still reaches the list.
  const stopId = spaces.some(({ id }) => id === openId) ? openId : spaces[0]?.id
  // Common to the group buttons and the conversations. The relative position is what the unread
  // badge in the corner is placed against.
  const square =
    'relative grid size-9 place-items-center rounded-md text-sm transition-colors duration-100 hover:bg-hover'
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- the header has buttons for the same
    <nav
      aria-label={t('appChat.spacesAria')}
      className="flex min-h-0 flex-1 flex-col items-center gap-1 overflow-y-auto py-2"
      onContextMenu={(event) => onMenu(event, { type: 'empty-spaces', group })}
      onKeyDown={stepThrough}
    >
      {groups.map(({ id, label, sign, unread }) => (
        <Tooltip key={id} text={label} position="right">
          <button
            type="button"
            aria-label={unread ? `${label}, ${t('appChat.unread', { count: unread })}` : label}
            aria-pressed={id === group}
            onClick={() => onGroup(id)}
            className={`${square} font-semibold ${id === group ? 'bg-press text-ink' : 'text-muted'}`}
          >
            {sign}
            <Unread count={unread} className="absolute -top-0.5 -right-0.5" />
          </button>
        </Tooltip>
      ))}
      <hr className="my-1 w-6 border-line" />
      {spaces.map((space) => (
        <Tooltip key={space.id} text={spaceName(space)} position="right">
          <button
            type="button"
            aria-label={
              space.unread ? `${spaceName(space)}, ${t('appChat.unread', { count: space.unread })}` : spaceName(space)
            }
            aria-current={space.id === openId ? 'true' : undefined}
            data-space
            tabIndex={space.id === stopId ? 0 : -1}
            onClick={() => onOpen(space)}
            onContextMenu={(event) => {
              // The nav has a context menu of its own; without this it would answer as well, with
              // 'empty-spaces'.
              event.stopPropagation()
              onMenu(event, { type: 'space', spaceId: space.id })
            }}
            className={`${square} ${space.id === openId ? 'bg-press text-ink' : 'text-muted'}`}
          >
            {space.type === 'channel' ? (
              <span aria-hidden className="text-2xs font-semibold uppercase">
                {Array.from(space.label).slice(0, 2).join('')}
              </span>
            ) : (
              <SpaceIcon space={space} />
            )}
            <Unread count={space.unread} className="absolute -top-0.5 -right-0.5" />
          </button>
        </Tooltip>
      ))}
      {!spaces.length && (
        <p className="px-0.5 text-center text-3xs wrap-anywhere text-faint">
          {t(group === 'channels' ? 'appChat.channelsTitle' : 'appChat.dmsTitle')}
        </p>
      )}
      {group === 'channels' && onCreate && (
        <IconButton
          icon={<Plus />}
          label={t('appChat.createChannel')}
          tooltipPosition="right"
          onClick={() => onCreate()}
        />
      )}
    </nav>
  )
}
