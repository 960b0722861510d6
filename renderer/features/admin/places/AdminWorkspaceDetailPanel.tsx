/*
 * Loads one workspace by its id and shows it in an admin side panel with two sections, an overview
 * and the log of its agents. The panel component owns the chosen section and the load; name,
 * support access and section buttons stay in place while the part below them changes. `Overview`
 * gets the loaded record, whereas the log gets only the id. The last export is a thin wrapper that
 * starts the same panel on the log.
 */
import { useState } from 'react'
import { getAdminWorkspace } from '../../../api/admin.ts'
import type { AdminWorkspaceDetail } from '../../../api/admin-records.ts'
import type { PanelProps } from '../../../core/features.ts'
import { useText } from '../../../core/i18n.ts'
import { PanelHeader } from '../../../shell/panels/PanelHeader.tsx'
import { Badge } from '../../../ui/Badge.tsx'
import { ChoiceButtons } from '../../../ui/ChoiceButtons.tsx'
import { WorkspaceAiActivityLog } from '../ai-log/WorkspaceAiActivityLog.tsx'
import { useOpenPanels } from '../data/open-panels.ts'
import { useAdminLoad } from '../data/use-admin-load.ts'
import { AdminStatCard } from '../kit/AdminStatCard.tsx'
import { formatAdminDate } from '../kit/format.ts'
import { MemberRows } from '../kit/MemberRows.tsx'
import { PanelContent } from '../kit/PanelContent.tsx'
import { PanelFact, PanelRow, PanelSection } from '../kit/PanelParts.tsx'
import { SupportAccessButton } from '../kit/SupportAccessButton.tsx'
import { WorkspaceSupport } from './WorkspaceSupport.tsx'

/**
 * Drives the section buttons, in this order. A further pair would add a button at once, but the
 * panel tests only for `ai` and draws `Overview` for anything else, so it would need its own
 * branch there.
 */
const SECTIONS = [
  ['overview', 'admin.aiActivity.overview'],
  ['ai', 'admin.aiActivity.title'],
] as const
/**
 * Derived from the pairs above, giving `'overview' | 'ai'`, so state, prop and buttons cannot
 * drift apart.
 */
type Section = (typeof SECTIONS)[number][0]

function Overview({ id, slug, createdAt, organization, owner, projectCount, members }: AdminWorkspaceDetail) {
  const t = useText()
  const panels = useOpenPanels()
  // Organization and owner may be absent and an empty member list is skipped, but the project
  // count is shown even at 0. An owner with a name gets two lines, name over email; without one
  // the email moves up and is not repeated below.
  return (
    <>
      <WorkspaceSupport workspaceId={id} />
      <dl className="grid grid-cols-2 gap-3 border-t border-line pt-4">
        <PanelFact label={t('admin.workspaceDetail.slug')}>
          <span className="font-mono text-xs">{slug}</span>
        </PanelFact>
        <PanelFact label={t('admin.workspaceDetail.createdAt')}>{formatAdminDate(createdAt)}</PanelFact>
      </dl>
      {organization && (
        <PanelSection title={t('admin.workspaceDetail.organization')}>
          <PanelRow
            label={t('admin.workspaceDetail.openOrganizationAria', { name: organization.name })}
            onOpen={() => panels.openOrganization(organization.id)}
          >
            <span className="truncate">{organization.name}</span>
          </PanelRow>
        </PanelSection>
      )}
      {owner && (
        <PanelSection title={t('admin.workspaceDetail.owner')}>
          <PanelRow
            label={t('admin.workspaceDetail.openOwnerAria', { name: owner.name || owner.email })}
            onOpen={() => panels.openUser(owner.id)}
          >
            <span className="min-w-0">
              <span className="block truncate">{owner.name || owner.email}</span>
              {owner.name && <span className="block truncate text-xs text-muted">{owner.email}</span>}
            </span>
          </PanelRow>
        </PanelSection>
      )}
      <AdminStatCard label={t('admin.workspaceDetail.projects')} value={projectCount} />
      {members.length > 0 && (
        <PanelSection title={t('admin.workspaceDetail.members', { count: members.length })}>
          <MemberRows members={members} openLabel="admin.workspaceDetail.openMemberAria" />
        </PanelSection>
      )}
    </>
  )
}

/**
 * The name travels with the request to open the panel, so it can be shown before the record is
 * there.
 */
type Props = PanelProps<{ name: string }> & { initialSection?: Section }

/** One workspace: how it fares and who works there, or what its agents did. */
export default function AdminWorkspaceDetailPanel({ id, data, initialSection = 'overview' }: Props) {
  const t = useText()
  // `initialSection` counts only when the panel is mounted; a later change of the prop does not
  // move somebody who has already chosen a section.
  const [section, setSection] = useState<Section>(initialSection)
  const load = useAdminLoad(['workspace', id], () => getAdminWorkspace(id), 'api.admin.fetchWorkspaceDetailError')
  // The title prefers the name passed in `data` and falls back to a general one; it does not
  // switch to the loaded name, which appears in the heading below. Only the chosen section is
  // mounted, so switching discards the local state of the other, including that of
  // `WorkspaceSupport` inside `Overview`.
  return (
    <>
      <PanelHeader title={data?.name ?? t('admin.workspaces.detailTitle')} />
      <PanelContent load={load} missing={t('admin.workspaceDetail.notFound')}>
        {(workspace) => (
          <>
            <div>
              <div className="flex items-center gap-2">
                <h3 className="truncate text-lg leading-6 font-semibold">{workspace.name}</h3>
                {workspace.isPersonal && <Badge>{t('admin.workspaceDetail.personalBadge')}</Badge>}
              </div>
              <p className="truncate font-mono text-xs leading-5 text-muted select-text">{workspace.slug}</p>
            </div>
            <SupportAccessButton workspaceId={id} />
            <ChoiceButtons
              isWide
              label={t('admin.workspaces.detailTitle')}
              value={section}
              options={SECTIONS.map(([value, label]) => ({ value, label: t(label) }))}
              onChange={setSection}
            />
            {section === 'ai' ? <WorkspaceAiActivityLog workspaceId={id} /> : <Overview {...workspace} />}
          </>
        )}
      </PanelContent>
    </>
  )
}

/** The same panel, opened for what its agents did. */
export const AdminWorkspaceAiPanel = (props: PanelProps<{ name: string }>) => (
  <AdminWorkspaceDetailPanel {...props} initialSection="ai" />
)
