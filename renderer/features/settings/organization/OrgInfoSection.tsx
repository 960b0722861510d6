/*
 * Shows the name, role, type and address of an organization and lets the name and address be
 * edited. It stores nothing itself: a new name goes up through onRenamed, and a changed address
 * through onMoved.
 */
import { listOrganizations, renameOrganization, type Organization } from '../../../api/organizations.ts'
import { useText } from '../../../core/i18n.ts'
import { EditableNameField } from '../../../ui/EditableNameField.tsx'
import { Fact } from '../frame/Fact.tsx'
import { OrgSlugEditor } from './OrgSlugEditor.tsx'
import { isManager, orgRoleLabel } from './roles.tsx'

interface Props {
  organization: Organization
  onRenamed(name: string): void
  onMoved(organization: Organization): void
}

/** What an organization is called, and where it is found. */
export function OrgInfoSection({ organization, onRenamed, onMoved }: Props) {
  const t = useText()
  const { id, name, slug, myRole, isPersonal } = organization
  // Managers may edit the name, but only an owner the address. The name passed up after saving is
  // the one in the server's answer, not the typed one. The key gives another organization a fresh
  // field.
  return (
    <div className="grid gap-5">
      <div className="grid items-start gap-x-6 gap-y-4 sm:grid-cols-3">
        <EditableNameField
          key={id}
          label={t('orgSettings.info.name')}
          value={name}
          canEdit={isManager(organization)}
          draftName={`organization.${id}.name`}
          save={async (next) => onRenamed((await renameOrganization(slug, next)).name)}
          read={async () => {
            // If the organization is missing from the list, the shown name stands. If "Acme" is
            // shown and the list says "Acme Labs", the parent hears of "Acme Labs" before it is
            // returned to the field.
            const newest = (await listOrganizations()).find((one) => one.id === id)?.name ?? name
            if (newest !== name) onRenamed(newest)
            return newest
          }}
          errorFallback={t('api.organizations.renameError')}
        />
        <Fact label={t('orgSettings.info.myRole')}>{orgRoleLabel(myRole)}</Fact>
        <Fact label={t('orgSettings.info.type')}>
          {t(isPersonal ? 'orgSettings.type.personal' : 'orgSettings.type.organization')}
        </Fact>
      </div>
      <div className="border-t border-line pt-4">
        <OrgSlugEditor organization={organization} canEdit={myRole === 'owner'} onChanged={onMoved} />
      </div>
    </div>
  )
}
