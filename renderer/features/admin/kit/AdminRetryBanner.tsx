import type { AdminLoad } from '../data/use-admin-load.ts'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'

interface Props {
  load: Pick<AdminLoad<unknown>, 'error' | 'isFetching' | 'reload'>
  /** What is missing, where several loads can fail beside each other. */
  part?: string
}

/** Says why a load failed and tries it again; nothing while there is no failure. What was loaded before stays below. */
export const AdminRetryBanner = ({ load, part }: Props) =>
  load.error && (
    <RetryCallout tone="warning" onRetry={load.reload} isRetrying={load.isFetching}>
      {part && <strong className="block font-semibold">{part}</strong>}
      {load.error}
    </RetryCallout>
  )
