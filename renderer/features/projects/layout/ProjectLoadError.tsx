import { CloudOff } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Notice } from '../../../shell/Notice.tsx'
import { Button } from '../../../ui/Button.tsx'

interface Props {
  message: string
  onBack(): void
  onRetry(): void
}

export function ProjectLoadError({ message, onBack, onRetry }: Props) {
  const t = useText()
  return (
    <div role="alert" className="flex-1">
      <Notice icon={<CloudOff size={20} aria-hidden />} title={t('project.loadError')} text={message}>
        <Button variant="ghost" onClick={onBack}>
          {t('common.back')}
        </Button>
        <Button onClick={onRetry}>{t('common.retry')}</Button>
      </Notice>
    </div>
  )
}
