/*
 * Draws the command palette: a search field, the rows found for it and a preview of the chosen
 * row's project. The typed text goes through `parsePaletteQuery`, `buildEntries` and, unless it is
 * a slash command, `rankEntries`, and comes back as groups. The dialog flattens these into one run
 * of rows, and an index into that run is what the arrow keys move and what `PaletteList` reports
 * back. The arrow keys leave the focus in the field, which names the chosen row through
 * `aria-activedescendant`.
 */
import { Search, SearchX } from 'lucide-react'
import { useId, useRef, useState, type ReactNode } from 'react'
import { createPortal } from 'react-dom'
import { useNavigate } from 'react-router'
import { useOptionalAppChat } from '../../contexts/app-chat.ts'
import { useAuth } from '../../contexts/auth.tsx'
import { offered } from '../../core/features.ts'
import { useText } from '../../core/i18n.ts'
import { readRecentNav } from '../../core/recent-nav.ts'
import { goOnAt, useDialogFocus } from '../../ui/behaviour/dialog-focus.ts'
import { useEscapeToClose } from '../../ui/behaviour/escape.ts'
import { PORTAL } from '../../ui/behaviour/layers.ts'
import { Skeleton } from '../../ui/Skeleton.tsx'
import { useDestinations, useNeeds } from '../frame/destinations.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { landing } from '../frame/screen-focus.ts'
import { useFavoriteProjects } from '../projects/favourites.ts'
import { buildEntries } from './build-entries.ts'
import type { PaletteAction } from './entries.ts'
import { usePaletteData } from './palette-data.ts'
import { PaletteList, rowId } from './PaletteList.tsx'
import { PaletteProjectPreview } from './PaletteProjectPreview.tsx'
import { parsePaletteQuery } from './query.ts'
import { groupEntries, rankEntries } from './rank.ts'

const Key = ({ children }: { children: ReactNode }) => (
  <kbd className="rounded-xs border border-line px-1 font-sans text-2xs text-muted">{children}</kbd>
)

/**
 * Appears once loading is over and there are still no rows. It repeats the input as typed, with
 * its slash if there is one.
 */
function NothingFound({ query }: { query: string }) {
  const t = useText()
  return (
    <div className="grid justify-items-center gap-1 px-6 py-10 text-center">
      <SearchX size={24} aria-hidden className="mb-2 text-faint" />
      <p className="font-medium wrap-anywhere">{t('cmdPalette.noResults', { query })}</p>
      <p className="text-muted">
        {t('cmdPalette.noResultsHint')} <Key>/</Key> {t('cmdPalette.forActions')}
      </p>
    </div>
  )
}

/**
 * Only shows the keys. The field in `PaletteDialog` and `useEscapeToClose` act on them, and a
 * slash is simply typed.
 */
function Hints() {
  const t = useText()
  const hints = [
    ['↑↓', t('cmdPalette.navigate')],
    ['↵', t('cmdPalette.open')],
    ['/', t('cmdPalette.actions').toLowerCase()],
    ['esc', t('cmdPalette.close')],
  ] as const
  return (
    <footer className="flex flex-wrap gap-x-4 gap-y-1 border-t border-line px-4 py-2 text-xs text-faint">
      {hints.map(([key, hint]) => (
        <span key={key} className="flex items-center gap-1.5">
          <Key>{key}</Key> {hint}
        </span>
      ))}
    </footer>
  )
}

/** The rows for what stands in the field. */
function useEntries(input: string) {
  const t = useText()
  const { logout } = useAuth()
  const chat = useOptionalAppChat()
  const place = useFramePlace()
  const has = useNeeds()
  const destinations = useDestinations('palette')
  const favourites = useFavoriteProjects()
  // Read once as the palette opens, so the recent rows do not change while somebody types.
  const [recent] = useState(readRecentNav)
  const data = usePaletteData()
  const query = parsePaletteQuery(input)
  // Permissions are settled here, before any row is made: commands with unmet needs are dropped,
  // and `openChat` is left out for those who may not read chats. `buildEntries` is left with
  // `canCreate` alone to look at.
  const entries = buildEntries(
    {
      t,
      wsBase: place.wsBase,
      projects: data.projects,
      projectRows: data.projectRows,
      favourites,
      recent,
      destinations,
      commands: offered('commands').filter(({ needs }) => has(needs)),
      canCreate: has('project.create'),
      openChat: has('chat.read') ? chat?.openChat : undefined,
      logout,
    },
    query,
  )
  // Slash rows were already matched against the command in `buildEntries`. They keep the order
  // they have there, and `search` goes out empty for them.
  const isTyped = query.mode !== 'slash'
  const groups = groupEntries(isTyped ? rankEntries(entries, query.search) : entries)
  return { ...data, groups, search: isTyped ? query.search : '' }
}

/**
 * Holds the typed text and the chosen row. `CommandPalette` mounts it for each opening, so it
 * starts with an empty field and the first row chosen.
 */
export function PaletteDialog({ onClose }: { onClose(): void }) {
  const t = useText()
  const navigate = useNavigate()
  const listId = useId()
  const panel = useRef<HTMLDivElement>(null)
  const [input, setInput] = useState('')
  const { groups, search, portfolio, isLoading, error } = useEntries(input)
  // Headings drop out, so an index runs on across the groups, just as `toLines` numbers the rows.
  // With 2 rows in the first group, the second group starts at index 2.
  const rows = groups.flatMap(({ entries }) => entries)
  // By its id: more rows may come in before it while somebody is about to press Enter.
  const [selection, setSelection] = useState<{ input: string; id?: string | undefined }>({ input })
  // Set while rendering, so that React starts over before it draws: new text drops the chosen id,
  // and the choice falls back to the first row. In an effect, the former choice could show for a
  // moment. The comparison keeps this from going round for ever.
  if (selection.input !== input) setSelection({ input })
  // `findIndex` gives -1 both when no id is set and when the chosen row has gone; either way the
  // first row is chosen.
  const chosenAt = Math.max(
    0,
    rows.findIndex(({ id }) => id === selection.id),
  )
  // Undefined when there are no rows, so Enter and the preview test for it.
  const chosen = rows[chosenAt]
  // Stops at the ends instead of going round: of 5 rows, index 5 becomes 4 and -1 becomes 0.
  // Without rows the result is 0 as well, where no row is found and the id stays undefined.
  const choose = (index: number) => setSelection({ input, id: rows[Math.max(0, Math.min(index, rows.length - 1))]?.id })
  useDialogFocus(panel, 'open')
  useEscapeToClose(true, onClose)

  // Carries out the action of a row. One with `type`, such as `/board `, just replaces the text in
  // the field and leaves the palette open. The others close it first and then navigate or call
  // their function, without waiting for the result.
  const run = (action: PaletteAction) => {
    if ('type' in action) return setInput(action.type)
    // Whoever goes somewhere works there, and not where the keys were pressed.
    if ('to' in action) goOnAt(landing())
    onClose()
    if ('to' in action) void navigate(action.to)
    else void action.run()
  }
  // Drawn into the body, so that no clipping or stacking in the frame around it can confine the
  // overlay.
  return createPortal(
    <div {...PORTAL} className="fixed inset-0 z-300 flex justify-center px-4 pt-[12vh]">
      <div aria-hidden className="absolute inset-0 animate-fade-in bg-scrim backdrop-blur-xs" onClick={onClose} />
      <div
        ref={panel}
        role="dialog"
        aria-modal
        aria-label={t('cmdPalette.title')}
        tabIndex={-1}
        className="relative flex h-fit max-h-[80vh] w-full max-w-195 animate-scale-in overflow-hidden rounded-xl border border-line-strong bg-elevated shadow-float outline-none"
      >
        <div className="flex min-w-0 flex-1 flex-col">
          <div className="flex items-center gap-3 border-b border-line px-4">
            <Search size={16} aria-hidden className="shrink-0 text-faint" />
            <input
              autoFocus
              role="combobox"
              aria-expanded={rows.length > 0}
              aria-controls={rows.length > 0 ? listId : undefined}
              aria-activedescendant={chosen && rowId(chosenAt)}
              aria-label={t('cmdPalette.searchPlaceholder')}
              placeholder={t('cmdPalette.searchPlaceholder')}
              data-voice-dictation-exclude="true"
              value={input}
              className="h-12 min-w-0 flex-1 bg-transparent text-md outline-none select-text"
              onChange={(event) => setInput(event.target.value)}
              onKeyDown={(event) => {
                // While an input method is composing, Enter and the arrows belong to it. Without
                // this, confirming a suggestion would also run the chosen row.
                if (event.nativeEvent.isComposing) return
                if (event.key === 'ArrowDown') choose(chosenAt + 1)
                else if (event.key === 'ArrowUp') choose(chosenAt - 1)
                else if (event.key === 'Enter' && chosen) run(chosen.action)
                else return
                // Reached only by the keys handled above, as the arrows would otherwise move the
                // caret within the text too. Other keys have returned by now and type as usual.
                event.preventDefault()
              }}
            />
            <span className="hidden sm:inline">
              <Key>ESC</Key>
            </span>
          </div>
          {error && (
            <p role="alert" className="border-b border-line px-4 py-2 text-xs text-error">
              {error}
            </p>
          )}
          {rows.length > 0 ? (
            <PaletteList
              id={listId}
              groups={groups}
              search={search}
              chosen={chosenAt}
              onChoose={choose}
              // While more rows come in, another one than the chosen may have just moved under the mouse.
              onRun={(entry) => (isLoading && entry !== chosen ? choose(rows.indexOf(entry)) : run(entry.action))}
            />
          ) : isLoading ? (
            <div role="status" aria-label={t('common.loading')} className="grid gap-3 p-4">
              {['w-4/5', 'w-3/5', 'w-2/3', 'w-1/2'].map((width) => (
                <Skeleton key={width} className={`h-4 rounded-sm ${width}`} />
              ))}
            </div>
          ) : (
            <NothingFound query={input} />
          )}
          <Hints />
        </div>
        {chosen?.projectId && (
          <div className="hidden w-80 shrink-0 border-l border-line p-4 md:block">
            <PaletteProjectPreview project={portfolio?.find(({ id }) => id === chosen.projectId)} />
          </div>
        )}
      </div>
    </div>,
    document.body,
  )
}
