import { useState } from 'react'
import { createPortal } from 'react-dom'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { useProjectData } from '../page-context.ts'
import { ScopeSwitcher } from './ScopeSwitcher.tsx'

/** What the window's top bar says of the project: its board, and what the person is in it. */
export function TopBarPlace() {
  const t = useText()
  const { project, scopes } = useProjectData()
  const { editCard } = useProjectAbilities()
  // The bar was there before the page, and stays; on phones there is none.
  const [slot] = useState(() => document.getElementById('topbar-project-slot'))
  if (!slot) return null
  const role = project.myRole === 'owner' ? 'owner' : editCard ? 'member' : 'viewer'
  return createPortal(
    <>
      {scopes.length > 1 && <ScopeSwitcher />}
      {project.myRole && (
        // Only where the names have room: a badge's own display would win over the class that hides it.
        <span className="hidden shrink-0 min-[1760px]:block">
          <Badge>{t(`toolbar.${role}`)}</Badge>
        </span>
      )}
    </>,
    slot,
  )
}
