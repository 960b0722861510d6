/*
 * Turns markdown into HTML, sets it as the content of one element, and handles clicks and keys
 * there, because parts made from a string have no handlers of their own. `toHtml` asks a cache
 * shared by all instances before `makeHtml` sends the parsed fragment through its passes.
 * `activate` then finds out from the closest matching element what was meant. Allowing a held
 * image changes the state and so makes new HTML, after which an effect loads the cloud's images
 * into it. `RoutedMarkdown` adds the following of links where there is a router.
 */
import { useEffect, useRef, useState, type KeyboardEvent, type MouseEvent } from 'react'
import { useInRouterContext } from 'react-router'
import type { MentionSource } from '../../contexts/mention-data.ts'
import { useOptionalNotifications } from '../../contexts/notifications.tsx'
import { currentLanguage, useText } from '../../core/i18n.ts'
import { openExternal } from '../../core/outside-links.ts'
import { copyToClipboard } from '../behaviour/clipboard.ts'
import { useFollowLink } from '../references/useFollowLink.ts'
import { useMentions } from '../references/useMentions.ts'
import { loadApiImages } from './api-images.ts'
import { fillContents, openHeading } from './contents.ts'
import { isFileReference, normalizeFileReferencePath } from './file-references.ts'
import { openFileInViewer } from './file-viewer.ts'
import { holdImages } from './images.ts'
import { longTextClass, MOST_SHOWN } from './long-text.ts'
import {
  calmEndlessWords,
  dropEmptyHeads,
  makeReachable,
  markFileReferences,
  nameBoxes,
  shiftHeadingLevels,
} from './marks.ts'
import './markdown.css'
import { renderMarkdownToHtml } from './to-html.ts'

interface Props {
  content: string
  className?: string
  /** Takes the clicks on file references, with the clicked text. */
  onFileLink?: (path: string, label: string) => void
  /** By how many levels the headings stand below those of the screen. */
  headingOffset?: number
  /** What references can name, where the screen knows it already. */
  mentions?: MentionSource | undefined
  workspaceSlugs?: { orgSlug: string; wsSlug: string } | undefined
}

/**
 * Compared by identity in `toHtml`: another empty set would work too, but would pass by the cache.
 */
const NO_IMAGES: ReadonlySet<string> = new Set()

/** Screens that are opened again show the same texts: what was made of the last ones is kept. */
const made = new Map<string, string>()
const MOST_KEPT = 200
const LONGEST_KEPT = 4000

function toHtml(content: string, headingOffset: number, allowedImages: ReadonlySet<string>) {
  // Whole levels from 0 to 5: 2.7 becomes 2, -1 becomes 0 and 9 becomes 5.
  const offset = Math.min(5, Math.max(0, Math.trunc(headingOffset)))
  if (allowedImages !== NO_IMAGES || content.length > LONGEST_KEPT) return makeHtml(content, offset, allowedImages)
  // The language belongs to the key because the HTML has translated words in it, such as the title
  // of a table of contents.
  const key = `${currentLanguage()} ${offset} ${content}`
  const html = made.get(key) ?? makeHtml(content, offset, allowedImages)
  // Setting a key again would leave it at its old place in the map. Deleted first, it moves to the
  // end, so the first key is the one unused for longest, and that one goes when a 201st comes in.
  made.delete(key)
  made.set(key, html)
  if (made.size > MOST_KEPT) made.delete(made.keys().next().value!)
  return html
}

function makeHtml(content: string, offset: number, allowedImages: ReadonlySet<string>) {
  return renderMarkdownToHtml(content, (fragment) => {
    holdImages(fragment, allowedImages)
    markFileReferences(fragment)
    makeReachable(fragment)
    if (offset > 0) shiftHeadingLevels(fragment, offset)
    calmEndlessWords(fragment)
    // Each entry keeps the position of its heading among all headings, and `openHeading` counts
    // them again in the page. A pass that adds or removes headings after this one would make
    // entries lead to the wrong place.
    fillContents(fragment)
    nameBoxes(fragment)
    dropEmptyHeads(fragment)
  })
}

function Markdown({ content, className = '', onFileLink, headingOffset = 0, follow }: Props & Navigation) {
  const t = useText()
  const notifications = useOptionalNotifications()
  const container = useRef<HTMLDivElement>(null)
  const [allowedImages, setAllowedImages] = useState(NO_IMAGES)
  const isCut = content.length > MOST_SHOWN
  const html = toHtml(isCut ? content.slice(0, MOST_SHOWN) : content, headingOffset, allowedImages)
  // New HTML brings new image elements, so they are loaded anew; the returned function revokes the
  // object URLs of the earlier ones.
  useEffect(() => (container.current ? loadApiImages(container.current) : undefined), [html])

  // The first taker wins: the screen's own handler, then the viewer, then the clipboard. A
  // reference that normalizes to an empty path is handed on as it was written.
  const openOrCopy = (reference: string, label: string) => {
    const path = normalizeFileReferencePath(reference)
    if (onFileLink) return onFileLink(path || reference, label)
    if (path && openFileInViewer(path)) return
    copyToClipboard(path || reference).then(
      () =>
        notifications?.addNotification({ type: 'success', message: t('markdown.filePathCopied', { path: reference }) }),
      () => notifications?.addNotification({ type: 'error', message: t('common.copyFailed') }),
    )
  }

  const activate = (event: MouseEvent | KeyboardEvent) => {
    const target = event.target as Element
    if (openHeading(event.currentTarget as HTMLElement, target)) return
    const link = target.closest('a[href]')
    // `follow` has the first say, then web and mail addresses open outside. What remains, such as
    // `docs/setup.md`, is taken for a file.
    if (link) {
      event.preventDefault()
      const href = link.getAttribute('href')!
      if (follow?.(href)) return
      if (/^(?:https?|mailto):/i.test(href)) openExternal(href)
      else openOrCopy(href, link.textContent)
      return
    }
    const image = target.closest<HTMLElement>('.md-held-image')?.dataset['image']
    // A new set, as React would not draw again for the same one. It belongs to this instance, so
    // HTML with allowed images stays out of the shared cache.
    if (image) return setAllowedImages(new Set([...allowedImages, image]))
    const code = target.closest<HTMLElement>('code.md-file-ref')
    const path = code && (code.dataset['filePath']?.trim() || code.textContent.trim())
    if (!path || !isFileReference(path)) return
    event.preventDefault()
    openOrCopy(path, code.textContent)
  }

  const shown = (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the links inside are what can be used
    <div
      ref={container}
      className={`quillon-markdown ${longTextClass(content)} ${className}`}
      onClick={activate}
      onKeyDown={(event) => {
        // Real links are left out: the browser turns Enter on them into a click, and they would be
        // followed twice.
        const isButton = (event.target as Element).matches('.md-file-ref, .md-held-image, [data-heading]')
        if (!isButton || (event.key !== 'Enter' && event.key !== ' ')) return
        event.preventDefault()
        activate(event)
      }}
      // oxlint-disable-next-line react/no-danger -- cleaned above
      dangerouslySetInnerHTML={{ __html: html }}
    />
  )
  if (!isCut) return shown
  return (
    <>
      {shown}
      <p className="mt-2 text-xs text-muted">{t('markdown.cut')}</p>
    </>
  )
}

interface Navigation {
  /** False for what is no link into the program or out of it. */
  follow?: (href: string) => boolean
}

/**
 * A component of its own, because hooks may not be called conditionally: without a router, none of
 * these run.
 */
function RoutedMarkdown(props: Props) {
  const { mentions, workspace } = useMentions(props.mentions, props.workspaceSlugs)
  return <Markdown {...props} follow={useFollowLink(mentions, workspace)} />
}

/** Shows markdown that people and agents wrote: safe, with links into the program and to the files of a repository. */
export const MarkdownRenderer = (props: Props) =>
  useInRouterContext() ? <RoutedMarkdown {...props} /> : <Markdown {...props} />
