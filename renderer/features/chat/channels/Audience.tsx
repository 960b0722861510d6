/*
 * Lists the workspace's roster with a checkbox for each entry and lets the person decide who takes
 * part in a channel. The ticks come from the ids that `useAudience` returns, and presses go back
 * through its `change` as functions of the present list. Removing oneself takes a detour: `press`
 * opens a dialog, and only its confirmation toggles the own id.
 */
import { Check } from 'lucide-react'
import { useState } from 'react'
import type { ChatConversation } from '../../../api/chat.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import type { Chat, ChatRosterEntry } from '../contract.ts'
import { toggled, useAudience } from './actions.ts'

interface Props {
  chat: Chat
  conversation: ChatConversation
  roster: ChatRosterEntry[]
}

/** Everybody of the workspace; the ticked ones take part in the channel. */
export function Audience({ chat, conversation, roster }: Props) {
  const t = useText()
  // Ids can include people the roster doesn't list. They have no row here, but the changes made
  // here leave them in place.
  const [userIds, change] = useAudience(chat, conversation)
  // Only tells whether the question is open; the audience stays as it is until the answer.
  const [isLeaving, setLeaving] = useState(false)
  const ownId = chat.place.userId
  // Gives the name for one's own avatar, with the roster's name as the fallback while there is no
  // user.
  const { user } = useAuth()
  // Works on the list handed in as `now`, not on the `userIds` of this render, so quick presses in
  // a row add up.
  const toggle = (userId: string) => change((now) => toggled(now, userId))
  // Only unticking oneself asks first. Ticking oneself, or pressing anybody else, takes effect at
  // once.
  const press = (userId: string) => {
    // Whoever leaves can't come back by themselves.
    if (userId === ownId && userIds.includes(ownId)) setLeaving(true)
    else toggle(userId)
  }
  /** Those whom the list doesn't know stay. */
  const addEverybody = () => change((now) => [...new Set([...now, ...roster.map(({ userId }) => userId)])])
  return (
    <section aria-label={t('appChat.channelAudience')} className="grid gap-2">
      <div className="flex items-start gap-2">
        <div className="min-w-0 flex-1">
          <h3 className="text-xs leading-4 font-semibold text-muted">{t('appChat.channelAudience')}</h3>
          <p className="mt-0.5 text-xs leading-4 text-faint">{t('appChat.channelAudienceHelp')}</p>
        </div>
        <Button variant="ghost" size="sm" onClick={addEverybody}>
          {t('appChat.resetAudience')}
        </Button>
      </div>
      <ul className="relative grid max-h-65 gap-px overflow-y-auto rounded-lg border border-line p-1">
        {roster.map(({ id, userId, kind, name, detail }) => {
          // Membership goes by `userId`, while the row's key is the roster entry's own `id`.
          const isIn = userIds.includes(userId)
          return (
            <li key={id}>
              <button
                type="button"
                role="checkbox"
                aria-checked={isIn}
                onClick={() => press(userId)}
                className="flex w-full items-center gap-2.5 rounded-md px-1.5 py-1 text-left hover:bg-hover"
              >
                <UserAvatar
                  name={userId === ownId ? (user?.name ?? name) : name}
                  seed={userId}
                  isAgent={kind !== 'human'}
                />
                <span className="grid min-w-0 flex-1">
                  <span className="truncate">{name}</span>
                  <span className="truncate text-2xs text-faint">{detail}</span>
                </span>
                <Check size={16} aria-hidden className={`shrink-0 text-accent-text ${isIn ? '' : 'invisible'}`} />
              </button>
            </li>
          )
        })}
      </ul>
      <ConfirmDialog
        isOpen={isLeaving}
        danger
        title={t('appChat.leaveChannelTitle', { name: conversation.name })}
        message={t('appChat.leaveChannelMessage')}
        confirmLabel={t('appChat.leaveChannel')}
        onConfirm={() => {
          // Closes the question and then calls `toggle` directly. Going through `press` would find
          // the own id still ticked and ask again.
          setLeaving(false)
          toggle(ownId)
        }}
        onCancel={() => setLeaving(false)}
      />
    </section>
  )
}
