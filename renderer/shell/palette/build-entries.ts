import {
  Activity,
  BookOpen,
  Building2,
  CalendarDays,
  FolderCog,
  History,
  LayoutDashboard,
  List,
  LogOut,
  Network,
  Plus,
  Settings,
  SquareKanban,
  Star,
  Terminal,
  UsersRound,
  Workflow,
  type LucideIcon,
} from 'lucide-react'
import type { Project } from '../../api/projects.ts'
import type { Command } from '../../core/features.ts'
import type { Translate } from '../../core/i18n.ts'
import { recentNavLabel, type RecentNavEntry } from '../../core/recent-nav.ts'
import type { TextKey } from '../../core/texts.ts'
import { viewIconOf } from '../views/view-icons.ts'
import type { PaletteAction, PaletteEntry, PaletteSection } from './entries.ts'
import type { PaletteQuery } from './query.ts'
import type { ProjectStructure } from './structure.ts'

export interface PaletteContext {
  t: Translate
  /** Empty outside of a workspace. */
  wsBase: string
  orgSlug: string | undefined
  projects: readonly Project[]
  /** What `projectEntries` made of them. */
  projectRows: readonly PaletteEntry[]
  favourites: ReadonlySet<string>
  recent: readonly RecentNavEntry[]
  commands: readonly Command[]
  canCreate: boolean
  shows: Record<'pipelines' | 'knowledge' | 'team', boolean>
  logout(): unknown
}

const words = (...parts: (string | undefined)[]) => parts.filter(Boolean).join(' ').toLowerCase()

const recentEntries = ({ recent }: PaletteContext): PaletteEntry[] =>
  recent.slice(0, 5).map((visit) => {
    const label = recentNavLabel(visit) ?? visit.viewName
    return {
      id: `recent-${visit.path}`,
      label: label ? `${visit.projectName} · ${label}` : visit.projectName,
      section: 'recent',
      icon: viewIconOf(visit.viewType, History),
      action: { to: visit.path },
      keywords: words(visit.projectName, label, visit.scopeName),
    }
  })

const favouriteEntries = ({ projects, favourites, wsBase }: PaletteContext): PaletteEntry[] =>
  projects
    .filter(({ id }) => favourites.has(id))
    .map(({ id, name }) => ({
      id: `fav-${id}`,
      label: name,
      section: 'favorites',
      icon: Star,
      action: { to: `${wsBase}/projects/${id}` },
      keywords: words('favori star', name),
      projectId: id,
    }))

function viewEntries(wsBase: string, { id, name }: Project, { scopes, views }: ProjectStructure): PaletteEntry[] {
  const scopeNames = new Map(scopes.map((scope) => [scope.id, scope.name]))
  return views.map((view) => {
    const scope = scopeNames.get(view.scopeId)
    return {
      id: `view-${view.id}`,
      label: view.name,
      section: 'projects',
      icon: viewIconOf(view.type, SquareKanban),
      action: { to: `${wsBase}/projects/${id}?scope=${view.scopeId}&view=${view.id}` },
      keywords: words(name, scope, view.name, view.type),
      breadcrumb: scope ? `${name} › ${scope}` : name,
      projectId: id,
      viewType: view.type,
    }
  })
}

const projectEntry = (wsBase: string, { id, name }: Project): PaletteEntry => ({
  id: `project-${id}`,
  label: name,
  section: 'projects',
  icon: SquareKanban,
  action: { to: `${wsBase}/projects/${id}` },
  keywords: words('projet project board kanban', name),
  projectId: id,
})

/** Each project, followed by its views. There can be thousands: this is done once, and not for each letter. */
export const projectEntries = (
  wsBase: string,
  projects: readonly Project[],
  structure: ReadonlyMap<string, ProjectStructure> | undefined,
): PaletteEntry[] =>
  projects.flatMap((project) => {
    const known = structure?.get(project.id)
    return [projectEntry(wsBase, project), ...(known ? viewEntries(wsBase, project, known) : [])]
  })

type Row = [id: string, label: TextKey, icon: LucideIcon, action: PaletteAction, keywords: string, isOffered?: boolean]

const toEntries = (section: PaletteSection, t: Translate, rows: Row[]): PaletteEntry[] =>
  rows
    .filter(([, , , , , isOffered = true]) => isOffered)
    .map(([id, label, icon, action, keywords]) => ({ id, label: t(label), section, icon, action, keywords }))

function pageEntries({ t, wsBase, orgSlug, shows, canCreate, commands, logout }: PaletteContext): PaletteEntry[] {
  const inside = wsBase !== ''
  const at = (path: string) => ({ to: wsBase + path })
  return [
    ...toEntries('navigation', t, [
      [
        'nav-cockpit',
        'cmdPalette.cockpit',
        LayoutDashboard,
        at(''),
        'cockpit accueil home tableau de bord dashboard',
        inside,
      ],
      [
        'nav-ai-workflows',
        'pipelines.sidebar',
        Workflow,
        at('/pipelines'),
        'workflow workflows pipeline pipelines agent automation automatisation orchestration ia ai',
        inside && shows.pipelines,
      ],
      [
        'nav-knowledge',
        'cmdPalette.knowledge',
        BookOpen,
        at('/knowledge'),
        'knowledge base documents savoir',
        inside && shows.knowledge,
      ],
      ['nav-team', 'sidebar.team', UsersRound, at('/team'), 'team equipe members membres agents', inside && shows.team],
      [
        'nav-ai-activity',
        'cmdPalette.aiActivity',
        Activity,
        at('/ai-activity'),
        'ai activité intelligence artificielle',
        inside,
      ],
      [
        'nav-ws-settings',
        'cmdPalette.wsSettings',
        FolderCog,
        at('/settings'),
        'workspace membres equipe settings paramètres',
        inside,
      ],
      [
        'nav-settings',
        'cmdPalette.accountSettings',
        Settings,
        { to: '/settings' },
        'profil mot de passe 2fa compte settings paramètres',
      ],
      [
        'nav-org-settings',
        'cmdPalette.orgSettings',
        Building2,
        { to: `/o/${orgSlug}/settings` },
        'organisation equipe org adresse url slug lien',
        orgSlug !== undefined,
      ],
    ]),
    ...toEntries('actions', t, [
      [
        'action-new-project',
        'cmdPalette.newProject',
        Plus,
        at('/new-project'),
        'créer create new projet project',
        inside && canCreate,
      ],
      ...commands.map(({ id, title, run }): Row => [`command-${id}`, title, Terminal, { run }, '']),
      ['action-logout', 'cmdPalette.logout', LogOut, { run: logout }, 'quitter sortir logout déconnexion sign out'],
    ]),
  ]
}

function slashEntries({ t, wsBase, canCreate }: PaletteContext, command: string): PaletteEntry[] {
  const rows: Row[] = [
    [
      'new',
      'cmdPalette.newProject',
      Plus,
      { to: `${wsBase}/new-project` },
      'créer create new projet project',
      canCreate,
    ],
    ['board', 'cmdPalette.filterBoards', SquareKanban, { type: '/board ' }, 'board kanban'],
    ['list', 'cmdPalette.filterLists', List, { type: '/list ' }, 'list liste'],
    ['calendar', 'cmdPalette.filterCalendar', CalendarDays, { type: '/calendar ' }, 'calendar calendrier'],
    ['pipeline', 'cmdPalette.filterPipelineViews', Workflow, { type: '/pipeline ' }, 'pipeline view vues workflow'],
    [
      'mindmap',
      'cmdPalette.filterMindmaps',
      Network,
      { type: '/mindmap ' },
      'mindmap carte mentale graph graphe nodes relations',
    ],
  ]
  return toEntries(
    'quickActions',
    t,
    rows.filter(([id, , , , keywords]) => id.includes(command) || keywords.includes(command)),
  ).map((entry) => ({ ...entry, id: `slash-${entry.id}` }))
}

/** All rows for what somebody asks, before their letters are compared. */
export function buildEntries(context: PaletteContext, query: PaletteQuery): PaletteEntry[] {
  const { projectRows } = context
  if (query.mode === 'slash') return slashEntries(context, query.search)
  if (query.mode === 'views') return projectRows.filter(({ viewType }) => viewType === query.viewType)
  return [
    ...(query.search ? [] : [...recentEntries(context), ...favouriteEntries(context)]),
    ...projectRows,
    ...pageEntries(context),
  ]
}
