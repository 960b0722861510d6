/*
 * Draws the trail that names the current place. The start of the trail is chosen in order: an
 * administration page if one is open, else the organisation and workspace, else a general home
 * link. A section, a page outside the workspaces or a project is then added behind it. The project
 * search is keyed by the project's id, so moving to another project mounts it afresh and closed.
 */
import { LayoutDashboard } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useOptionalAdmin } from '../../contexts/admin-tab.tsx'
import { useText } from '../../core/i18n.ts'
import type { FramePlace } from '../frame/frame-place.ts'
import { workspaceSectionFromPath } from '../frame/section.ts'
import { useProjectList } from '../projects/project-list.ts'
import { ADMIN_NAV_GROUPS } from '../sidebar/admin-nav.ts'
import { BreadcrumbProjectSearch } from './BreadcrumbProjectSearch.tsx'

/**
 * Hidden from screen readers, which would otherwise read out the slash between the steps.
 */
const Separator = ({ className = '' }: { className?: string }) => (
  <span aria-hidden className={`shrink-0 text-faint ${className}`}>
    /
  </span>
)

/**
 * Being last changes only the look; the step stays a link. The min-w-0 lets it shrink inside the
 * flex row so that a long name is truncated.
 */
const Crumb = ({ to, isLast, children }: { to: string; isLast: boolean; children: ReactNode }) => (
  <Link
    to={to}
    className={`flex min-w-0 items-center gap-2 truncate rounded-sm transition hover:text-ink ${isLast ? 'font-semibold text-ink' : 'text-muted'}`}
  >
    {children}
  </Link>
)

/** The pages that stand in no workspace. */
const PAGES_OUTSIDE = [
  [/^\/settings$/, 'sidebar.settings'],
  [/^\/feedback(\/|$)/, 'feedback.mine'],
  [/^\/o\/[^/]+\/settings\/?$/, 'orgSettings.title'],
] as const

/** Names the place of the screen, each step a way back. */
export function Breadcrumb({ place }: { place: FramePlace }) {
  const t = useText()
  const { isInside, orgName, wsName, wsBase, pathname, projectId } = place
  const { projects } = useProjectList()
  // Undefined without a project id, and also while the list does not contain that project; the
  // trail then shows the section instead.
  const project = projects.find(({ id }) => id === projectId)
  // A found project takes the place of the section, so the two do not appear together.
  const section = isInside && !project ? workspaceSectionFromPath(pathname, wsBase) : null
  // Takes the text key of the first pattern that fits. '/feedback/12' fits the second one but
  // '/feedbacks' does not, because a slash or the end has to follow.
  const pageOutside = PAGES_OUTSIDE.find(([path]) => path.test(pathname))?.[1]
  const adminTab = useOptionalAdmin()?.adminTab
  // Without an admin context the tab is undefined, no page is found and the ordinary trail is
  // drawn.
  const adminPage = ADMIN_NAV_GROUPS.flatMap(({ tabs }) => tabs).find(({ id }) => id === adminTab)
  return (
    <nav
      aria-label={t('sidebar.breadcrumb')}
      className={`min-w-0 items-center gap-2 ${project ? 'hidden md:flex' : 'hidden min-[480px]:flex'}`}
    >
      {adminPage ? (
        <>
          <span className="text-muted">{t('admin.nav.administration')}</span>
          <Separator />
          <span className="truncate font-semibold">{t(adminPage.label)}</span>
        </>
      ) : isInside ? (
        <>
          <span className="hidden max-w-48 truncate text-muted xl:inline">{orgName}</span>
          <Separator className="hidden xl:inline" />
          {/* Beside a project's name and board there is not always room for all. */}
          <span className={`min-w-0 ${project ? 'hidden xl:flex' : 'flex'}`}>
            <Crumb to={wsBase} isLast={!project && !section}>
              <span className="truncate">{wsName}</span>
            </Crumb>
          </span>
        </>
      ) : (
        <Crumb to={wsBase || '/'} isLast={!pageOutside}>
          <LayoutDashboard size={16} aria-hidden className="shrink-0" />
          <span className="truncate">{t(wsBase ? 'sidebar.cockpit' : 'common.projects')}</span>
        </Crumb>
      )}
      {section && (
        <>
          <Separator />
          <Crumb to={section.to} isLast>
            <span className="truncate">{t(section.label)}</span>
          </Crumb>
        </>
      )}
      {pageOutside && (
        <>
          <Separator />
          <span className="truncate font-semibold">{t(pageOutside)}</span>
        </>
      )}
      {project && (
        <>
          <Separator className="hidden xl:inline" />
          <BreadcrumbProjectSearch key={project.id} current={project} projects={projects} wsBase={wsBase} />
        </>
      )}
    </nav>
  )
}
