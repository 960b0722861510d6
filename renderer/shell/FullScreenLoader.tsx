import { useEffect, useState } from 'react'
import { useText } from '../core/i18n.ts'
import type { TextKey } from '../core/texts.ts'
import { Button } from '../ui/Button.tsx'
import { Loader } from '../ui/LogoLoader.tsx'
import { MainRegion } from './MainRegion.tsx'

const PATIENCE_MS = 10_000
/** Between two loaders the page may draw something else for a moment. */
const GAP_MS = 500

/** One loader often follows another: people have waited since the first. */
let waitingSince: number | undefined
let loaders = 0

function beginWait() {
  waitingSince ??= performance.now()
  loaders++
  return () => {
    loaders--
    setTimeout(() => {
      if (!loaders) waitingSince = undefined
    }, GAP_MS)
  }
}

interface Props {
  label?: string
  /** What to say when it takes long. */
  late?: TextKey
  /** Asks again for what is awaited. */
  onRetry?(): void
}

/** While the session, a workspace or the code of a screen is on its way. */
export function FullScreenLoader({ label, late = 'loader.screen', onRetry = () => window.location.reload() }: Props) {
  const t = useText()
  const [isLate, setLate] = useState(false)
  useEffect(beginWait, [])
  useEffect(() => {
    if (isLate) return
    const timer = setTimeout(() => setLate(true), waitingSince! + PATIENCE_MS - performance.now())
    return () => clearTimeout(timer)
  }, [isLate])
  return (
    <MainRegion className="grid h-full place-items-center p-8">
      {/* What comes late stands below the logo, which stays where it was. */}
      <div className="relative">
        <Loader size="lg" {...(label && { label })} />
        {isLate && (
          <div className="absolute top-full left-1/2 grid w-72 -translate-x-1/2 animate-fade-in justify-items-center gap-4 pt-6 text-center">
            <div role="status">
              <h1 className="text-muted">{t(late)}</h1>
            </div>
            <Button
              variant="secondary"
              onClick={() => {
                waitingSince = performance.now()
                setLate(false)
                onRetry()
              }}
            >
              {t('common.retry')}
            </Button>
          </div>
        )}
      </div>
    </MainRegion>
  )
}
