/*
 * Draws the welcome's next steps as a column of buttons. The message's untyped metadata goes
 * through `shownWelcomeActions`, which yields the ids to show, and each press hands its id to
 * `act` from `usePellActions`. The id also picks the icon, the label and the hint.
 */
import { Compass, FileClock, FolderOpen, FolderPlus, MonitorCog, PenLine, SlidersHorizontal } from 'lucide-react'
import type { PellGuideIntent } from '../../../api/pell-guide.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import type { Chat } from '../contract.ts'
import { shownWelcomeActions, welcomeProjectId } from './logic/welcome.ts'
import { usePellActions } from './usePellActions.ts'

/**
 * Looked up by id when a button renders. An id without an entry would give React an undefined
 * component, which throws, so a new action needs its icon here as well as its two texts.
 */
const ICONS = {
  connect_local_apps: MonitorCog,
  resume_brief: FileClock,
  start_work: PenLine,
  open_project: FolderOpen,
  create_first_project: FolderPlus,
  refine_configuration: SlidersHorizontal,
  discover_quillon: Compass,
}

function WelcomeButton({ id, isFirst, onPress }: { id: PellGuideIntent; isFirst: boolean; onPress(): void }) {
  const t = useText()
  const Icon = ICONS[id]
  return (
    <Tooltip text={t(`pell.actions.${id}Hint`)} className="w-full">
      <Button
        variant={isFirst ? 'primary' : 'secondary'}
        size="sm"
        className="w-full justify-start! text-left"
        onClick={onPress}
      >
        <Icon size={14} aria-hidden />
        {t(`pell.actions.${id}`)}
      </Button>
    </Tooltip>
  )
}

/** The next steps that Pell's welcome offers. */
export function PellWelcomeActions({ chat, metadata }: { chat: Chat; metadata: unknown }) {
  const { act } = usePellActions(chat)
  // Order matters: the first id gets the primary look. Only `open_project` carries data, the
  // project id read from the same metadata.
  return (
    <div className="grid w-60 max-w-full gap-1.5">
      {shownWelcomeActions(metadata).map((id, at) => (
        <WelcomeButton
          key={id}
          id={id}
          isFirst={at === 0}
          onPress={() => act(id, id === 'open_project' ? { projectId: welcomeProjectId(metadata) } : {})}
        />
      ))}
    </div>
  )
}
