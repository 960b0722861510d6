/*
 * Lists members as rows that open the panel of the user, by way of `useOpenPanels`. `RowsInSteps`
 * decides how many are drawn, and `PanelRow` makes each a button.
 */
import type { AdminMember } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { useOpenPanels } from '../data/open-panels.ts'
import { AdminRoleBadge, PanelRow } from './PanelParts.tsx'
import { RowsInSteps } from './RowsInSteps.tsx'

interface Props {
  members: readonly AdminMember[]
  /** What a row leads to, with `name`. */
  openLabel: TextKey
}

/** Who belongs to a place; each leads to their account. */
export function MemberRows({ members, openLabel }: Props) {
  const t = useText()
  const panels = useOpenPanels()
  // Of 300 members 50 show at first, and one press adds 200. The key is set on the row here,
  // because `RowsInSteps` maps over this function directly. An empty name gives way to the email.
  return (
    <RowsInSteps rows={members} first={50}>
      {({ userId, name, email, isAgent, role }) => (
        <PanelRow key={userId} label={t(openLabel, { name: name || email })} onOpen={() => panels.openUser(userId)}>
          <span className="min-w-0 truncate">{name || email}</span>
          {isAgent && <Badge variant="ai">{t('admin.orgDetail.agent')}</Badge>}
          <span className="ml-auto shrink-0">
            <AdminRoleBadge role={role} />
          </span>
        </PanelRow>
      )}
    </RowsInSteps>
  )
}
