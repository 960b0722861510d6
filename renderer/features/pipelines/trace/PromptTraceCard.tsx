/*
 * A folding card for one prompt or model answer. The header with label, token estimate and copy
 * button is there at all times, while the view switch and the content are mounted only when the
 * card is open. Content parses the text and shows it either in a readable form or as JSON,
 * depending on the view the card holds.
 */
import { useState, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { Segments } from '../../../ui/layout/Segments.tsx'
import { CopyButton } from './CopyButton.tsx'
import { toJson } from './found-json.ts'
import { parseTraceContent } from './prompt-text.ts'
import { Mono, PromptTraceView } from './PromptTraceView.tsx'

type View = 'nice' | 'json'

/** Apart, so that a long text is read only for who opens it. */
function Content({ content, view }: { content: string; view: View }) {
  // Parsing can yield nothing. The JSON view then shows the text as it came, and the readable view
  // gets the raw text along with the empty result to deal with it.
  const parsed = parseTraceContent(content)
  if (view === 'nice') return <PromptTraceView parsed={parsed} raw={content} />
  return <Mono>{parsed ? toJson(parsed) : content}</Mono>
}

interface Props {
  label: ReactNode
  content: string
  /**
   * Only the initial state: changing it later doesn't open or close a card that is already
   * mounted.
   */
  defaultExpanded?: boolean
}

/** What an agent sent to its model, or what came back. Folded, until somebody wants to read it. */
export function PromptTraceCard({ label, content, defaultExpanded = false }: Props) {
  const t = useText()
  const [isOpen, setOpen] = useState(defaultExpanded)
  // Held in the card and not in Content, so the chosen view survives folding and unfolding.
  const [view, setView] = useState<View>('nice')
  // A rough estimate of four characters to a token, rounded up: 10 characters count as 3 tokens,
  // an empty text as 0. It is taken from the raw content, which is also what the copy button
  // copies in either view.
  const tokens = Math.ceil(content.length / 4)
  return (
    <div className="min-w-0 rounded-lg border border-line bg-surface text-xs leading-4.5">
      <div className="flex items-center gap-1 pr-1">
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
          className="flex min-h-9 min-w-0 flex-1 items-center gap-2 rounded-lg px-2.5 text-left hover:bg-hover"
        >
          <FoldMark isOpen={isOpen} />
          <span className="min-w-0 truncate font-medium">{label || t('pipelines.testRun.userMessage')}</span>
          <span className="ml-auto shrink-0 text-2xs text-faint tabular-nums">
            {t('pipelines.testRun.tokenEstimate', { count: tokens, tokens: formatNumber(tokens) })}
          </span>
        </button>
        {isOpen && (
          <Segments
            size="sm"
            label={t('pipelines.testRun.traceView')}
            tabs={[
              { id: 'nice', label: t('pipelines.testRun.traceNice') },
              { id: 'json', label: 'JSON' },
            ]}
            current={view}
            onChange={setView}
          />
        )}
        <CopyButton textOf={() => content} label={t('pipelines.testRun.copyPrompt')} name="pipeline prompt" />
      </div>
      {isOpen && (
        <div
          role="region"
          aria-label={t('pipelines.testRun.userMessage')}
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, and so it is reached with Tab
          tabIndex={0}
          className="max-h-125 overflow-y-auto border-t border-line p-3 -outline-offset-2"
        >
          <Content content={content} view={view} />
        </div>
      )}
    </div>
  )
}
