import { useText } from '../../../core/i18n.ts'
import { formatSize } from '../../../ui/preview/file.ts'
import { proposalFieldLabel } from '../logic/proposal-fields.ts'

interface Props {
  /** The name under which the agent gives it. */
  field: string
  value: unknown
  isAttachment?: boolean
}

/** Whatever an agent hands to a tool, as people read it. */
export function ProposalValue({ field, value, isAttachment = field === 'attachments' }: Props) {
  const t = useText()
  if (value == null) return '—'
  if (typeof value === 'boolean') return t(value ? 'common.yes' : 'common.no')
  if (typeof value === 'number' && value >= 0 && field === 'size' && isAttachment) return formatSize(value)
  if (typeof value !== 'object') return String(value as string | number)
  if (Array.isArray(value) && !value.length) return '—'
  if (Array.isArray(value))
    return (
      <ul className="list-disc pl-4">
        {value.map((entry: unknown, at) => (
          // oxlint-disable-next-line react/no-array-index-key -- the list never changes
          <li key={at}>
            <ProposalValue field={field} value={entry} isAttachment={isAttachment} />
          </li>
        ))}
      </ul>
    )
  return (
    <dl className="grid gap-1">
      {Object.entries(value).map(([key, entry]: [string, unknown]) => (
        <div key={key} className="flex gap-2">
          <dt className="shrink-0 text-muted first-letter:uppercase">{proposalFieldLabel(key)}</dt>
          <dd className="min-w-0">
            <ProposalValue field={key} value={entry} isAttachment={isAttachment} />
          </dd>
        </div>
      ))}
    </dl>
  )
}
