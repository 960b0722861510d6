import { useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { Callout } from '../layout/Callout.tsx'

interface Props {
  title: string
  children: string
  isBusy: boolean
  onTakeTheirs(): void
  onKeepMine(): void
}

/** Two people have written the same text: one of them decides. */
export function ConflictNotice({ title, children, isBusy, onTakeTheirs, onKeepMine }: Props) {
  const t = useText()
  return (
    <Callout tone="warning" role="alert">
      <p className="font-medium">{title}</p>
      <p className="text-muted">{children}</p>
      <div className="mt-2 flex flex-wrap gap-2">
        <Button size="sm" disabled={isBusy} onClick={onKeepMine}>
          {t('docView.conflict.keepMine')}
        </Button>
        <Button size="sm" variant="secondary" disabled={isBusy} onClick={onTakeTheirs}>
          {t('docView.conflict.takeTheirs')}
        </Button>
      </div>
    </Callout>
  )
}
