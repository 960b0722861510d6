import { useState } from 'react'
import { createTeam, listTeams, TEAM_COLOR_PALETTE } from '../../../api/teams.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { TeamFields, type TeamForm } from './TeamFields.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  onCreated(teamId: string): unknown
}

const EMPTY: TeamForm = { name: '', description: '', color: TEAM_COLOR_PALETTE[0][0] }

function read(stored: string): TeamForm {
  try {
    return { ...EMPTY, ...(JSON.parse(stored || '{}') as Partial<TeamForm>) }
  } catch {
    return EMPTY
  }
}

/** Makes a team; its members come in its own panel. */
export function CreateTeamForm({ orgSlug, wsSlug, onCreated }: Props) {
  const t = useText()
  const [stored, store] = useSessionDraft(`new-team.${orgSlug}/${wsSlug}`)
  const form = read(stored)
  const [isBusy, setBusy] = useState(false)
  const [error, setError] = useState('')
  const create = async () => {
    const team = { ...form, name: form.name.trim(), description: form.description.trim() }
    if (isBusy || !team.name) return
    setBusy(true)
    setError('')
    try {
      const { id } = await makeOnce(['team', orgSlug, wsSlug, team], () => createTeam(orgSlug, wsSlug, team), {
        list: () => listTeams(orgSlug, wsSlug),
        isIt: ({ name }) => name === team.name,
      })
      store('')
      await onCreated(id)
    } catch (failure) {
      setError(safeErrorMessage(failure, t('common.error')))
    }
    setBusy(false)
  }
  return (
    <form
      className="grid gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        void create()
      }}
    >
      <TeamFields form={form} autoFocus onChange={(changes) => store(JSON.stringify({ ...form, ...changes }))} />
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <div>
        <Button type="submit" disabled={!form.name.trim()} aria-busy={isBusy}>
          {isBusy && <Spinner />}
          {t(isBusy ? 'common.creating' : 'team.teams.submit')}
        </Button>
      </div>
    </form>
  )
}
