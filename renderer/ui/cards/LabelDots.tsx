import type { ProjectLabel } from '../../api/project-settings.ts'
import { OverflowCount } from '../OverflowCount.tsx'

/** The colours of a card's labels, for the badge of a menu: the menu itself has their names. */
export const LabelDots = ({ labels, max = 4 }: { labels: readonly ProjectLabel[]; max?: number }) =>
  labels.length > 0 && (
    <span aria-hidden className="flex items-center">
      {labels.slice(0, max).map(({ id, color }) => (
        <i
          key={id}
          className="-ml-1 size-2.5 rounded-full ring-2 ring-overlay first:ml-0"
          style={{ background: color }}
        />
      ))}
      <OverflowCount count={labels.length - max} />
    </span>
  )
