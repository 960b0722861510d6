import { TriangleAlert } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useLocation } from 'react-router'
import { useText } from '../core/i18n.ts'
import { IconButton } from '../ui/IconButton.tsx'
import { ErrorBoundary } from './ErrorBoundary.tsx'

/** One of the things around the screen. When it crashes, a small button stands in its place, and all others go on. */
export function FramePart({ children }: { children: ReactNode }) {
  const t = useText()
  const { pathname } = useLocation()
  const [tries, setTries] = useState(0)
  return (
    <ErrorBoundary
      resetKey={`${pathname} ${tries}`}
      fallback={
        <IconButton
          icon={<TriangleAlert />}
          label={t('errorBoundary.partFailed')}
          onClick={() => setTries((before) => before + 1)}
        />
      }
    >
      {children}
    </ErrorBoundary>
  )
}
