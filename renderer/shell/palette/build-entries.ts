/*
 * Makes the rows of the palette, each with an icon, an action and the words it can be found by.
 * `projectEntries` runs apart from the rest, and its rows come back in through the context.
 * `buildEntries` then goes by the mode of the query and returns slash commands, views of one type,
 * or everything. Rows are neither ranked nor run here. Their ids carry a prefix for their kind,
 * because one project can be a favourite and a project row at once, and the palette tells rows
 * apart by id.
 */
import {
  CalendarDays,
  History,
  List,
  LogOut,
  MessageCircle,
  Network,
  Plus,
  SquareKanban,
  Star,
  Terminal,
  Workflow,
  type LucideIcon,
} from 'lucide-react'
import type { Project } from '../../api/projects.ts'
import type { Command } from '../../core/features.ts'
import type { Translate } from '../../core/i18n.ts'
import { phrase } from '../../core/names.ts'
import { recentNavLabel, type RecentNavEntry } from '../../core/recent-nav.ts'
import type { TextKey } from '../../core/texts.ts'
import { inWorkspace, type Destination } from '../frame/destinations.ts'
import { viewIconOf } from '../views/view-icons.ts'
import type { PaletteAction, PaletteEntry, PaletteSection } from './entries.ts'
import type { PaletteQuery } from './query.ts'
import type { ProjectStructure } from './structure.ts'

export interface PaletteContext {
  t: Translate
  /** Empty outside of a workspace. */
  wsBase: string
  projects: readonly Project[]
  /** What `projectEntries` made of them. */
  projectRows: readonly PaletteEntry[]
  /**
   * The ids of projects.
   */
  favourites: ReadonlySet<string>
  recent: readonly RecentNavEntry[]
  destinations: readonly Destination[]
  /**
   * Already narrowed to those whose needs are met; only their address is still tested here.
   */
  commands: readonly Command[]
  canCreate: boolean
  /** Missing where there is no chat. */
  openChat?: (() => void) | undefined
  logout(): unknown
}

/**
 * Leaves out missing and empty parts: `words('Shop', undefined, 'Board')` gives `shop board`.
 */
const words = (...parts: (string | undefined)[]) => parts.filter(Boolean).join(' ').toLowerCase()

/**
 * Takes the first five visits in the order given, without sorting them.
 */
const recentEntries = ({ recent }: PaletteContext): PaletteEntry[] =>
  recent.slice(0, 5).map((visit) => {
    // If neither the label nor the name of the view has any text, the row shows the project name
    // alone, without the dot.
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

/**
 * Keeps the order of `projects`. A favourite that is not among them gives no row.
 */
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

/**
 * One row for each view, which opens the project at that scope and view. These rows carry the
 * `viewType` that the `views` mode selects by.
 */
function viewEntries(wsBase: string, { id, name }: Project, { scopes, views }: ProjectStructure): PaletteEntry[] {
  // Made once for the project, so that each view finds its scope without going through the list.
  const scopeNames = new Map(scopes.map((scope) => [scope.id, scope.name]))
  return views.map((view) => {
    // Undefined if the scope is not in the list. The keywords then go without it, and the
    // breadcrumb shows just the project.
    const scope = scopeNames.get(view.scopeId)
    return {
      id: `view-${view.id}`,
      label: view.name,
      section: 'projects',
      icon: viewIconOf(view.type, SquareKanban),
      action: { to: `${wsBase}/projects/${id}?scope=${view.scopeId}&view=${view.id}` },
      keywords: words(name, scope, view.name, view.type),
      breadcrumb: scope ? phrase(name, ' › ', scope) : name,
      projectId: id,
      viewType: view.type,
    }
  })
}

/**
 * Has no `viewType`, so a query for one type of view leaves it out.
 */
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
    // Without a known structure the project still gets its own row. Its views join once this is
    // called with them.
    const known = structure?.get(project.id)
    return [projectEntry(wsBase, project), ...(known ? viewEntries(wsBase, project, known) : [])]
  })

/**
 * Short form of a row whose label is a text key. `isOffered` is last and optional, so only rows
 * that depend on something need to give it.
 */
type Row = [id: string, label: TextKey, icon: LucideIcon, action: PaletteAction, keywords: string, isOffered?: boolean]

/**
 * A missing `isOffered` is read as true. Without that default, rows that leave it out, such as the
 * logout, would be filtered away.
 */
const toEntries = (section: PaletteSection, t: Translate, rows: Row[]): PaletteEntry[] =>
  rows
    .filter(([, , , , , isOffered = true]) => isOffered)
    .map(([id, label, icon, action, keywords]) => ({ id, label: t(label), section, icon, action, keywords }))

/** Outside of a workspace there is nowhere to create one. */
const newProject = (id: string, { wsBase, canCreate }: PaletteContext): Row => [
  id,
  'cmdPalette.newProject',
  Plus,
  { to: `${wsBase}/new-project` },
  'créer create new projet project',
  wsBase !== '' && canCreate,
]

/**
 * The logout gets a call of its own, because `isGrave` is put on each row that call returns. It
 * shares the section `actions` with the rows before it and comes last.
 */
function pageEntries(context: PaletteContext): PaletteEntry[] {
  const { t, wsBase, destinations, commands, openChat, logout } = context
  return [
    ...toEntries(
      'navigation',
      t,
      destinations.map(({ id, label, icon, to, words: more }): Row => [id, label, icon, { to }, more]),
    ),
    ...toEntries('actions', t, [
      newProject('action-new-project', context),
      ...(openChat
        ? [
            [
              'action-chat',
              'appChat.open',
              MessageCircle,
              { run: openChat },
              'chat message conversation pell',
            ] satisfies Row,
          ]
        : []),
      ...commands.map(({ id, title, to, icon = Terminal, words: more = '' }): Row => {
        // An empty address leaves the command out, as it would lead nowhere.
        const address = inWorkspace(wsBase, to)
        return [`command-${id}`, title, icon, { to: address }, more, address !== '']
      }),
    ]),
    ...toEntries('actions', t, [
      [
        'action-logout',
        'cmdPalette.logout',
        LogOut,
        { run: logout },
        'quitter sortir logout log out déconnexion deconnexion se deconnecter sign out signout',
      ],
    ]).map((entry) => ({ ...entry, isGrave: true })),
  ]
}

/**
 * The rows for what follows a slash. Apart from the one for a new project, they write text such as
 * `/board ` into the field. The command may match anywhere in the id or the keywords: `cal` finds
 * the calendar by its id, and `kanban` the boards by a keyword. An empty command matches them all.
 */
function slashEntries(context: PaletteContext, command: string): PaletteEntry[] {
  const rows: Row[] = [
    newProject('new', context),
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
  // The prefix is added after the match. If it came before, typing `slash` would match each row by
  // its id.
  return toEntries(
    'quickActions',
    context.t,
    rows.filter(([id, , , , keywords]) => id.includes(command) || keywords.includes(command)),
  ).map((entry) => ({ ...entry, id: `slash-${entry.id}` }))
}

/** All rows for what somebody asks, before their letters are compared. */
export function buildEntries(context: PaletteContext, query: PaletteQuery): PaletteEntry[] {
  // Favourites and recent visits are added only while nothing is searched for. During a search,
  // favourites would repeat projects that `projectRows` already holds.
  const { projectRows } = context
  if (query.mode === 'slash') return slashEntries(context, query.search)
  // Selects by type alone. The rest of the query is compared later, by `rankEntries`.
  if (query.mode === 'views') return projectRows.filter(({ viewType }) => viewType === query.viewType)
  return [
    ...(query.search ? [] : [...recentEntries(context), ...favouriteEntries(context)]),
    ...projectRows,
    ...pageEntries(context),
  ]
}
