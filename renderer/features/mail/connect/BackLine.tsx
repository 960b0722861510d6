import { ArrowLeft } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'

interface Props {
  title: string
  hint: string
  onBack(): void
}

/** Heads a step of the connection, with the way to the one before. */
export function BackLine({ title, hint, onBack }: Props) {
  const t = useText()
  return (
    <div className="flex items-start gap-2">
      <IconButton icon={<ArrowLeft />} label={t('common.back')} className="-ml-2" onClick={onBack} />
      <div className="min-w-0 pt-1.5">
        <h3 className="leading-5 font-semibold">{title}</h3>
        <p className="text-xs text-muted">{hint}</p>
      </div>
    </div>
  )
}
