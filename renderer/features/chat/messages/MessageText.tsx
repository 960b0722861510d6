import type { ChatReference } from '../../../api/chat.ts'
import { useText } from '../../../core/i18n.ts'
import { hueStyle } from '../../../ui/format/hues.ts'
import { readablePart } from '../../../ui/markdown/long-text.ts'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { showToken, splitAtTokens } from '../logic/tokens.ts'
import type { ChatPlace } from '../contract.ts'
import type { toneOf } from '../logic/author.ts'
import { looksLikeMarkdown } from '../logic/looks-like-markdown.ts'

interface Props {
  place: ChatPlace
  text: string
  references: ChatReference[]
  tone: ReturnType<typeof toneOf>
}

/** What a message says: words with the names of what they refer to, or the markdown of an agent. */
export function MessageText({ place, text, references, tone }: Props) {
  const t = useText()
  if (tone !== 'user' && looksLikeMarkdown(text))
    return <MarkdownRenderer content={text} headingOffset={3} workspaceSlugs={place} className="quillon-chat-text" />
  // What stands in a message came from other people's programs.
  const isSound = ({ token, label }: ChatReference) => typeof token === 'string' && typeof label === 'string'
  const table = new Map(references.filter(isSound).map((reference) => [reference.token, reference]))
  return (
    <p className="leading-5 whitespace-pre-wrap wrap-anywhere select-text">
      {splitAtTokens(readablePart(text), table).map((part, at) => {
        if (!part.isToken) return part.text
        const { label, hue } = showToken(part.text, table, t)
        return (
          // oxlint-disable-next-line react/no-array-index-key -- the same name may stand twice
          <span key={at} style={hueStyle(hue)} className="quillon-chat-token">
            {label}
          </span>
        )
      })}
    </p>
  )
}
