import { X } from 'lucide-react'
import { lazy, Suspense } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { useProjectOperations } from '../page-context.ts'
import { BoardLoadingSkeleton } from './BoardLoadingSkeleton.tsx'
import { OpenedCard } from './OpenedCard.tsx'
import { ProjectContent } from './ProjectContent.tsx'
import { SettingsPanel } from './SettingsPanel.tsx'

const ProjectToolbar = lazy(() => import('../toolbar/ProjectToolbar.tsx'))
const ModuleBar = lazy(() => import('../toolbar/ModuleBar.tsx'))
const ViewTabs = lazy(() => import('../toolbar/ViewTabs.tsx'))
const StarterNote = lazy(() => import('../toolbar/StarterNote.tsx'))
const RepositoryFiles = lazy(() => import('../files/RepositoryFiles.tsx'))
const ProjectDialogs = lazy(() => import('../dialogs/ProjectDialogs.tsx'))
const GithubPanel = lazy(() => import('../github/GithubPanel.tsx'))

/** What the last action ran into, until somebody closes it. */
function ErrorLine({ message }: { message: string }) {
  const t = useText()
  const { showError } = useProjectOperations()
  return (
    <Callout
      tone="error"
      role="alert"
      className="mx-4 mt-3 shrink-0"
      action={<IconButton icon={<X />} label={t('common.close')} size="sm" onClick={() => showError(null)} />}
    >
      {message}
    </Callout>
  )
}

export function ProjectLayout({ error }: { error: string | null }) {
  return (
    <Suspense fallback={<BoardLoadingSkeleton />}>
      <ProjectToolbar />
      <ModuleBar />
      <ViewTabs />
      <StarterNote />
      {error && <ErrorLine message={error} />}
      <RepositoryFiles>
        <ProjectContent />
      </RepositoryFiles>
      <OpenedCard />
      <SettingsPanel />
      <GithubPanel />
      <ProjectDialogs />
    </Suspense>
  )
}
