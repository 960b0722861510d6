import { useState } from 'react'
import type { AdminMember } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { useOpenPanels } from '../data/open-panels.ts'
import { AdminRoleBadge, PanelRow } from './PanelParts.tsx'

interface Props {
  members: readonly AdminMember[]
  /** What a row leads to, with `name`. */
  openLabel: TextKey
}

/** An organization can have thousands. */
const STEP = 50

/** Who belongs to a place; each leads to their account. */
export function MemberRows({ members, openLabel }: Props) {
  const t = useText()
  const panels = useOpenPanels()
  const [shown, setShown] = useState(STEP)
  return (
    <>
      {members.slice(0, shown).map(({ userId, name, email, isAgent, role }) => (
        <PanelRow key={userId} label={t(openLabel, { name: name || email })} onOpen={() => panels.openUser(userId)}>
          <span className="min-w-0 truncate">{name || email}</span>
          {isAgent && <Badge variant="ai">{t('admin.orgDetail.agent')}</Badge>}
          <span className="ml-auto shrink-0">
            <AdminRoleBadge role={role} />
          </span>
        </PanelRow>
      ))}
      {members.length > shown && (
        <Button variant="ghost" size="sm" className="justify-self-start" onClick={() => setShown(shown + 4 * STEP)}>
          {t('admin.common.showMore', { count: members.length - shown })}
        </Button>
      )}
    </>
  )
}
