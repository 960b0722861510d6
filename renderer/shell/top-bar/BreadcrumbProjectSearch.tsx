/*
 * Shows the open project's name as a button that drops down a searchable list of projects. The
 * button component owns the open state and the favourites; the list is mounted only while open, so
 * its query and chosen row start anew each time. Typing recomputes the hits on each render, while
 * arrow keys or the pointer move one shared choice that Enter or a click opens. Keyboard focus is
 * meant to stay in the input, and the chosen row is announced through aria-activedescendant.
 */
import { Check, ChevronDown, Search, Star } from 'lucide-react'
import { useEffect, useId, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useNavigate } from 'react-router'
import type { Project } from '../../api/projects.ts'
import { useText } from '../../core/i18n.ts'
import { useAnchored, useOutsidePress } from '../../ui/behaviour/anchored.ts'
import { useDialogFocus } from '../../ui/behaviour/dialog-focus.ts'
import { useEscapeToClose } from '../../ui/behaviour/escape.ts'
import { LAYERS, PORTAL } from '../../ui/behaviour/layers.ts'
import { fuzzyMatch } from '../palette/fuzzy.ts'
import { Highlighted } from '../palette/Highlighted.tsx'
import { readFavoriteProjects } from '../projects/favourites.ts'
import { projectDot } from '../projects/project-colours.ts'

/**
 * The index is the project's place in the full list, not among the hits. It picks the colour of
 * the dot, which therefore stays the same however the hits are sorted. The indices say which
 * characters of the name to highlight.
 */
interface Found {
  project: Project
  index: number
  indices: readonly number[]
}

/** Without a query all projects, marked ones first; else those that match, the best first. */
export function findProjects(projects: readonly Project[], query: string, favourites: ReadonlySet<string>): Found[] {
  // Positions are recorded before any sorting or filtering, because they are lost afterwards.
  const all = projects.map((project, index) => ({ project, index }))
  const wanted = query.trim()
  // A query of blanks counts as none. The comparison turns membership into 1 or 0: for a favourite
  // b and an ordinary a it gives 1 - 0 = 1, which puts b first. The sort is stable, so both groups
  // keep the order of the list.
  if (!wanted)
    return all
      .toSorted((a, b) => Number(favourites.has(b.project.id)) - Number(favourites.has(a.project.id)))
      .map((entry) => ({ ...entry, indices: [] }))
  return all
    .flatMap((entry) => {
      // A project without a match becomes an empty array, which flatMap drops. A match adds its
      // score, used for sorting, and the indices to highlight.
      const match = fuzzyMatch(wanted, entry.project.name)
      return match ? { ...entry, ...match } : []
    })
    .toSorted((a, b) => b.score - a.score)
}

interface Props {
  current: Project
  projects: readonly Project[]
  wsBase: string
}

interface ListProps extends Props {
  /**
   * The button that opened the list. The list is placed by it, and a press on it does not count as
   * outside.
   */
  anchorRef: React.RefObject<HTMLElement | null>
  favourites: ReadonlySet<string>
  onClose(): void
}

/**
 * Window coordinates, as the panel is fixed, with a gap of 4 pixels: a button that ends at 40 puts
 * the list at 44.
 */
const placeBelow = ({ left, bottom }: DOMRect) => ({ left, top: bottom + 4 })

function ProjectList({ current, projects, wsBase, anchorRef, favourites, onClose }: ListProps) {
  const t = useText()
  const navigate = useNavigate()
  const listId = useId()
  const panel = useRef<HTMLDivElement>(null)
  const chosenRow = useRef<HTMLButtonElement>(null)
  const [query, setQuery] = useState('')
  // A position among the hits, not in the full list of projects.
  const [chosen, setChosen] = useState(0)
  const found = findProjects(projects, query, favourites)
  const [shown, setShown] = useState(found.length)
  // Returns to the first row when the number of hits changes; with row 5 chosen and only 3 hits
  // left, the choice would point at nothing. Setting state during render makes React render again
  // before it shows the stale choice, and the comparison keeps this from looping.
  if (shown !== found.length) {
    setShown(found.length)
    setChosen(0)
  }
  useAnchored(panel, anchorRef, placeBelow)
  // The trigger is included because its own click toggles the list: closing on the press would let
  // the click that follows open it again.
  useOutsidePress([panel, anchorRef], onClose)
  useDialogFocus(panel, 'open')
  useEscapeToClose(true, onClose)
  useEffect(() => {
    // With 'nearest' the list scrolls only if the chosen row is not fully in view.
    chosenRow.current?.scrollIntoView({ block: 'nearest' })
  }, [chosen])

  const open = ({ project }: Found) => {
    onClose()
    void navigate(`${wsBase}/projects/${project.id}`)
  }
  return createPortal(
    <div
      {...PORTAL}
      ref={panel}
      tabIndex={-1}
      className={`quillon-dropdown fixed w-70 animate-fade-in overflow-hidden outline-none ${LAYERS.dropdown}`}
    >
      <div className="flex items-center gap-2 border-b border-line px-3">
        <Search size={14} aria-hidden className="shrink-0 text-faint" />
        <input
          autoFocus
          role="combobox"
          aria-expanded={found.length > 0}
          aria-controls={found.length > 0 ? listId : undefined}
          aria-activedescendant={found[chosen] && `${listId}-${chosen}`}
          aria-label={t('breadcrumb.searchProject')}
          placeholder={t('breadcrumb.searchProject')}
          data-voice-dictation-exclude="true"
          value={query}
          className="h-10 min-w-0 flex-1 bg-transparent outline-none select-text"
          onChange={(event) => setQuery(event.target.value)}
          onKeyDown={(event) => {
            const moves: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 }
            // While an input method composes text, Enter confirms the characters and must not open
            // a project. Other keys are left to the input.
            if (event.nativeEvent.isComposing || (event.key !== 'Enter' && !(event.key in moves))) return
            // Keeps the arrow keys from moving the text cursor.
            event.preventDefault()
            // Stops at both ends instead of wrapping: with 3 hits and row 2 chosen, ArrowDown
            // gives min(3, 2) = 2. With no hits the result is 0, and Enter finds nothing to open.
            if (event.key !== 'Enter') setChosen(Math.max(0, Math.min(chosen + moves[event.key]!, found.length - 1)))
            else if (found[chosen]) open(found[chosen])
          }}
        />
      </div>
      {found.length === 0 ? (
        <p className="px-3 py-6 text-center text-muted">{t('breadcrumb.noProjectFound')}</p>
      ) : (
        <div id={listId} role="listbox" aria-label={t('common.projects')} className="max-h-80 overflow-y-auto p-1.25">
          {found.map((entry, at) => {
            const { project, index, indices } = entry
            return (
              <button
                key={project.id}
                type="button"
                tabIndex={-1}
                id={`${listId}-${at}`}
                ref={at === chosen ? chosenRow : undefined}
                role="option"
                aria-selected={at === chosen}
                className={`flex h-8 w-full items-center gap-2.5 rounded-md px-2.5 text-left ${at === chosen ? 'bg-press' : ''} ${project.id === current.id ? 'font-semibold' : ''}`}
                onPointerMove={() => setChosen(at)}
                onClick={() => open(entry)}
              >
                <span className={`size-2 shrink-0 rounded-full ${projectDot(index)}`} />
                <span className="min-w-0 flex-1 truncate">
                  <Highlighted text={project.name} indices={indices} />
                </span>
                {favourites.has(project.id) && (
                  <Star size={12} aria-hidden className="shrink-0 fill-amber text-amber" />
                )}
                {project.id === current.id && <Check size={14} aria-hidden className="shrink-0 text-accent-text" />}
              </button>
            )
          })}
        </div>
      )}
    </div>,
    document.body,
  )
}

/** The name of the open project; a click lists the others. */
export function BreadcrumbProjectSearch(props: Props) {
  const { current } = props
  const trigger = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const t = useText()
  // Read once when the component mounts, so a later change to the favourites appears only after it
  // is mounted again.
  const [favourites] = useState(() => new Set(readFavoriteProjects()))
  return (
    <>
      <button
        ref={trigger}
        type="button"
        aria-haspopup="listbox"
        aria-expanded={isOpen}
        className="group flex min-w-0 items-center gap-1 rounded-sm font-semibold"
        onClick={() => setOpen(!isOpen)}
      >
        <span className="max-w-30 truncate md:max-w-40 lg:max-w-50">{current.name || t('common.untitled')}</span>
        <ChevronDown
          size={14}
          aria-hidden
          className={`shrink-0 text-faint transition group-hover:opacity-100 ${isOpen ? '' : 'opacity-0'}`}
        />
      </button>
      {isOpen && <ProjectList {...props} anchorRef={trigger} favourites={favourites} onClose={() => setOpen(false)} />}
    </>
  )
}
