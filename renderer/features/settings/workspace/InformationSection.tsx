/*
 * Shows the basic facts of a workspace and lets those who may change it edit its name and its
 * language. Both edits go the same way: the cloud is updated first, then the shared list of
 * workspaces is refreshed, so that other screens get the new value too. The name reports its
 * failures through its field, while the language reports them as notifications. The slug, the
 * organization and the person's role are there to be read.
 */
import { getWorkspace, updateWorkspace, type Workspace } from '../../../api/workspaces.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { roleLabel } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText, type Language } from '../../../core/i18n.ts'
import { useSerializedOptimisticValue } from '../../../ui/behaviour/useSerializedOptimisticValue.ts'
import { EditableNameField } from '../../../ui/EditableNameField.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Fact } from '../frame/Fact.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  workspace: Workspace
  mayChange: boolean
}

/**
 * Offers the language as a choice of two that shows the picked value before the cloud has
 * confirmed it. Picking the value already shown sends nothing. Without the right to change it the
 * field is disabled, and the hint below says so instead of explaining the setting.
 */
function LanguageChoice({ orgSlug, wsSlug, workspace, mayChange }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { refreshWorkspaces } = useOrgWorkspace()
  // A workspace without a locale shows as French. The callback answers whether the change went
  // through.
  const [chosen, choose] = useSerializedOptimisticValue<Language>(workspace.locale ?? 'fr', async (locale) => {
    try {
      await updateWorkspace(orgSlug, wsSlug, { locale })
      await refreshWorkspaces()
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t('api.workspaces.updateError')) })
      // The error ends here, so false is what tells the hook that the new language was not taken.
      return false
    }
    addNotification({ type: 'success', message: t('wsSettings.notification.localeUpdated') })
    return true
  })
  return (
    <div className="grid gap-1.5 sm:max-w-80">
      <SelectField<Language>
        label={t('wsSettings.info.locale')}
        value={chosen}
        options={[
          { value: 'fr', label: t('settings.languageFr') },
          { value: 'en', label: t('settings.languageEn') },
        ]}
        disabled={!mayChange}
        onChange={(locale) => locale !== chosen && choose(() => locale)}
      />
      <p className="text-xs leading-4.5 text-muted">
        {t(mayChange ? 'wsSettings.info.localeHelp' : 'wsSettings.readOnlyHint')}
      </p>
    </div>
  )
}

/** What the workspace is called, where it belongs and which language it speaks. */
export function InformationSection(props: Props) {
  const t = useText()
  // The props are also kept whole, because LanguageChoice takes the very same set.
  const { orgSlug, wsSlug, workspace, mayChange } = props
  const { currentOrg, refreshWorkspaces } = useOrgWorkspace()
  return (
    <div className="grid gap-5">
      <div className="grid items-start gap-x-6 gap-y-4 sm:grid-cols-2">
        <EditableNameField
          key={workspace.id}
          label={t('wsSettings.info.name')}
          value={workspace.name}
          canEdit={mayChange}
          draftName={`workspace.${workspace.id}.name`}
          save={async (name) => {
            // Nothing is caught here: a failure goes on to the field, which has errorFallback for
            // its message.
            await updateWorkspace(orgSlug, wsSlug, { name })
            await refreshWorkspaces()
          }}
          read={async () => {
            const { name } = await getWorkspace(orgSlug, wsSlug)
            // A different name means that the shared list is behind, for instance when it says
            // "Studio" and the cloud says "Studio 2". If both agree, the refresh is spared.
            if (name !== workspace.name) await refreshWorkspaces()
            return name
          }}
          errorFallback={t('api.workspaces.updateError')}
        />
        <Fact label={t('wsSettings.info.slug')} isCode>
          {workspace.slug}
        </Fact>
        <Fact label={t('wsSettings.info.org')}>{currentOrg?.name}</Fact>
        <Fact label={t('wsSettings.info.myRole')}>
          {roleLabel(workspace.myRoleSlug || workspace.myRole, workspace.myRoleName)}
        </Fact>
      </div>
      <LanguageChoice {...props} />
    </div>
  )
}
