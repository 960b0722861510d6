/*
 * Turns the chips of a message into pressable rows, grouped by kind. Chips are first given their
 * label, those without one are dropped, and the rest are grouped, so a group never holds a chip
 * that can't be shown. A chip with a destination becomes a router link; any other becomes a button
 * that reports to the caller through `onAction` or `onReply`, since nothing is sent from here.
 */
import { ArrowUpRight, Sparkles } from 'lucide-react'
import { useId } from 'react'
import { Link } from 'react-router'
import type { PellGuideIntent } from '../../../api/pell-guide.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import type { ChatPlace } from '../contract.ts'
import { chipGroups, chipLabel, pellLinkRoute, type PellChip } from './logic/chip.ts'

const LOOK =
  'inline-flex min-h-7 max-w-full items-center gap-1.5 rounded-lg border px-2.5 py-1 text-left text-xs leading-4 ' +
  'font-medium wrap-anywhere transition disabled:pointer-events-none disabled:opacity-40 [&_svg]:size-3.5 [&_svg]:shrink-0'
const QUIET = 'border-line-strong bg-elevated hover:bg-hover active:bg-press'
const STRONG = 'border-ai/40 bg-ai/15 text-ai-text hover:bg-ai/24'

interface Props {
  chips: readonly PellChip[]
  place: ChatPlace
  /** Links can always be followed. */
  disabled: boolean
  /**
   * Gets the whole chip beside its id, so the caller can read whatever else the chip carries.
   */
  onAction(id: PellGuideIntent, chip: PellChip): void
  onReply(label: string, chip: PellChip): void
}

function PellChipButton({ chip, label, ...props }: Omit<Props, 'chips'> & { chip: PellChip; label: string }) {
  const { place, disabled, onAction, onReply } = props
  const t = useText()
  // This comes before anything that reads `disabled`, so a destination wins over the chip's kind
  // and its link stays usable while the buttons are blocked.
  if (chip.dest)
    return (
      <Link
        to={pellLinkRoute(place, chip.dest)}
        aria-label={t('pell.chip.linkAria', { label })}
        className={`${LOOK} ${QUIET}`}
      >
        {label}
        <ArrowUpRight aria-hidden className="text-muted" />
      </Link>
    )
  // The kind settles only the look and the spoken label. What a press does hangs on `actionId`:
  // with one, `onAction` runs; without one, the visible label is sent as a reply.
  const isAction = chip.kind === 'action'
  return (
    <button
      type="button"
      disabled={disabled}
      aria-label={isAction ? t('pell.chip.actionAria', { label }) : undefined}
      className={`${LOOK} ${isAction ? STRONG : QUIET}`}
      onClick={() => (chip.actionId ? onAction(chip.actionId, chip) : onReply(label, chip))}
    >
      {isAction && <Sparkles aria-hidden />}
      {label}
    </button>
  )
}

/** What can be pressed below a message, by kind. */
export function PellChipRow({ chips, ...props }: Props) {
  const t = useText()
  const id = useId()
  // Returning an empty array drops a chip and a one-item array keeps it, so labelling and
  // filtering happen in one pass.
  const shown = chips.flatMap((chip) => {
    const label = chipLabel(chip, (key) => textFor(key, ''))
    return label ? [{ ...chip, label }] : []
  })
  const groups = chipGroups(shown)
  if (!groups.length) return null
  const headings = {
    action: t('pell.chip.kind.action'),
    link: t('pell.chip.kind.link'),
    reply: t('pell.chip.kind.reply'),
  }
  // A single group needs no visible heading. Its name is still given to screen readers by
  // `aria-label`, which is also why the visible heading is hidden from them.
  const hasHeadings = groups.length > 1
  return (
    <div className="grid gap-2">
      {groups.map((group) => (
        <div key={group.kind} role="group" aria-label={headings[group.kind]} className="grid min-w-0 gap-1">
          {hasHeadings && (
            <p aria-hidden className="text-2xs text-faint">
              {headings[group.kind]}
            </p>
          )}
          <div className="flex min-w-0 flex-wrap gap-1.5">
            {group.chips.map((chip) => (
              <PellChipButton key={`${id}${chip.id}`} {...props} chip={chip} label={chip.label ?? ''} />
            ))}
          </div>
        </div>
      ))}
    </div>
  )
}
