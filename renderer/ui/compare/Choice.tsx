/*
 * Puts a warning into the page that shows two versions and lets the reader pick one. Title and
 * explanation stand inside the alert and the compared passages outside it, so what is announced
 * stays short. The buttons only report through onChoose, true for the own text; the caller settles
 * the rest and locks both with isBusy.
 */
import { useId } from 'react'
import { useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { Callout } from '../layout/Callout.tsx'
import { Comparison } from './Comparison.tsx'
import type { TextChoiceProps } from './types.ts'
import { useIntoSight } from './useIntoSight.ts'

export default function Choice({ title, children, texts, isBusy = false, onChoose }: TextChoiceProps) {
  const t = useText()
  const id = useId()
  // Scrolls once after mounting; later changes of the props leave the page where it is.
  const box = useIntoSight()
  return (
    <Callout tone="warning">
      <div ref={box} role="group" aria-labelledby={id}>
        <div role="alert">
          <p id={id} className="font-medium">
            {title}
          </p>
          <p className="text-muted">{children}</p>
        </div>
        <Comparison texts={texts} />
        <div className="mt-2 flex flex-wrap gap-2">
          <Button size="sm" variant="secondary" disabled={isBusy} onClick={() => onChoose(true)}>
            {t('docView.conflict.keepMine')}
          </Button>
          <Button size="sm" variant="secondary" disabled={isBusy} onClick={() => onChoose(false)}>
            {t('docView.conflict.takeTheirs')}
          </Button>
        </div>
      </div>
    </Callout>
  )
}
