import type { ReactNode } from 'react'
import { useText } from '../../core/i18n.ts'

/** What is known about one thing: a `Property` a line. */
export const PropertyList = ({ children }: { children: ReactNode }) => (
  <dl className="grid grid-cols-[minmax(6.5rem,auto)_minmax(0,1fr)] gap-x-3">{children}</dl>
)

interface Props {
  label: string
  /** Said where there is no value; otherwise "None". */
  emptyText?: string
  children?: ReactNode
}

export function Property({ label, emptyText, children }: Props) {
  const t = useText()
  const isEmpty = children === undefined || children === null || children === '' || children === false
  return (
    <div className="contents">
      <dt className="max-w-36 py-2 text-xs leading-4 text-muted">{label}</dt>
      <dd className="flex min-h-8 min-w-0 flex-wrap items-center gap-x-2 gap-y-1 py-1 wrap-anywhere">
        {isEmpty ? <span className="text-faint">{emptyText ?? t('common.none')}</span> : children}
      </dd>
    </div>
  )
}
