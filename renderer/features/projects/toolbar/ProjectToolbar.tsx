/*
 * Decides whether the page has a toolbar and what stands in it. On a phone it carries the
 * project's name and tools, with the strip added for a board or a list; on wider screens the strip
 * is its only content.
 */
import { PHONE_WIDTH, useMediaQuery } from '../../../ui/behaviour/useMediaQuery.ts'
import { useFileTabs } from '../files/file-tabs.ts'
import { useProjectData, useProjectPlace } from '../page-context.ts'
import { ProjectTools } from './ProjectTools.tsx'
import { Strip } from './Strip.tsx'

/** How the cards of a board or a list stand. A phone has the tools of the project here, too. */
export default function ProjectToolbar() {
  const { project } = useProjectData()
  const { module, viewType } = useProjectPlace()
  const { activePath } = useFileTabs()
  const isPhone = useMediaQuery(PHONE_WIDTH)

  const hasStrip = activePath === null && (viewType === 'board' || viewType === 'list')
  // A phone on the roadmap thus gets a bar without a strip, where a wide screen gets none.
  if (isPhone ? module === 'orchestration' : !hasStrip) return null
  return (
    <div
      id="project-toolbar"
      className="relative flex h-11 shrink-0 items-center gap-2 px-4 has-[>[data-cover]]:*:not-last:invisible"
    >
      {isPhone && <span className="min-w-0 truncate font-semibold">{project.name}</span>}
      {hasStrip && <Strip isPhone={isPhone} />}
      {isPhone && <ProjectTools room={0} />}
    </div>
  )
}
