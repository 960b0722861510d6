/*
 * Shows a warning with two buttons that pass the decision to the caller; it keeps no state and
 * stores nothing itself.
 */
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'

interface Props {
  /**
   * Disables both buttons, so no second choice can be clicked while the first is being carried
   * out.
   */
  isBusy: boolean
  onTakeTheirs(): void
  onKeepMine(): void
}

/** Two people have written the same text: one of them decides. */
export function ConflictNotice({ isBusy, onTakeTheirs, onKeepMine }: Props) {
  // Texts come from two groups of keys: the message from the card's, the button labels from the
  // document view's.
  const t = useText()
  return (
    <Callout tone="warning" role="alert">
      <p className="font-medium">{t('cardModal.descriptionConflict.title')}</p>
      <p className="text-muted">{t('cardModal.descriptionConflict.body')}</p>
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
