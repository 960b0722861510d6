import { useEffect, useState, type ReactNode } from 'react'
import { useOptionalAdmin } from '../contexts/admin-tab.tsx'
import { expectField } from '../ui/behaviour/expect-field.ts'
import { useChatAddress } from './chat/chat-address.ts'
import { useAppPanel, useKnownPanelsOnly } from './frame/app-panel.ts'
import { CreateProject } from './frame/CreateProject.tsx'
import { useFramePlace } from './frame/frame-place.ts'
import { FrameOverlays } from './frame/FrameOverlays.tsx'
import { MainArea } from './frame/MainArea.tsx'
import { useNoticeLinks } from './frame/notice-links.ts'
import type { ProjectKind } from './frame/slots.ts'
import { useFrameShortcuts } from './frame/shortcuts.ts'
import { useSidebarState } from './frame/sidebar-state.ts'
import { SkipLink } from './frame/SkipLink.tsx'
import { useDocumentTitleParts } from './frame/title-names.ts'
import { useLiveProjectList } from './projects/project-list.ts'
import { DesktopSidebar } from './sidebar/DesktopSidebar.tsx'
import { TopBar } from './top-bar/TopBar.tsx'

/** The frame of the desktop: sidebar, top bar and the screen. */
export function DesktopAppShell({ children }: { children: ReactNode }) {
  const place = useFramePlace()
  const sidebar = useSidebarState(`${place.pathname} ${useOptionalAdmin()?.adminTab}`)
  const { panel, openPanel } = useAppPanel()
  const [createKind, setCreateKind] = useState<ProjectKind>('project')
  const isCreating = panel === 'createProject'
  useEffect(() => {
    // A "new case" was meant once: the address alone opens a new project.
    return isCreating ? () => setCreateKind('project') : undefined
  }, [isCreating])
  useKnownPanelsOnly()
  useLiveProjectList()
  useDocumentTitleParts()
  useFrameShortcuts(sidebar.toggleCollapsed)
  useNoticeLinks()
  useChatAddress()
  return (
    <div className="flex h-full">
      {!sidebar.isDrawerOpen && <SkipLink />}
      <DesktopSidebar
        sidebar={sidebar}
        onCreateOpen={(kind) => {
          setCreateKind(kind)
          // The dialog comes a moment later when it opens for the first time.
          expectField()
          openPanel('createProject')
        }}
      />
      <div className="flex min-w-0 flex-1 flex-col" inert={sidebar.isDrawerOpen}>
        <div
          className={`transition-[max-height,opacity] duration-500 ${sidebar.isHidden ? 'max-h-0 overflow-hidden opacity-0' : 'max-h-15'}`}
          inert={sidebar.isHidden}
        >
          <TopBar
            place={place}
            isNarrow={sidebar.isNarrow}
            onToggleSidebar={() => sidebar.setDrawer(!sidebar.isDrawerOpen)}
          />
        </div>
        <MainArea isNarrow={sidebar.isNarrow}>{children}</MainArea>
        <CreateProject kind={createKind} />
      </div>
      <FrameOverlays place={place} />
    </div>
  )
}
