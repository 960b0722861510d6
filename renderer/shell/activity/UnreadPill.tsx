/** From a number on the exact one does not matter. */
export const shortCount = (count: number, most = 99) => (count > most ? `${most}+` : String(count))

interface Props {
  count: number
  most?: number
  className?: string
}

/** How many wait to be seen; nothing when none do. */
export const UnreadPill = ({ count, most, className = '' }: Props) =>
  count > 0 && (
    <span
      aria-hidden
      className={`pointer-events-none flex h-4 min-w-4 items-center justify-center rounded-full bg-accent-fill px-1 text-3xs leading-none font-semibold text-white tabular-nums ${className}`}
    >
      {shortCount(count, most)}
    </span>
  )

/** On the corner of a button's icon. A longer number grows away from it. */
export const ON_CORNER = 'absolute -top-0.5 left-4 ring-2 ring-floor'
