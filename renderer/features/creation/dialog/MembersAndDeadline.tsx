/*
 * Renders a folding block for a creation form, with a member picker and a deadline picker inside.
 * The form belongs to the caller: each pick goes up through `onChange` as a partial change and
 * comes back down in `form`, so only the fold state and the search text live here. The member list
 * is queried as soon as the block mounts, even while it is folded, and each keystroke then filters
 * that list in memory without another request.
 */
import { useQuery } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { useState, type KeyboardEvent } from 'react'
import { listWorkspaceMembers, type WorkspaceMember } from '../../../api/workspaces.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { includesWords } from '../../../core/names.ts'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { formatShortDate } from '../../../ui/format/date-format.ts'
import { DatePicker } from '../../../ui/dates/DatePicker.tsx'
import { displayEmail } from '../../../ui/format/display-email.ts'
import { Input } from '../../../ui/Input.tsx'
import type { CreationForm } from '../logic/form.ts'

/**
 * Applied after the filter: with eight matches the last three stay hidden until more typing
 * narrows the list.
 */
const MOST_SUGGESTED = 5
/**
 * A fixed id, which holds as long as one such block is mounted at a time.
 */
const CONTENT_ID = 'create-project-more'

/** What opens at the end of a long form would open out of sight. */
const reveal = (element: HTMLElement | null) => element?.scrollIntoView({ block: 'nearest' })

/**
 * `||` rather than `??`, so an empty name falls back to the email too.
 */
const nameOf = ({ name, email }: WorkspaceMember) => name || email

interface MembersProps {
  members: readonly WorkspaceMember[]
  /**
   * An empty string means that nothing went wrong. With an error and no members the search field
   * is disabled, as there is nothing to search.
   */
  error: string
  /**
   * Kept in the order of picking, while the buttons for the chosen ones follow the order of
   * `members`. An id that is not in `members` gets no button.
   */
  chosenIds: readonly string[]
  disabled: boolean
  onChange(ids: string[]): void
}

function Members({ members, error, chosenIds, disabled, onChange }: MembersProps) {
  const t = useText()
  const [query, setQuery] = useState('')
  // A query of spaces alone becomes empty here and suggests nobody, instead of matching everyone.
  const words = query.trim().toLowerCase()
  const suggested = words
    ? members
        .filter(
          ({ userId, name, email }) =>
            !chosenIds.includes(userId) && [name, email].some((text) => includesWords(text, words)),
        )
        .slice(0, MOST_SUGGESTED)
    : []
  // Suggestions leave out ids already chosen, so appending makes no duplicate. Clearing the query
  // empties the suggestions and closes the list, ready for the next name.
  const add = (userId: string) => {
    onChange([...chosenIds, userId])
    setQuery('')
  }
  const onKeyDown = (event: KeyboardEvent) => {
    // Enter with Ctrl or Cmd passes through untouched to whatever listens further up, and during
    // IME composition Enter only confirms the text being composed.
    if (event.key !== 'Enter' || event.ctrlKey || event.metaKey || event.nativeEvent.isComposing) return
    // It adds the first one found, and creates no project.
    event.preventDefault()
    // Without a match Enter is still held back from the form, but nobody is added.
    if (suggested[0]) add(suggested[0].userId)
  }
  return (
    <div className="grid gap-2">
      <Input
        label={t('project.create.members')}
        placeholder={t('project.create.memberSearch')}
        value={query}
        autoComplete="off"
        disabled={disabled || (Boolean(error) && !members.length)}
        onChange={(event) => setQuery(event.target.value)}
        onKeyDown={onKeyDown}
      />
      {error && (
        <p role="alert" className="text-xs leading-4 text-error">
          {error}
        </p>
      )}
      {suggested.length > 0 && (
        <ul ref={reveal} className="overflow-hidden rounded-lg border border-line">
          {suggested.map((member) => (
            <li key={member.userId} className="not-first:border-t not-first:border-line">
              <button
                type="button"
                className="flex w-full items-baseline gap-2 px-3 py-2 text-left -outline-offset-2 hover:bg-hover"
                onClick={() => add(member.userId)}
              >
                <span className="truncate font-medium">{nameOf(member)}</span>
                <span className="truncate text-xs text-muted">{displayEmail(member.email)}</span>
              </button>
            </li>
          ))}
        </ul>
      )}
      {chosenIds.length > 0 && (
        <ul className="flex flex-wrap gap-1.5">
          {members
            .filter(({ userId }) => chosenIds.includes(userId))
            .map((member) => (
              <li key={member.userId}>
                <button
                  type="button"
                  aria-label={t('project.create.more.removeMember', { name: nameOf(member) })}
                  disabled={disabled}
                  className="inline-flex h-7 max-w-full items-center gap-1.5 rounded-md border border-line bg-surface px-2 text-xs transition hover:border-line-strong hover:bg-hover [&_svg]:shrink-0"
                  onClick={() => onChange(chosenIds.filter((id) => id !== member.userId))}
                >
                  <span className="truncate">{nameOf(member)}</span>
                  <X size={12} aria-hidden />
                </button>
              </li>
            ))}
        </ul>
      )}
    </div>
  )
}

interface Props {
  orgSlug: string
  wsSlug: string
  currentUserId: string
  form: CreationForm
  disabled: boolean
  /**
   * Takes only the fields that changed; the caller merges them into the form.
   */
  onChange(changes: Partial<CreationForm>): void
}

/** What few decide at once. */
export function MembersAndDeadline({ orgSlug, wsSlug, currentUserId, form, disabled, onChange }: Props) {
  const t = useText()
  const [isOpen, setOpen] = useState(false)
  // `data` is an empty list while loading and after a failed first load. Members chosen earlier
  // then show no buttons, though `form.memberIds` still holds them and the summary still counts
  // them.
  const { data = [], error } = useQuery({
    queryKey: ['workspace-members', orgSlug, wsSlug, 'beside', currentUserId],
    // The list is cached after the current user has been taken out, so the result depends on who
    // is asking. That is why `currentUserId` belongs in the key: without it another user could be
    // served a list that lacks the wrong person.
    queryFn: async () => (await listWorkspaceMembers(orgSlug, wsSlug)).filter(({ userId }) => userId !== currentUserId),
  })
  const { memberIds, deadline } = form
  // Parts that do not apply are false or empty and drop out. Two members and no deadline give the
  // members text alone; neither gives an empty string, and the button then shows the "optional"
  // text.
  const summary = [
    memberIds.length > 0 && t('project.create.more.members', { count: memberIds.length }),
    deadline && formatShortDate(deadline),
  ].filter(Boolean)
  return (
    <div className="rounded-lg border border-line">
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={isOpen ? CONTENT_ID : undefined}
        className="flex w-full items-center gap-2 rounded-lg px-3 py-2.5 text-left leading-5 font-medium transition hover:bg-hover"
        onClick={() => setOpen(!isOpen)}
      >
        <FoldMark isOpen={isOpen} />
        <span className="min-w-0 flex-1">{t('project.create.more.title')}</span>
        <span className="text-xs font-normal text-muted">
          {summary.join(' · ') || t('project.create.more.optional')}
        </span>
      </button>
      {isOpen && (
        <div ref={reveal} id={CONTENT_ID} className="grid gap-3 border-t border-line p-3">
          <Members
            members={data}
            error={error ? safeErrorMessage(error, t('api.workspaces.fetchMembersError')) : ''}
            chosenIds={memberIds}
            disabled={disabled}
            onChange={(ids) => onChange({ memberIds: ids })}
          />
          <DatePicker
            label={t('project.create.deadline')}
            placeholder={t('project.create.deadlinePlaceholder')}
            value={deadline}
            disabled={disabled}
            onChange={(day) => onChange({ deadline: day })}
          />
        </div>
      )}
    </div>
  )
}
