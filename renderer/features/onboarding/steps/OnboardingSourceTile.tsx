/*
 * Draws one source as a button that also says, in a badge, what choosing it leads to. Like the
 * other tiles it reports clicks to its caller and keeps no selection itself. The badge for the
 * consequence is there in every case, beside at most one of the primary and recommended badges.
 */
import { CircleHelp } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { SelectionMark } from './SelectionMark.tsx'
import { enterAfter, tileClassName } from './tile-look.ts'

interface Props {
  selected: boolean
  multiple: boolean
  /**
   * Wins over recommended: a tile that is both shows the primary badge alone.
   */
  primary: boolean
  /**
   * May be undefined but not left out, so a caller has to decide about it; the same goes for
   * supporting.
   */
  recommended: boolean | undefined
  heading: string
  supporting: string | undefined
  /** What choosing it leads to. */
  consequence: string
  /**
   * Adds a mere picture, hidden from screen readers. The tile itself brings no explanation with
   * it.
   */
  showHelpIcon: boolean
  delayIndex: number
  onClick(): void
}

export function OnboardingSourceTile({ selected, multiple, primary, recommended, heading, ...rest }: Props) {
  const { supporting, consequence, showHelpIcon, delayIndex, onClick } = rest
  const t = useText()
  return (
    <button
      type="button"
      aria-pressed={selected}
      onClick={onClick}
      style={enterAfter(delayIndex)}
      className={tileClassName(selected, 'accent', 'h-full')}
    >
      <SelectionMark isSelected={selected} isMultiple={multiple} />
      <span className="min-w-0 flex-1">
        <span className="block text-md leading-5 font-medium">{heading}</span>
        {supporting && <span className="mt-0.5 line-clamp-2 leading-4.5 text-muted">{supporting}</span>}
        <span className="mt-2 flex flex-wrap gap-1.5">
          {primary ? (
            <Badge variant="accent">{t('onboarding.tunnel.primaryChoice')}</Badge>
          ) : (
            recommended && <Badge variant="success">{t('onboarding.tunnel.recommended')}</Badge>
          )}
          <Badge>
            {consequence}
            {showHelpIcon && <CircleHelp aria-hidden />}
          </Badge>
        </span>
      </span>
    </button>
  )
}
