/*
 * Shows a floating panel in which one channel's name, description, group and people are changed,
 * with no save button. The two text fields save through storeChannel, which rejects on failure, so
 * that each field can show its own error and offer a retry. The group is saved through
 * updateChannel, which reports a failure through the chat instead. Closing and asking for another
 * channel are left to the caller.
 */
import { Plus, X } from 'lucide-react'
import { useId, useRef } from 'react'
import type { ChatConversation } from '../../../api/chat.ts'
import { useText } from '../../../core/i18n.ts'
import { useDialogFocus } from '../../../ui/behaviour/dialog-focus.ts'
import { useEscapeLayer } from '../../../ui/behaviour/escape.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import type { Chat, ChatRosterEntry, ChatSpace } from '../contract.ts'
import { categoryOf, DEFAULT_CHAT_CATEGORY_ID, OTHER_CATEGORY } from '../logic/spaces.ts'
import { setFolded } from '../spaces/folding.ts'
import { storeChannel, updateChannel } from './actions.ts'
import { Audience } from './Audience.tsx'
import { ChannelField } from './ChannelField.tsx'

interface Props {
  chat: Chat
  /**
   * The same channel as the conversation below, seen from the list of spaces; the caller finds
   * both by one id and mounts the panel afresh for each channel.
   */
  space: ChatSpace
  conversation: ChatConversation
  /**
   * Need not contain the default category; the select adds it when it is missing.
   */
  categories: { id: string; name: string }[]
  roster: ChatRosterEntry[]
  /**
   * Only raises the question for a name; this panel is not closed by it.
   */
  onCreate(): void
  onClose(): void
}

/** Name, group and people of one channel. What is typed saves itself. */
export function ChannelSettingsPanel({ chat, space, conversation, categories, roster, onCreate, onClose }: Props) {
  const t = useText()
  const titleId = useId()
  const panel = useRef<HTMLDivElement>(null)
  useDialogFocus(panel, 'open')
  useEscapeLayer(true, onClose)
  const groups = categories.map(({ id, name }) => ({ value: id, label: name }))
  // When the default category is not among the given ones, it is appended as a last option, so
  // that a channel can still be put there. With groups 'a' and 'b' the select offers a, b and the
  // default; when the default is already listed, nothing is added, so it never stands there twice.
  const isKnown = groups.some(({ value }) => value === DEFAULT_CHAT_CATEGORY_ID)
  return (
    <div
      ref={panel}
      role="dialog"
      aria-labelledby={titleId}
      tabIndex={-1}
      className="absolute top-14 right-2 z-20 flex max-h-[calc(100%-64px)] w-93 max-w-[calc(100%-16px)] animate-menu-in flex-col rounded-xl border border-line-strong bg-overlay shadow-float outline-none"
    >
      <div className="flex shrink-0 items-center gap-1 border-b border-line py-2 pr-2 pl-4">
        <h2 id={titleId} className="min-w-0 flex-1 leading-4.5 font-semibold">
          {t('appChat.channelSettingsTitle')}
          <span className="block truncate text-xs font-normal text-muted">#{space.label}</span>
        </h2>
        <IconButton icon={<Plus />} label={t('appChat.createChannel')} onClick={onCreate} />
        <IconButton icon={<X />} label={t('appChat.closeSettings')} onClick={onClose} />
      </div>
      <div className="relative grid min-h-0 gap-4 overflow-y-auto p-4">
        <ChannelField
          draftName={`channel-name:${conversation.id}`}
          label={t('appChat.channelName')}
          value={conversation.name}
          required={t('appChat.channelNameRequired')}
          onSave={(name) => storeChannel(chat, space.id, { name })}
        />
        <ChannelField
          draftName={`channel-description:${conversation.id}`}
          label={t('appChat.channelDescription')}
          value={conversation.description}
          onSave={(description) => storeChannel(chat, space.id, { description })}
        />
        <SelectField
          label={t('appChat.channelCategory')}
          value={categoryOf(space)}
          options={
            isKnown
              ? groups
              : [...groups, { value: DEFAULT_CHAT_CATEGORY_ID, label: t('appChat.channelCategoryOther') }]
          }
          onChange={(categoryId) => {
            // Unfolds the group that the channel moves to, so that it does not vanish into a
            // folded one. A category that is not in the list is folded under OTHER_CATEGORY, so
            // picking the appended default option unfolds that key and not the category's own id.
            setFolded(chat, categories.some(({ id }) => id === categoryId) ? categoryId : OTHER_CATEGORY, false)
            // Need not be awaited: updateChannel catches a failure, tells it in the chat and
            // answers false.
            void updateChannel(chat, space.id, { categoryId })
          }}
        />
        <Audience chat={chat} conversation={conversation} roster={roster} />
      </div>
    </div>
  )
}
