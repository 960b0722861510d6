import type { ReactNode } from 'react'
import type { AdminLoad } from '../data/use-admin-load.ts'
import { PanelLoading } from '../../../shell/panels/PanelLoading.tsx'
import { AdminRetryBanner } from './AdminRetryBanner.tsx'

interface Props<Record> {
  load: AdminLoad<Record | null>
  /** The cloud knows nothing under this id. */
  missing: string
  children(record: Record): ReactNode
}

/** What a panel shows of its record: on its way, there, missing, or why it is not there. */
export function PanelContent<Record>({ load, missing, children }: Props<Record>) {
  const { data, error, isLoading } = load
  return (
    <div className="grid gap-4">
      <AdminRetryBanner load={load} />
      {isLoading && <PanelLoading />}
      {data && children(data)}
      {data === null && !error && <p className="text-muted">{missing}</p>}
    </div>
  )
}
