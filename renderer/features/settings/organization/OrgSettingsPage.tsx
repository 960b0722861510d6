/*
 * Loads the organization named in the address and shows its settings, one section at a time.
 * OrgSettingsPage handles loading, failure, absence and an outdated address; OrgSettings takes
 * over once there is an organization. Sections do not open dialogs themselves but name a panel,
 * which useOrgPanel resolves and OrgDialogs shows. Changes of name and address and a deletion flow
 * back into the data of useOrganization, from which the page renders again.
 */
import { ArrowLeft, Building2, Trash2 } from 'lucide-react'
import { useEffect, useEffectEvent, type ReactNode } from 'react'
import { useNavigate, useParams } from 'react-router'
import type { Organization } from '../../../api/organizations.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { readLastOrgWorkspace, rememberLastOrgWorkspace } from '../../../contexts/session/last-workspace.ts'
import { useRouterHistory } from '../../../contexts/url-state.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { setDocumentTitleParts } from '../../../core/page-title.ts'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { useSection } from '../frame/sections.ts'
import { SettingsFrame } from '../frame/SettingsFrame.tsx'
import { SettingsSectionCard } from '../frame/SettingsSectionCard.tsx'
import { useOrganization } from './data.ts'
import { OrgDialogs, useOrgPanel } from './OrgDialogs.tsx'
import { OrgInfoSection } from './OrgInfoSection.tsx'
import { OrgMembersSection } from './OrgMembersSection.tsx'
import { OrgWorkspacesSection } from './OrgWorkspacesSection.tsx'
import { ORG_SECTION_META as meta, ORG_SETTINGS_SECTIONS, parseOrgSettingsSection } from './sections.tsx'

interface Props {
  organization: Organization
  data: ReturnType<typeof useOrganization>
}

/** The last workspace is remembered by its address, which has changed. */
function followAddress(before: string, { slug }: Organization) {
  const last = readLastOrgWorkspace()
  // Another organization's remembered workspace is left alone. If "acme" becomes "acme-labs" while
  // "acme" and "docs" are remembered, "acme-labs" and "docs" are stored; otherwise the entry would
  // still point to the old address.
  if (last?.orgSlug === before) rememberLastOrgWorkspace(slug, last.wsSlug)
}

function OrgSettings({ organization, data }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  // This open switches the section, whereas panel.open below asks a question in a dialog.
  const [section, open] = useSection(parseOrgSettingsSection)
  const panel = useOrgPanel(organization)
  const isOwner = organization.myRole === 'owner'
  // Used twice: to leave the danger section out of the navigation, and to keep its content from
  // rendering for somebody who is not an owner but has it as the current section.
  const isShown = (id: typeof section) => id !== 'danger' || isOwner

  // Functions rather than elements, so that just the current section is built. The record type
  // demands an entry for every section id.
  const contents: Record<typeof section, () => ReactNode> = {
    membres: () => (
      <OrgMembersSection
        organization={organization}
        onRemove={({ userId }) => panel.open(`remove-member:${userId}`)}
        onWorkspaces={() => open('workspaces')}
      />
    ),
    workspaces: () => (
      <OrgWorkspacesSection
        organization={organization}
        onCreate={() => panel.open('create-workspace')}
        onDelete={({ slug }) => panel.open(`delete-workspace:${slug}`)}
      />
    ),
    // A rename patches the name by id, while a move replaces the organization by the one that came
    // back. In onMoved, organization is still the one from before the change, so its slug is the
    // old address.
    info: () => (
      <OrgInfoSection
        organization={organization}
        onRenamed={(name) => data.change({ id: organization.id, name })}
        onMoved={(changed) => {
          followAddress(organization.slug, changed)
          // Until the address is replaced, the page is found by the old one.
          data.change({ ...changed, previousSlugs: [...(changed.previousSlugs ?? []), organization.slug] })
          addNotification({ type: 'success', message: t('orgSettings.address.changed') })
        }}
      />
    ),
    // An owner of a personal organization sees this section too, but with another text and a
    // disabled button.
    danger: () => (
      <div className="flex flex-wrap items-center justify-between gap-x-6 gap-y-3">
        <p className="max-w-prose min-w-[min(100%,16rem)] flex-1 leading-5 text-muted">
          {t(organization.isPersonal ? 'orgSettings.danger.personal' : 'orgSettings.danger.description')}
        </p>
        <Button variant="danger" disabled={organization.isPersonal} onClick={() => panel.open('delete-org')}>
          <Trash2 size={14} aria-hidden />
          {t('orgSettings.action.deleteOrg')}
        </Button>
      </div>
    ),
  }
  return (
    <SettingsFrame
      title={t('orgSettings.title')}
      detail={organization.name}
      icon={<Building2 aria-hidden />}
      actions={
        <ButtonLink variant="ghost" to="/">
          <ArrowLeft size={14} aria-hidden />
          {t('orgSettings.dashboard')}
        </ButtonLink>
      }
      notice={
        data.error && (
          <RetryCallout className="mx-4 mt-3" onRetry={data.retry}>
            {safeErrorMessage(data.error, t('api.organizations.fetchError'))}
          </RetryCallout>
        )
      }
      sections={ORG_SETTINGS_SECTIONS.filter(isShown).map((id) => ({ ...meta[id], id, label: t(meta[id].label) }))}
      current={section}
      onChoose={open}
    >
      {isShown(section) && (
        <SettingsSectionCard
          title={t(meta[section].label)}
          icon={meta[section].icon}
          iconColor={meta[section].tint}
          isDangerous={section === 'danger'}
        >
          {contents[section]()}
        </SettingsSectionCard>
      )}
      <OrgDialogs
        organization={organization}
        panel={panel}
        onWorkspaces={() => open('workspaces')}
        onDeleted={() => data.forget(organization.id)}
      />
    </SettingsFrame>
  )
}

/** An organization: its people, its workspaces, its name and its end. */
export default function OrgSettingsPage() {
  const t = useText()
  const { orgSlug = '' } = useParams()
  const history = useRouterHistory()
  const navigate = useNavigate()
  const data = useOrganization(orgSlug)
  const { organization, isLoading, error } = data

  // The organization can be found by a former slug, so its current one may differ from the one in
  // the address.
  const slug = organization?.slug
  // An effect event reads the latest slug and location when it is called, so the effect below need
  // not run again when the query or the hash changes.
  const goToAddress = useEffectEvent(() => {
    const { search, hash } = history.location
    // Query and hash are carried over. The entry is replaced because Back would otherwise lead to
    // the old address, which would send the person forward again.
    void navigate({ pathname: `/o/${slug}/settings`, search, hash }, { replace: true })
  })
  useEffect(() => {
    // Nothing happens before the organization is loaded. After the navigation both slugs are
    // equal, which ends the redirect: "acme" in the address with "acme-labs" loaded navigates
    // once.
    if (slug && slug !== orgSlug) goToAddress()
  }, [slug, orgSlug])

  const orgName = organization?.name
  useEffect(() => setDocumentTitleParts({ orgName }), [orgName])

  // Checked before the error, so a failed refresh keeps the settings on screen and appears there
  // as a notice. The key is the id and not the slug: a new address keeps the state of the page,
  // another organization starts afresh.
  if (organization) return <OrgSettings key={organization.id} organization={organization} data={data} />
  // The states below come without the settings frame and its title, so screen readers get a
  // heading here.
  const title = <h1 className="sr-only">{t('orgSettings.title')}</h1>
  return (
    <>
      {title}
      {isLoading ? (
        <PaneLoading label={t('orgSettings.loading')} />
      ) : error ? (
        <PaneFailed
          title={t('orgSettings.error.loadFailed')}
          description={safeErrorMessage(error, t('api.organizations.fetchError'))}
          onRetry={data.retry}
        />
      ) : (
        <PaneEmpty
          icon={<Building2 aria-hidden />}
          title={t('orgSettings.error.notFound')}
          description={t('orgSettings.error.notFoundDescription')}
          action={<ButtonLink to="/">{t('orgSettings.dashboard')}</ButtonLink>}
        />
      )}
    </>
  )
}
