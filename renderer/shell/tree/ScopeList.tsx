/*
 * Shows the boards of one project as links. ScopeList gets them from useProjectScopes, asks
 * useCurrentScope which one is open and lets ScopeLink draw each. Without boards to show, a note
 * takes their place: an error with a retry button, a loading text or a text that there are none.
 */
import { Link } from 'react-router'
import type { Project } from '../../api/projects.ts'
import type { Scope } from '../../api/scopes.ts'
import { useText } from '../../core/i18n.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { scopeHref, useCurrentScope, useProjectScopes } from '../projects/project-scopes.ts'
import { ScopeIcon } from '../views/icons.tsx'

const NOTE = 'px-2 py-1 text-xs text-faint'

/**
 * The aria-[current] classes match whenever the attribute is present, whatever its value. A board
 * that isn't open therefore gets undefined, which leaves the attribute out; React would write
 * false as text and the row would look open.
 */
function ScopeLink({ scope, wsBase, isCurrent }: { scope: Scope; wsBase: string; isCurrent: boolean }) {
  return (
    <Link
      to={scopeHref(wsBase, scope)}
      aria-current={isCurrent ? 'page' : undefined}
      className="flex h-7 items-center gap-2 rounded-md px-2 text-muted -outline-offset-2 transition hover:bg-hover hover:text-ink aria-[current]:bg-press aria-[current]:text-ink"
    >
      <ScopeIcon type={scope.type} size={14} aria-hidden className="shrink-0" />
      <span className="truncate">{scope.name}</span>
    </Link>
  )
}

/** The boards below an expanded project. */
export function ScopeList({ id, project }: { id: string; project: Project }) {
  const t = useText()
  const { wsBase } = useFramePlace()
  // An error wins over scopes that may be there as well, and missing scopes count as loading, so
  // only an empty array says that the project has no boards.
  const { scopes, error, retry } = useProjectScopes(project.id)
  const current = useCurrentScope(scopes, project.id)
  return (
    <div id={id} className="mb-1 ml-4 grid grid-cols-1 gap-px border-l border-line pl-2">
      {error ? (
        <div role="alert" className={NOTE}>
          {error}{' '}
          <button type="button" className="text-accent-text hover:underline" onClick={retry}>
            {t('common.retry')}
          </button>
        </div>
      ) : !scopes ? (
        <div role="status" className={NOTE}>
          {t('sidebar.scopesLoading')}
        </div>
      ) : scopes.length === 0 ? (
        <div className={NOTE}>{t('sidebar.noScopes')}</div>
      ) : (
        scopes.map((scope) => (
          <ScopeLink key={scope.id} scope={scope} wsBase={wsBase} isCurrent={scope.id === current} />
        ))
      )}
    </div>
  )
}
