import { TriangleAlert } from 'lucide-react'
import { Component, type ErrorInfo, type ReactNode } from 'react'
import { useLocation } from 'react-router'
import { reportClientError } from '../core/crash-reports.ts'
import { useText } from '../core/i18n.ts'
import { isChunkLoadError, reloadOnceForChunkError } from '../core/lazy-route.ts'
import { Button } from '../ui/Button.tsx'
import { Notice } from './Notice.tsx'

export function ErrorFallback({ error, onReset }: { error: unknown; onReset(): void }) {
  const t = useText()
  const isOutdated = isChunkLoadError(error)
  return (
    <Notice
      announced
      icon={<TriangleAlert size={20} aria-hidden />}
      title={t(isOutdated ? 'errorBoundary.newVersionTitle' : 'errorBoundary.unexpectedError')}
      text={t(isOutdated ? 'errorBoundary.newVersionHint' : 'errorBoundary.recoveryHint')}
    >
      {!isOutdated && <Button onClick={onReset}>{t('errorBoundary.retry')}</Button>}
      <Button variant={isOutdated ? 'primary' : 'secondary'} onClick={() => window.location.reload()}>
        {t('errorBoundary.reloadPage')}
      </Button>
    </Notice>
  )
}

interface Props {
  children: ReactNode
  /** A new value gives the children another chance. */
  resetKey?: unknown
  fallback?: ReactNode
}
interface State {
  failed: { error: unknown } | null
  resetKey: unknown
}

/** Keeps a crash to the part of the page in which it happened, and reports it. */
export class ErrorBoundary extends Component<Props, State> {
  override state: State = { failed: null, resetKey: this.props.resetKey }

  static getDerivedStateFromError(error: unknown) {
    return { failed: { error } }
  }
  static getDerivedStateFromProps({ resetKey }: Props, state: State): Partial<State> | null {
    return resetKey === state.resetKey ? null : { resetKey, failed: null }
  }
  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    if (isChunkLoadError(error) && reloadOnceForChunkError()) return
    console.error('[ErrorBoundary] Uncaught error:', error, componentStack)
    reportClientError('crash', error, { componentStack: componentStack ?? undefined })
  }
  override render() {
    const { failed } = this.state
    if (!failed) return this.props.children
    return this.props.fallback ?? <ErrorFallback error={failed.error} onReset={() => this.setState({ failed: null })} />
  }
}

/** Going elsewhere leaves the crash behind. */
export const RouteErrorBoundary = ({ children }: { children: ReactNode }) => (
  <ErrorBoundary resetKey={useLocation().pathname}>{children}</ErrorBoundary>
)
