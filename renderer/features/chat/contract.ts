import type { ChatConversation, ChatMessage, ChatReference } from '../../api/chat.ts'
import type { Agent } from '../../api/agents.ts'
import type { Store } from '../../core/store.ts'

/*
 * The types by which the parts of the chat meet.
 *
 *  panel/ data/ logic/ messages/ spaces/   the frame, the lists and what is drawn of a message
 *  composer/ChatComposer.tsx                gets ComposerProps: the box with its menus, buttons, pictures, reply bar, voice line
 *  channels/ChannelDialogs.tsx              gets ChannelDialogsProps: creating a channel, its settings
 *  channels/ChatMenus.tsx                   gets ChatMenusProps: what a right click offers
 *  pell/BelowMessage.tsx                    gets BelowMessageProps: welcome, guide choices, chips
 *  pell/FollowUpMessage.tsx                 gets BelowMessageProps: stands in place of the text of a follow-up
 *  pell/AboveMessages.tsx, HeaderTools.tsx, BelowList.tsx   get ChatPartProps: above and below the messages, in the header
 */

export interface ChatPlace {
  orgSlug: string
  wsSlug: string
  userId: string
}

export interface ChatRights {
  /** Without it people read. */
  write: boolean
  /** To file pictures under a project or a card. */
  attach: boolean
  manageChannels: boolean
  useAi: boolean
  /** A platform administrator looks at somebody else's workspace: nothing is marked as read. */
  isSupport: boolean
}

export type SpaceGroup = 'channels' | 'dms'

/** A conversation as the lists show it. */
export interface ChatSpace {
  id: string
  type: 'channel' | 'dm'
  label: string
  description: string
  categoryId?: string | undefined
  position?: number | undefined
  unread: number
  /** Who is at the other end of a direct conversation. */
  peer?: { userId: string; kind: RosterKind; busy: boolean } | undefined
  archived: boolean
  /** The one channel that stays. */
  workspaceDefault: boolean
}

export type RosterKind = 'human' | 'agent' | 'tool'

/** A person or an agent whom the chat shows. */
export interface ChatRosterEntry {
  /** `human:` and the id of the person, or `agent:` and the id of the agent; in a conversation the id of the user. */
  id: string
  userId: string
  kind: RosterKind
  name: string
  detail: string
  busy: boolean
  /** Neither oneself nor a tool. */
  canDm: boolean
}

/** A picture: pasted and not sent yet, sent, or made by an agent. */
export interface ChatImageAttachment {
  id: string
  name: string
  url: string
  file?: File
  /** The cloud has it. */
  remoteId?: string
}

export interface ReplyTarget {
  id: string
  author: string
  excerpt: string
}

/** What has been dictated. */
export interface VoiceNote {
  model: string
  durationMs: number
}

/** What somebody has written in a conversation and not sent. Each conversation has its own, and it outlives the panel. */
export interface ChatDraft {
  /** Plain text, mentions and references as tokens: `@Marie-Durand`, `#task:42`. */
  text: string
  images: ChatImageAttachment[]
  replyTo: ReplyTarget | null
  voice: VoiceNote | null
}

/** One chat on the screen: a panel or a widget. The object stays the same until its person, workspace or rights change. */
export interface Chat {
  place: ChatPlace
  rights: ChatRights
  /** Changes with whatever a follow-up may show: the person or the rights. */
  accessKey: string
  /** Which conversation is open, and what went wrong. Read it with `useStore(chat.state)`. */
  state: Store<ChatState>
  open(conversationId: string): void
  /**
   * Opens the direct conversation with somebody, made when there is none. Says by itself why it can't. Whoever is no
   * longer in the conversation `from`, where they asked for it, stays where they are.
   */
  openDirect(userId: string, from?: string): Promise<ChatConversation | undefined>
  /** Puts a conversation that the cloud has answered with into the list. */
  keepConversation(conversation: ChatConversation): void
  dropConversation(conversationId: string): void
  /** A change of the list that shows at once and goes when `work` fails. */
  changeList<Result>(
    update: (all: ChatConversation[]) => ChatConversation[],
    work: () => Promise<Result>,
  ): Promise<Result>
  /** Puts a message that the cloud has answered with into its conversation. */
  keepMessage(message: ChatMessage): void
  /** Sends words that were not typed, such as a chip. A copy shows until the cloud has them; a failure is the caller's. */
  say(conversationId: string, message: SpokenMessage): Promise<ChatMessage>
  /** Decides an agent's proposal. Fails with what people should read. */
  decide(proposalId: string, answer: 'approve' | 'reject'): Promise<void>
  /** Marks a conversation as read to its end. */
  markRead(conversationId: string): Promise<void>
  /** The line above the composer says it until it is closed; null takes it away. */
  tell(problem: string | null): void
  focusComposer(): void
  /** What the screen beside the chat shows, as it goes out with every message. */
  appContext(): Record<string, unknown>
}

export interface ChatState {
  conversationId: string
  group: SpaceGroup
  problem: string | null
  /** When the composer was last to have the focus. */
  focusRequest: number
  /** Grows with each answer that was pressed, not typed: whoever gave it sees it. */
  saidCount: number
  /** The groups of channels that are folded. */
  folded: ReadonlySet<string>
}

export interface SpokenMessage {
  text: string
  idempotencyKey: string
  references?: ChatReference[]
  replyToId?: string
  contentJson?: Record<string, unknown>
  /** No agent answers it. */
  suppressAgentReply?: boolean
}

/* ---- the composer ---- */

export interface ComposerVoice {
  state: 'idle' | 'recording' | 'transcribing' | 'sending' | 'error'
  /** Somebody began to speak in the open conversation: only there are their words a command or a draft. */
  isHere: boolean
  /** What went wrong, in the conversation in which it did. */
  message: string | null
  closeMessage(): void
  /** Feeds the waveform while it records. */
  stream: MediaStream | null
  /** Why nobody can speak here; null when they can. */
  unavailable: string | null
  /** Begins to listen, or ends it: the words then stand in the draft in which it began. */
  toggle(): void
}

export interface ComposerProps {
  chat: Chat
  /** The open conversation. Another one brings its own draft and forgets what could be undone. */
  conversationId: string
  /** "#general" or "@Marc Besson". */
  placeLabel: string
  draft: ChatDraft
  /** Every change goes through here, typed or not; `images` and the rest stay as they are when left out. */
  onDraft(changes: Partial<ChatDraft>): void
  /**
   * Sends the draft, or, while it records, what is being said, as a command to the agent. `references` are those of the
   * tokens in the text: the composer knows their names.
   */
  onSend(references: ChatReference[]): void
  /** Every member and agent of the open conversation, for mentions. */
  members: ChatRosterEntry[]
  /** Nobody can write now: there is no right, or nothing is loaded. `placeholder` says which. */
  disabled: boolean
  placeholder: string
  voice: ComposerVoice
  /** When the box was last to take the focus; never when a conversation was taken away. */
  focusRequest: number
  /** Grows each time somebody asks for the chat as a whole. */
  openRequest: number
}

/* ---- channels ---- */

/** What somebody asked for; `null` shows nothing. */
export type ChannelRequest = { kind: 'create'; categoryId?: string | undefined } | { kind: 'settings'; spaceId: string }

export interface ChannelDialogsProps {
  chat: Chat
  request: ChannelRequest | null
  onRequest(next: ChannelRequest | null): void
  spaces: ChatSpace[]
  categories: { id: string; name: string }[]
  conversations: ChatConversation[]
  /** Everybody of the workspace. */
  roster: ChatRosterEntry[]
}

export type MenuTarget =
  | { type: 'space'; spaceId: string }
  | { type: 'member'; entry: ChatRosterEntry }
  | { type: 'message'; message: ChatMessage }
  | { type: 'image'; image: ChatImageAttachment }
  | { type: 'empty-spaces'; group: SpaceGroup }
  | { type: 'empty-members' }

export interface ChatMenusProps extends Omit<ChannelDialogsProps, 'request'> {
  /** Where it opens, and on what. */
  menu: { x: number; y: number; target: MenuTarget } | null
  onClose(): void
  /** The conversation on the screen. */
  space: ChatSpace | undefined
  areMembersShown: boolean
  onShowMembers(isShown: boolean): void
}

/* ---- the persona ---- */

export interface BelowMessageProps {
  chat: Chat
  message: ChatMessage
  /** The newest message of an agent: only its chips can be pressed. */
  isLatestOfAgents: boolean
  /** The newest guide turn: only its choices can be pressed. */
  isLatestGuide: boolean
  /** An agent is at work here, or somebody speaks: no chips now. */
  isBusy: boolean
}

export interface ChatPartProps {
  chat: Chat
  conversation: ChatConversation | undefined
  agents: Agent[]
}
