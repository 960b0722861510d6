/*
 * Edits a text that can hold variable tokens, as an input or a textarea. Typing an open token or
 * pressing the braces button opens the picker; both the picker and Enter or Tab end in `insert`,
 * which replaces the selection or appends. The parent owns the text, so the new caret place waits
 * in a ref until the changed value has been drawn. Those who can't edit get the plain text
 * instead.
 */
import { Braces } from 'lucide-react'
import { use, useId, useLayoutEffect, useRef, useState, type KeyboardEvent, type SyntheticEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import type { Steps } from '../model/links.ts'
import type { VariableType } from '../variables/catalog.ts'
import { Reading, useCanEdit } from './reading.tsx'
import { PipelineStartConfigContext } from './start-config-context.ts'
import { TemplateReferenceChips } from './TemplateReferenceChips.tsx'
import { findOpenTokenQuery, firstVariableOptionMatch, insertTemplateToken } from './template-text.ts'
import { VariablePicker } from './VariablePicker.tsx'

interface Props {
  label: string
  value: string
  onChange(value: string): void
  steps: Steps
  placeholder?: string | undefined
  allowedVariableTypes?: readonly VariableType[]
  excludedVariableValues?: readonly string[]
  hideLabel?: boolean
  /** The button stands inside the field. */
  embeddedPicker?: boolean
}

type Control = HTMLInputElement | HTMLTextAreaElement

/**
 * `rows` decides the control: with it a textarea is drawn, without it a single-line input.
 */
function TemplateField({ rows, ...props }: Props & { rows?: number }) {
  const { label, value, onChange, steps, placeholder, hideLabel = false, embeddedPicker = false } = props
  const t = useText()
  const id = useId()
  const control = useRef<Control>(null)
  const button = useRef<HTMLButtonElement>(null)
  // Set at the first focus and never cleared, because a field keeps its selection after it loses
  // focus. Before that first focus the selection says nothing about where the user wants the
  // token.
  const wasFocused = useRef(false)
  /** Where the caret belongs once the inserted token is drawn. */
  const caret = useRef<number | null>(null)
  // How the picker was opened decides its anchor, its alignment and whether its search takes the
  // focus. It is also the picker's key, so going from one way to the other mounts it anew.
  const [open, setOpen] = useState<'no' | 'by-button' | 'by-typing'>('no')
  const [query, setQuery] = useState('')
  // The picker and the match for Enter and Tab get the same filter, so that the keys work within
  // the limits of the list.
  const filter = { allowedTypes: props.allowedVariableTypes, excludedValues: props.excludedVariableValues }
  const startConfig = use(PipelineStartConfigContext)

  // Runs after every drawing and mostly returns at once. It has no dependencies because the caret
  // may only be set once the new value is in the field: set earlier, it would be lost when the
  // text is replaced. Clearing the ref keeps later drawings from moving the caret.
  useLayoutEffect(() => {
    if (caret.current === null) return
    control.current?.focus()
    control.current?.setSelectionRange(caret.current, caret.current)
    caret.current = null
  })

  const insert = (path: string) => {
    const { selectionStart, selectionEnd } = control.current!
    // A field that was never focused gets the token at its end: with 5 characters and a selection
    // at 0, start and end both become 5. With characters 2 to 4 selected in a field that had the
    // focus, the token replaces just those.
    const start = (wasFocused.current ? selectionStart : null) ?? value.length
    const { nextValue, cursor } = insertTemplateToken(value, start, Math.max(start, selectionEnd ?? 0), path)
    caret.current = cursor
    setOpen('no')
    onChange(nextValue)
  }
  // Looks only at the text before the caret, so a token further on doesn't open the list.
  const tokenAt = ({ value: text, selectionStart }: Control) =>
    findOpenTokenQuery(text.slice(0, selectionStart ?? text.length))
  // The text is handed on first, whatever the picker does. A list opened by typing closes when the
  // caret leaves the open token, while one opened by the button stays.
  const onType = ({ currentTarget }: SyntheticEvent<Control>) => {
    onChange(currentTarget.value)
    const token = tokenAt(currentTarget)
    if (token) {
      setQuery(token.query)
      setOpen('by-typing')
    } else if (open === 'by-typing') setOpen('no')
  }
  const onKeyDown = (event: KeyboardEvent<Control>) => {
    // With the list closed, Enter and Tab keep their usual work. During composition Enter confirms
    // the composed word, and Shift+Tab has to go back to the field before.
    if (open === 'no' || event.nativeEvent.isComposing || event.shiftKey) return
    if (event.key !== 'Enter' && event.key !== 'Tab') return
    const token = tokenAt(event.currentTarget)
    // Without a certain token or a matching variable the key isn't held back: Enter still breaks
    // the line in a textarea, and Tab moves on.
    const path = token?.isCertain && firstVariableOptionMatch(steps, startConfig, token.query, filter)
    if (!path) return
    event.preventDefault()
    insert(path)
  }
  const field = {
    id,
    value,
    placeholder,
    autoComplete: 'off',
    onChange: onType,
    onKeyDown,
    onFocus: () => void (wasFocused.current = true),
    // `relatedTarget` is null when nothing else takes the focus, as when the window loses it; the
    // list then stays open.
    onBlur: ({ relatedTarget }: { relatedTarget: EventTarget | null }) => {
      // Tab went on: a list without its field would stay behind.
      if (open === 'by-typing' && relatedTarget instanceof Element && !relatedTarget.closest('.quillon-dropdown'))
        setOpen('no')
    },
  }
  // Holding back the default of the mouse press keeps the focus, and with it the caret, in the
  // field while the button is clicked.
  const picker = (
    <span className={embeddedPicker ? `absolute right-1.5 ${rows ? 'top-1.5' : 'inset-y-0 flex items-center'}` : ''}>
      <IconButton
        ref={button}
        size="sm"
        icon={<Braces />}
        label={t('pipelines.variables.insertVariable')}
        aria-haspopup="dialog"
        aria-expanded={open === 'by-button'}
        onMouseDown={(event) => event.preventDefault()}
        onClick={() => {
          // Drops what was typed for an earlier token, which would otherwise narrow the full list.
          // A click while any list is open closes it.
          setQuery('')
          setOpen(open === 'no' ? 'by-button' : 'no')
        }}
      />
    </span>
  )
  // A hidden label is still there for screen readers, and `htmlFor` keeps naming the field.
  const isHidden = hideLabel || embeddedPicker
  const look = `quillon-input ${embeddedPicker ? 'pr-10!' : ''}`
  return (
    <div className="flex min-w-0 flex-col gap-1.5">
      <div className={embeddedPicker ? 'sr-only' : '-my-1 flex items-center justify-between gap-2'}>
        <label htmlFor={id} className={isHidden ? 'sr-only' : 'text-xs leading-4 font-semibold text-muted'}>
          {label}
        </label>
        {!embeddedPicker && picker}
      </div>
      <div className="relative flex">
        {rows ? (
          <textarea
            {...field}
            ref={control as React.RefObject<HTMLTextAreaElement>}
            rows={rows}
            className={`${look} resize-y ${embeddedPicker ? 'font-mono' : ''}`}
          />
        ) : (
          <input {...field} ref={control as React.RefObject<HTMLInputElement>} className={look} />
        )}
        {embeddedPicker && picker}
      </div>
      <TemplateReferenceChips value={value} steps={steps} />
      {open !== 'no' && (
        <VariablePicker
          key={open}
          steps={steps}
          anchorRef={open === 'by-typing' ? control : button}
          align={open === 'by-typing' ? 'start' : 'end'}
          autoFocusSearch={open === 'by-button'}
          {...filter}
          query={query}
          onQueryChange={setQuery}
          onInsert={insert}
          onClose={() => setOpen('no')}
        />
      )}
    </div>
  )
}

/**
 * Being a component of its own, `TemplateField` runs its hooks only where editing is allowed.
 */
function Field(props: Props & { rows?: number }) {
  return useCanEdit() ? <TemplateField {...props} /> : <Reading label={props.label}>{props.value}</Reading>
}

/** A text of several lines in which values can be named, to be filled in when the workflow runs. */
export const TemplateTextField = ({ rows = 3, ...props }: Props & { rows?: number }) => <Field {...props} rows={rows} />

/** The same on a single line. */
export const TemplateInputField = (props: Props) => <Field {...props} />
