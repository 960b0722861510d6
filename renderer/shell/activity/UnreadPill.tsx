interface Props {
  count: number
  /** From which number on the exact one does not matter. */
  most?: number
  className?: string
}

/** How many wait to be seen; nothing when none do. */
export const UnreadPill = ({ count, most = 99, className = '' }: Props) =>
  count > 0 && (
    <span
      aria-hidden
      className={`pointer-events-none grid h-4 min-w-4 place-items-center rounded-full bg-accent-fill px-1 text-3xs leading-none font-semibold text-white tabular-nums ${className}`}
    >
      {count > most ? `${most}+` : count}
    </span>
  )

/** On the corner of a button's icon. A longer number grows away from it. */
export const ON_CORNER = 'absolute -top-0.5 left-4 ring-2 ring-floor'
