/*
 * Loads, adds and removes the members of a project for its sharing panel. The members themselves
 * come from the page's project data, while changes are written through a live list under the same
 * project's key. Loading, adding and removing share one error message, and a counter of local
 * changes keeps a slow read from undoing an addition or removal made in the meantime.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { MemberNeedsInvitationError } from '../../../api/errors.ts'
import { addProjectMember, listProjectMembers, removeProjectMember, type ProjectMember } from '../../../api/projects.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { changeOnce, newestIn } from '../../../ui/forms/change-once.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { projectKeys } from '../data/records.ts'
import { useProjectData } from '../page-context.ts'

/** For the panel in which people share a project: who belongs to it, read anew each time that the panel opens. */
export function useProjectMembers(isOpen: boolean) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { orgSlug, wsSlug, projectId, members } = useProjectData()
  const list = useLiveList<readonly ProjectMember[]>(projectKeys({ orgSlug, wsSlug, projectId }).members)
  const [email, setEmail] = useState('')
  const [error, showError] = useState('')
  /** The address that was refused, where an invitation helps. */
  const [uninvited, setUninvited] = useState('')
  // Sets both states together, so that a message without an address also takes back an earlier
  // offer to invite.
  const setError = (message: string, address = '') => {
    showError(message)
    setUninvited(address)
  }
  const adding = useSubmission(isOpen, 'project.members.error.add', undefined, {
    announces: true,
    // The address is kept only if the failure says that an invitation is needed; other failures
    // leave it empty.
    onError: (message, failure) => setError(message, failure instanceof MemberNeedsInvitationError ? email.trim() : ''),
  })
  const [removingId, setRemovingId] = useState<string | null>(null)
  // A ref changes at once, whereas state would still read false for a second press before the next
  // render.
  const isBusy = useRef(false)
  /** How often somebody was added or removed here. */
  const changes = useRef(0)

  const complain = (failure: unknown, fallback: string) => {
    const message = safeErrorMessage(failure, fallback)
    setError(message)
    addNotification({ type: 'error', message })
  }
  // As an effect event it sees current values without being a dependency, so a new t does not
  // cause another read.
  const load = useEffectEvent(() => {
    // Remembered before the request starts: if the counter has moved when the answer arrives, the
    // list is read again instead of being replaced by that answer.
    const before = changes.current
    return listProjectMembers(orgSlug, wsSlug, projectId).then(
      (fresh) => {
        // An answer from before a change says nothing of it.
        if (changes.current === before) list.change(() => fresh)
        else list.refresh()
      },
      (failure: unknown) => complain(failure, t('api.projects.fetchMembersError')),
    )
  })
  useEffect(() => {
    if (isOpen) void load()
  }, [isOpen, orgSlug, wsSlug, projectId])

  /** One change at a time, also when a button is pressed twice before it shows that. */
  const once = async (change: () => Promise<void>) => {
    if (isBusy.current) return
    isBusy.current = true
    setError('')
    await change()
    // Reached only if change does not reject, so whatever is passed to once must handle its own
    // failures, as remove does.
    isBusy.current = false
  }
  const drop = (userId: string) => (all: readonly ProjectMember[]) => all.filter((member) => member.userId !== userId)
  return {
    members,
    email,
    setEmail,
    error,
    uninvited,
    setError,
    isAdding: adding.isBusy,
    removingId,
    async add() {
      if (!email.trim()) return
      setError('')
      await adding.submit(
        async () => {
          const member = await addProjectMember(orgSlug, wsSlug, projectId, email)
          // Counted before the list changes, so a read still under way is recognized as outdated.
          changes.current++
          // Dropping the same userId first keeps a person from being listed twice; the fresh
          // record goes to the end.
          list.change((all) => [...drop(member.userId)(all), member])
          // Empties the field only if it still holds the address that was sent; anything typed
          // meanwhile stays.
          setEmail((now) => (now === email ? '' : now))
          addNotification({ type: 'success', message: t('project.members.added', { email: member.email }) })
        },
        () => {},
      )
    },
    remove: (userId: string) =>
      once(async () => {
        setRemovingId(userId)
        try {
          await changeOnce(() => removeProjectMember(orgSlug, wsSlug, projectId, userId), {
            read: newestIn(list, () => listProjectMembers(orgSlug, wsSlug, projectId)),
            // The removal counts as done once a list no longer contains this user.
            isDone: (all: readonly ProjectMember[]) => !all.some((member) => member.userId === userId),
          })
          changes.current++
          list.change(drop(userId))
          addNotification({ type: 'success', message: t('project.members.removed') })
        } catch (failure) {
          complain(failure, t('api.projects.removeMemberError'))
        }
        // The catch above swallows the failure, so this runs after success and failure alike.
        setRemovingId(null)
      }),
  }
}
