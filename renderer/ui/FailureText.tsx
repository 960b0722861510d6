/*
 * Turns an error code or a raw error text into a message for the reader, with the raw text as a
 * fallback detail.
 */
import { messageKeyOfCode, safeErrorMessage } from '../core/errors.ts'
import { useText } from '../core/i18n.ts'
import { readablePart } from './markdown/long-text.ts'

interface Props {
  error?: string | null
  code?: string | null
  fallback: string
  className?: string
}

/** Says what failed in our own words; what a server or tool said stays folded away under them. */
export function FailureText({ error, code, fallback, className = 'text-xs leading-relaxed' }: Props) {
  const t = useText()
  const raw = error?.trim() ?? ''
  const key = messageKeyOfCode(code)
  // A code with a message key wins. Otherwise safeErrorMessage gets an empty fallback, so an empty
  // result means that no wording was found: then `fallback` is shown, with the raw text folded
  // below unless it is blank.
  const known = key ? t(key) : safeErrorMessage(new Error(raw), '')
  return (
    <div className={`wrap-anywhere text-error ${className}`}>
      <p>{known || fallback}</p>
      {!known && raw && (
        <details className="mt-1 text-3xs text-muted">
          <summary className="w-fit rounded-xs hover:text-ink">{t('common.technicalDetail')}</summary>
          <p className="mt-1 font-mono whitespace-pre-wrap select-text">{readablePart(raw)}</p>
        </details>
      )}
    </div>
  )
}
