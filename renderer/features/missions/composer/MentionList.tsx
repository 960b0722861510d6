/*
 * Draws the open mention list and reports what the pointer, Escape or a press elsewhere does to
 * it. It keeps neither the highlight nor the open state: `at` and `members` come from the
 * textarea, which also handles the arrow keys. The keyboard focus stays in the text throughout.
 */
import { useEffect, useRef, type RefObject } from 'react'
import { useText } from '../../../core/i18n.ts'
import { displayEmail } from '../../../ui/format/display-email.ts'
import { useOutsidePress } from '../../../ui/behaviour/anchored.ts'
import { useEscapeToClose } from '../../../ui/behaviour/escape.ts'
import { displayName } from '../../../ui/people/assignees.ts'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import type { Mentionable } from './mentions.ts'

interface Props {
  id: string
  members: readonly Mentionable[]
  /** The highlighted one. */
  at: number
  /**
   * Counts as inside for `useOutsidePress`, so a press in the text doesn't close the list.
   */
  field: RefObject<HTMLElement | null>
  onHighlight(at: number): void
  onChoose(member: Mentionable): void
  onClose(): void
}

/**
 * The textarea builds the same id for `aria-activedescendant`, which tells a screen reader the
 * highlighted option although the focus is elsewhere. Both sides must use this function.
 */
export const optionId = (listId: string, at: number) => `${listId}-${at}`

/** People and agents to name, above the text that is written. */
export function MentionList({ id, members, at, field, onHighlight, onChoose, onClose }: Props) {
  const t = useText()
  const list = useRef<HTMLDivElement>(null)
  useEscapeToClose(true, onClose)
  useOutsidePress([list, field], onClose)
  // Runs after rendering, when `aria-selected` already marks the new option. `nearest` scrolls
  // only if that option isn't fully in view.
  useEffect(() => {
    list.current?.querySelector('[aria-selected="true"]')?.scrollIntoView({ block: 'nearest' })
  }, [at, members])
  return (
    <div
      ref={list}
      id={id}
      role="listbox"
      aria-label={t('comments.mentionList')}
      className="absolute bottom-full left-0 z-10 mb-2 max-h-64 w-65 max-w-full overflow-y-auto rounded-lg border border-line-strong bg-overlay p-1 shadow-float"
    >
      {members.map((member, index) => {
        const { userId, name, email, isAgent } = member
        // A second line appears only for people who have a name; agents get none.
        const address = name && !isAgent && displayEmail(email)
        return (
          <div
            key={userId}
            id={optionId(id, index)}
            role="option"
            tabIndex={-1}
            aria-selected={index === at}
            className={`flex items-center gap-2.5 rounded-md px-2 py-1.5 ${index === at ? 'bg-press' : ''}`}
            onMouseDown={(event) => {
              // The text keeps the focus.
              event.preventDefault()
              // Chosen on the press itself, without waiting for a click.
              onChoose(member)
            }}
            onPointerMove={() => index !== at && onHighlight(index)}
          >
            <UserAvatar name={name} email={email} seed={userId} isAgent={isAgent} />
            <span className="min-w-0 flex-1">
              <span className="block truncate">{displayName(member)}</span>
              {address && <span className="block truncate text-xs text-muted">{address}</span>}
            </span>
          </div>
        )
      })}
    </div>
  )
}
