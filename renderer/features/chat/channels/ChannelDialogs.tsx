/*
 * Shows the settings of one channel and the question for a new channel's name, as the request prop
 * asks. The question can also be raised from inside the settings; a local flag then opens it, so
 * the request for the settings stands and they remain behind it. After a channel is made, its id
 * waits in a ref until the question has closed, and only then are its settings requested.
 */
import { useRef, useState } from 'react'
import { useStore } from '../../../core/store.ts'
import { useText } from '../../../core/i18n.ts'
import { PromptDialog } from '../../../ui/PromptDialog.tsx'
import type { ChannelDialogsProps } from '../contract.ts'
import { categoryForNew, createChannel } from './actions.ts'
import { ChannelSettingsPanel } from './ChannelSettingsPanel.tsx'

/** Asks for the name of a new channel, and shows the settings of one. */
export default function ChannelDialogs({ chat, request, onRequest, ...known }: ChannelDialogsProps) {
  const t = useText()
  const { spaces, categories, conversations, roster } = known
  const { conversationId } = useStore(chat.state)
  /** Asked for in the settings of another channel, which stay open behind the question. */
  const [isAnother, setAnother] = useState(false)
  // Set only by a successful creation, so closing the question by cancelling finds nothing here
  // and opens no settings.
  const made = useRef<string>(undefined)

  const settingsOf = request?.kind === 'settings' ? request.spaceId : undefined
  // Both this and the conversation below must be found, or no panel is shown: the id of a direct
  // message, or of a channel that has left the lists, gives nothing.
  const space = spaces.find(({ id, type }) => id === settingsOf && type === 'channel')
  const conversation = conversations.find(({ id }) => id === settingsOf)
  const create = async (name: string) => {
    // The new channel joins the group named in the request; failing that, the group of the channel
    // whose settings are open, then that of the conversation on the screen.
    const shown = space ?? spaces.find(({ id }) => id === conversationId)
    const asked = request?.kind === 'create' ? request.categoryId : undefined
    const { id } = await createChannel(chat, {
      name,
      description: '',
      categoryId: asked ?? categoryForNew(shown, categories),
      participantUserIds: [...new Set(roster.map(({ userId }) => userId))],
    })
    // Reached only when the channel was made. If createChannel rejects, the request and the flag
    // stay as they are and no id is kept.
    made.current = id
    setAnother(false)
    onRequest(null)
  }
  return (
    <>
      {space && conversation && (
        <ChannelSettingsPanel
          key={space.id}
          chat={chat}
          space={space}
          conversation={conversation}
          categories={categories}
          roster={roster}
          onCreate={() => setAnother(true)}
          onClose={() => onRequest(null)}
        />
      )}
      <PromptDialog
        isOpen={request?.kind === 'create' || isAnother}
        title={t('appChat.createChannel')}
        label={t('appChat.channelName')}
        confirmLabel={t('common.create')}
        onConfirm={create}
        onCancel={() => (isAnother ? setAnother(false) : onRequest(null))}
        // Only then is the focus free to go into the settings.
        onAfterClose={() => {
          if (made.current) onRequest({ kind: 'settings', spaceId: made.current })
          // Forgotten at once, or cancelling a later question would open this channel's settings
          // again.
          made.current = undefined
        }}
      />
    </>
  )
}
