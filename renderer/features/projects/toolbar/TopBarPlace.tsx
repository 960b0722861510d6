import { useRef, useSyncExternalStore } from 'react'
import { createPortal } from 'react-dom'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { useProjectData } from '../page-context.ts'
import { useBarRoom } from './bar-room.ts'
import { ScopeSwitcher } from './ScopeSwitcher.tsx'

const BADGE_ROOM = 96

const stays = () => () => {}
/** Asked again once the page stands: for whoever was in the administration, the bar comes with it. Phones have none. */
const findSlot = () => document.getElementById('topbar-project-slot')

/** What the window's top bar says of the project: its board, and what the person is in it. */
export function TopBarPlace() {
  const t = useText()
  const { project, scopes } = useProjectData()
  const { editCard } = useProjectAbilities()
  const slot = useSyncExternalStore(stays, findSlot)
  const badge = useRef<HTMLSpanElement>(null)
  const hasRoom = useBarRoom(slot?.parentElement ?? null, badge, BADGE_ROOM)
  if (!slot) return null
  const role = project.myRole === 'owner' ? 'owner' : editCard ? 'member' : 'viewer'
  return createPortal(
    <>
      {scopes.length > 1 && <ScopeSwitcher />}
      {project.myRole && hasRoom && (
        <span ref={badge} className="shrink-0">
          <Badge>{t(`toolbar.${role}`)}</Badge>
        </span>
      )}
    </>,
    slot,
  )
}
