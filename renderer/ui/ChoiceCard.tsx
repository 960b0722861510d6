import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { hueStyle, type HueOrColour } from './format/hues.ts'

interface Props {
  title: string
  description?: ReactNode
  /** What else is to know of it, in a word or two. */
  meta?: string | undefined
  /** 16 px, or a picture with a size of its own. */
  icon?: ReactNode
  badge?: ReactNode
  isChosen: boolean
  disabled?: boolean | undefined
  hue?: HueOrColour
  /**
   * Names the radio buttons among which the arrow keys go, where choosing does nothing yet. Without it the card is a button
   * that can be pressed once more.
   */
  group?: string
  onChoose(): void
}

const BOX =
  '[--hue:var(--quillon-accent)] relative flex size-full items-start gap-2.5 rounded-lg border px-3 py-2.5 text-left transition [&>svg]:mt-0.5 [&>svg]:size-4 [&>svg]:shrink-0'

/** One of a few choices that want a word of explanation, all in sight. */
export function ChoiceCard({ title, description, meta, icon, badge, isChosen, disabled, ...rest }: Props) {
  const { hue, group, onChoose } = rest
  const style = hue && hueStyle(hue)
  const look = `${BOX} ${hue ? '[&>svg]:text-(--hue)' : '[&>svg]:text-muted'} ${isChosen ? 'border-(--hue)/60 bg-(--hue)/8' : 'border-line'}`
  const content = (
    <>
      {icon}
      <span className="grid min-w-0 flex-1 content-start">
        <span className="flex items-start gap-2">
          <span className="flex min-w-0 flex-1 flex-wrap items-center gap-x-2 gap-y-1 leading-5 font-medium">
            {title}
            {badge}
          </span>
          {/* It has its place before it is there, so that no line breaks anew. Among radio buttons one is always chosen. */}
          {group === undefined && (
            <Check size={14} aria-hidden className={`mt-0.75 shrink-0 text-(--hue) ${isChosen ? '' : 'invisible'}`} />
          )}
        </span>
        {description && <span className="text-xs leading-4 wrap-anywhere text-muted">{description}</span>}
        {meta && <span className="mt-0.5 text-2xs text-faint">{meta}</span>}
      </span>
    </>
  )
  if (group === undefined)
    return (
      <button
        type="button"
        aria-pressed={isChosen}
        disabled={disabled}
        style={style}
        onClick={onChoose}
        className={`${look} enabled:not-aria-pressed:hover:border-line-strong enabled:not-aria-pressed:hover:bg-hover disabled:not-aria-pressed:opacity-50`}
      >
        {content}
      </button>
    )
  return (
    <label
      style={style}
      className={`${look} has-focus-visible:outline-2 has-focus-visible:outline-focus has-enabled:cursor-pointer has-enabled:not-has-checked:hover:border-line-strong has-enabled:not-has-checked:hover:bg-hover has-disabled:not-has-checked:opacity-50`}
    >
      <input
        type="radio"
        name={group}
        aria-label={title}
        checked={isChosen}
        disabled={disabled}
        className="absolute inset-0 cursor-[inherit] opacity-0"
        onChange={onChoose}
      />
      {content}
    </label>
  )
}
