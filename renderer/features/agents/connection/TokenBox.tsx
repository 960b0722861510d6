import { Check, Copy } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'

interface CopyProps {
  label: string
  isCopied: boolean
  onCopy(): unknown
}

export const CopyButton = ({ label, isCopied, onCopy }: CopyProps) => {
  const t = useText()
  return (
    <IconButton
      icon={isCopied ? <Check className="text-success" /> : <Copy />}
      size="sm"
      label={label}
      tooltip={t('agent.tooltip.copy')}
      onClick={() => void onCopy()}
    />
  )
}

/** A token that shows only now; one click selects it whole. */
export const TokenBox = ({ token, ...copy }: CopyProps & { token: string }) => (
  <div className="flex items-start gap-2 rounded-lg border border-line bg-base py-1.5 pr-1.5 pl-3">
    <code className="min-w-0 flex-1 py-1.25 font-mono text-xs leading-4.5 break-all select-all">{token}</code>
    <CopyButton {...copy} />
  </div>
)
