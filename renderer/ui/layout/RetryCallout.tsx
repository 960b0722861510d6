import type { ReactNode } from 'react'
import { isAboutRights } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { focusHeirOf } from '../behaviour/focus-heir.ts'
import { Button } from '../Button.tsx'
import { Spinner } from '../Spinner.tsx'
import { Callout } from './Callout.tsx'

interface Props {
  tone?: 'error' | 'warning'
  /** Without it there is nothing to try again: the words stand alone. */
  onRetry: (() => unknown) | undefined
  isRetrying?: boolean
  /** What is tried again stores words that stand here: a missing right may come back, and they must not be stuck. */
  isSave?: boolean
  className?: string
  /** Why, in our own words: `safeErrorMessage`. */
  children: ReactNode
}

/** Something failed beside things that go on. Where nothing else is left to show, `PaneFailed` says it. */
export function RetryCallout({
  tone = 'error',
  onRetry,
  isRetrying = false,
  isSave = false,
  className,
  children,
}: Props) {
  const t = useText()
  const retry = () => {
    if (isRetrying) return
    // After a success all of this goes, and the keyboard goes on around it.
    focusHeirOf(document.activeElement).watch()
    void onRetry?.()
  }
  return (
    <Callout
      tone={tone}
      role="alert"
      {...(className && { className })}
      action={
        onRetry &&
        (isSave || !isAboutRights(children)) && (
          <Button variant="secondary" size="sm" aria-busy={isRetrying} onClick={retry}>
            {isRetrying && <Spinner />}
            {t('common.retry')}
          </Button>
        )
      }
    >
      {children}
    </Callout>
  )
}
