import { createContext, use, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'

/** Whether the person may change the workflow. Otherwise fields are what they say, not controls that refuse. */
export const CanEditContext = createContext(true)
export const useCanEdit = () => use(CanEditContext)

/** A field as somebody reads it who can't change it. */
export function Reading({ label, children }: { label: string; children?: ReactNode }) {
  const t = useText()
  return (
    <dl className="grid gap-1">
      <dt className="text-xs leading-4 font-semibold text-muted">{label}</dt>
      <dd className="whitespace-pre-wrap wrap-anywhere">
        {children || <span className="text-faint">{t('common.none')}</span>}
      </dd>
    </dl>
  )
}
