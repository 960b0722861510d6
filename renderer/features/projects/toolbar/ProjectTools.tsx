/*
 * Draws the tools of the project as a row of buttons, or moves them into the menu when the given
 * room is too small. One list of tools feeds both, so an entry does the same in either form. The
 * menu is unmounted when it closes, so the dialog that renames a view, and the export it starts,
 * are kept here. Renaming begins in the menu, sets the view here, and ends in the dialog.
 */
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
import { useRef, useState, type ReactElement } from 'react'
import { useNavigate } from 'react-router'
import type { ScopeView } from '../../../api/scopes.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { oneStop } from '../../../ui/behaviour/roving.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PromptDialog } from '../../../ui/PromptDialog.tsx'
import { useGithubTool } from '../github/github-tool.tsx'
import { useProjectData, useProjectPlace, useScopeOperations, type ProjectPanelKind } from '../page-context.ts'
import { ActionsMenu } from './ActionsMenu.tsx'
import { useProjectExport } from './export.ts'

/** Another screen is no panel. */
const STRUCTURE = 'structure'

/**
 * The third part is the panel to open, and serves as the tool's id too, so it must differ in each
 * row. `STRUCTURE` marks the one row that leads to another address.
 */
const TOOLS: readonly [TextKey, LucideIcon, ProjectPanelKind | typeof STRUCTURE][] = [
  ['toolbar.membersAndSharing', UsersRound, 'share'],
  ['toolbar.labelsTags', Tag, 'labels'],
  ['toolbar.automations', Zap, 'automations'],
  ['toolbar.structureWithAi', WandSparkles, STRUCTURE],
  ['toolbar.projectKnowledge', BookOpen, 'knowledge'],
  ['toolbar.customFields', TextCursorInput, 'customFields'],
]

/** A button above the project, or an entry of its menu. */
export interface ProjectTool {
  id: string
  label: string
  icon: ReactElement
  tooltip?: string
  onSelect(): void
}

/**
 * Joins the fixed tools with those of GitHub, which come last. Their number can therefore change
 * with rights and project, and the room needed is worked out from the finished list.
 */
function useTools(): ProjectTool[] {
  const t = useText()
  const navigate = useNavigate()
  const { canAll } = usePermissions()
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const { openPanel } = useProjectPlace()
  const github = useGithubTool()
  // The other tools show what there is to whoever may change nothing.
  const tools = canAll('project.create', 'ai.use') ? TOOLS : TOOLS.filter(([, , panel]) => panel !== STRUCTURE)
  return [
    ...tools.map(([label, Icon, panel]) => ({
      id: panel,
      label: t(label),
      icon: <Icon />,
      onSelect() {
        // The comparison also narrows the type: what remains is a panel that `openPanel` accepts.
        if (panel !== STRUCTURE) openPanel(panel)
        else void navigate(`/o/${orgSlug}/w/${wsSlug}/new-project?projectId=${projectId}`)
      },
    })),
    ...github,
  ]
}

/** Of one button. */
const WIDTH = 32
/** Those that are always there. */
const FIXED = 2

/** What can be set or done for the whole project. Where there is too little room, most of it stands in the menu. */
export function ProjectTools({ room }: { room: number }) {
  const t = useText()
  const { can } = usePermissions()
  const { openPanel } = useProjectPlace()
  const { renameView } = useScopeOperations()
  const more = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  // The view whose name the dialog asks for; null keeps the dialog shut.
  const [renaming, setRenaming] = useState<ScopeView | null>(null)
  // Called here and not in the menu, so that the hook stays mounted when the menu closes during an
  // export.
  const exportJson = useProjectExport()
  const tools = useTools()
  // Six tools need (6 + 2) * 32 = 256 pixels: a room of 256 shows the buttons, 255 puts them in
  // the menu. A phone passes 0, which is always too little.
  const isShort = room < (tools.length + FIXED) * WIDTH
  return (
    <div
      role="toolbar"
      tabIndex={-1}
      aria-label={t('toolbar.projectTools')}
      className="ml-auto flex shrink-0 items-center"
      {...oneStop}
    >
      {!isShort &&
        tools.map(({ id, icon, label, tooltip = label, onSelect }) => (
          <IconButton
            key={id}
            icon={icon}
            label={label}
            tooltip={tooltip}
            tooltipPosition="bottom"
            onClick={onSelect}
          />
        ))}
      {can('pipeline.read') && (
        <IconButton
          icon={<Workflow />}
          label={t('pipelines.sidebar')}
          tooltipPosition="bottom"
          onClick={() => openPanel('workflows')}
        />
      )}
      <IconButton
        ref={more}
        icon={<Ellipsis />}
        label={t('toolbar.moreActions')}
        tooltipPosition="bottom"
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      />
      {isOpen && (
        <ActionsMenu
          button={more}
          tools={isShort ? tools : []}
          onClose={() => setOpen(false)}
          onRename={setRenaming}
          onExport={exportJson}
        />
      )}
      <PromptDialog
        isOpen={renaming !== null}
        title={t('toolbar.renameViewPrompt')}
        initialValue={renaming?.name ?? ''}
        confirmLabel={t('common.rename')}
        onConfirm={async (name) => {
          // A rename that was refused leaves the dialog open with what was typed.
          if (!renaming || !(await renameView?.(renaming, name))) return
          // While the answer was awaited, the dialog may have been cancelled and opened for
          // another view. Only the view that this call renamed is cleared, so that the later
          // dialog stays.
          setRenaming((now) => (now === renaming ? null : now))
        }}
        onCancel={() => setRenaming(null)}
      />
    </div>
  )
}
