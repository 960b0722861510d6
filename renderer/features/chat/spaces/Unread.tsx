/** How many messages are new to the reader: drawn, not written, since the control around it says it in words. */
export const Unread = ({ count, className = '' }: { count: number; className?: string }) =>
  count > 0 && (
    <span
      aria-hidden
      data-count={count > 99 ? '99+' : count}
      className={`grid h-4 min-w-4 shrink-0 place-items-center rounded-full bg-accent-fill px-1 text-3xs leading-none font-semibold text-white tabular-nums before:content-[attr(data-count)] ${className}`}
    />
  )
