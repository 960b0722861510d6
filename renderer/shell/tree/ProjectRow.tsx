/*
 * Draws one project in the list: its link or rename field, its quick tools and, once unfolded, its
 * boards. Pointer, focus and unfolding are the row's own state, while the open menu and the
 * renaming belong to the parent and come in as props. Presses and keys are turned into calls on
 * `actions`, or into a change of the favourites. Tools are mounted only when needed, and the row
 * is memoised, which keeps long lists cheap.
 */
import { ChevronRight, Ellipsis, FileText, LoaderCircle, Mail, Milestone, Star } from 'lucide-react'
import { memo, useEffect, useRef, useState, type KeyboardEvent, type MouseEvent } from 'react'
import { flushSync } from 'react-dom'
import { Link } from 'react-router'
import type { Project } from '../../api/projects.ts'
import { useText } from '../../core/i18n.ts'
import { isContextMenuKey, keyboardMenuAnchor } from '../../ui/menu/keyboard.ts'
import { hasKeyboardFocus } from '../../ui/tab-stops.ts'
import { Tooltip } from '../../ui/Tooltip.tsx'
import { toggleFavoriteProject } from '../projects/favourites.ts'
import { isCase } from '../projects/project-links.ts'
import { InlineRenameInput } from './InlineRenameInput.tsx'
import { RowButton, RowLink } from './RowAction.tsx'
import { ScopeList } from './ScopeList.tsx'

/** Later rows come with the last of these: nobody waits for a long list. */
const LONGEST_DELAY_MS = 250
/**
 * Multiplied by the row's index: row 3 starts after 150 ms, and from row 5 on it is 250 ms.
 */
const DELAY_MS = 50

export interface MenuTarget {
  project: Project
  /**
   * Measured from the window's edge, as both pointer events and `getBoundingClientRect` give it.
   */
  point: { x: number; y: number }
  /** Gets the focus back. */
  trigger: HTMLElement | null
  /** The trigger is the button that opens and closes the menu. */
  toggle: boolean
}

/**
 * One object serves all rows, which is why the calls name their project. It should stay the same
 * object between renders: `memo` compares props by identity, and a new one would redraw every row.
 */
export interface RowActions {
  /**
   * `null` closes the menu.
   */
  openMenu(target: MenuTarget | null): void
  /** Which project has its name in a field. */
  setRenaming(id: string | null): void
  rename(id: string, name: string): Promise<void>
  remove(project: Project): void
}

interface Props {
  project: Project
  /**
   * Only sets how late the row fades in.
   */
  index: number
  /** The project's colour. */
  dot: string
  /** Where the row leads. */
  to: string
  wsBase: string
  /** Nothing can be pointed at without pressing it. */
  isPhone: boolean
  canRename: boolean
  canDelete: boolean
  isCurrent: boolean
  isGenerating: boolean
  isFavourite: boolean
  /**
   * Keeps the tools in place while the pointer is away in the menu; otherwise the button that
   * opened it would vanish.
   */
  isMenuOpen: boolean
  isRenaming: boolean
  actions: RowActions
}

/** Once the boards show, the mark is on one of them. */
function rowLook(isCurrent: boolean, isExpanded: boolean) {
  if (!isCurrent) return 'text-muted hover:bg-hover hover:text-ink'
  return isExpanded ? 'text-ink hover:bg-hover' : 'bg-press text-ink'
}

/**
 * Two shortcuts into the project. The second leads to the messages for a case and to the roadmap
 * for any other project.
 */
function QuickLinks({ project, wsBase }: Pick<Props, 'project' | 'wsBase'>) {
  const t = useText()
  const { id, name } = project
  const at = (view: string) => `${wsBase}/projects/${id}?view=${view}`
  return (
    <>
      <RowLink
        to={at('documents')}
        icon={FileText}
        tip={t('sidebar.documents')}
        label={t('sidebar.openProjectDocuments', { name })}
      />
      {isCase(project) ? (
        <RowLink
          to={at('messages')}
          icon={Mail}
          tip={t('case.messages')}
          label={t('sidebar.openCaseMessages', { name })}
        />
      ) : (
        <RowLink
          to={at('roadmap')}
          icon={Milestone}
          tip={t('toolbar.roadmap')}
          label={t('sidebar.openProjectRoadmap', { name })}
        />
      )}
    </>
  )
}

function Row({ project, index, wsBase, dot, isCurrent, isMenuOpen, isRenaming, actions, ...row }: Props) {
  const t = useText()
  const { id, name } = project
  // The tools of a row exist only while somebody is at it: a workspace can have hundreds of rows.
  const [isPointed, setPointed] = useState(false)
  // Only focus that `hasKeyboardFocus` accepts brings the tools. On blur the state stays true if
  // the focus moves to something else in the row, so tabbing from the link to the tools does not
  // remove them on the way. Focus that leaves the page has no related target and counts as gone.
  const [hasFocus, setFocus] = useState(false)
  const [isExpanded, setExpanded] = useState(false)
  // Any one of the three is enough, but renaming beats them all, which leaves the line to the
  // field.
  const showsTools = (isPointed || hasFocus || isMenuOpen) && !isRenaming
  const scopesId = `scopes-${id}`
  // Empty while renaming, as the field then takes the link's place.
  const link = useRef<HTMLAnchorElement>(null)
  const wasRenaming = useRef(false)
  // On the first run `wasRenaming` is false, so a newly mounted row takes no focus. The check for
  // the body matters when somebody ended the renaming by pressing elsewhere: the focus is there
  // already and must not be pulled back.
  useEffect(() => {
    // The field took the focus with it.
    if (wasRenaming.current && document.activeElement === document.body) link.current?.focus()
    wasRenaming.current = isRenaming
  }, [isRenaming])

  // For a right click or the keyboard. The name's link is the first `a` in the line, before the
  // quick links, so it gets the focus back. During renaming there is no link and the trigger is
  // `null`.
  const openMenu = (point: MenuTarget['point'], line: Element) =>
    actions.openMenu({ project, point, trigger: line.querySelector('a'), toggle: false })
  // Opens the menu 4 px under the button's left corner, so a bottom edge at 100 gives 104. A press
  // while it is open sends `null` instead.
  const toggleMenu = ({ currentTarget }: MouseEvent<HTMLElement>) => {
    const { left, bottom } = currentTarget.getBoundingClientRect()
    actions.openMenu(
      isMenuOpen ? null : { project, point: { x: left, y: bottom + 4 }, trigger: currentTarget, toggle: true },
    )
  }
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    // The field is inside the line, so its keys bubble up here. Without this, Delete would remove
    // the project while somebody corrects its name.
    if (isRenaming) return
    // Keys pressed on the tools arrive here as well, so the menu is placed by the element that had
    // the key. The boards stand outside the line, and their keys do not come by.
    if (isContextMenuKey(event)) openMenu(keyboardMenuAnchor(event.target as Element), event.currentTarget)
    else if (event.key === 'F2' && row.canRename) actions.setRenaming(id)
    else if (event.key === 'Delete' && row.canDelete) actions.remove(project)
    else return
    // Reached only when a key was used. Others leave above, untouched, so Tab and Enter keep
    // working.
    event.preventDefault()
    event.stopPropagation()
  }

  // Rows out of sight are not rendered by the browser; the 32 px stand in for their height until
  // it is known, and match the line's `h-8`. The unfold button names the list in `aria-controls`
  // only while that list exists.
  return (
    <li
      className="animate-card-enter [contain-intrinsic-size:auto_32px] [content-visibility:auto]"
      style={{ animationDelay: `${Math.min(index * DELAY_MS, LONGEST_DELAY_MS)}ms` }}
    >
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions */}
      <div
        className={`flex h-8 items-center rounded-md pr-1 transition ${rowLook(isCurrent, isExpanded)}`}
        // At once: a press that finds the old row, and not what replaced it, is lost.
        onPointerEnter={() => flushSync(() => setPointed(true))}
        onPointerLeave={() => setPointed(false)}
        onFocus={({ target }) => setFocus(hasKeyboardFocus(target))}
        onBlur={({ currentTarget, relatedTarget }) => setFocus(currentTarget.contains(relatedTarget))}
        onContextMenu={(event) => {
          // Keeps the browser's own menu from opening over this one.
          event.preventDefault()
          openMenu({ x: event.clientX, y: event.clientY }, event.currentTarget)
        }}
        onKeyDown={onKeyDown}
      >
        {isCase(project) ? (
          <span className="w-4.5 shrink-0" />
        ) : (
          <button
            type="button"
            aria-label={t(isExpanded ? 'sidebar.collapseProjectScopes' : 'sidebar.expandProjectScopes', { name })}
            aria-expanded={isExpanded}
            aria-controls={isExpanded ? scopesId : undefined}
            className="grid h-8 w-4.5 shrink-0 place-items-center rounded-sm text-faint -outline-offset-2 hover:text-ink"
            onClick={() => setExpanded(!isExpanded)}
          >
            <ChevronRight size={14} aria-hidden className={`transition ${isExpanded ? 'rotate-90' : ''}`} />
          </button>
        )}
        {isRenaming ? (
          <InlineRenameInput
            name={name}
            onCommit={(next) => actions.rename(id, next)}
            onCancel={() => actions.setRenaming(null)}
          />
        ) : (
          <Link
            ref={link}
            to={row.to}
            aria-current={isCurrent ? 'page' : undefined}
            className="flex h-8 min-w-0 flex-1 items-center gap-2 rounded-md pl-1 -outline-offset-2"
          >
            {row.isGenerating ? (
              <LoaderCircle size={12} aria-hidden className="-mx-0.5 shrink-0 animate-spin text-ai" />
            ) : (
              <span className={`size-2 shrink-0 rounded-xs ${dot} ${isCurrent ? '' : 'opacity-70'}`} />
            )}
            {isPointed ? (
              <Tooltip text={name} onlyWhenTruncated className="min-w-0">
                <span className="truncate">{name}</span>
              </Tooltip>
            ) : (
              <span className="truncate">{name}</span>
            )}
          </Link>
        )}
        {showsTools && <QuickLinks project={project} wsBase={wsBase} />}
        {(showsTools || (row.isPhone && !isRenaming)) && (
          <RowButton
            icon={Ellipsis}
            tip={t('sidebar.moreActions')}
            label={t('sidebar.projectActions', { name })}
            aria-haspopup="menu"
            aria-expanded={isMenuOpen}
            onClick={toggleMenu}
          />
        )}
        {/* The last one: a mark that stays must not move when the others come. */}
        {(showsTools || (row.isFavourite && !isRenaming)) && (
          <RowButton
            icon={Star}
            iconClassName={row.isFavourite ? 'fill-amber text-amber' : ''}
            tip={t(row.isFavourite ? 'sidebar.unfavorite' : 'sidebar.favorite')}
            label={t(row.isFavourite ? 'sidebar.unfavoriteProject' : 'sidebar.favoriteProject', { name })}
            onClick={() => toggleFavoriteProject(id)}
          />
        )}
      </div>
      {isExpanded && <ScopeList id={scopesId} project={project} />}
    </li>
  )
}

/** Going to another project draws two rows anew, and not three hundred. */
export const ProjectRow = memo(Row)
