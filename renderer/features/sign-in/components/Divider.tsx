/**
 * Draws a line on either side of the label with pseudo-elements.
 */
export const Divider = ({ label }: { label: string }) => (
  <div className="flex items-center gap-3 text-xs text-faint before:h-px before:flex-1 before:bg-line after:h-px after:flex-1 after:bg-line">
    {label}
  </div>
)
