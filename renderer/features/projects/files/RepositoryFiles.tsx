/*
 * Shows the active repository file in place of the page, or the children when no tab matches the
 * active path. The tabs come from the shared store, which useOpenedFiles fills.
 */
import { Suspense, type ReactNode } from 'react'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { CodeFileViewer } from '../../missions/public.ts'
import { useProjectData, useProjectPlace } from '../page-context.ts'
import { closeFile, useFileTabs, useOpenedFiles } from './file-tabs.ts'

/** The repository file that is open, else the page below its tabs. */
export default function RepositoryFiles({ children }: { children: ReactNode }) {
  const { project } = useProjectData()
  const { module } = useProjectPlace()
  // Must run before the early return: its listener is what opens a first file while the page still
  // shows.
  useOpenedFiles()
  const { tabs, activePath } = useFileTabs()
  const tab = tabs.find(({ path }) => path === activePath)
  if (!tab) return children
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      {module === 'overview' && <h1 className="sr-only">{project.name}</h1>}
      <Suspense fallback={<PaneLoading />}>
        <CodeFileViewer key={tab.path} path={tab.path} file={tab.file} onClose={() => closeFile(tab.path)} />
      </Suspense>
    </div>
  )
}
