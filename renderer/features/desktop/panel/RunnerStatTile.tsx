import { Badge } from '../../../ui/Badge.tsx'

/** A heading with how many there are. */
export const RunnerStatTile = ({ title, value }: { title: string; value: number | string }) => (
  <div className="flex items-center justify-between gap-3">
    <h3 className="leading-5 font-semibold">{title}</h3>
    <Badge className="tabular-nums">{value}</Badge>
  </div>
)
