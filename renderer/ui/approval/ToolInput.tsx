/*
 * Lists an input as labelled rows in the order that `inputRows` gives, and leaves each value to
 * `InputValue`. Without rows one sentence takes the place of the list.
 */
import { useText } from '../../core/i18n.ts'
import { inputRows } from './fields.ts'
import { InputValue } from './InputValue.tsx'

/** Everything that a tool gets, and nothing else: no word of this comes from anywhere but its input. */
export function ToolInput({ input }: { input: unknown }) {
  const t = useText()
  const rows = inputRows(input)
  if (!rows.length) {
    // No rows can mean two things: `{}` is known to be empty and gets a muted line, while null or
    // undefined means that nobody knows what the tool gets, which is shown as a warning.
    const isKnown = input !== null && input !== undefined
    return (
      <p className={`text-xs leading-4 ${isKnown ? 'text-muted' : 'text-warning'}`}>
        {t(isKnown ? 'approval.noInput' : 'approval.unknownInput')}
      </p>
    )
  }
  return (
    <dl
      aria-label={t('approval.toolGets')}
      className="@container divide-y divide-line rounded-md border border-line bg-surface text-sm [font-variant-ligatures:none]"
    >
      {rows.map(({ key, label, value }) => (
        <div key={key} className="grid gap-x-4 px-3 py-2 @md:grid-cols-[7rem_minmax(0,1fr)]">
          <dt className="text-xs leading-5 text-muted first-letter:uppercase">{label}</dt>
          <dd className="min-w-0 leading-5 wrap-anywhere whitespace-pre-wrap select-text">
            <InputValue field={key} value={value} />
          </dd>
        </div>
      ))}
    </dl>
  )
}
