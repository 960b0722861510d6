import { useEffect, useEffectEvent, useRef, useState, type ComponentProps, type KeyboardEvent } from 'react'
import { useLanguage, useText } from '../../core/i18n.ts'
import { Input } from '../Input.tsx'
import { readNumber, writeNumber } from './number.ts'
import { useLeave } from './useLeave.ts'

interface Look extends Omit<ComponentProps<typeof Input>, 'value' | 'onChange' | 'type' | 'min' | 'max' | 'step'> {
  min?: number
  max?: number
  isWhole?: boolean
  /** How far the arrow keys go. */
  step?: number
  /**
   * The number as it is typed, undefined while it is none that the field may hold: for a button that waits for a right
   * or a new one. In a form nobody needs it, since the browser sends no form with a wrong field.
   */
  onType?(number: number | null | undefined): void
}

/**
 * `onChange` gets the number once the field is left, or with Enter, and never one out of bounds. Whoever saves it answers
 * with a promise: when that rejects, what was typed is back.
 */
type Props = Look &
  (
    | { mayBeEmpty?: false; value: number; onChange(value: number): void | Promise<void> }
    | { mayBeEmpty: true; value: number | null; onChange(value: number | null): void | Promise<void> }
  )

type Rules = Pick<Props, 'min' | 'max' | 'isWhole' | 'mayBeEmpty'>

function useProblem({ min, max, isWhole, mayBeEmpty }: Rules) {
  const t = useText()
  const language = useLanguage()
  const write = (bound: number) => writeNumber(bound, language)
  return (number: number | null | undefined) => {
    if (number === null) return mayBeEmpty ? undefined : t('fields.numberNeeded')
    if (number === undefined) return t(isWhole ? 'fields.notWhole' : 'fields.notNumber')
    const isLow = min !== undefined && number < min
    const isHigh = max !== undefined && number > max
    if ((isLow || isHigh) && min !== undefined && max !== undefined)
      return t('fields.between', { min: write(min), max: write(max) })
    if (isLow) return t('fields.atLeast', { min: write(min) })
    if (isHigh) return t('fields.atMost', { max: write(max) })
    return isWhole && !Number.isInteger(number) ? t('fields.notWhole') : undefined
  }
}

/** A number, with a comma or a point. What was typed stays as it is until the field is left, and longer when it is wrong. */
export function NumberField({ value, onChange, mayBeEmpty, min, max, isWhole, step = 1, ...rest }: Props) {
  const { error, className = '', onType, onBlur, onKeyDown, ...input } = rest
  const language = useLanguage()
  const field = useRef<HTMLInputElement>(null)
  const [typed, setTyped] = useState<string | null>(null)
  const [wasLeft, setLeft] = useState(false)
  const problemOf = useProblem({ min, max, isWhole, mayBeEmpty } as Rules)

  const number = typed === null ? value : typed.trim() === '' ? null : readNumber(typed, language)
  const problem = problemOf(number)
  useEffect(() => field.current?.setCustomValidity(problem ?? ''), [problem])
  // What the caller answers is no clean-up of the effect.
  const tell = useEffectEvent((now: typeof number) => void onType?.(now))
  const allowed = problem ? undefined : number
  useEffect(() => tell(allowed), [allowed])

  const settle = () => {
    if (typed === null) return
    setLeft(true)
    if (problem) return
    setTyped(null)
    // The rules have let it pass, so it is one that this field may hold.
    if (number !== value) onChange(number as number)?.catch(() => setTyped((now) => now ?? typed))
  }
  useLeave(settle)

  const onKey = (event: KeyboardEvent<HTMLInputElement>) => {
    onKeyDown?.(event)
    if (event.key === 'Enter') return settle()
    const direction = { ArrowUp: 1, ArrowDown: -1 }[event.key]
    if (!direction || typeof number !== 'number') return
    event.preventDefault()
    const next = Math.min(max ?? Infinity, Math.max(min ?? -Infinity, number + direction * step))
    setTyped(writeNumber(next, language))
  }
  const shown = error ?? (wasLeft || typed === null ? problem : undefined)
  return (
    <Input
      {...input}
      {...(shown && { error: shown })}
      ref={field}
      inputMode={isWhole ? 'numeric' : 'decimal'}
      autoComplete="off"
      className={`tabular-nums ${className}`}
      value={typed ?? (value === null ? '' : writeNumber(value, language))}
      onChange={(event) => {
        if (typed === null) setLeft(false)
        setTyped(event.target.value)
      }}
      onKeyDown={onKey}
      onBlur={(event) => {
        onBlur?.(event)
        settle()
      }}
    />
  )
}
