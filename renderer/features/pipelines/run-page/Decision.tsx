/*
 * Draws a reject and an approve button that answer through one callback, with false from the ghost
 * button and true from the primary one. It keeps no state: the caller's isBusy disables both while
 * an answer is on its way.
 */
import { Check } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'

interface Props {
  decide(isApproved: boolean): void
  isBusy: boolean
  /** Which gate, where several wait. */
  about?: string
}

/** The two answers to a gate. */
export function Decision({ decide, isBusy, about }: Props) {
  const t = useText()
  return (
    <>
      <Button variant="ghost" size="sm" about={about} disabled={isBusy} onClick={() => decide(false)}>
        {t('pipelines.runPage.reject')}
      </Button>
      <Button variant="primary" size="sm" about={about} disabled={isBusy} onClick={() => decide(true)}>
        <Check size={14} aria-hidden />
        {t('pipelines.runPage.approve')}
      </Button>
    </>
  )
}
