/*
 * Draws one option as a button that reports its state through aria-pressed. The caller owns the
 * selection and the position; colours and entrance delay come from the helpers for tiles, so that
 * the lists look alike. The leading slot holds either the given icon or a SelectionMark.
 */
import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { SelectionMark } from './SelectionMark.tsx'
import { enterAfter, tileClassName } from './tile-look.ts'

interface Props {
  selected: boolean
  /**
   * Only changes the shape of the selection mark, so it has no effect on a tile with an icon.
   */
  multiple?: boolean
  /** The first that was chosen of several: the set-up follows it where only one can count. */
  primary?: boolean
  /**
   * Its badge gives way to the other two: primary comes first, then warning, then this one. A tile
   * shows one badge at most.
   */
  recommended?: boolean | undefined
  /**
   * Also switches the tone of the whole tile, even where the primary badge hides the warning
   * badge.
   */
  warning?: boolean
  heading: string
  supporting?: string | undefined
  icon?: ReactNode
  /**
   * Lowers the minimum height and cuts the supporting text after two lines.
   */
  compact?: boolean
  delayIndex: number
  onClick(): void
}

export function OnboardingOptionTile({ selected, multiple = false, heading, supporting, icon, ...rest }: Props) {
  const { primary = false, recommended = false, warning = false, compact = false, delayIndex, onClick } = rest
  const t = useText()
  return (
    <button
      type="button"
      aria-pressed={selected}
      onClick={onClick}
      style={enterAfter(delayIndex)}
      className={tileClassName(selected, warning ? 'warning' : 'accent', compact ? 'min-h-12' : 'min-h-14')}
    >
      <span className="mt-px">
        {icon ? (
          <span aria-hidden className={`block [&_svg]:size-4.5 ${selected ? 'text-accent' : 'text-muted'}`}>
            {icon}
          </span>
        ) : (
          <SelectionMark isSelected={selected} isMultiple={multiple} />
        )}
      </span>
      <span className="min-w-0 flex-1">
        <span className="flex min-h-5 flex-wrap items-center gap-x-2 gap-y-1 text-md leading-5 font-medium">
          {heading}
          {primary ? (
            <Badge variant="accent">{t('onboarding.tunnel.primaryChoice')}</Badge>
          ) : warning ? (
            <Badge variant="warning">{t('onboarding.tunnel.autonomyRiskBadge')}</Badge>
          ) : (
            recommended && <Badge variant="success">{t('onboarding.tunnel.recommended')}</Badge>
          )}
        </span>
        {supporting && (
          <span className={`mt-0.5 block leading-4.5 text-muted ${compact ? 'line-clamp-2' : ''}`}>{supporting}</span>
        )}
      </span>
    </button>
  )
}
