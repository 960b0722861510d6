import { CloudOff, Lock } from 'lucide-react'
import { isAboutRights } from '../../../core/errors.ts'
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
  const isClosed = isAboutRights(message)
  const Icon = isClosed ? Lock : CloudOff
  return (
    <div role="alert" className="flex-1">
      <Notice
        icon={<Icon size={20} aria-hidden />}
        title={t(isClosed ? 'common.notForYou' : 'project.loadError')}
        text={isClosed ? '' : message}
      >
        <Button variant="ghost" onClick={onBack}>
          {t('common.back')}
        </Button>
        {!isClosed && <Button onClick={onRetry}>{t('common.retry')}</Button>}
      </Notice>
    </div>
  )
}
