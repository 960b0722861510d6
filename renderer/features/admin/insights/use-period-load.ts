import type { TextKey } from '../../../core/texts.ts'
import { useAdminLoad } from '../data/use-admin-load.ts'
import { adminPeriodRange, type AdminPeriod } from '../kit/periods.ts'

/** Loads what a tab shows of a period; its ends are reckoned anew with each load. */
export const usePeriodLoad = <Data>(
  name: string,
  period: AdminPeriod,
  load: (from: string, to: string) => Promise<Data>,
  fallback: TextKey,
) =>
  useAdminLoad(
    [name, period],
    () => {
      const { from, to } = adminPeriodRange(period)
      return load(from, to)
    },
    fallback,
  )
