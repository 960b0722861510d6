/*
 * Fills the window with a search dialog that edits a query it does not own. Each keystroke goes
 * straight to `setSearchQuery`, so the text is set before anybody submits, and closing leaves it
 * as it is. While the trimmed query is empty a hint shows; otherwise `Result` reads `matchCount`
 * and offers the step that fits, either emptying the query or closing to see what was found.
 */
import { Search, X } from 'lucide-react'
import { useRef } from 'react'
import { createPortal } from 'react-dom'
import type { ScopeFilterState } from '../../contexts/scope-filter.tsx'
import { useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'
import { useDialogFocus } from '../../ui/behaviour/dialog-focus.ts'
import { useEscapeLayer } from '../../ui/behaviour/escape.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import { LAYERS, PORTAL } from '../../ui/behaviour/layers.ts'

type Search = Pick<ScopeFilterState, 'searchQuery' | 'setSearchQuery' | 'matchCount'>

function Result({ search, onClose }: { search: Search; onClose(): void }) {
  const t = useText()
  const { matchCount, setSearchQuery } = search
  // `null` is not zero: there is no number to tell, so the text only says that the search was
  // applied. With 0 the button below empties the query, which brings the hint back and leaves the
  // dialog open. With 3, or with `null`, it closes the dialog and keeps the query.
  const message =
    matchCount === null
      ? t('sidebar.searchApplied')
      : matchCount === 0
        ? t('sidebar.searchNoMatch')
        : t('sidebar.searchMatches', { count: matchCount })
  return (
    <div className="grid justify-items-center gap-4 pt-12">
      <p role="status" className="text-muted">
        {message}
      </p>
      {matchCount === 0 ? (
        <Button variant="secondary" size="sm" onClick={() => setSearchQuery('')}>
          {t('docSidebar.clearSearch')}
        </Button>
      ) : (
        <Button size="sm" onClick={onClose}>
          {t('sidebar.showResults')}
        </Button>
      )}
    </div>
  )
}

/** The search of a board over the whole of a small window. */
export function SidebarScopeSearch({ search, onClose }: { search: Search; onClose(): void }) {
  const t = useText()
  const { searchQuery, setSearchQuery } = search
  const panel = useRef<HTMLDivElement>(null)
  useDialogFocus(panel, 'open')
  useEscapeLayer(true, onClose)
  // The portal takes the dialog out of the header in the DOM, yet React still bubbles its events
  // up to `TopBar`.
  return createPortal(
    <div
      {...PORTAL}
      ref={panel}
      role="dialog"
      tabIndex={-1}
      aria-modal
      aria-label={t('sidebar.searchInScope')}
      className={`fixed inset-0 animate-fade-in bg-floor p-4 ${LAYERS.modal}`}
    >
      <form
        role="search"
        className="flex items-center gap-2"
        onSubmit={(event) => {
          // Without this the browser would send the form and load the page anew. Typing has set
          // the query already, so closing is all that is left.
          event.preventDefault()
          onClose()
        }}
      >
        <input
          autoFocus
          type="search"
          enterKeyHint="search"
          aria-label={t('sidebar.searchInScope')}
          placeholder={t('sidebar.searchInScope')}
          data-voice-dictation-exclude="true"
          value={searchQuery}
          className="quillon-input"
          onChange={(event) => setSearchQuery(event.target.value)}
        />
        <IconButton icon={<X />} label={t('sidebar.closeSearch')} tooltip={false} onClick={onClose} />
      </form>
      {searchQuery.trim() ? (
        <Result search={search} onClose={onClose} />
      ) : (
        <div className="grid justify-items-center gap-4 pt-16 text-faint">
          <Search size={48} strokeWidth={1} aria-hidden className="opacity-50" />
          <p>{t('sidebar.typeToSearch')}</p>
        </div>
      )}
    </div>,
    document.body,
  )
}
