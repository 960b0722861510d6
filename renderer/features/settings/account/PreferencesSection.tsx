/*
 * Shows three groups of preferences: what the navigation of a workspace contains, how the account
 * behaves, and the layout kept on this computer. Two tables describe the switches of the first two
 * groups, and one row component draws them. Workspace switches read and write through the
 * workspace preferences hook, account switches read the `user` prop and write through the auth
 * context. The layout has no switches, only a count and a reset behind a confirmation.
 */
import { useState } from 'react'
import type { SessionUser, UserPreferences } from '../../../api/session-user.ts'
import type { WorkspaceUiPreferences } from '../../../api/workspace-preferences.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useWorkspaceUiPreferences } from '../../../contexts/workspace-ui-preferences.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { countLayoutPreferences, resetLayoutPreferences } from '../../../core/layout-preferences.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { SettingsRow } from '../../../ui/layout/SettingsRow.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'

/**
 * The names of the boolean fields of a type: each field is mapped to its own name or to `never`,
 * and the lookup at the end joins what is left. `{ a: boolean; b: string }` gives `'a'`.
 */
type Flags<Fields> = { [Name in keyof Fields]: Fields[Name] extends boolean ? Name : never }[keyof Fields]

/**
 * Each entry holds the flag, the key of its label and the key of its hint, in the order of the
 * rows. The type refuses a name that isn't a boolean field, so `prefs[name]` can go straight into
 * a toggle.
 */
const MODULES: readonly [Flags<WorkspaceUiPreferences>, TextKey, TextKey][] = [
  ['showPipelines', 'settings.navPreferences.pipelines', 'settings.navPreferences.pipelinesHint'],
  ['showKnowledge', 'settings.navPreferences.knowledge', 'settings.navPreferences.knowledgeHint'],
  ['showTeam', 'settings.navPreferences.team', 'settings.navPreferences.teamHint'],
]
/**
 * Built like the table above, but its flags are read from `user.preferences`.
 */
const ACCOUNT: readonly [Flags<UserPreferences>, TextKey, TextKey][] = [
  [
    'autoMarkNotificationsReadOnOpen',
    'settings.autoReadNotificationsTitle',
    'settings.autoReadNotificationsDescription',
  ],
  ['autoMarkAiTasksReadOnOpen', 'settings.autoReadAiTasksTitle', 'settings.autoReadAiTasksDescription'],
  ['productUpdatesEmailEnabled', 'settings.productUpdatesEmailTitle', 'settings.productUpdatesEmailDescription'],
]

interface ToggleRowProps {
  label: string
  hint: string
  checked: boolean
  disabled?: boolean
  onChange(next: boolean): void
}

/**
 * The label is used twice, as visible text and as the accessible name of the toggle. What is left
 * of the props goes to the toggle unchanged.
 */
const SettingsToggleRow = ({ label, hint, ...toggle }: ToggleRowProps) => (
  <SettingsRow label={label} hint={hint}>
    <Toggle {...toggle} ariaLabel={label} />
  </SettingsRow>
)

/** What the navigation of the last workspace shows. */
function NavigationPreferences() {
  const t = useText()
  // `saving` is compared with the name of a flag, so only a further change of the flag being saved
  // is dropped; the other rows still reach `update`. The rows are disabled only while loading
  // without a workspace name, so a reload with the name known leaves them usable.
  const { orgSlug, wsSlug, workspaceName, prefs, loading, saving, error, update } = useWorkspaceUiPreferences()
  // These flags belong to one workspace, so without both slugs the whole group is left out.
  if (!orgSlug || !wsSlug) return null
  return (
    <section>
      <SectionHeading title={t('settings.navPreferences.title')} level={3} />
      <p className="text-xs leading-4.5 text-muted">
        {t('settings.navPreferences.intro')}
        {workspaceName && ` ${t('settings.navPreferences.workspaceScope', { name: workspaceName })}`}
      </p>
      {error && (
        <Callout tone="error" role="alert" className="mt-2">
          {error}
        </Callout>
      )}
      <div className="mt-1">
        {MODULES.map(([name, label, hint]) => (
          <SettingsToggleRow
            key={name}
            label={t(label)}
            hint={t(hint)}
            checked={prefs[name]}
            disabled={loading && !workspaceName}
            // It stays enabled while it saves: the keyboard would lose its place.
            onChange={(next) => saving !== name && update({ [name]: next })}
          />
        ))}
      </div>
    </section>
  )
}

/** How the person has arranged the program on this computer. */
function LocalLayout() {
  const t = useText()
  const { addNotification } = useNotifications()
  // The function is passed, not called, so React uses it for the initial state instead of counting
  // in each render. The report is a snapshot: it changes only when `reset` counts again.
  const [report, setReport] = useState(countLayoutPreferences)
  const [isAsking, setAsking] = useState(false)
  const reset = () => {
    // This is the number the reset reports, not the one on the screen. The two can differ if the
    // stored layout changed after the last count, which is why zero gets a message of its own: 3
    // gives a success with the number, 0 a plain note.
    const { total } = resetLayoutPreferences()
    // Counts afresh instead of assuming zero, so whatever is still there stays visible in the row
    // and the tags.
    setReport(countLayoutPreferences())
    setAsking(false)
    addNotification(
      total > 0
        ? { type: 'success', message: t('settings.localLayoutPreferenceResetToast', { count: total }) }
        : { type: 'info', message: t('settings.localLayoutPreferenceResetEmptyToast') },
    )
  }
  // The total of the last count; it decides the hint and whether the reset button can be used.
  const { total, groups } = report
  return (
    <>
      <SettingsRow
        label={t('settings.localLayoutPreferencesTitle')}
        hint={
          total > 0
            ? t('settings.localLayoutPreferenceCount', { count: total })
            : t('settings.localLayoutPreferenceEmpty')
        }
      >
        <Button variant="secondary" size="sm" disabled={total === 0} onClick={() => setAsking(true)}>
          {t('settings.localLayoutPreferencesReset')}
        </Button>
      </SettingsRow>
      {groups.length > 0 && (
        <p className="flex flex-wrap gap-1.5">
          {groups.map(({ id, count }) => (
            <Tag key={id}>
              {t(`settings.localLayoutPreferenceGroup.${id as 'shell'}`)} · {count}
            </Tag>
          ))}
        </p>
      )}
      <ConfirmDialog
        isOpen={isAsking}
        title={t('settings.localLayoutPreferenceResetTitle')}
        message={t('settings.localLayoutPreferenceResetMessage')}
        confirmLabel={t('settings.localLayoutPreferencesReset')}
        onConfirm={reset}
        onCancel={() => setAsking(false)}
      />
    </>
  )
}

/** How the program behaves for one person. */
export function PreferencesSection({ user }: { user: SessionUser }) {
  const t = useText()
  const { updatePreferences } = useAuth()
  const { addNotification } = useNotifications()
  const { isBusy, during } = useBusyIds()
  // Guards each flag by its name: a second change of the same flag is dropped while the first is
  // being saved, whereas another flag can be saved alongside.
  const set = async (name: Flags<UserPreferences>, next: boolean) => {
    if (isBusy(name)) return
    try {
      // Sends just the one flag, so two saves at the same time don't carry each other's old
      // values.
      await during(name, () => updatePreferences({ [name]: next }))
    } catch (error) {
      // Nothing has to be undone here after a failure, since the row shows `user.preferences` and
      // not a copy of its own.
      const message = safeErrorMessage(error, t('api.auth.updatePreferencesFailed'))
      addNotification({ type: 'error', message })
    }
  }
  return (
    <div className="grid gap-6">
      <NavigationPreferences />
      <section>
        <SectionHeading title={t('settings.accountPreferences')} level={3} />
        {ACCOUNT.map(([name, label, hint]) => (
          <SettingsToggleRow
            key={name}
            label={t(label)}
            hint={t(hint)}
            checked={user.preferences[name]}
            onChange={(next) => void set(name, next)}
          />
        ))}
        <LocalLayout />
      </section>
    </div>
  )
}
