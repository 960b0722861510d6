import type { AdminLoad } from '../data/use-admin-load.ts'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'

/** Says why a load failed and tries it again; nothing while there is no failure. What was loaded before stays below. */
export const AdminRetryBanner = ({ load }: { load: Pick<AdminLoad<unknown>, 'error' | 'isFetching' | 'reload'> }) =>
  load.error && (
    <RetryCallout tone="warning" onRetry={load.reload} isRetrying={load.isFetching}>
      {load.error}
    </RetryCallout>
  )
