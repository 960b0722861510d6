import { History, Plus, Search, Star, X } from 'lucide-react'
import type { Project } from '../../api/projects.ts'
import { useWorkspaceUiPreferences } from '../../contexts/workspace-ui-preferences.ts'
import { useText } from '../../core/i18n.ts'
import { clearRecentNav } from '../../core/recent-nav.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import type { ProjectKind } from '../frame/slots.ts'
import { openPalette } from '../palette/open-palette.ts'
import { isFilled } from '../Slot.tsx'
import { useFavoriteProjects } from '../projects/favourites.ts'
import { useProjectList } from '../projects/project-list.ts'
import { recentPlaceLabel, recentPlaces, useRecentVisits } from '../projects/recent-places.ts'
import { isCase, useProjectLinks } from '../projects/project-links.ts'
import { ProjectTree } from '../tree/ProjectTree.tsx'
import { ViewIcon } from '../views/icons.tsx'
import { SidebarLink, SidebarSectionHeader } from './Section.tsx'
import { paletteShortcutLabel } from './shortcut-labels.ts'

const TEXTS = {
  project: { title: 'common.projects', create: 'sidebar.newProject' },
  case: { title: 'common.cases', create: 'sidebar.newCase' },
} as const

interface TreeProps {
  kind: ProjectKind
  projects: readonly Project[]
  /** Missing for those who may not create any. */
  onCreate: ((kind: ProjectKind) => void) | undefined
}

function TreeSection({ kind, projects, onCreate }: TreeProps) {
  const t = useText()
  const { title, create } = TEXTS[kind]
  const add = onCreate && (
    <IconButton icon={<Plus />} label={t(create)} size="sm" className="-mr-1" onClick={() => onCreate(kind)} />
  )
  return (
    <section className="grid grid-cols-1 gap-px">
      <SidebarSectionHeader action={add}>{t(title)}</SidebarSectionHeader>
      <ProjectTree kind={kind} projects={projects} />
      {onCreate && (
        <button
          type="button"
          className="flex h-8 items-center gap-1 rounded-md pr-2 pl-4.5 text-faint transition hover:bg-hover hover:text-ink"
          onClick={() => onCreate(kind)}
        >
          <Plus size={16} aria-hidden />
          {t(create)}
        </button>
      )}
    </section>
  )
}

function Favourites({ projects }: { projects: readonly Project[] }) {
  const t = useText()
  const linkOf = useProjectLinks()
  const favourites = useFavoriteProjects()
  const shown = projects.filter(({ id }) => favourites.has(id))
  if (shown.length === 0) return null
  return (
    <section className="grid grid-cols-1 gap-px">
      <SidebarSectionHeader icon={Star}>{t('sidebar.favorites')}</SidebarSectionHeader>
      {shown.map((project) => (
        <SidebarLink key={project.id} to={linkOf(project)} mark={<span className="size-2 rounded-full bg-amber" />}>
          {project.name}
        </SidebarLink>
      ))}
    </section>
  )
}

function Recent({ projects }: { projects: readonly Project[] }) {
  const t = useText()
  const shown = recentPlaces(useRecentVisits(), projects)
  if (shown.length === 0) return null
  const clear = (
    <IconButton
      icon={<X />}
      label={t('sidebar.clearRecent')}
      size="sm"
      className="-mr-1 opacity-0 group-hover:opacity-100 focus-visible:opacity-100 pointer-coarse:opacity-100"
      onClick={clearRecentNav}
    />
  )
  return (
    <section className="group grid grid-cols-1 gap-px">
      <SidebarSectionHeader icon={History} action={clear}>
        {t('sidebar.recent')}
      </SidebarSectionHeader>
      {shown.map((entry) => (
        <SidebarLink
          key={entry.path}
          to={entry.path}
          mark={<ViewIcon type={entry.viewType} other={History} size={14} aria-hidden />}
        >
          {recentPlaceLabel(entry)}
        </SidebarLink>
      ))}
    </section>
  )
}

/** Everything in the workspace that somebody may want to go to. */
export function WorkspaceNavigation({ onCreateOpen }: { onCreateOpen(kind: ProjectKind): void }) {
  const t = useText()
  const { projects } = useProjectList()
  const { can } = useWorkspaceUiPreferences()
  const onCreate = can('project.create') && isFilled('createProject') ? onCreateOpen : undefined
  return (
    <div className="grid grid-cols-1 gap-4">
      <button
        type="button"
        className="flex h-8 items-center gap-2 rounded-lg border border-line bg-surface px-2.5 text-faint transition hover:border-line-strong hover:text-muted"
        onClick={openPalette}
      >
        <Search size={14} aria-hidden className="shrink-0" />
        <span className="min-w-0 flex-1 truncate text-left">{t('sidebar.jumpTo')}</span>
        <kbd className="rounded-xs border border-line px-1 font-sans text-2xs">{paletteShortcutLabel()}</kbd>
      </button>
      <TreeSection kind="project" projects={projects.filter((project) => !isCase(project))} onCreate={onCreate} />
      <TreeSection kind="case" projects={projects.filter(isCase)} onCreate={onCreate} />
      <Favourites projects={projects} />
      <Recent projects={projects} />
    </div>
  )
}
