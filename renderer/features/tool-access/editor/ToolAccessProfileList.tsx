/*
 * Lists the policies that a target can follow: a custom one of its own, the existing profiles, and
 * below them the ways to edit the linked profile or make an exception to it. Each entry is a
 * button that calls a function of `editing`. Which entry is current is read back from `work` and
 * `profile`, so the list keeps no state and can't drift from what is being edited.
 */
import { Library, type LucideIcon, Pencil, SlidersHorizontal, UserRoundCog } from 'lucide-react'
import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import type { OpenEditing } from '../data/editing.ts'
import { NewProfile } from './NewProfile.tsx'

interface EntryProps {
  isCurrent: boolean
  disabled?: boolean
  icon?: LucideIcon
  hint?: ReactNode
  onPick(): void
  children: ReactNode
}

/**
 * One line of the list. `aria-current` carries the styling too, and `|| undefined` leaves the
 * attribute out where it doesn't apply. A disabled entry is dimmed unless it is the current one,
 * so what holds now stays readable to somebody who may not change it.
 */
const Entry = ({ isCurrent, disabled = false, icon: Icon, hint, onPick, children }: EntryProps) => (
  <li>
    <button
      type="button"
      aria-current={isCurrent || undefined}
      disabled={disabled}
      onClick={onPick}
      className="flex w-full items-start gap-2 rounded-md px-2.5 py-2 text-left transition hover:bg-hover disabled:pointer-events-none disabled:not-aria-[current=true]:opacity-50 aria-[current=true]:bg-press"
    >
      {Icon && <Icon size={14} aria-hidden className="mt-0.75 shrink-0 text-faint" />}
      <span className="min-w-0 flex-1">
        <span className="block leading-5 font-medium wrap-anywhere">{children}</span>
        {hint && <span className="block text-xs leading-4 text-muted">{hint}</span>}
      </span>
    </button>
  </li>
)

interface Props {
  editing: OpenEditing
  /**
   * Without a label the box that names the target is left out.
   */
  targetLabel: string | undefined
  /**
   * Hides the two entries for editing the profile and making an exception, but not the choice
   * among profiles.
   */
  allowsProfileEditing: boolean
}

/** Which rules the target follows, and which ones there are. */
export function ToolAccessProfileList({ editing, targetLabel, allowsProfileEditing }: Props) {
  const t = useText()
  // Without a `profile` the custom policy is the current entry. The profiles compare their id with
  // `work.profileId`, and the two entries at the bottom go by `work.intent`.
  const { work, profile, canManage, isManager } = editing
  return (
    <section className="grid content-start gap-3">
      <h3 className="flex items-center gap-2 leading-6 font-semibold">
        <Library size={14} aria-hidden className="text-faint" />
        {t('agent.toolAccess.profiles')}
      </h3>
      {targetLabel && (
        <p className="rounded-md border border-line px-2.5 py-2 text-xs leading-4.5">
          <span className="block text-muted">{t('agent.toolAccess.target')}</span>
          <span className="block truncate font-medium">{targetLabel}</span>
        </p>
      )}
      <ul className="grid gap-0.5">
        {!isManager && (
          <Entry
            icon={SlidersHorizontal}
            isCurrent={!profile}
            disabled={!canManage}
            hint={t('agent.toolAccess.customPolicyHint')}
            onPick={editing.detach}
          >
            {t('agent.toolAccess.customPolicy')}
          </Entry>
        )}
        {work.profiles.map((one) => (
          <Entry
            key={one.id}
            isCurrent={one.id === work.profileId}
            hint={t('agent.toolAccess.agentsLinked', { count: one.linkedAgentCount })}
            onPick={() => editing.select(one)}
          >
            {one.name}
          </Entry>
        ))}
      </ul>
      {work.profiles.length === 0 && <p className="text-xs text-muted">{t('agent.toolAccess.noProfiles')}</p>}
      {editing.canManage && <NewProfile editing={editing} />}
      {profile && !isManager && allowsProfileEditing && (
        <ul className="grid gap-0.5 border-t border-line pt-3">
          <Entry
            icon={Pencil}
            isCurrent={work.intent === 'profile-edit'}
            disabled={!canManage}
            onPick={editing.editProfile}
          >
            {t('agent.toolAccess.editProfile')}
          </Entry>
          <Entry
            icon={UserRoundCog}
            isCurrent={work.intent === 'exception'}
            disabled={!canManage}
            onPick={editing.createException}
          >
            {t('agent.toolAccess.createException')}
          </Entry>
        </ul>
      )}
    </section>
  )
}
