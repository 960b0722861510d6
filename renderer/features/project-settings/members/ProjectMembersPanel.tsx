/*
 * Lists the members of a project, opens their details in a side panel and lets owners add or
 * remove people. Email, error and members come from the shared desk behind useMembers, so the add
 * form, the error callout and the detail views work on the same values. An address that cannot be
 * added may come back as uninvited, and the callout then offers an invitation instead. Removal
 * goes from a row to the leaving state, then through a confirmation to the desk.
 */
import { UserPlus } from 'lucide-react'
import { Suspense, useState } from 'react'
import type { ProjectMember } from '../../../api/projects.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { displayName } from '../../../ui/people/assignees.ts'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useProjectData } from '../../projects/public.ts'
import { InviteInstead } from '../../settings/public.ts'
import { useMembers } from './desk.ts'
import { useDirectory } from './directory.ts'
import { isAgentMember, MemberRow } from './MemberRow.tsx'
import { useRemovalQuestion } from './removal.ts'

/**
 * The accent given to a person's detail panel; the one below is for agents.
 */
const PERSON = 'rgba(96,165,250,0.42)'
const AGENT = 'rgba(139,92,246,0.46)'

function AddMember() {
  const t = useText()
  // The typed address lives in the desk and not here, which is how the panel below can empty this
  // field after an invitation.
  const { email, setEmail, setError, isAdding, add } = useMembers()
  return (
    <form
      className="flex items-start gap-2"
      onSubmit={(event) => {
        event.preventDefault()
        void add()
      }}
    >
      <div className="min-w-0 flex-1">
        <Input
          type="email"
          aria-label={t('projectModals.inviteByEmail')}
          placeholder={t('projectModals.inviteByEmail')}
          autoComplete="off"
          value={email}
          onChange={({ target }) => {
            // The old error belongs to the address before this change, so it goes with the first
            // keystroke, and with it the callout and any invitation offered there.
            setEmail(target.value)
            setError('')
          }}
        />
      </div>
      <Button type="submit" className="h-9" disabled={!email.trim()} aria-busy={isAdding}>
        {isAdding ? <Spinner /> : <UserPlus size={14} aria-hidden />}
        {t('projectModals.invite')}
      </Button>
    </form>
  )
}

/** Who takes part in the project. Its owners add people and take them out. */
export function ProjectMembersPanel() {
  const t = useText()
  const { user } = useAuth()
  const { editProject } = useProjectAbilities()
  const { orgSlug, wsSlug, isOwner } = useProjectData()
  const { members, error, uninvited, setEmail, setError, remove, removingId } = useMembers()
  const { pushPanel } = usePanelStack()
  const directory = useDirectory()
  const question = useRemovalQuestion()
  // Holds the whole member, as the question in the dialog is worded from it; null means that
  // nobody is being removed.
  const [leaving, setLeaving] = useState<ProjectMember | null>(null)
  // Both are needed: an owner without edit rights sees the list but neither the add form nor the
  // remove buttons.
  const mayEdit = isOwner && editProject
  // An empty member list is read as not loaded yet, so it shows the loading state unless an error
  // already explains it.
  return (
    <div className="grid gap-4">
      {error && (
        <Callout
          tone="error"
          role="alert"
          action={
            uninvited && (
              <Suspense fallback={null}>
                <InviteInstead
                  orgSlug={orgSlug}
                  wsSlug={wsSlug}
                  address={uninvited}
                  onInvited={() => {
                    // Clearing the error also takes this callout off the screen, so the offer
                    // disappears once it has been used.
                    setEmail('')
                    setError('')
                  }}
                />
              </Suspense>
            )
          }
        >
          {error}
        </Callout>
      )}
      {directory.error && (
        <Callout tone="warning" role="alert">
          {directory.error}
        </Callout>
      )}
      {mayEdit && <AddMember />}
      {members.length ? (
        <ul className="divide-y divide-line overflow-hidden rounded-lg border border-line bg-floor">
          {members.map((member) => {
            // Only plain members who are not agents get a remove action; owners and agents get
            // undefined, which hides the button. The panel is opened with the userId even for an
            // agent, and ProjectAgentDetail accepts that as well as an agent's own id.
            const { userId, role } = member
            const isAgent = isAgentMember(member)
            return (
              <MemberRow
                key={userId}
                member={member}
                isMe={userId === user?.id}
                isRemoving={removingId === userId}
                onRemove={mayEdit && !isAgent && role === 'member' ? () => setLeaving(member) : undefined}
                onOpen={() =>
                  pushPanel({
                    type: isAgent ? 'agent-detail' : 'member-detail',
                    id: userId,
                    title: displayName(member),
                    accent: isAgent ? AGENT : PERSON,
                  })
                }
              />
            )
          })}
        </ul>
      ) : (
        !error && <PaneLoading />
      )}
      <ConfirmDialog
        isOpen={leaving !== null}
        danger
        title={t('projectModals.removeFromProject')}
        message={leaving && question(leaving)}
        confirmLabel={t('projectModals.removeFromProject')}
        onConfirm={async () => {
          // The dialog stays until the removal has settled, then closes. A rejected promise would
          // leave it open.
          if (leaving) await remove(leaving.userId)
          setLeaving(null)
        }}
        onCancel={() => setLeaving(null)}
      />
    </div>
  )
}
