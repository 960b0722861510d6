import { Check, TriangleAlert } from 'lucide-react'
import { useText } from '../../core/i18n.ts'
import { Spinner } from '../Spinner.tsx'
import { useSaveNews } from './useSaveNews.ts'
import type { SaveStatus } from './useSaveStatus.ts'

/** Says what becomes of a text that saves itself. */
export function SaveBadge({ status, onRetry }: { status: SaveStatus; onRetry?: () => void }) {
  const t = useText()
  const news = useSaveNews(status, status === 'error', status === 'saved')
  const [icon, words] =
    status === 'saving'
      ? [<Spinner key="saving" size={12} />, t('common.saving')]
      : status === 'error'
        ? [<TriangleAlert key="error" size={12} aria-hidden />, t('common.saveError')]
        : [<Check key="saved" size={12} aria-hidden />, t('common.saved')]
  return (
    <span
      role="status"
      aria-live={news}
      className={`flex items-center gap-1.5 px-1.5 text-2xs whitespace-nowrap transition-opacity duration-300 ${status === 'error' ? 'text-error' : 'text-muted'} ${status === 'fading' ? 'opacity-0' : ''}`}
    >
      {status !== 'idle' && icon}
      {status === 'error' && onRetry ? (
        <button type="button" className="underline-offset-2 hover:underline" onClick={onRetry}>
          {words}
        </button>
      ) : (
        status !== 'idle' && words
      )}
    </span>
  )
}
