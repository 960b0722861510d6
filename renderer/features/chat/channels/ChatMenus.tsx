/*
 * Turns a right click's target into a context menu and holds the question that comes before
 * archiving a channel. Menu gets title, detail and entries for the target from menu-content, joins
 * the groups into one list and adds a reference to what was clicked. The archive entry only hands
 * its channel up to ChatMenus, which asks and then archives. That state lives outside Menu because
 * Menu is mounted anew whenever the current space changes.
 */
import { useState } from 'react'
import { text, useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import type { MenuEntry } from '../../../ui/menu/entries.ts'
import type { ContextReference } from '../../../ui/menu/reference-menu.ts'
import type { ChatMenusProps, ChatSpace, MenuTarget } from '../contract.ts'
import { authorOf } from '../logic/author.ts'
import { shownText } from '../pell/logic/shown-text.ts'
import { archiveChannel, toggled, useAudience } from './actions.ts'
import {
  ofEmptyMembers,
  ofEmptySpaces,
  ofImage,
  ofMember,
  ofMessage,
  ofSpace,
  type Hands,
  type MenuContent,
} from './menu-content.tsx'

function contentOf(hands: Hands, target: MenuTarget): MenuContent | undefined {
  switch (target.type) {
    case 'space': {
      // Looked up by id on each render, so a space that leaves the list while its menu is open
      // gives no content, and Menu then shows nothing.
      const space = hands.spaces.find(({ id }) => id === target.spaceId)
      return space && ofSpace(hands, space)
    }
    case 'member':
      return ofMember(hands, target.entry)
    case 'message':
      return ofMessage(hands, target.message)
    case 'image':
      return ofImage(hands, target.image)
    case 'empty-spaces':
      return ofEmptySpaces(hands, target.group)
    case 'empty-members':
      return ofEmptyMembers(hands)
  }
}

/** What people and assistants are told that the menu was about. */
function referenceOf({ spaces, space }: ChatMenusProps, target: MenuTarget): ContextReference | false {
  // A click on a space is about that space, which need not be the open one; other targets count as
  // part of the current space.
  const about = (target.type === 'space' && spaces.find(({ id }) => id === target.spaceId)) || space
  // Images give no reference, nor does anything while there is no space to place it in.
  if (!about || target.type === 'image') return false
  const place = { conversation: { id: about.id, name: about.label }, query: { chat: about.id } }
  if (target.type === 'message') {
    const { message } = target
    return { ...place, kind: 'message', id: message.id, name: authorOf(message, text), summary: shownText(message) }
  }
  if (target.type === 'member') {
    const { kind, userId, name, detail } = target.entry
    return { ...place, kind: kind === 'agent' ? 'agent' : 'member', id: userId, name, summary: detail }
  }
  return { ...place, kind: 'conversation', id: about.id, name: about.label }
}

interface MenuProps extends ChatMenusProps {
  onArchive: Hands['onArchive']
}

function Menu(props: MenuProps) {
  const t = useText()
  const { chat, menu, onClose, space, conversations } = props
  // Direct messages are left out, so for them the audience is empty and a change of it is not
  // saved.
  const shown = conversations.find(({ id, type }) => id === space?.id && type !== 'dm')
  // Called before the early return below, since hooks must run on every render, also while no menu
  // is open.
  const [audience, changeAudience] = useAudience(chat, shown)
  // Passes a function rather than a finished list, so that quick presses build on each other.
  const onToggleMember = (userId: string) => changeAudience((now) => toggled(now, userId))
  const content = menu && contentOf({ ...props, t, audience, onToggleMember }, menu.target)
  if (!menu || !content) return null

  const header = (
    <div className="px-2.5 pt-1 pb-1.5">
      <p className="truncate font-semibold">{content.title}</p>
      {content.detail && <p className="truncate text-2xs text-muted">{content.detail}</p>}
    </div>
  )
  const groups = content.groups
    .filter(({ length }) => length > 0)
    .flatMap((group, at): MenuEntry[] => [
      ...(at > 0 ? [{ id: `line ${at}`, type: 'separator' } as const] : []),
      ...group.map((entry) => ({ ...entry, id: entry.label })),
    ])
  return (
    <ContextMenu
      open
      point={menu}
      onClose={onClose}
      ariaLabel={t(menu.target.type === 'image' ? 'appChat.attachmentActions' : 'appChat.contextMenuAria')}
      widthClassName="w-56.5 max-w-[calc(100vw-16px)]"
      reference={referenceOf(props, menu.target)}
      items={[{ id: 'about', type: 'panel', grow: false, content: header }, ...groups]}
    />
  )
}

/** What a right click offers. */
export default function ChatMenus(props: ChatMenusProps) {
  const t = useText()
  const { chat, spaces, space } = props
  // The channel that the question is about; null means that nothing is asked.
  const [archived, setArchived] = useState<ChatSpace | null>(null)
  return (
    <>
      {/* A change of one channel's people that is still being saved never reaches another. */}
      <Menu key={space?.id ?? ''} {...props} onArchive={setArchived} />
      <ConfirmDialog
        isOpen={archived !== null}
        danger
        title={t('appChat.archiveChannelTitle', { name: archived?.label ?? '' })}
        message={t('appChat.archiveChannelMessage')}
        confirmLabel={t('appChat.contextArchiveChannel')}
        onConfirm={async () => {
          if (!archived) return
          // archiveChannel opens the first other one of these if the archived channel is on the
          // screen, so direct messages are kept out.
          const channels = spaces.filter(({ type }) => type === 'channel')
          // Resolves after a failure too, which it tells in the chat, so the question closes
          // either way.
          await archiveChannel(chat, archived.id, channels)
          setArchived(null)
        }}
        onCancel={() => setArchived(null)}
      />
    </>
  )
}
