/*
 * Shows a larger picture beside a thumbnail after the pointer has rested on it for a moment.
 * Entering starts a timer and leaving cancels it or hides the picture. The preview is drawn into
 * the body, stays invisible until the image has loaded, and is only then placed next to its
 * anchor.
 */
import { useEffect, useRef, useState, type ReactNode, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import { useAnchored } from '../../../ui/behaviour/anchored.ts'
import { LAYERS, PORTAL } from '../../../ui/behaviour/layers.ts'

const DELAY_MS = 140
const GAP = 8
const MARGIN = 10

/** To the right of its thumbnail, or to the left where the window ends. */
function placeBeside(anchor: DOMRect, { offsetWidth: width, offsetHeight: height }: HTMLElement) {
  const right = anchor.right + GAP
  // In a window 1000 wide, a thumbnail from 900 to 940 and a preview of 200 give 948 + 200 = 1148,
  // which is past 990. So it goes to the left, at 900 - 8 - 200 = 692.
  const left = right + width > innerWidth - MARGIN ? anchor.left - GAP - width : right
  // Centred on the thumbnail, but moved up where it would come too near the lower edge.
  const top = Math.min(anchor.top + anchor.height / 2 - height / 2, innerHeight - MARGIN - height)
  // Applied last, so a preview too large for the window keeps its upper left corner in view.
  return { left: Math.max(MARGIN, left), top: Math.max(MARGIN, top) }
}

interface PreviewProps {
  anchor: RefObject<HTMLElement | null>
  url: string
  alt: string
}

function Preview({ anchor, url, alt }: PreviewProps) {
  const box = useRef<HTMLDivElement>(null)
  // Before loading, the box hasn't the size of the picture, and placing it then would go wrong.
  // Invisible instead of not displayed, it can still be measured.
  const [isLoaded, setLoaded] = useState(false)
  return createPortal(
    <div
      {...PORTAL}
      ref={box}
      role="tooltip"
      className={`pointer-events-none fixed rounded-lg border border-line-strong bg-elevated p-1 shadow-float ${LAYERS.tooltip} ${isLoaded ? '' : 'invisible'}`}
    >
      <img
        src={url}
        alt={alt}
        className="max-h-[min(220px,40vh)] max-w-[min(280px,100vw-32px)] rounded-sm"
        onLoad={() => setLoaded(true)}
      />
      {isLoaded && <Placed box={box} anchor={anchor} />}
    </div>,
    document.body,
  )
}

/** Places the preview once its size is known. */
function Placed({ box, anchor }: { box: RefObject<HTMLElement | null>; anchor: RefObject<HTMLElement | null> }) {
  useAnchored(box, anchor, placeBeside)
  return null
}

/** Shows a picture larger while the pointer rests on its thumbnail. */
export function HoverImagePreview({
  url,
  alt,
  children,
}: {
  url: string | undefined
  alt: string
  children: ReactNode
}) {
  const anchor = useRef<HTMLSpanElement>(null)
  const [isOver, setOver] = useState(false)
  const [isShown, setShown] = useState(false)
  // Leaving hides the preview in the same render. The cleanup below only stops a timer that is
  // still running.
  if (!isOver && isShown) setShown(false)
  useEffect(() => {
    if (!isOver) return
    const timer = setTimeout(() => setShown(true), DELAY_MS)
    return () => clearTimeout(timer)
  }, [isOver])
  return (
    <span ref={anchor} className="inline-flex" onMouseEnter={() => setOver(true)} onMouseLeave={() => setOver(false)}>
      {children}
      {isShown && url && <Preview anchor={anchor} url={url} alt={alt} />}
    </span>
  )
}
