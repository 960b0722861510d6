/*
 * Edits a list of texts that the parent owns. Each change builds a new array and hands it to
 * onChange, and the fields show it once the parent passes it back as entries. Rules get a textarea
 * that grows with its content, skills a single line; both share the same numbering, labels and
 * remove button. Empty entries are allowed here, since a new one begins as an empty string.
 */
import { Plus, X } from 'lucide-react'
import { useRef } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'

/**
 * Text keys for each kind. 'empty' is for somebody who can add an entry, 'none' for somebody who
 * can only read.
 */
const WORDS = {
  rules: {
    title: 'agent.section.rules',
    add: 'agent.action.addRule',
    placeholder: 'agent.placeholder.rule',
    remove: 'team.create.removeRule',
    empty: 'agent.hint.rulesEmpty',
    none: 'agent.hint.noRules',
  },
  skills: {
    title: 'agent.section.skills',
    add: 'agent.action.addSkill',
    placeholder: 'agent.placeholder.skill',
    remove: 'team.create.removeSkill',
    empty: 'agent.hint.skillsEmpty',
    none: 'agent.hint.noSkills',
  },
} as const

interface Props {
  /** Rules are sentences and may have lines; skills are names of the library. */
  kind: keyof typeof WORDS
  /**
   * The position is the only identity of an entry, so two equal ones are two separate entries.
   */
  entries: readonly string[]
  /**
   * Gets the whole list, not only the entry that changed.
   */
  onChange(entries: string[]): void
  canEdit: boolean
  /** For a moment, while the form is sent. */
  disabled?: boolean
  /**
   * Heading level, so that the section fits the outline of the page around it.
   */
  level?: 2 | 3 | 4
}

/** The rules or the skills of an agent, each in a field of its own, in the order in which the agent reads them. */
export function EntryList({ kind, entries, onChange, canEdit, disabled = false, level = 2 }: Props) {
  const t = useText()
  const words = WORDS[kind]
  const list = useRef<HTMLOListElement>(null)
  // Blank entries have a row but don't count: for '', ' ' and 'Be brief' the heading says 1 above
  // three rows.
  const count = entries.filter((entry) => entry.trim()).length
  /** For the button that removes the entry. */
  const room = canEdit ? 'pr-9' : ''
  // Looks for both tags because the kind decides which one is rendered. In a list without fields
  // the index is -1, which finds nothing, and no focus is moved.
  const focusLast = () => {
    const fields = list.current?.querySelectorAll<HTMLElement>('input, textarea')
    fields?.[fields.length - 1]?.focus()
  }
  // The new field exists only after the parent has rendered the longer list, so the focus waits
  // for the next frame; at once it would go to the field that was last before.
  const add = () => {
    onChange([...entries, ''])
    requestAnimationFrame(focusLast)
  }
  return (
    <section className="grid content-start gap-2">
      <SectionHeading title={t(words.title)} level={level} {...(count > 0 && { count })}>
        {canEdit && (
          <Button variant="ghost" size="sm" disabled={disabled} onClick={add}>
            <Plus size={14} aria-hidden />
            {t(words.add)}
          </Button>
        )}
      </SectionHeading>
      {entries.length === 0 && (
        <p className="text-xs leading-4.5 text-muted">{t(canEdit ? words.empty : words.none)}</p>
      )}
      <ol ref={list} className="grid gap-2">
        {entries.map((entry, at) => {
          // Shared by textarea and input, so that both kinds are named, locked and changed in the
          // same way.
          const field = {
            'aria-label': `${t(words.title)} ${at + 1}`,
            value: entry,
            placeholder: t(words.placeholder),
            disabled: !canEdit || disabled,
            // with() copies the list and replaces one place. It throws for an index out of range,
            // but this one comes from the same entries.
            onChange: ({ target }: { target: { value: string } }) => onChange(entries.with(at, target.value)),
          }
          // The remove button is only transparent until the row is hovered or has the focus, so
          // the keyboard can still reach it.
          return (
            // oxlint-disable-next-line react/no-array-index-key -- an entry is its place in the list, and nothing else
            <li key={at} className="group relative flex items-start gap-2">
              <span className="w-4 shrink-0 py-2 text-right text-xs leading-4 text-faint tabular-nums">{at + 1}</span>
              {kind === 'rules' ? (
                <textarea
                  {...field}
                  rows={1}
                  className={`quillon-input field-sizing-content min-w-0 flex-1 resize-none ${room}`}
                />
              ) : (
                <input {...field} spellCheck={false} className={`quillon-input ${room}`} />
              )}
              {canEdit && (
                <span className="absolute top-0.75 right-1 opacity-0 group-focus-within:opacity-100 group-hover:opacity-100">
                  <IconButton
                    icon={<X />}
                    size="sm"
                    label={t(words.remove, { index: at + 1 })}
                    disabled={disabled}
                    onClick={() => onChange(entries.toSpliced(at, 1))}
                  />
                </span>
              )}
            </li>
          )
        })}
      </ol>
    </section>
  )
}
