/*
 * Draws the writing area of a conversation and decides what may be sent. The draft belongs to the
 * parent: its text and images come in by props, and each change goes back through onDraft as just
 * the fields that changed. The editor is kept in state once ComposerBox hands it over, because the
 * menus and focus requests act on it directly. Enter and the send button meet in one function,
 * which checks again whether sending is possible and then passes on the references found in the
 * text.
 */
import type { Editor } from '@tiptap/core'
import { ArrowUp, CircleStop, Mic, Smile } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useReferenceMentionData } from '../../../contexts/mention-data.ts'
import { useText } from '../../../core/i18n.ts'
import { isStillExpected } from '../../../ui/behaviour/expect-field.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { EmojiMenu } from '../../../ui/menu/EmojiMenu.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { ChatImageAttachment, ComposerProps } from '../contract.ts'
import { revokeAttachmentDraftUrl } from '../data/drafts.ts'
import { createImageAttachmentDraft } from '../logic/images.ts'
import { AddMenu } from './AddMenu.tsx'
import { ComposerBox } from './ComposerBox.tsx'
import { ImageNotes, ReplyNote, VoiceNote } from './ComposerNotes.tsx'
import { insertWord, type ShowToken } from './document.ts'
import { CHAT_REACTION_EMOJI } from '../messages/reactions.ts'
import { buildTokenTable, buildMessageReferences, showToken, splitAtTokens } from '../logic/tokens.ts'

/** The names behind the tokens of the text; those of the workspace are read once something of it is named. */
function useTokens({ chat, members, draft: { text } }: ComposerProps) {
  const t = useText()
  const { orgSlug, wsSlug } = chat.place
  const { data, load } = useReferenceMentionData({ orgSlug, wsSlug, mode: 'global' })
  // Tools are left out of the people a mention can pick, while the token table below is given all
  // members. The detail of a member travels in the email field.
  const people = members
    .filter(({ kind }) => kind !== 'tool')
    .map(({ userId, name, detail, kind }) => ({ id: userId, name, email: detail, isAgent: kind === 'agent' }))
  const namesThings = splitAtTokens(text).some((part) => part.isToken && part.text.startsWith('#'))
  // Keeps the load of the first render, so the effect depends on namesThings alone and a new
  // function in a later render doesn't read everything again. This counts on the place staying the
  // same while the component is mounted.
  const first = useRef(load)
  useEffect(() => {
    if (namesThings) void first.current('#')
  }, [namesThings])
  // Built in each render, so names that arrive late reach the tokens: the new show function goes
  // to ComposerBox, which has them drawn again.
  const table = buildTokenTable(members, data)
  const show: ShowToken = (token) => showToken(token, table, t)
  return { table, show, mentions: { data: { ...data, members: people }, load } }
}

/** The chat is built anew with each workspace, and beside the settings: what was asked for once doesn't draw the keyboard again. */
const answered = { focus: 0, open: 0 }

/** Where people write. One box serves every conversation: each brings its own draft. */
export default function ChatComposer(props: ComposerProps) {
  const t = useText()
  const { draft, onDraft, voice, disabled, focusRequest, openRequest } = props
  const { table, show, mentions } = useTokens(props)
  const [editor, setEditor] = useState<Editor | null>(null)
  useEffect(() => {
    // Requests are rising numbers compared with the last one answered. With 2 answered, a 3 asks
    // for the focus; after a remount the same 3 asks for nothing.
    const isFocusAsked = focusRequest > answered.focus
    // Without a usable editor the request is not marked as answered, so the effect can still serve
    // it when setEditor brings one.
    if (!(isFocusAsked || openRequest > answered.open) || !editor || editor.isDestroyed) return
    // Both marks move before the focus is decided, so an open request that finds somebody writing
    // elsewhere is settled and not tried later. The maximum keeps a lower number from turning a
    // mark back.
    answered.focus = Math.max(answered.focus, focusRequest)
    answered.open = Math.max(answered.open, openRequest)
    // The chat may have taken its time, and somebody writes elsewhere by now.
    if (isFocusAsked || isStillExpected()) editor.commands.focus('end')
  }, [editor, focusRequest, openRequest])

  const isRecording = voice.state === 'recording'
  /** What is being said in another conversation leaves this one as it is. */
  const isCommand = isRecording && voice.isHere
  const isBusy = voice.state === 'transcribing' || voice.state === 'sending'
  // A recording made here can be sent with an empty box. Otherwise there must be words or an
  // image: two blanks alone give false, two blanks with one image give true. Transcribing or
  // sending blocks only the conversation it belongs to.
  const canSend = (text: string) =>
    !disabled && (isCommand || (!(isBusy && voice.isHere) && (text.trim() !== '' || draft.images.length > 0)))
  // The parent gets the references only, since the words have already reached it through onDraft.
  // Enter doesn't pass through the disabled button, hence the check here.
  const send = (text: string) => {
    if (canSend(text)) props.onSend(buildMessageReferences(text, table))
  }
  // The image leaves the draft before its URL is given up, so the draft passed on no longer points
  // to it.
  const remove = (image: ChatImageAttachment) => {
    onDraft({ images: draft.images.filter(({ id }) => id !== image.id) })
    revokeAttachmentDraftUrl(image)
  }
  // Does nothing until there is an editor. insertWord sets a blank before the sign where a word
  // precedes it: "Hello" becomes "Hello @", and without that blank readTyped would not see a
  // mention.
  const insert = (word: string) => editor && insertWord(editor, word)

  return (
    <div className="app-chat-composer @container grid min-w-0 gap-2">
      {draft.replyTo && <ReplyNote target={draft.replyTo} onEnd={() => onDraft({ replyTo: null })} />}
      {draft.images.length > 0 && <ImageNotes images={draft.images} onRemove={remove} />}
      <VoiceNote {...voice} />
      <div className="flex flex-wrap items-end gap-0.5 rounded-lg border border-line-strong bg-floor p-1 transition focus-within:border-accent">
        <AddMenu disabled={disabled} onPick={insert} />
        <ComposerBox
          conversationId={props.conversationId}
          text={draft.text}
          onText={(text) => onDraft({ text })}
          onSend={send}
          onImages={(files) => onDraft({ images: [...draft.images, ...files.map(createImageAttachmentDraft)] })}
          mentions={mentions}
          showToken={show}
          label={t('appChat.placeholderForSpace', { space: props.placeLabel })}
          placeholder={props.placeholder}
          disabled={disabled}
          onEditor={setEditor}
        />
        <div className="ml-auto flex shrink-0 gap-0.5">
          <EmojiMenu
            icon={<Smile />}
            label={t('appChat.emojiPicker')}
            emojis={CHAT_REACTION_EMOJI}
            disabled={disabled}
            nameOf={(emoji) => t('appChat.insertEmoji', { emoji })}
            onPick={insert}
          />
          <IconButton
            icon={isBusy ? <Spinner /> : isRecording ? <CircleStop /> : <Mic />}
            label={isRecording ? t('appChat.voiceStop') : (voice.unavailable ?? t('appChat.voiceStart'))}
            disabled={voice.unavailable !== null && !isRecording}
            aria-disabled={isBusy}
            // Whoever writes goes on writing while they are listened to.
            onMouseDown={(event) => event.preventDefault()}
            onClick={voice.toggle}
          />
          <IconButton
            icon={<ArrowUp />}
            label={t(isCommand ? 'appChat.voiceSendNow' : 'appChat.send')}
            variant={canSend(draft.text) ? 'primary' : 'subtle'}
            disabled={!canSend(draft.text)}
            onClick={() => send(draft.text)}
          />
        </div>
      </div>
    </div>
  )
}
