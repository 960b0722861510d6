import { TEAM_COLOR_PALETTE, type TeamColor } from '../../../api/teams.ts'
import { useText } from '../../../core/i18n.ts'
import { Input } from '../../../ui/Input.tsx'

export interface TeamForm {
  name: string
  description: string
  color: TeamColor
}

/** Two forms that say the same have the same one. */
export const teamDraftKey = ({ name, description, color }: TeamForm) =>
  JSON.stringify([name.trim(), description.trim(), color])

interface Props {
  form: TeamForm
  onChange(changes: Partial<TeamForm>): void
  isReadOnly?: boolean
  autoFocus?: boolean
  /** The name can't stay as it is. */
  nameError?: string | undefined
}

/** What a team is called, and its colour. */
export function TeamFields({ form, onChange, isReadOnly = false, autoFocus = false, nameError }: Props) {
  const t = useText()
  return (
    <>
      <Input
        autoFocus={autoFocus}
        label={t('team.teams.name')}
        placeholder={t('team.teams.namePlaceholder')}
        value={form.name}
        disabled={isReadOnly}
        {...(nameError && { error: nameError })}
        onChange={(event) => onChange({ name: event.target.value })}
      />
      <Input
        label={t('team.teams.description')}
        placeholder={t('team.teams.descriptionPlaceholder')}
        value={form.description}
        disabled={isReadOnly}
        onChange={(event) => onChange({ description: event.target.value })}
      />
      <div role="group" aria-label={t('team.teams.color')} className="grid gap-1.5">
        <span className="text-xs leading-4 font-semibold text-muted">{t('team.teams.color')}</span>
        <div className="flex flex-wrap gap-2">
          {TEAM_COLOR_PALETTE.map(([color, word]) => (
            <button
              key={color}
              type="button"
              aria-label={t(`team.teams.colors.${word}`)}
              aria-pressed={form.color === color}
              disabled={isReadOnly}
              onClick={() => onChange({ color })}
              style={{ background: color }}
              className="size-7 rounded-full ring-offset-2 ring-offset-surface transition aria-pressed:ring-2 aria-pressed:ring-ink disabled:opacity-60"
            />
          ))}
        </div>
      </div>
    </>
  )
}
