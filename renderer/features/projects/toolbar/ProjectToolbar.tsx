import {
  BookOpen,
  Ellipsis,
  Tag,
  TextCursorInput,
  UsersRound,
  WandSparkles,
  Workflow,
  Zap,
  type LucideIcon,
} from 'lucide-react'
import { useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import type { ScopeView } from '../../../api/scopes.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PromptDialog } from '../../../ui/PromptDialog.tsx'
import { PHONE_WIDTH, useMediaQuery } from '../../../ui/behaviour/useMediaQuery.ts'
import { useFileTabs } from '../files/file-tabs.ts'
import { ProjectGithubButton } from '../github/ProjectGithubButton.tsx'
import { useProjectData, useProjectPlace, useScopeOperations, type ProjectPanelKind } from '../page-context.ts'
import { ActionsMenu } from './ActionsMenu.tsx'
import { useProjectExport } from './export.ts'
import { useProjectShortcuts } from './shortcuts.ts'
import { Strip } from './Strip.tsx'
import { TopBarPlace } from './TopBarPlace.tsx'

/** Another screen is no panel. */
const STRUCTURE = 'structure'

const TOOLS: readonly [TextKey, LucideIcon, ProjectPanelKind | typeof STRUCTURE][] = [
  ['toolbar.membersAndSharing', UsersRound, 'share'],
  ['toolbar.labelsTags', Tag, 'labels'],
  ['toolbar.automations', Zap, 'automations'],
  ['toolbar.structureWithAi', WandSparkles, STRUCTURE],
  ['toolbar.projectKnowledge', BookOpen, 'knowledge'],
  ['toolbar.customFields', TextCursorInput, 'customFields'],
]

function Tools() {
  const t = useText()
  const navigate = useNavigate()
  const { canAll } = usePermissions()
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const { openPanel } = useProjectPlace()
  // The other tools show what there is to whoever may change nothing.
  const tools = canAll('project.create', 'ai.use') ? TOOLS : TOOLS.filter(([, , panel]) => panel !== STRUCTURE)
  return (
    <>
      {tools.map(([label, Icon, panel]) => (
        <IconButton
          key={label}
          icon={<Icon />}
          label={t(label)}
          tooltipPosition="bottom"
          onClick={() => {
            if (panel !== STRUCTURE) openPanel(panel)
            else void navigate(`/o/${orgSlug}/w/${wsSlug}/new-project?projectId=${projectId}`)
          }}
        />
      ))}
      <ProjectGithubButton />
    </>
  )
}

/** The one row of tools above a project, and its part of the window's top bar. */
export default function ProjectToolbar() {
  const t = useText()
  const { project } = useProjectData()
  const { module, viewType, openPanel } = useProjectPlace()
  const { renameView } = useScopeOperations()
  const { activePath } = useFileTabs()
  const isPhone = useMediaQuery(PHONE_WIDTH)
  const more = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const [renaming, setRenaming] = useState<ScopeView | null>(null)
  const exportJson = useProjectExport()
  useProjectShortcuts()

  const hasStrip = activePath === null && (viewType === 'board' || viewType === 'list')
  return (
    <>
      <TopBarPlace />
      {module !== 'orchestration' && (
        <div
          id="project-toolbar"
          className="relative flex h-12 shrink-0 items-center gap-2 px-4 has-[>[data-cover]]:*:not-last:invisible"
        >
          {isPhone && <span className="min-w-0 truncate font-semibold">{project.name}</span>}
          {hasStrip && <Strip isPhone={isPhone} />}
          <div className="ml-auto flex shrink-0 items-center">
            {!isPhone && <Tools />}
            <IconButton
              icon={<Workflow />}
              label={t('pipelines.sidebar')}
              tooltipPosition="bottom"
              onClick={() => openPanel('workflows')}
            />
            <IconButton
              ref={more}
              icon={<Ellipsis />}
              label={t('toolbar.moreActions')}
              tooltipPosition="bottom"
              aria-haspopup="menu"
              aria-expanded={isOpen}
              onClick={() => setOpen(!isOpen)}
            />
          </div>
        </div>
      )}
      {isOpen && (
        <ActionsMenu button={more} onClose={() => setOpen(false)} onRename={setRenaming} onExport={exportJson} />
      )}
      <PromptDialog
        isOpen={renaming !== null}
        title={t('toolbar.renameViewPrompt')}
        initialValue={renaming?.name ?? ''}
        confirmLabel={t('common.rename')}
        onConfirm={(name) => {
          setRenaming(null)
          if (renaming) void renameView?.(renaming, name)
        }}
        onCancel={() => setRenaming(null)}
      />
    </>
  )
}
