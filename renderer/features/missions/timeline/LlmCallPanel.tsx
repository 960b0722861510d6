/*
 * Shows one model call as a line with a label and estimated token counts, which unfolds to the
 * full texts. The three texts are read once into parts, and both the estimates and the unfolded
 * sections are made from that list.
 */
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import type { EventData } from '../logic/activity-text.ts'
import { FoldMark } from '../../../ui/FoldMark.tsx'

/**
 * Event data is untyped here. Whatever isn't a string becomes '', which counts as 0 tokens and
 * gets no section.
 */
const textOf = (value: unknown) => (typeof value === 'string' ? value : '')
/** A token is about four letters. */
const estimate = (text: string) => Math.round(text.length / 4)

/** What a model was asked, and what it answered. */
export function LlmCallPanel({ data }: { data: EventData }) {
  const t = useText()
  const [isOpen, setOpen] = useState(false)
  const { phase, step } = data
  // Checked by type and not by truth, so step 0 still reads “ #0”. Only the execution label uses
  // it.
  const number = typeof step === 'number' || typeof step === 'string' ? ` #${step}` : ''
  const label =
    phase === 'planning'
      ? t('agents.timeline.planning')
      : phase === 'review'
        ? t('agents.timeline.reviewing')
        : t('agents.timeline.execution') + number
  // The order is fixed by the destructuring below, which takes the estimates by position.
  const parts = [
    [t('agents.timeline.promptSystem'), textOf(data['systemPrompt'])],
    [t('agents.timeline.promptUser'), textOf(data['userMessage'])],
    [t('agents.timeline.promptResponse'), textOf(data['response'])],
  ] as const
  // A prompt of 1000 letters shows as 250. These are estimates from the length, not the counts a
  // provider reports.
  const [system, user, response] = parts.map(([, text]) => estimate(text))
  return (
    <div>
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
        className="-mx-1.5 flex w-full items-center gap-2 rounded-sm px-1.5 py-0.5 text-left hover:bg-hover"
      >
        <span className="min-w-0 truncate font-medium">{label}</span>
        <span className="ml-auto shrink-0 font-mono text-2xs text-faint">
          {phrase(system, ' + ', user, ' → ', response, ' tok')}
        </span>
        <FoldMark isOpen={isOpen} />
      </button>
      {isOpen &&
        parts.map(
          ([title, text]) =>
            text && (
              <section key={title} className="mt-2">
                <p className="text-2xs font-medium text-faint">{title}</p>
                <pre className="relative max-h-60 overflow-auto rounded-md bg-floor p-2.5 font-mono text-2xs leading-4.5 whitespace-pre-wrap select-text wrap-anywhere">
                  {text}
                </pre>
              </section>
            ),
        )}
    </div>
  )
}
