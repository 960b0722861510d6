import { PaneLoading } from '../../../ui/layout/PaneState.tsx'

/** Stands where rows will be; what comes at once must not blink, as with each letter of a search. */
export const RowsLoading = ({ rows }: { rows: number }) => (
  <div aria-busy className="animate-fade-in [animation-delay:200ms]">
    <PaneLoading rows={rows} />
  </div>
)
