import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import type { AdminLoad } from '../data/use-admin-load.ts'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { FiguresLoading } from '../kit/FiguresLoading.tsx'

interface Props<Data> {
  load: AdminLoad<Data>
  children(data: Data): ReactNode
}

/** What a tab shows of its figures: on their way, there, why they are not, or that there are none. */
export function Loaded<Data>({ load, children }: Props<Data>) {
  const t = useText()
  return (
    <>
      <AdminRetryBanner load={load} />
      {load.isLoading && <FiguresLoading />}
      {load.data !== undefined && children(load.data)}
      {load.data === undefined && !load.error && !load.isLoading && (
        <p className="text-muted">{t('admin.common.noDataAvailable')}</p>
      )}
    </>
  )
}
