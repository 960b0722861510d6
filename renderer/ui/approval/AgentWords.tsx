import { Bot } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../core/i18n.ts'
import { fontFor } from './letters.ts'

const SHORT = 420

interface Props {
  name: string | undefined
  words: string
}

/**
 * What an agent says about what it wants to do. It may say anything: its words stay plain text in a quotation, so that
 * they can't draw something that looks like the input of a tool.
 */
export function AgentWords({ name, words }: Props) {
  const t = useText()
  const [isWhole, setWhole] = useState(false)
  const isLong = words.length > SHORT
  return (
    <figure className="flex min-w-0 gap-2 text-xs leading-4.5 text-muted">
      <Bot size={14} aria-hidden className="mt-0.5 shrink-0 text-ai" />
      <div className="min-w-0">
        <figcaption className="text-ai-text">
          {name ? t('approval.agentSays', { name }) : t('approval.inItsWords')}
        </figcaption>
        <blockquote className={`wrap-anywhere whitespace-pre-line select-text ${fontFor(words)}`}>
          {isLong && !isWhole ? `${words.slice(0, SHORT).trimEnd()}…` : words}
        </blockquote>
        {isLong && (
          <button type="button" className="text-accent-text hover:underline" onClick={() => setWhole(!isWhole)}>
            {t(isWhole ? 'common.seeLess' : 'common.readMore')}
          </button>
        )}
      </div>
    </figure>
  )
}
