/*
 * Lists the earlier rounds of questions with their answers, folded away until the person opens
 * them. The last entry of `rounds` is the open one, so it is left out, and with no earlier round
 * nothing is drawn. Each remaining round becomes a `Round`, which looks up answers by question id
 * and takes its colours from its clarity score.
 */
import { Check, ChevronDown } from 'lucide-react'
import { useId, useState } from 'react'
import type { RefinementRound, RefiningAnswers } from '../../../../api/refining.ts'
import { useText } from '../../../../core/i18n.ts'
import { formatPercent } from '../../../../ui/format/number-format.ts'
import { CLARITY_TEXT, clarityOf } from '../../../../ui/refining/clarity.ts'
import { Unfold } from '../Unfold.tsx'

/**
 * A missing answer becomes a dash, several choices are joined, as in 'a, b', and other values are
 * turned into text. Testing for undefined and null keeps false and 0 visible as answers.
 */
function formatRoundAnswer(value: RefiningAnswers[string] | undefined): string {
  if (value === undefined || value === null) return '—'
  return Array.isArray(value) ? value.join(', ') : String(value)
}

function Round({ round }: { round: RefinementRound }) {
  const t = useText()
  const score = round.readiness?.clarityScore
  // A round without a score counts as 0 for the colour, while its percentage is left out below.
  const clarity = clarityOf(score ?? 0)
  // Vague rounds get a faint tick instead of the colour their percentage has.
  const mark = clarity === 'vague' ? 'text-faint' : CLARITY_TEXT[clarity]
  return (
    <li className="grid gap-1.5">
      <p className="flex justify-between gap-3 text-xs leading-4 font-semibold">
        {t('wizard.roundNumber', { number: round.roundNumber })}
        {score !== undefined && <span className={`tabular-nums ${CLARITY_TEXT[clarity]}`}>{formatPercent(score)}</span>}
      </p>
      <dl className="grid gap-1.5">
        {round.questions.map(({ id, question }) => (
          <div key={id} className="grid grid-cols-[auto_1fr] gap-x-2">
            <dt className="contents text-muted">
              <Check size={14} aria-hidden className={`mt-0.5 ${mark}`} />
              <span className="wrap-anywhere">{question}</span>
            </dt>
            <dd className="col-start-2 wrap-anywhere text-ink">{formatRoundAnswer(round.answers[id])}</dd>
          </div>
        ))}
      </dl>
    </li>
  )
}

/** What was asked and answered before the open round. */
export function PreviousRoundsList({ rounds }: { rounds: readonly RefinementRound[] }) {
  const t = useText()
  const id = useId()
  const [isOpen, setOpen] = useState(false)
  // Three rounds leave the first two; a single round leaves an empty list. `slice` copies, so the
  // caller's array stays as it is.
  const earlier = rounds.slice(0, -1)
  if (!earlier.length) return null
  const label = t('wizard.previousRounds', { count: earlier.length })
  return (
    <section className="rounded-lg border border-line">
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={id}
        onClick={() => setOpen(!isOpen)}
        className="flex min-h-10 w-full items-center justify-between rounded-lg px-3 text-left font-medium transition hover:bg-hover"
      >
        {label}
        <ChevronDown
          size={14}
          aria-hidden
          className={`text-faint transition-transform ${isOpen ? 'rotate-180' : ''}`}
        />
      </button>
      <Unfold id={id} isOpen={isOpen}>
        {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- arrows scroll it */}
        <div role="region" aria-label={label} tabIndex={0} className="relative max-h-75 overflow-y-auto px-3 pb-3">
          <ol className="grid gap-4">
            {earlier.map((round) => (
              <Round key={round.roundNumber} round={round} />
            ))}
          </ol>
        </div>
      </Unfold>
    </section>
  )
}
