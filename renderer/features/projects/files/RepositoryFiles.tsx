import { FileCode, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'
import type { FileTab } from '../logic/file-tabs.ts'
import { useProjectData, useProjectPlace } from '../page-context.ts'
import { closeFile, useFileTabs, useOpenedFiles } from './file-tabs.ts'

function Content({ path, file }: FileTab) {
  const t = useText()
  if (file.is === 'read')
    return (
      <ScrollArea place={`file ${path}`} label={t('codeViewer.title', { path })}>
        <pre className="w-max min-w-full p-4 font-mono text-xs leading-5 select-text">{file.text}</pre>
      </ScrollArea>
    )
  if (file.is === 'loading') return <PaneLoading />
  if (file.is === 'failed') return <PaneFailed description={t('codeViewer.loadError')} />
  return <PaneEmpty icon={<FileCode aria-hidden />} title={path} description={t('codeViewer.unavailable')} />
}

/** The repository file that is open, else the page below its tabs. */
export default function RepositoryFiles({ children }: { children: ReactNode }) {
  const t = useText()
  const { project } = useProjectData()
  const { module } = useProjectPlace()
  useOpenedFiles()
  const { tabs, activePath } = useFileTabs()
  const tab = tabs.find(({ path }) => path === activePath)
  if (!tab) return children
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      {module === 'overview' && <h1 className="sr-only">{project.name}</h1>}
      <header className="flex h-10 shrink-0 items-center gap-2 border-b border-line px-4">
        <span className="min-w-0 flex-1 truncate font-mono text-xs text-muted select-text">{tab.path}</span>
        <IconButton
          icon={<X />}
          label={t('common.close')}
          size="sm"
          tooltipPosition="bottom"
          onClick={() => closeFile(tab.path)}
        />
      </header>
      <Content key={tab.path} {...tab} />
    </div>
  )
}
