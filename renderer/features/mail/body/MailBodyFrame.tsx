import { Ellipsis, ImageOff } from 'lucide-react'
import { useState } from 'react'
import type { MailMessageBody, MailPreferences } from '../../../api/mail-records.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { readablePart } from '../../../ui/markdown/long-text.ts'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { MailFrame } from './MailFrame.tsx'
import type { FetchPicture } from './pictures.ts'
import { useIsNear } from './useIsNear.ts'

interface PictureSettings {
  /** What screen readers call the text. */
  title: string
  fetchPicture: FetchPicture
  remoteImages: MailPreferences['remoteImages']
  isSenderTrusted: boolean
  /** Trusts the sender from now on; absent where that is not up to the person. */
  onTrust: (() => Promise<unknown>) | undefined
  /** The mail can be read. */
  onReady?: (() => void) | undefined
}

/** What a mail takes until it is measured. */
const FIRST_HEIGHT = 400

function HtmlMail({ html, remoteImages, isSenderTrusted, onTrust, ...rest }: PictureSettings & { html: string }) {
  const t = useText()
  const [place, isNear] = useIsNear()
  const [height, setHeight] = useState(FIRST_HEIGHT)
  const [blocked, setBlocked] = useState(0)
  const [isAsked, setAsked] = useState(false)
  const [hasFailed, setFailed] = useState(false)
  const isAllowed = remoteImages === 'always' || isSenderTrusted || isAsked
  const trust = () => {
    setFailed(false)
    onTrust?.().catch(() => setFailed(true))
  }
  return (
    <>
      {blocked > 0 && !isAllowed && (
        <div role="status" className="mb-3 flex flex-wrap items-center gap-x-3 gap-y-1 text-xs text-muted">
          <ImageOff size={14} aria-hidden className="shrink-0" />
          <span className="min-w-0 flex-1 basis-40">
            {t(remoteImages === 'never' ? 'mail.remoteImagesBlockedNever' : 'mail.remoteImagesBlocked')}
          </span>
          <Button variant="secondary" size="sm" onClick={() => setAsked(true)}>
            {t('mail.showRemoteImages')}
          </Button>
          {remoteImages === 'ask' && onTrust && (
            <Button variant="ghost" size="sm" onClick={trust}>
              {t('mail.trustImageSender')}
            </Button>
          )}
          {hasFailed && (
            <p role="alert" className="basis-full text-error">
              {t('mail.trustImageSenderError')}
            </p>
          )}
        </div>
      )}
      {/* It keeps its height while the frame inside is measured, or gone. */}
      <div ref={place} style={{ height }} className="overflow-hidden rounded-md">
        {isNear && (
          <MailFrame {...rest} html={html} isRemoteAllowed={isAllowed} onHeight={setHeight} onBlocked={setBlocked} />
        )}
      </div>
    </>
  )
}

const Waiting = ({ title }: { title: string }) => (
  <div role="status" aria-label={title} className="grid gap-2.5 py-1">
    {['w-11/12', 'w-full', 'w-4/5', 'w-2/5'].map((width) => (
      <Skeleton key={width} className={`h-3 ${width}`} />
    ))}
  </div>
)

interface Props extends PictureSettings {
  body: MailMessageBody | undefined
  /** Stands in for a text that is not there. */
  preview: string
  isLoading: boolean
}

/** What one message says. Give it the message's id as `key`: a choice of pictures holds for one message only. */
export function MailBodyFrame({ body, preview, isLoading, ...rest }: Props) {
  const t = useText()
  const [isWhole, setWhole] = useState(false)
  if (!body && isLoading) return <Waiting title={rest.title} />
  const hasQuote = Boolean(body?.fullBody) && body?.fullBody !== body?.body
  const showsAll = hasQuote && isWhole
  const text = (showsAll ? body?.fullBody : body?.body) ?? ''
  const type = (showsAll && body?.fullContentType) || body?.contentType
  return (
    <>
      {type === 'html' && text ? (
        <HtmlMail html={text} {...rest} />
      ) : (
        <p className="text-md leading-5.5 wrap-anywhere whitespace-pre-wrap select-text">
          {readablePart(text || preview) || t('mail.previewUnavailable')}
        </p>
      )}
      {hasQuote && (
        <button
          type="button"
          aria-expanded={isWhole}
          aria-label={t(isWhole ? 'mail.hideQuotedMessage' : 'mail.showQuotedMessage')}
          title={t(isWhole ? 'mail.hideQuotedMessage' : 'mail.showQuotedMessage')}
          onClick={() => setWhole(!isWhole)}
          className="mt-2 grid h-5 w-8 place-items-center rounded-sm border border-line text-muted hover:bg-hover hover:text-ink pointer-coarse:h-7"
        >
          <Ellipsis size={14} aria-hidden />
        </button>
      )}
    </>
  )
}
