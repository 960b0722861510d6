/** How many more there are than a stack of dots or faces shows: nothing, "+1" to "+9", then "9+". */
export const OverflowCount = ({ count }: { count: number }) =>
  count > 0 && <span className="ml-1 text-2xs text-muted tabular-nums">{count > 9 ? '9+' : `+${count}`}</span>
