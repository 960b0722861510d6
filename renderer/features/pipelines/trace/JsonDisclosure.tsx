/*
 * A fold-out that shows a value as JSON with a copy button. JsonDisclosure holds only the open
 * state and mounts Json when opened, so closing it also discards the copied or failed state. Json
 * serialises the value and uses the same string for display and for the clipboard.
 */
import { Braces, Check, Copy } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { toJson } from './found-json.ts'
import { CodeBlock } from './TraceBlock.tsx'
import { useCopied } from './useCopied.ts'

interface Props {
  label: string
  data: unknown
  /**
   * Handed on only if it is set and not 0. Otherwise the prop is left out altogether rather than
   * passed as undefined.
   */
  maxHeight?: number
}

/** The text is made only for who opens it. */
function Json({ label, data, maxHeight }: Props) {
  const t = useText()
  const json = toJson(data)
  // failedFor is declared below this function. That works because it is read when the component
  // renders, after the module has finished loading; a use at the top level above the declaration
  // would throw.
  const { copied, failed, copy } = useCopied(failedFor)
  return (
    <div className="group relative min-w-0">
      <CodeBlock label={label} {...(maxHeight && { maxHeight })}>
        {json}
      </CodeBlock>
      <IconButton
        size="sm"
        icon={copied === undefined ? <Copy /> : <Check className="text-success" />}
        label={t('common.copy')}
        onClick={() => void copy(json)}
        className="absolute! top-1 right-1 bg-elevated opacity-0 group-hover:opacity-100 focus-visible:opacity-100"
      />
      {failed !== undefined && (
        <p role="alert" className="mt-1 text-error">
          {t('common.copyFailed')}
        </p>
      )}
    </div>
  )
}
const failedFor = 2000

/** What stands behind the readable form, for who wants to see it as it is. */
export function JsonDisclosure({ label, data, maxHeight }: Props) {
  const [isOpen, setOpen] = useState(false)
  return (
    <div className="grid min-w-0 gap-1">
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
        className="-ml-1 flex w-fit items-center gap-1 rounded-sm px-1 py-0.5 text-2xs leading-4 text-muted hover:bg-hover hover:text-ink"
      >
        <FoldMark isOpen={isOpen} />
        <Braces size={12} aria-hidden />
        {label}
      </button>
      {isOpen && <Json label={label} data={data} {...(maxHeight && { maxHeight })} />}
    </div>
  )
}
