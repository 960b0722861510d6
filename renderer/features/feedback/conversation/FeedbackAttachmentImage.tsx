/*
 * Shows an attached picture behind a button. Opening mounts Picture, which fetches the file and
 * turns it into an object URL; closing unmounts it, which aborts the request and releases the URL.
 * Opening it again therefore fetches again.
 */
import { Image } from 'lucide-react'
import { useEffect, useState } from 'react'
import { fetchFeedbackAttachment } from '../../../api/feedback-talk.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text, useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'

function Picture({ id }: { id: string }) {
  const t = useText()
  // Counts the retries. Its value is shown nowhere; a change makes the effect run once more.
  const [attempt, setAttempt] = useState(0)
  const [loaded, setLoaded] = useState<{ url?: string; error?: string }>({})
  useEffect(() => {
    const leaving = new AbortController()
    let url: string | undefined
    fetchFeedbackAttachment(id, leaving.signal).then(
      (blob) => {
        // Cleanup has already run by then, so a URL made now would never be released.
        if (leaving.signal.aborted) return
        url = URL.createObjectURL(blob)
        setLoaded({ url })
      },
      (failure: unknown) => {
        // An abort is no failure to show. The message comes from text and not from t, so the
        // effect need not depend on the hook's function.
        if (!leaving.signal.aborted) setLoaded({ error: safeErrorMessage(failure, text('feedback.requestError')) })
      },
    )
    return () => {
      // Runs when the picture is closed, before a retry and when the id changes. The url is the
      // one this run made, and is undefined if nothing had arrived.
      leaving.abort()
      if (url) URL.revokeObjectURL(url)
    }
  }, [id, attempt])

  if (loaded.url)
    return (
      <img
        src={loaded.url}
        alt={t('feedback.imagePreview')}
        className="max-h-120 max-w-full rounded-lg border border-line"
      />
    )
  if (loaded.error)
    return (
      <RetryCallout
        onRetry={() => {
          // Clearing the error brings the placeholder back while the next attempt runs.
          setLoaded({})
          setAttempt(attempt + 1)
        }}
      >
        {loaded.error}
      </RetryCallout>
    )
  return (
    <div role="status">
      <span className="sr-only">{t('feedback.loading')}</span>
      <Skeleton className="h-44 w-80 max-w-full" />
    </div>
  )
}

/** A picture that somebody sent along; fetched when it is asked for. */
export function FeedbackAttachmentImage({ id }: { id: string }) {
  const t = useText()
  const [isOpen, setOpen] = useState(false)
  return (
    <div className="grid justify-items-start gap-2">
      <Button variant="secondary" size="sm" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        <Image size={14} aria-hidden />
        {t(isOpen ? 'feedback.hideImage' : 'feedback.viewImage')}
      </Button>
      {isOpen && <Picture id={id} />}
    </div>
  )
}
