/*
 * The inputs for the answers to a refining question, one for each way of answering, and the line
 * of advice. They share one contract: the host passes the question and the current value, and gets
 * the whole new value through onChange. A value whose shape does not fit the input is shown as no
 * answer. The only state kept here is whether a date is being typed or picked.
 */
import { CalendarDays, Check, Keyboard, Lightbulb } from 'lucide-react'
import { useId, useState } from 'react'
import type { RefiningQuestion } from '../../api/refining.ts'
import { useText } from '../../core/i18n.ts'
import { Badge } from '../Badge.tsx'
import { DatePicker } from '../dates/DatePicker.tsx'

/**
 * Choices of one, texts and dates are strings, choices of several are arrays, and scales are
 * numbers.
 */
type AnswerValue = string | string[] | number | null | undefined

export interface AnswerProps {
  question: RefiningQuestion
  value: AnswerValue
  /**
   * Takes no null, so an emptied text or date is sent as an empty string.
   */
  onChange(value: string | string[] | number): void
}

const LOOK = 'rounded-lg border text-left leading-4.5 transition'
/**
 * Shared by the option tiles and the scale buttons, so that what is chosen looks the same in both.
 */
const lookOf = (isOn: boolean) =>
  `${LOOK} ${isOn ? 'border-accent/50 bg-accent/15' : 'border-line-strong bg-surface hover:bg-hover'}`

/** AI stresses words as in markdown. */
const inBold = (text: string) =>
  // oxlint-disable-next-line react/no-array-index-key -- the pieces of one text stay in their places
  text.split(/\*\*(.+?)\*\*/).map((part, at) => (at % 2 ? <strong key={at}>{part}</strong> : part))

/** One answer of several, or as many as fit. */
export function RefiningChoice({ question, value, onChange }: AnswerProps) {
  const t = useText()
  const isMulti = question.type === 'multi_choice'
  // Anything but an array means that nothing is chosen yet. A choice of one does not use this.
  const chosen = Array.isArray(value) ? value : []
  // Options are compared as they were sent, with any ** in them; the bold is only for display.
  const isOn = (option: string) => (isMulti ? chosen.includes(option) : value === option)
  // With a and b chosen, picking b sends [a] and picking c sends [a, b, c], so the order is that
  // of the clicks. A new array is built each time, and the host's value stays untouched. A single
  // choice can be changed but not taken back.
  const pick = (option: string) => {
    if (!isMulti) onChange(option)
    else onChange(isOn(option) ? chosen.filter((other) => other !== option) : [...chosen, option])
  }
  // Empty options are left out. The option's text is its React key, so two equal options in one
  // question would clash. In inBold the split keeps the stressed words at odd places: "a **b** c"
  // becomes "a ", "b", " c", and the second is set in bold.
  return (
    <div
      role={isMulti ? 'group' : 'radiogroup'}
      aria-label={question.question}
      className="grid grid-cols-[repeat(auto-fit,minmax(11rem,1fr))] gap-2"
    >
      {(question.options ?? []).filter(Boolean).map((option) => (
        <button
          key={option}
          type="button"
          role={isMulti ? 'checkbox' : 'radio'}
          aria-checked={isOn(option)}
          onClick={() => pick(option)}
          className={`flex min-h-9 items-center gap-2 px-3 py-2 ${lookOf(isOn(option))}`}
        >
          {isMulti && (
            <span
              aria-hidden
              className={`grid size-4 shrink-0 place-items-center rounded-xs border ${isOn(option) ? 'border-accent-fill bg-accent-fill text-white' : 'border-line-strong'}`}
            >
              {isOn(option) && <Check size={10} strokeWidth={4} />}
            </span>
          )}
          <span className="min-w-0 flex-1 wrap-anywhere">{inBold(option)}</span>
          {option === question.recommendedOption && <Badge variant="accent">{t('refining.recommended')}</Badge>}
        </button>
      ))}
    </div>
  )
}

/**
 * The largest number of steps that still get a button each.
 */
const MOST_BUTTONS = 10

/** A number between two ends: buttons, or a slider where they would be too many. */
export function RefiningScale({ question, value, onChange }: AnswerProps) {
  const { scaleMin, scaleMax, scaleLabels } = question
  const [min, max] = [scaleMin || 1, scaleMax || 5]
  // The check is on the type, not on truthiness, so that an answer of 0 counts as chosen.
  const chosen = typeof value === 'number' ? value : null
  // Both ends count: 1 to 10 makes ten steps and keeps the buttons, 1 to 11 makes eleven and gets
  // the slider. With a maximum below the minimum no button is drawn.
  const count = max - min + 1
  // A range input needs a number, so the slider stands at the minimum while there is no answer.
  // Its readout gets a percent sign if the label of the upper end has one.
  return (
    <div>
      {count <= MOST_BUTTONS ? (
        <div role="radiogroup" aria-label={question.question} className="flex gap-1.5">
          {Array.from({ length: Math.max(0, count) }, (_, at) => min + at).map((number) => (
            <button
              key={number}
              type="button"
              role="radio"
              aria-checked={number === chosen}
              onClick={() => onChange(number)}
              className={`h-9 min-w-0 flex-1 text-center! tabular-nums ${lookOf(number === chosen)}`}
            >
              {number}
            </button>
          ))}
        </div>
      ) : (
        <div className="flex items-center gap-3">
          <input
            type="range"
            min={min}
            max={max}
            step={1}
            value={chosen ?? min}
            aria-label={question.question}
            onChange={({ target }) => onChange(target.valueAsNumber)}
            className="min-w-0 flex-1 accent-accent-fill"
          />
          <output className="w-12 text-right tabular-nums">
            {chosen ?? min}
            {scaleLabels?.max.includes('%') && '%'}
          </output>
        </div>
      )}
      {scaleLabels && (
        <div className="mt-1.5 flex justify-between gap-3 text-xs text-muted">
          <span>{scaleLabels.min}</span>
          <span className="text-right">{scaleLabels.max}</span>
        </div>
      )}
    </div>
  )
}

/**
 * Also stands in for question types that the card does not know, so it relies on nothing but the
 * question's words.
 */
export function RefiningTextAnswer({ question, value, onChange }: AnswerProps) {
  const t = useText()
  return (
    <textarea
      rows={2}
      aria-label={question.question}
      placeholder={t('refining.answerOptionalPlaceholder')}
      value={typeof value === 'string' ? value : ''}
      onChange={({ target }) => onChange(target.value)}
      className="quillon-input field-sizing-content max-h-60 min-h-16 resize-y"
    />
  )
}

/** A day, or whatever people say when they know none. */
export function RefiningDateAnswer({ question, value, onChange }: AnswerProps) {
  const t = useText()
  const id = useId()
  // Starts with the calendar each time the input is mounted. Switching changes only the way of
  // entry: the value stays with the host and is handed to the other input.
  const [isText, setText] = useState(false)
  // Holds a picked day as well as free words, since both are sent as strings.
  const date = typeof value === 'string' ? value : ''
  // Shows what the button leads to, not what is in use now.
  const Icon = isText ? CalendarDays : Keyboard
  // The picker takes null for no day while the host takes an empty string, so the two are
  // exchanged on the way in and out.
  return (
    <div className="grid justify-items-start gap-1.5">
      {isText ? (
        <input
          autoFocus
          id={id}
          aria-label={question.question}
          placeholder={t('refining.dateTextPlaceholder')}
          value={date}
          onChange={({ target }) => onChange(target.value)}
          className="quillon-input w-full"
        />
      ) : (
        <DatePicker
          value={date || null}
          label={question.question}
          hidesLabel
          placeholder={t('refining.chooseDatePlaceholder')}
          onChange={(day) => onChange(day ?? '')}
        />
      )}
      <button
        type="button"
        onClick={() => setText(!isText)}
        className="flex items-center gap-1.5 rounded-xs text-xs text-accent-text hover:underline"
      >
        <Icon size={12} aria-hidden />
        {t(isText ? 'refining.useCalendar' : 'refining.freeTextInput')}
      </button>
    </div>
  )
}

/**
 * The question card shows this above inputs that have no options on which to put a badge.
 */
export const RefiningAdvice = ({ text }: { text: string }) => (
  <p className="flex items-start gap-2 rounded-md bg-accent/8 px-2.5 py-2 text-xs leading-4">
    <Lightbulb size={14} aria-hidden className="shrink-0 text-accent" />
    {text}
  </p>
)
