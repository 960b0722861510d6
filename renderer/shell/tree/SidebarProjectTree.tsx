/*
 * Draws the sidebar's tree of projects, boards and links. useSidebarPlaces supplies the places
 * from what is unfolded, Tree lays them out as rows and reports folding, opening, keys and menu
 * requests, and PlaceEntry fills each row. The state here says what is unfolded, whose menu is
 * open, what is being renamed and what is to be deleted. Keys and the menu set the same state, so
 * both lead to the same name field and the same ProjectDeletion, while renaming and copying go
 * through useProjectChanges.
 */
import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import type { Project } from '../../api/projects.ts'
import { useText } from '../../core/i18n.ts'
import { clearRecentNav } from '../../core/recent-nav.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import type { Ids } from '../../ui/rows/choice.ts'
import { Tree } from '../../ui/rows/Tree.tsx'
import { PHONE_WIDTH, useMediaQuery } from '../../ui/behaviour/useMediaQuery.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import type { ProjectKind } from '../frame/slots.ts'
import { useFavoriteProjects } from '../projects/favourites.ts'
import { useProjectLinks } from '../projects/project-links.ts'
import { scopeHref } from '../projects/project-scopes.ts'
import { useGeneratingProjects } from '../tasks/generating-projects.ts'
import { InlineRenameInput } from './InlineRenameInput.tsx'
import { PlaceEntry } from './PlaceEntry.tsx'
import { heightOf, SECTIONS, type Place } from './places.ts'
import { useProjectChanges } from './project-changes.ts'
import { useProjectRights } from './project-rights.ts'
import { ProjectDeletion } from './ProjectDeletion.tsx'
import { ProjectMenu, type MenuTarget } from './ProjectMenu.tsx'
import { ProjectActionsButton, ProjectTools } from './ProjectTools.tsx'
import { referenceOfPlace } from './references.ts'
import './tree.css'
import { useSidebarPlaces } from './useSidebarPlaces.ts'

/**
 * Only projects, boards and links have a name; create, loading and note rows give an empty one.
 */
const nameOf = (place: Place) => {
  if (place.kind === 'project') return place.project.name
  if (place.kind === 'board') return place.scope.name
  return place.kind === 'link' ? place.label : ''
}

/** The projects and cases of the workspace with all that can be done to them, then the way back to some of them. */
export function SidebarProjectTree({ onCreate }: { onCreate: ((kind: ProjectKind) => void) | undefined }) {
  const t = useText()
  const navigate = useNavigate()
  // projectId decides which row is the current one. A link is compared by the project it belongs
  // to, any other row by its own id.
  const { wsBase, projectId } = useFramePlace()
  const favourites = useFavoriteProjects()
  const generating = useGeneratingProjects()
  const rightsOf = useProjectRights()
  const linkOf = useProjectLinks()
  const changes = useProjectChanges()
  const isPhone = useMediaQuery(PHONE_WIDTH)
  const [openIds, setOpenIds] = useState<Ids>(new Set())
  const [menu, setMenu] = useState<MenuTarget | null>(null)
  // The project row with this id shows the name field and goes without its tools until the
  // renaming ends.
  const [renamingId, setRenamingId] = useState<string | null>(null)
  const [doomed, setDoomed] = useState<Project | null>(null)
  // A create row would have nothing to call without onCreate, so the hook is told whether there is
  // one.
  const { places, currentId } = useSidebarPlaces(openIds, onCreate !== undefined)

  // Projects, boards and links change the address, a create row passes its section to onCreate,
  // and a note tries again if it has a retry. A loading row does nothing.
  const open = (place: Place) => {
    if (place.kind === 'project') void navigate(linkOf(place.project))
    else if (place.kind === 'board') void navigate(scopeHref(wsBase, place.scope))
    else if (place.kind === 'link') void navigate(place.to)
    else if (place.kind === 'create') onCreate?.(place.section)
    else if (place.kind === 'note') place.retry?.()
  }
  // Serves both ProjectTools and the separate button for phones, so the menu opens and closes in
  // the same way from either.
  const menuOf = (project: Project) => {
    const isMenuOpen = project.id === menu?.project.id
    const onMenu = (button: HTMLElement) => {
      // Places the menu at the button's left edge, 4 pixels below it: a button that ends at 100
      // puts the menu at 104. The values are relative to the window, not to the scrolled content.
      const { left, bottom } = button.getBoundingClientRect()
      // Pressing the button of the open menu closes it, and pressing another project's button
      // moves the menu there. toggle is true for a menu opened by such a button and false for one
      // that Tree asks for.
      setMenu(isMenuOpen ? null : { project, point: { x: left, y: bottom + 4 }, trigger: button, toggle: true })
    }
    return { project, isMenuOpen, onMenu }
  }

  return (
    <nav aria-label={t('common.projects')} className="project-tree min-h-0 flex-1">
      <Tree
        label={t('common.projects')}
        rows={places}
        childrenOf={(place) => (place.kind === 'project' ? place.boards : undefined)}
        openIds={openIds}
        onFold={({ id }, isOpen) => {
          // Needs a copy, because React takes the same Set object for an unchanged state and would
          // not draw the tree again.
          const next = new Set(openIds)
          if (isOpen) next.add(id)
          else next.delete(id)
          setOpenIds(next)
        }}
        nameOf={nameOf}
        rowHeight={heightOf}
        place={`sidebar ${wsBase}`}
        currentId={currentId}
        onOpen={open}
        hasMenu={({ kind }) => kind === 'project'}
        referenceOf={(place) => referenceOfPlace(wsBase, place)}
        onMenu={(place, point, trigger) => {
          // Repeats the condition of hasMenu, as TypeScript lets project be read only after the
          // kind is checked here.
          if (place.kind === 'project') setMenu({ project: place.project, point, trigger, toggle: false })
        }}
        onKey={(place, { key }) => {
          // Returns true only for a key that was acted on. F2 without the right to rename ends in
          // the same false as a key that means nothing here.
          if (place.kind !== 'project') return false
          const { canRename, canDelete } = rightsOf(place.project)
          if (key === 'F2' && canRename) setRenamingId(place.id)
          else if (key === 'Delete' && canDelete) setDoomed(place.project)
          else return false
          return true
        }}
        groupOf={({ section }) => t(SECTIONS[section].title)}
        headingHeight={40}
        headingTools={({ section }) => {
          // Recent entries can only be cleared. The button is transparent rather than absent, so
          // it can still take the focus, and it shows on hover, on keyboard focus and on touch
          // screens.
          if (section === 'recent')
            return (
              <IconButton
                icon={<X />}
                label={t('sidebar.clearRecent')}
                size="sm"
                className="opacity-0 in-[.quillon-row-group:hover]:opacity-100 focus-visible:opacity-100 pointer-coarse:opacity-100"
                onClick={clearRecentNav}
              />
            )
          // Past this line the section is project or case, the two entries of SECTIONS that have a
          // create text. Favourites get no button, and without onCreate neither do the others.
          if (section === 'favourite' || !onCreate) return null
          const label = t(SECTIONS[section].create)
          return <IconButton icon={<Plus />} label={label} size="sm" onClick={() => onCreate(section)} />
        }}
        actionsOf={(place) =>
          place.kind === 'project' &&
          place.id !== renamingId && <ProjectTools {...menuOf(place.project)} isFavourite={favourites.has(place.id)} />
        }
      >
        {(place) => (
          <PlaceEntry
            place={place}
            isCurrent={(place.kind === 'link' ? place.projectId : place.id) === projectId}
            isGenerating={generating.has(place.id)}
            isFavourite={favourites.has(place.id)}
            menuButton={isPhone && place.kind === 'project' && <ProjectActionsButton {...menuOf(place.project)} />}
            nameField={
              place.kind === 'project' &&
              place.id === renamingId && (
                <InlineRenameInput
                  name={place.project.name}
                  onCommit={(name) => changes.rename(place.id, name)}
                  onEnd={() => setRenamingId(null)}
                />
              )
            }
          />
        )}
      </Tree>
      {menu && (
        <ProjectMenu
          key={menu.project.id}
          target={menu}
          onClose={() => setMenu(null)}
          onRename={() => setRenamingId(menu.project.id)}
          onDuplicate={() => void changes.duplicate(menu.project)}
          onDelete={() => setDoomed(menu.project)}
        />
      )}
      <ProjectDeletion project={doomed} onEnd={() => setDoomed(null)} />
    </nav>
  )
}
