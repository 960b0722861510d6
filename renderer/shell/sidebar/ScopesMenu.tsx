/*
 * Shows one project's boards in a menu that is portalled to the body and placed against the row
 * that opened it. useProjectScopes supplies a list, an error or neither yet, and the content
 * follows: a retry button, a loading line, a note that there are none, or links. When takesFocus
 * is set, the focus moves in once the list or the error has arrived. Picking a board calls onPick,
 * whereas ArrowLeft, Escape and Tab call onLeave.
 */
import { useEffect, useEffectEvent, type KeyboardEvent, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import { Link } from 'react-router'
import type { Project } from '../../api/projects.ts'
import { useText } from '../../core/i18n.ts'
import { useAnchored } from '../../ui/behaviour/anchored.ts'
import { keepPressesInside, LAYERS, PORTAL } from '../../ui/behaviour/layers.ts'
import { moveInMenu, navigableItems } from '../../ui/menu/keyboard.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { scopeHref, useCurrentScope, useProjectScopes } from '../projects/project-scopes.ts'
import { ScopeIcon } from '../views/icons.tsx'

const MARGIN = 8
/**
 * The pixel width of the w-56 class below, at a root font size of 16px; change them together.
 */
const WIDTH = 224

/** Beside its row, with the first board on the row's height. */
const placeBeside = (row: HTMLElement) => () => {
  const { top } = row.getBoundingClientRect()
  // The right edge comes from the surrounding menu, as the row may be narrower than it. The row
  // must therefore sit inside an element with the role menu.
  const { right } = row.closest('[role="menu"]')!.getBoundingClientRect()
  // The lower limit reserves 200px instead of measuring the menu. In a window 800 high, a row at
  // 700 gives min(694, 600) = 600; in one only 150 high, the inner Math.max keeps top at 8.
  return {
    left: Math.min(right + 4, window.innerWidth - WIDTH - MARGIN),
    top: Math.min(Math.max(MARGIN, top - 6), Math.max(MARGIN, window.innerHeight - 200)),
  }
}

interface Props {
  project: Project
  row: HTMLElement
  takesFocus: boolean
  menuRef: RefObject<HTMLDivElement | null>
  onPick(): void
  /** Back to the row. */
  onLeave(): void
  /**
   * Travels with onPointerLeave in the rest props straight to the menu's element.
   */
  onPointerEnter(): void
  onPointerLeave(): void
}

/** The boards of a project, beside its row in the menu of projects. */
export function ScopesMenu({ project, row, takesFocus, menuRef, onPick, onLeave, ...pointer }: Props) {
  const t = useText()
  const { wsBase } = useFramePlace()
  const { scopes, error, retry } = useProjectScopes(project.id)
  const current = useCurrentScope(scopes, project.id)
  useAnchored(menuRef, { current: row }, placeBeside(row))

  // An empty list counts as ready too, since an array is truthy even with nothing in it.
  const isReady = Boolean(scopes ?? error)
  const enter = useEffectEvent(() => {
    const menu = menuRef.current
    // Focus that is already inside stays where it is, and a menu without items takes none.
    if (takesFocus && menu && !menu.contains(document.activeElement)) navigableItems(menu)[0]?.focus()
  })
  useEffect(() => {
    if (!isReady) return
    const frame = requestAnimationFrame(() => enter())
    // A menu that closes before the frame comes must not pull the focus afterwards.
    return () => cancelAnimationFrame(frame)
  }, [isReady])

  const onKeyDown = (event: KeyboardEvent) => {
    // React hands the keys of this menu to the menu that drew it.
    event.stopPropagation()
    // Tab is treated like ArrowLeft: the browser's own step is prevented and the focus goes back
    // to the row. Other keys are left to moveInMenu, which gets the native event.
    if (!['ArrowLeft', 'Escape', 'Tab'].includes(event.key)) return moveInMenu(menuRef.current!, event.nativeEvent)
    event.preventDefault()
    onLeave()
  }
  return createPortal(
    <div
      {...PORTAL}
      {...pointer}
      {...keepPressesInside}
      ref={menuRef}
      role="menu"
      tabIndex={-1}
      aria-label={t('sidebar.projectScopesMenu', { name: project.name })}
      className={`quillon-dropdown quillon-menu max-h-[min(320px,100vh-16px)] w-56 animate-fade-in overflow-y-auto ${LAYERS.dropdown}`}
      onKeyDown={onKeyDown}
    >
      <div role="presentation" className="quillon-menu-label">
        {t('sidebar.scopes')}
      </div>
      {error ? (
        <>
          <p role="alert" className="px-2.5 py-1.5 text-xs text-muted">
            {error}
          </p>
          <button type="button" role="menuitem" className="quillon-menu-item" onClick={retry}>
            {t('common.retry')}
          </button>
        </>
      ) : !scopes ? (
        <p role="status" className="px-2.5 py-1.5 text-muted">
          {t('sidebar.scopesLoading')}
        </p>
      ) : scopes.length === 0 ? (
        <p className="px-2.5 py-1.5 text-muted">{t('sidebar.noScopes')}</p>
      ) : (
        scopes.map((scope) => (
          <Link
            key={scope.id}
            to={scopeHref(wsBase, scope)}
            role="menuitem"
            aria-current={scope.id === current ? 'page' : undefined}
            className="quillon-menu-item aria-[current]:font-semibold"
            onClick={onPick}
          >
            <ScopeIcon type={scope.type} size={16} aria-hidden className="shrink-0 text-muted" />
            <span className="truncate">{scope.name}</span>
          </Link>
        ))
      )}
    </div>,
    document.body,
  )
}
