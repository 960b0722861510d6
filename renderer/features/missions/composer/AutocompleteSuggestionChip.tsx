import { Sparkles } from 'lucide-react'

const MOST_SHOWN = 60

/** How the text above could go on. Tab takes it while the text has the focus, a click at any time. */
export function AutocompleteSuggestionChip({ suggestion, onAccept }: { suggestion: string; onAccept(): void }) {
  if (!suggestion) return null
  return (
    <button
      type="button"
      onMouseDown={(event) => event.preventDefault()}
      onClick={onAccept}
      className="flex max-w-full items-center gap-1.5 justify-self-start rounded-md px-1.5 py-1 text-left text-xs text-muted transition hover:bg-hover hover:text-ink"
    >
      <Sparkles size={12} aria-hidden className="shrink-0 text-ai" />
      <span className="min-w-0 truncate">
        {suggestion.length > MOST_SHOWN ? `${suggestion.slice(0, MOST_SHOWN)}…` : suggestion}
      </span>
      <kbd className="shrink-0 rounded-xs border border-line px-1 text-2xs text-faint">Tab</kbd>
    </button>
  )
}
