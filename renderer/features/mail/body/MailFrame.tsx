import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { adaptMailColorsForDarkTheme } from './colours.ts'
import { copyWithoutOurColours, measureMail, passOnInput, watchHeight } from './frame.ts'
import { countBlockedRemoteImages, loadMailRemoteImages, type FetchPicture } from './pictures.ts'
import { sanitizeMailHtml } from './sanitize.ts'

interface Props {
  html: string
  title: string
  fetchPicture: FetchPicture
  isRemoteAllowed: boolean
  onHeight(height: number): void
  /** Tells how many pictures wait for a word of the person. */
  onBlocked(count: number): void
  onReady?: (() => void) | undefined
}

/** A stranger's HTML in a document of its own. */
export function MailFrame({ html, title, fetchPicture, isRemoteAllowed, ...tell }: Props) {
  const frame = useRef<HTMLIFrameElement>(null)
  const [mail, setMail] = useState<Document>()
  const urls = useRef<string[]>([])

  useEffect(() => {
    const held = urls.current
    return () => held.splice(0).forEach((url) => URL.revokeObjectURL(url))
  }, [mail])

  const fetchOne = useEffectEvent((source: string) => fetchPicture(source))
  const onBlocked = useEffectEvent((count: number) => tell.onBlocked(count))
  const onHeight = useEffectEvent((height: number) => tell.onHeight(height))
  useEffect(() => {
    if (!mail) return
    void loadMailRemoteImages(mail, (source) => fetchOne(source), isRemoteAllowed).then((made) => {
      // A document that left its frame has no window any more, and nobody who would let go of its pictures.
      if (!mail.defaultView) return made.forEach((url) => URL.revokeObjectURL(url))
      urls.current.push(...made)
      onBlocked(countBlockedRemoteImages(mail))
    })
  }, [mail, isRemoteAllowed])

  useEffect(
    () => (mail && frame.current ? watchHeight(frame.current, (height) => onHeight(height)) : undefined),
    [mail],
  )

  function open(shown: HTMLIFrameElement) {
    const document = shown.contentDocument
    if (!document) return
    adaptMailColorsForDarkTheme(document)
    copyWithoutOurColours(document)
    passOnInput(shown)
    tell.onHeight(measureMail(shown))
    setMail(document)
    requestAnimationFrame(() => tell.onReady?.())
  }

  return (
    <iframe
      ref={frame}
      // Until its colours are adapted, a white mail would flash.
      className={`block size-full border-0 bg-[#11161f] ${mail ? '' : 'opacity-0'}`}
      title={title}
      srcDoc={sanitizeMailHtml(html)}
      // Never with allow-scripts: together with allow-same-origin it would open the program to the mail.
      sandbox="allow-same-origin allow-popups allow-popups-to-escape-sandbox"
      referrerPolicy="no-referrer"
      scrolling="no"
      onLoad={(event) => open(event.currentTarget)}
    />
  )
}
