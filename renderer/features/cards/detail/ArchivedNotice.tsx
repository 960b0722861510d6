import { useState } from 'react'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { useCardDetail } from '../data/card-context.ts'

/** Says that the open card is in the archive. What is written there is stored all the same. */
export function ArchivedNotice() {
  const t = useText()
  const { card, save } = useCardDetail()
  const { archiveCard } = useProjectAbilities()
  const [isBusy, setBusy] = useState(false)
  if (!card.archived) return null
  const restore = async () => {
    setBusy(true)
    // A failure has been told.
    await save({ archived: false }).catch(() => {})
    setBusy(false)
  }
  return (
    <Callout
      tone="warning"
      role="status"
      action={
        archiveCard && (
          <Button size="sm" variant="secondary" disabled={isBusy} onClick={() => void restore()}>
            {t('cardModal.unarchive')}
          </Button>
        )
      }
    >
      {t('cardModal.archived')}
    </Callout>
  )
}
