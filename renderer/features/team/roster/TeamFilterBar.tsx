import { PanelRightOpen, Pencil, Plus } from 'lucide-react'
import type { Team } from '../../../api/teams.ts'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'

interface Props {
  teams: readonly Team[]
  /** Null for everybody. */
  selectedTeamId: string | null
  onSelect(teamId: string | null): void
  /** Only for those who manage members. */
  onCreateTeam?: (() => void) | undefined
  onEditTeam(teamId: string): void
}

/** Shows one team alone; the chosen one can be opened. */
export function TeamFilterBar({ teams, selectedTeamId, onSelect, onCreateTeam, onEditTeam }: Props) {
  const t = useText()
  return (
    <div
      role="group"
      aria-label={t('team.filter.label')}
      className="flex max-w-full min-w-0 flex-wrap items-center gap-1.5"
    >
      <FilterChip isOn={selectedTeamId === null} onChange={() => onSelect(null)}>
        {t('team.filter.all')}
      </FilterChip>
      {teams.map(({ id, name, color }) => (
        <span key={id} className="inline-flex max-w-[min(100%,20rem)] items-center">
          <FilterChip isOn={id === selectedTeamId} onChange={() => onSelect(id)} {...(color && { hue: color })}>
            {name || t('common.untitled')}
          </FilterChip>
          {id === selectedTeamId && (
            <IconButton
              size="sm"
              // Whoever may not change it can read it.
              icon={onCreateTeam ? <Pencil /> : <PanelRightOpen />}
              label={t('team.teams.open', { name })}
              tooltip={t('team.teams.edit')}
              onClick={() => onEditTeam(id)}
            />
          )}
        </span>
      ))}
      {onCreateTeam && (
        <button
          type="button"
          onClick={onCreateTeam}
          className="inline-flex h-7 items-center gap-1.5 rounded-md border border-dashed border-line-strong px-2.5 text-xs font-medium text-muted transition hover:bg-hover hover:text-ink"
        >
          <Plus size={12} aria-hidden />
          {t('team.teams.create')}
        </button>
      )}
    </div>
  )
}
