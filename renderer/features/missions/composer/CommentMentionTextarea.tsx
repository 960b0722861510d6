/*
 * Keeps a text and its mention ids in step and runs the list that opens after `@`. Each change
 * goes through `write`, which reports the text and the ids it still names, and then `findMention`
 * decides whether the list is open. While it is open, `onKeyDown` gives it the arrows, Enter and
 * Tab first; sending comes next, and `onKey` gets the rest.
 */
import { useId, useRef, useState, type ClipboardEvent, type FocusEvent, type KeyboardEvent } from 'react'
import { MentionList, optionId } from './MentionList.tsx'
import { findMention, mentionHandle, resolveMentionedUserIds, type Mentionable, type OpenMention } from './mentions.ts'

interface Props {
  value: string
  onChange(value: string): void
  onSubmit(): void
  members: readonly Mentionable[]
  placeholder: string
  selectedMentionIds: readonly string[]
  onSelectedMentionIdsChange(ids: string[]): void
  onPaste(event: ClipboardEvent): void
  onFocus(event: FocusEvent): void
  onBlur(event: FocusEvent): void
  /** Gets the keys that no open list has taken. */
  onKey(event: KeyboardEvent): void
}

/** A text that grows with its lines, offers people and agents after `@`, and is sent with Enter. */
export function CommentMentionTextarea({ value, onChange, members, ...props }: Props) {
  // `events` is left with `onPaste`, `onFocus` and `onBlur`, which go straight to the textarea.
  const { placeholder, selectedMentionIds, onSelectedMentionIdsChange, onSubmit, onKey, ...events } = props
  const listId = useId()
  const field = useRef<HTMLTextAreaElement>(null)
  // `at` is the highlighted index in `found`; null means that the list is closed.
  const [open, setOpen] = useState<(OpenMention & { at: number }) | null>(null)

  const write = (text: string, chosenIds: readonly string[]) => {
    onChange(text)
    // Resolved from the new text, so deleting a name also drops its id.
    onSelectedMentionIdsChange(resolveMentionedUserIds(text, members, chosenIds))
  }
  const choose = (member: Mentionable) => {
    const element = field.current
    if (!open || !element) return
    const name = `${mentionHandle(member)} `
    const caret = open.start + name.length
    write(value.slice(0, open.start) + name + value.slice(element.selectionStart), [
      ...selectedMentionIds,
      member.userId,
    ])
    setOpen(null)
    // The caret can be set only once the new value is in the textarea, hence the wait for the next
    // frame.
    requestAnimationFrame(() => {
      element.focus()
      element.setSelectionRange(caret, caret)
    })
  }
  // Stops at both ends instead of going round.
  const moveBy = (by: number) =>
    open && setOpen({ ...open, at: Math.min(Math.max(open.at + by, 0), open.found.length - 1) })

  const onKeyDown = (event: KeyboardEvent) => {
    // While an input method composes a character, Enter confirms it and must not send.
    if (event.nativeEvent.isComposing) return
    const { key, shiftKey } = event
    if (open && key === 'ArrowDown') moveBy(1)
    else if (open && key === 'ArrowUp') moveBy(-1)
    else if (open && (key === 'Enter' || key === 'Tab')) choose(open.found[open.at]!)
    else if (key === 'Enter' && !shiftKey) onSubmit()
    else return onKey(event)
    // Keeps Enter from adding a line and the arrows from moving the caret.
    event.preventDefault()
  }
  return (
    <div className="relative flex min-w-0 flex-1">
      <textarea
        {...events}
        ref={field}
        rows={1}
        value={value}
        placeholder={placeholder}
        aria-label={placeholder}
        aria-autocomplete="list"
        aria-controls={open ? listId : undefined}
        aria-activedescendant={open ? optionId(listId, open.at) : undefined}
        onKeyDown={onKeyDown}
        onChange={({ target }) => {
          write(target.value, selectedMentionIds)
          const mention = findMention(target.value, target.selectionStart, members)
          setOpen(mention && { ...mention, at: 0 })
        }}
        className="field-sizing-content max-h-24 min-h-8 w-full resize-none bg-transparent px-1 py-1.5 leading-5 outline-none placeholder:text-faint"
      />
      {open && (
        <MentionList
          id={listId}
          members={open.found}
          at={open.at}
          field={field}
          onHighlight={(at) => setOpen({ ...open, at })}
          onChoose={choose}
          onClose={() => setOpen(null)}
        />
      )}
    </div>
  )
}
