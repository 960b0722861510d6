import { Construction } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { useProjectData } from '../page-context.ts'
import type { ProjectSurroundings } from '../slots.ts'

/** Says of a part of the page that its feature is still to come. */
export function NotBuilt({ name }: { name: string }) {
  const t = useText()
  return <PaneEmpty icon={<Construction aria-hidden />} title={name} description={t('notBuilt.body')} />
}

export function useProjectSurroundings(): ProjectSurroundings {
  const { orgSlug, wsSlug, projectId, project } = useProjectData()
  return { orgSlug, wsSlug, projectId, projectName: project.name }
}
