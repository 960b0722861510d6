/*
 * Renders a controlled input or textarea with a button that fills it with a translation of its
 * twin's text. The button sends the trimmed source to the translation service and passes the
 * result to the same `onChange` that typing uses. Meanwhile the field is read-only and the button
 * disabled, so one request runs at a time and no typing is lost.
 */
import { Languages } from 'lucide-react'
import { useEffect, useId, useRef, useState, type InputHTMLAttributes, type TextareaHTMLAttributes } from 'react'
import { useParams } from 'react-router'
import { translateCommsText, translateText } from '../api/translation.ts'
import { UserFacingError } from '../core/errors.ts'
import { text, useText } from '../core/i18n.ts'
import { Tooltip } from './Tooltip.tsx'

type Attributes = Omit<InputHTMLAttributes<HTMLElement>, 'onChange' | 'onError' | 'value'> &
  Pick<TextareaHTMLAttributes<HTMLElement>, 'rows'>

interface Props extends Attributes {
  value: string
  /** The same message in the other language. */
  sourceValue: string
  sourceLang: string
  targetLang: string
  label?: string
  /** Gets typed text and translations alike. */
  onChange(value: string): void
  onError?(failure: unknown): void
  inputClassName?: string
  labelClassName?: string
  orgSlug?: string
  wsSlug?: string
  mode?: 'input' | 'textarea'
}

/**
 * Uses the workspace translation only when both slugs are there, and the comms one otherwise. A
 * blank result counts as a failure, so it can't wipe what the field already holds.
 */
async function translate(source: string, from: string, to: string, orgSlug?: string, wsSlug?: string) {
  const translated = await (orgSlug && wsSlug
    ? translateText(source, from, to, { orgSlug, wsSlug })
    : translateCommsText(source, from, to))
  if (!translated.trim()) throw new UserFacingError(text('ui.translate.failed'))
  return translated
}

/** A text field that can be filled with the translation of its twin in another language. */
export function TranslateField({ value, sourceValue, sourceLang, targetLang, onChange, ...props }: Props) {
  const { label, onError, inputClassName = '', labelClassName = '', orgSlug, wsSlug, mode = 'input', ...rest } = props
  const t = useText()
  const route = useParams()
  // Each slug falls back to the route on its own, so a caller may pass just one of them.
  const [org, workspace] = [orgSlug ?? route['orgSlug'], wsSlug ?? route['wsSlug']]
  const ownId = useId()
  const id = rest.id ?? ownId
  const [busy, setBusy] = useState(false)
  const source = sourceValue.trim()
  // Serves as both tooltip and accessible name: it names the source language, or tells that there
  // is nothing to translate yet.
  const hint = source ? t('ui.translate.from', { language: sourceLang.toUpperCase() }) : t('ui.translate.empty')
  // By then the form around it may hold newer words in its other fields.
  const report = useRef(onChange)
  // Without dependencies this runs after each render, so a translation that arrives late goes to
  // the newest callback rather than the one from the click.
  useEffect(() => {
    report.current = onChange
  })

  const run = async () => {
    setBusy(true)
    try {
      // Busy ends on success and failure alike, before the result or the error is passed on.
      const translated = await translate(source, sourceLang, targetLang, org, workspace).finally(() => setBusy(false))
      report.current(translated)
    } catch (failure) {
      // With no `onError` the failure is thrown on; the click handler doesn't await it, so it
      // surfaces as an unhandled rejection.
      if (!onError) throw failure
      onError(failure)
    }
  }

  // The mode is itself the tag name, "input" or "textarea"; JSX needs the capital letter to read
  // it as a variable.
  const Field = mode
  return (
    <div className="flex min-w-0 flex-col gap-1.5">
      {label && (
        <label htmlFor={id} className={`w-fit text-xs leading-4 font-semibold text-muted ${labelClassName}`}>
          {label}
        </label>
      )}
      <div className="relative">
        <Field
          {...rest}
          id={id}
          value={value}
          // What is typed now would give way to the translation.
          readOnly={busy || rest.readOnly}
          className={`quillon-input pr-11 ${mode === 'textarea' ? 'min-h-20' : ''} ${inputClassName}`}
          onChange={(event: { target: { value: string } }) => onChange(event.target.value)}
        />
        <Tooltip
          text={hint}
          className={`absolute right-1.5 ${mode === 'textarea' ? 'top-1.5' : 'inset-y-0 items-center'}`}
        >
          <button
            type="button"
            aria-label={hint}
            disabled={!source || busy}
            onClick={() => void run()}
            className={`grid size-7 place-items-center rounded-md text-ai hover:bg-ai/15 disabled:text-faint disabled:opacity-50 ${busy ? 'animate-pulse-soft' : ''}`}
          >
            <Languages size={15} aria-hidden />
          </button>
        </Tooltip>
      </div>
    </div>
  )
}
