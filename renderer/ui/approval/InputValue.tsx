/*
 * Turns one value of a tool's input into something readable and calls itself for the entries of
 * lists and objects. Simple values end the descent. The field's name goes down with them, because
 * it decides on the font and on whether a number is a size.
 */
import { useText } from '../../core/i18n.ts'
import { formatByteSize } from '../preview/file.ts'
import { fieldLabel } from './fields.ts'
import { fontFor } from './letters.ts'

interface Props {
  /** The name under which the tool gets it. */
  field: string
  value: unknown
  isAttachment?: boolean
}

/** What computers run or open is read letter by letter. */
const CODE = new Set(['args', 'code', 'command', 'path', 'query', 'script', 'sql'])

/** Whatever a tool gets, as people read it. */
export function InputValue({ field, value, isAttachment: isInAttachment }: Props) {
  const t = useText()
  // The first call decides by the field's name and hands the result down. So `size` inside
  // `attachments` is read as bytes, though its own field is only `size`.
  const isAttachment = isInAttachment ?? field === 'attachments'
  // Zero and false are values, not gaps: they pass this line and are shown as 0 and as a no.
  if (value === null || value === undefined || value === '') return '—'
  if (typeof value === 'boolean') return t(value ? 'common.yes' : 'common.no')
  // A negative size falls through and is shown as the plain number.
  if (typeof value === 'number' && value >= 0 && field === 'size' && isAttachment) return formatByteSize(value)
  if (typeof value !== 'object') {
    const said = String(value as string | number)
    const font = CODE.has(field) ? 'font-mono text-xs' : fontFor(said)
    return font ? <code className={`leading-5 ${font}`}>{said}</code> : said
  }
  if (Array.isArray(value) && !value.length) return '—'
  if (Array.isArray(value))
    return (
      <ul className="list-disc pl-4 marker:text-faint">
        {value.map((entry: unknown, at) => (
          // oxlint-disable-next-line react/no-array-index-key -- the list never changes
          <li key={at}>
            <InputValue field={field} value={entry} isAttachment={isAttachment} />
          </li>
        ))}
      </ul>
    )
  return (
    <dl className="grid gap-1">
      {Object.entries(value).map(([key, entry]: [string, unknown]) => (
        <div key={key} className="flex gap-2">
          <dt className="shrink-0 text-muted first-letter:uppercase">{fieldLabel(key)}</dt>
          <dd className="min-w-0">
            <InputValue field={key} value={entry} isAttachment={isAttachment} />
          </dd>
        </div>
      ))}
    </dl>
  )
}
