/** A button that shows while the row is pointed at or has the focus; where nothing can be pointed at, always. */
export const ON_HOVER =
  'opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 pointer-coarse:size-11 pointer-coarse:opacity-100'

/** The buttons of a row lie over the end of its first line, which has the whole width until they show. */
export const ROW_ACTIONS =
  'absolute top-2.5 right-3 flex rounded-md group-focus-within:bg-elevated group-hover:bg-elevated pointer-coarse:static'

/** Rows appear one after the other, but a long list does not keep anybody waiting. */
export const appearance = (position: number) => ({
  className: 'animate-fade-up',
  style: { animationDelay: `${Math.min(position, 10) * 20}ms` },
})
