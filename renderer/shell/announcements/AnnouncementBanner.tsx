import { X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Link } from 'react-router'
import { dismissAnnouncement, fetchNextAnnouncement, type Announcement } from '../../api/announcements.ts'
import { usePlatform } from '../../contexts/platform.tsx'
import { parseImageLine } from '../../core/announcement-body.ts'
import { useText } from '../../core/i18n.ts'
import { ApiImage } from '../../ui/ApiImage.tsx'
import { buttonClassName } from '../../ui/Button.tsx'
import { IconButton } from '../../ui/IconButton.tsx'
import { LAYERS } from '../../ui/behaviour/layers.ts'

/** A paragraph a line; a line that is an image shows it. */
const Body = ({ body }: { body: string }) =>
  body.split('\n').map((line, at) => {
    const image = parseImageLine(line)
    if (image)
      // oxlint-disable-next-line react/no-array-index-key -- the text never changes
      return <ApiImage key={at} src={image.url} alt={image.alt} className="max-h-40 w-full rounded-md object-cover" />
    // oxlint-disable-next-line react/no-array-index-key -- the text never changes
    return line.trim() ? <p key={at}>{line}</p> : null
  })

function CallToAction({ ctaLabel, ctaUrl }: Announcement) {
  const look = buttonClassName('secondary', 'sm')
  if (!ctaLabel || !ctaUrl) return null
  if (/^https?:\/\//i.test(ctaUrl))
    return (
      <a href={ctaUrl} target="_blank" rel="noreferrer noopener" className={look}>
        {ctaLabel}
      </a>
    )
  if (/^mailto:/i.test(ctaUrl))
    return (
      <a href={ctaUrl} className={look}>
        {ctaLabel}
      </a>
    )
  return /^\/(?![/\\])/.test(ctaUrl) ? (
    <Link to={ctaUrl} className={look}>
      {ctaLabel}
    </Link>
  ) : null
}

/** What the platform tells everybody, one thing at a time, until the person has seen it. */
export function AnnouncementBanner() {
  const t = useText()
  const isPhone = usePlatform()?.isMobile
  const [announcement, setAnnouncement] = useState<Announcement | null>(null)
  useEffect(() => {
    let isGone = false
    fetchNextAnnouncement().then(
      (next) => !isGone && setAnnouncement(next),
      () => {},
    )
    return () => {
      isGone = true
    }
  }, [])
  if (!announcement) return null

  /** It goes at once, and comes back unless the cloud has heard of it: what comes next tells. */
  const dismiss = async () => {
    setAnnouncement(null)
    const isHeard = await dismissAnnouncement(announcement.id).then(
      () => true,
      () => false,
    )
    setAnnouncement(await fetchNextAnnouncement().catch(() => (isHeard ? null : announcement)))
  }
  return (
    <div
      role="status"
      className={`fixed left-4 grid w-80 max-w-[calc(100vw-2rem)] animate-fade-up gap-3 rounded-xl border border-line-strong bg-elevated p-4 shadow-float sm:bottom-4 sm:left-20 ${isPhone ? 'bottom-[calc(5.75rem+env(safe-area-inset-bottom))]' : 'bottom-4'} ${LAYERS.popover}`}
    >
      <div className="flex items-start gap-2">
        <h2 className="min-w-0 flex-1 font-semibold">{announcement.title}</h2>
        <IconButton
          icon={<X />}
          label={t('announcement.dismiss')}
          size="sm"
          className="-mt-1 -mr-1"
          onClick={() => void dismiss()}
        />
      </div>
      <div className="grid gap-2 text-muted select-text">
        <Body body={announcement.body} />
      </div>
      <div className="empty:hidden">
        <CallToAction {...announcement} />
      </div>
    </div>
  )
}
