import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { colorOfTeam, deleteTeam, listTeams, updateTeam, type Team } from '../../../api/teams.ts'
import type { WorkspaceMember } from '../../../api/workspaces.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { AutosaveStatus } from '../../../ui/AutosaveStatus.tsx'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { changedRecord } from '../../../ui/forms/changed-record.ts'
import { mergeRecord } from '../../../ui/forms/shared-record.ts'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { TeamFields, teamDraftKey, type TeamForm } from './TeamFields.tsx'
import { TeamMembers } from './TeamMembers.tsx'
import { TeamMemorySection } from './TeamMemorySection.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  team: Team
  canManage: boolean
  workspaceMembers: readonly WorkspaceMember[]
  /** The teams have to be read again. */
  onUpdated(): unknown
  onDeleted(): void
}

const formOf = (team: Team): TeamForm => ({
  name: team.name ?? '',
  description: team.description ?? '',
  color: colorOfTeam(team),
})
const trimmed = (form: TeamForm) => ({ ...form, name: form.name.trim(), description: form.description.trim() })

/** A team: its name, its members and what they remember together. */
export function TeamDetailPanel({ orgSlug, wsSlug, team, canManage, workspaceMembers, onUpdated, onDeleted }: Props) {
  const t = useText()
  const place = { orgSlug, wsSlug }
  const stored = formOf(team)
  const [form, setForm] = useState(stored)
  const [isDeleting, setDeleting] = useState(false)
  const [isAsking, setAsking] = useState(false)
  const { message: error, show: setError } = useErrorLine(t('team.teams.delete'))
  const name = form.name.trim()
  const saving = useFormAutosave({
    draftKey: teamDraftKey(form),
    serverKey: teamDraftKey(stored),
    canSave: canManage && !isDeleting && name !== '',
    onServerChange: () => setForm(stored),
    keep: { name: `team.${team.id}`, draft: form, isMerged: true, restore: setForm },
    async save(isSure, own) {
      const teams = await listTeams(orgSlug, wsSlug)
      const newest = teams.find(({ id }) => id === team.id) ?? team
      const untouched = trimmed(formOf(newest))
      const store = async () => {
        const merged = mergeRecord(trimmed(form), own, untouched, isSure)
        await updateTeam(orgSlug, wsSlug, team.id, changedRecord(merged, untouched, newest))
      }
      await store().finally(onUpdated)
    },
  })
  const remove = async () => {
    setDeleting(true)
    setError(null)
    try {
      await changeOnce(() => deleteTeam(orgSlug, wsSlug, team.id), {
        read: () => listTeams(orgSlug, wsSlug),
        isDone: (teams) => !teams.some(({ id }) => id === team.id),
      })
      onDeleted()
    } catch (failure) {
      setError(safeErrorMessage(failure, t('api.teams.deleteFailed')))
      setDeleting(false)
      setAsking(false)
    }
  }
  return (
    <div className="grid gap-5">
      <section className="relative grid gap-4">
        {canManage && (
          <div className="absolute top-0 right-0">
            <AutosaveStatus
              state={saving.state}
              errorMessage={safeErrorMessage(saving.error, t('common.saveError'))}
              onRetry={saving.retry}
            />
          </div>
        )}
        <TeamFields
          form={form}
          isReadOnly={!canManage}
          nameError={canManage && !name ? t('api.teams.nameRequired') : undefined}
          onChange={(changes) => setForm({ ...form, ...changes })}
        />
      </section>
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <TeamMembers
        {...place}
        team={team}
        canManage={canManage}
        workspaceMembers={workspaceMembers}
        onUpdated={onUpdated}
      />
      <TeamMemorySection {...place} canManage={canManage} teamId={team.id} />
      {canManage && (
        <section aria-label={t('team.memberDetail.dangerZone')} className="border-t border-line pt-3">
          <Button variant="ghost" size="sm" className="-ml-3" onClick={() => setAsking(true)}>
            <Trash2 size={14} aria-hidden />
            {t('team.teams.delete')}
          </Button>
          <ConfirmDialog
            isOpen={isAsking}
            danger
            title={t('team.teams.delete')}
            message={t('team.teams.deleteConfirm', { name: team.name })}
            confirmLabel={t('team.teams.delete')}
            onConfirm={remove}
            onCancel={() => setAsking(false)}
          />
        </section>
      )}
    </div>
  )
}
