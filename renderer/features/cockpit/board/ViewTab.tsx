/*
 * Draws one view as a tab that selects it, and swaps the tab for a text field while the view is
 * being named. The parent owns isNaming: the field reports its end through onNamed, and the tab
 * comes back once the parent has turned the flag off. Focus returns to the tab after a key ended
 * the naming, but not after a blur, when the focus has already gone where somebody wanted it.
 */
import { Lock, Users, X } from 'lucide-react'
import { useLayoutEffect, useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import type { ShownView } from '../state/surroundings.ts'

interface NameFieldProps {
  name: string
  onRename(name: string): void
  onEnd(isByKey: boolean): void
}

function NameField({ name, onRename, onEnd }: NameFieldProps) {
  const t = useText()
  const [draft, setDraft] = useState(name ?? '')
  /** Enter and Escape end it, and the field that goes then loses the focus. */
  const isOver = useRef(false)
  // Enter and blur keep the draft, Escape drops it, and onEnd follows in each case. The draft is
  // handed on as typed, even when empty.
  const end = (isKept: boolean, isByKey: boolean) => {
    // A ref changes at once. State could still read false in a blur that comes before the next
    // render, and an Escape would then be followed by a rename.
    if (isOver.current) return
    isOver.current = true
    if (isKept) onRename(draft)
    onEnd(isByKey)
  }
  return (
    <input
      // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has just asked to write here
      autoFocus
      aria-label={t('cockpit.views.renameLabel')}
      value={draft}
      onChange={({ target }) => setDraft(target.value)}
      onFocus={({ target }) => target.select()}
      onBlur={() => end(true, false)}
      onKeyDown={(event) => {
        // While an input method is composing, Enter confirms the characters and must not end the
        // field.
        if (event.nativeEvent.isComposing || !['Enter', 'Escape'].includes(event.key)) return
        event.preventDefault()
        event.stopPropagation()
        end(event.key === 'Enter', true)
      }}
      className="quillon-input quillon-input-compact w-40"
    />
  )
}

interface Props {
  view: ShownView
  isActive: boolean
  isNaming: boolean
  onSelect(): void
  /**
   * Left out, a double click does nothing; without onDelete the tab has no delete button.
   */
  onName?: (() => void) | undefined
  onRename(name: string): void
  onNamed(): void
  onDelete?: (() => void) | undefined
}

export function ViewTab({ view, isActive, isNaming, onSelect, onName, onRename, onNamed, onDelete }: Props) {
  const t = useText()
  const tab = useRef<HTMLButtonElement>(null)
  const takesFocus = useRef(false)
  // Runs after the button is back in the page, because there is nothing to focus while the field
  // stands in its place.
  useLayoutEffect(() => {
    if (isNaming || !takesFocus.current) return
    takesFocus.current = false
    tab.current?.focus()
  }, [isNaming])
  const Icon = view.visibility === 'shared' ? Users : Lock
  if (isNaming)
    return (
      <NameField
        name={view.name}
        onRename={onRename}
        onEnd={(isByKey) => {
          // Has to be set before onNamed, which leads to the render whose effect reads it.
          takesFocus.current = isByKey
          onNamed()
        }}
      />
    )
  return (
    <span
      className={`flex h-8 max-w-56 shrink-0 scroll-mx-6 items-center rounded-lg transition-colors ${isActive ? 'bg-press text-ink' : 'text-muted hover:bg-hover hover:text-ink'}`}
    >
      <button
        ref={tab}
        type="button"
        aria-current={isActive ? 'true' : undefined}
        onClick={onSelect}
        onDoubleClick={onName}
        className={`flex h-full min-w-0 items-center gap-2 rounded-lg pl-3 font-medium ${onDelete ? 'pr-1' : 'pr-3'}`}
      >
        <Icon size={13} className="shrink-0 text-faint" aria-hidden />
        <span className="truncate">{view.name || t('common.untitled')}</span>
      </button>
      {onDelete && (
        <IconButton
          size="sm"
          icon={<X />}
          label={t('cockpit.views.deleteNamed', { name: view.name })}
          onClick={onDelete}
        />
      )}
    </span>
  )
}
