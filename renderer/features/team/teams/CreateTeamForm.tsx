import { createTeam, listTeams, TEAM_COLOR_PALETTE } from '../../../api/teams.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { TeamFields, type TeamForm } from './TeamFields.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  /** The teams have to be read again. */
  onMade(): Promise<unknown>
  /** Unless the form was left meanwhile. */
  onCreated(teamId: string): void
}

const EMPTY: TeamForm = { name: '', description: '', color: TEAM_COLOR_PALETTE[0][0] }

/** Makes a team; its members come in its own panel. */
export function CreateTeamForm({ orgSlug, wsSlug, onMade, onCreated }: Props) {
  const t = useText()
  const { form, change, taken } = useFormDraft(`new-team.${orgSlug}/${wsSlug}`, EMPTY)
  const { isBusy, error, submit } = useSubmission(true, 'common.error', t('team.teams.create'))
  const create = () => {
    const team = { ...form, name: form.name.trim(), description: form.description.trim() }
    if (!team.name) return
    void submit(async () => {
      const { id } = await makeOnce(['team', orgSlug, wsSlug, team], () => createTeam(orgSlug, wsSlug, team), {
        list: () => listTeams(orgSlug, wsSlug),
        isIt: ({ name }) => name === team.name,
      })
      taken()
      await onMade()
      return id
    }, onCreated)
  }
  return (
    <form
      className="grid gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        create()
      }}
    >
      <TeamFields form={form} autoFocus onChange={change} />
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
