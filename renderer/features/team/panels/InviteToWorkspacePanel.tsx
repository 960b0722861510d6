/*
 * Adds a person of the organization to the workspace directly, or makes an invitation link for an
 * email address. Both ways go through one submission, so they share the busy state, the error and
 * the chosen role. A success tells the parent first and then replaces the form with a result view,
 * from which the user can start again. People who are already members are left out of the choice,
 * and with nobody left to choose the form for the link stands alone.
 */
import { useQuery } from '@tanstack/react-query'
import { CircleCheck } from 'lucide-react'
import { useState } from 'react'
import { listOrganizationMembers } from '../../../api/organizations.ts'
import { inviteWorkspaceMember, type WorkspaceMember } from '../../../api/workspaces.ts'
import { useRoleChoices, useWorkspaceRoles } from '../../../contexts/member-rights.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { buildPublicAppUrl } from '../../../core/outside-links.ts'
import { addMemberOnce } from '../../../shell/members/member-once.ts'
import { Button } from '../../../ui/Button.tsx'
import { CopyBox } from '../../../ui/CopyBox.tsx'
import { EMAIL_FIELD } from '../../../ui/fields/email-field.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { FEW, PersonButtons } from '../teams/PersonButtons.tsx'
import { WorkspaceMemberPicker } from '../teams/WorkspaceMemberPicker.tsx'

/**
 * The parent owns the list of members. It has to pass a new one after onInvited, or the person
 * just added is still offered here.
 */
interface Props {
  orgSlug: string
  wsSlug: string
  existingMembers: readonly WorkspaceMember[]
  /** Somebody was added or invited. */
  onInvited(): void
}

/**
 * What a finished submission leaves to show. The link is there for an invitation and missing for a
 * direct addition, which needs none.
 */
interface Done {
  words: string
  link?: string
}

/**
 * Takes the place of the whole form, so the inputs are unmounted while it shows; their values live
 * in the panel and outlast it.
 */
function DoneView({ done, onAnother }: { done: Done; onAnother(): void }) {
  const t = useText()
  return (
    <div className="grid gap-4">
      <p role="status" className="flex items-center gap-2.5 leading-5">
        <CircleCheck size={18} aria-hidden className="shrink-0 text-success" />
        {done.words}
      </p>
      {done.link && <CopyBox text={done.link} label={t('team.invite.copyLink')} />}
      <div>
        {/* The field that had the focus is gone. */}
        <Button variant="secondary" autoFocus onClick={onAnother}>
          {t('team.invite.addAnother')}
        </Button>
      </div>
    </div>
  )
}

/** Brings people into the workspace: those of the organization at once, everybody else with a link. */
export function InviteToWorkspacePanel({ orgSlug, wsSlug, existingMembers, onInvited }: Props) {
  const t = useText()
  const roles = useWorkspaceRoles(orgSlug, wsSlug)
  // The key holds the organization alone, so its workspaces share one cached list. Who is already
  // in this workspace is sorted out below, not in the query.
  const people = useQuery({
    queryKey: ['organization-people', orgSlug],
    queryFn: () => listOrganizationMembers(orgSlug),
    refetchOnMount: 'always',
  })
  // The choices follow from the loaded roles; toRole turns the value of the select into what the
  // API calls take.
  const { options, pick, toRole } = useRoleChoices(roles.data)
  // Null means that the user has not chosen yet, and pick decides what the field shows.
  const [chosenRole, setRole] = useState<string | null>(null)
  const [chosenId, setChosenId] = useState<string | null>(null)
  // The key names both organization and workspace, so an address typed for one workspace doesn't
  // turn up in another.
  const [email, setEmail, emailTaken] = useSessionDraft(`team-invitation.${orgSlug}/${wsSlug}`)
  // Remembers which button started the submission, as isBusy alone can't tell the two apart.
  const [way, setWay] = useState<'add' | 'invite'>('invite')
  const { isBusy, error, submit } = useSubmission(true, 'common.error', t('team.invite.title'))
  // False when idle, otherwise "add" or "invite", so the spinner turns in the button that was
  // pressed.
  const busy = isBusy && way
  const [done, setDone] = useState<Done | null>(null)

  const isIn = (userId: string) => existingMembers.some((member) => member.userId === userId)
  // Empty until the people have loaded, and then the first section is missing. The picker
  // components also serve agents, hence the added isAgent.
  const candidates = (people.data ?? [])
    .filter(({ userId }) => !isIn(userId))
    .map((person) => ({ ...person, isAgent: false }))
  const role = pick(chosenRole)
  // Looked up among the candidates rather than kept as an object: once the person has become a
  // member, this is undefined and the add button is disabled, even if chosenId still holds the id.
  const chosen = candidates.find(({ userId }) => userId === chosenId)

  // The common path of both buttons. The work returns what to show, and its result reaches setDone
  // only if it did not throw; a failure skips onInvited as well and leaves the form in place with
  // its message.
  const run = (next: typeof way, work: () => Promise<Done>) => {
    // The buttons aren't disabled while busy, so a second press, or one on the other button, ends
    // here.
    if (isBusy) return
    setWay(next)
    void submit(async () => {
      const made = await work()
      // Comes after the work, so that the parent reloads a list in which the change is already
      // made.
      onInvited()
      return made
    }, setDone)
  }
  // Takes the trimmed address, while the draft in the state keeps what was typed.
  const invite = async (address: string): Promise<Done> => {
    const { token, emailSent } = await inviteWorkspaceMember(orgSlug, wsSlug, address, toRole(role))
    // Stands after the request: if that fails, the draft is untouched and the user can try again.
    // It gets the text of the field, not the trimmed address.
    emailTaken(email)
    const words = emailSent
      ? t('team.invite.invitationSent', { email: address })
      : t('team.invite.invitationNotSent', { email: address })
    // The link is handed over in both cases. When no email went out, it is how the invitation
    // reaches the person.
    return { words, link: buildPublicAppUrl(`/invite/${token}`) }
  }

  if (done)
    return (
      <DoneView
        done={done}
        onAnother={() => {
          // All three go back to their start, or the form would come up with the last person and
          // address. The chosen role stays, which helps when several people get the same one.
          setDone(null)
          setChosenId(null)
          setEmail('')
        }}
      />
    )
  // Either list can fail to load. The form remains usable to look at, and the reason shows above
  // its button.
  const loadError = roles.error ?? people.error
  // An error of the submission goes before one of loading.
  const message = error || (loadError ? safeErrorMessage(loadError, t('common.loadingError')) : '')
  // One element for two places: beside the candidates if there are some, else in the form below.
  // The role in it applies to both ways, wherever it stands.
  const roleField = (
    <SelectField label={t('common.role')} value={role} options={options} onChange={setRole} className="max-w-70" />
  )
  // Also decides the look of the lower button, which is the primary one when it is the sole way.
  const hasFirstWay = candidates.length > 0
  return (
    <div className="grid gap-5">
      {people.isPending && (
        <div role="status" className="grid gap-2">
          <span className="sr-only">{t('common.loading')}</span>
          <Skeleton className="h-11 rounded-lg!" />
          <Skeleton className="h-11 rounded-lg!" />
        </div>
      )}
      {hasFirstWay && (
        <section className="grid gap-3">
          <div>
            <SectionHeading title={t('team.invite.fromOrg')} level={3} />
            <p className="text-xs leading-4.5 text-muted">{t('team.invite.fromOrgHint')}</p>
          </div>
          {candidates.length <= FEW ? (
            <PersonButtons
              people={candidates}
              chosenId={chosenId}
              onPress={(userId) => setChosenId(userId === chosenId ? null : userId)}
            />
          ) : (
            <WorkspaceMemberPicker
              members={candidates}
              value={chosenId}
              onChange={setChosenId}
              placeholder={t('team.invite.selectMember')}
            />
          )}
          {roleField}
          <div>
            <Button
              disabled={!chosen}
              aria-busy={busy === 'add'}
              onClick={() =>
                chosen &&
                run('add', async () => {
                  // People of the organization are added by their email, not by their user id.
                  await addMemberOnce(orgSlug, wsSlug, chosen.email, toRole(role))
                  return { words: t('team.invite.memberAdded', { name: chosen.name || chosen.email }) }
                })
              }
            >
              {busy === 'add' && <Spinner />}
              {t('team.invite.addButton')}
            </Button>
          </div>
        </section>
      )}
      {hasFirstWay && (
        <p className="flex items-center gap-3 text-xs text-faint before:h-px before:flex-1 before:bg-line after:h-px after:flex-1 after:bg-line">
          {t('common.or')}
        </p>
      )}
      <form
        className="grid gap-3"
        onSubmit={(event) => {
          // Without this the browser would send the form itself and load the page anew.
          event.preventDefault()
          const address = email.trim()
          if (address) run('invite', () => invite(address))
        }}
      >
        <div>
          <SectionHeading title={t('team.invite.byLink')} level={3} />
          <p className="text-xs leading-4.5 text-muted">{t('team.invite.byLinkHint')}</p>
        </div>
        <Input
          autoFocus
          {...EMAIL_FIELD}
          label={t('common.email')}
          placeholder={t('team.invite.emailPlaceholder')}
          value={email}
          onChange={(event) => setEmail(event.target.value)}
        />
        {!hasFirstWay && roleField}
        {message && (
          <Callout tone="error" role="alert">
            {message}
          </Callout>
        )}
        <div>
          <Button
            type="submit"
            variant={hasFirstWay ? 'secondary' : 'primary'}
            disabled={!email.trim()}
            aria-busy={busy === 'invite'}
          >
            {busy === 'invite' && <Spinner />}
            {t('team.invite.createLink')}
          </Button>
        </div>
      </form>
    </div>
  )
}
