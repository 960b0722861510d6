import type { ComponentType } from 'react'
import type {
  BelowMessageProps,
  ChannelDialogsProps,
  ChatMenusProps,
  ChatPartProps,
  ComposerProps,
} from './contract.ts'
import { PlainComposer } from './panel/PlainComposer.tsx'

/** What stands in the panel of the parts that are written apart; null leaves its place empty. */
export const ChatComposer: ComponentType<ComposerProps> = PlainComposer

export const ChannelDialogs = null as ComponentType<ChannelDialogsProps> | null
export const ChatMenus = null as ComponentType<ChatMenusProps> | null

export const BelowMessage = null as ComponentType<BelowMessageProps> | null
/** In place of the text of a follow-up. */
export const FollowUpMessage = null as ComponentType<BelowMessageProps> | null
export const AboveMessages = null as ComponentType<ChatPartProps> | null
/** Under the last message, such as "Pell is typing". */
export const BelowList = null as ComponentType<ChatPartProps> | null
/** First among the buttons of the header. */
export const HeaderTools = null as ComponentType<ChatPartProps> | null
