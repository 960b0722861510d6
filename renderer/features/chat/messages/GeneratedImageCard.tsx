/*
 * Shows the pictures an agent generated as a grid of cards, and a placeholder card for one still
 * being made. Each asset is turned into a chat image attachment for the message's place, and that
 * attachment is what opening, downloading and copying a link work on. Moving is the exception: it
 * gets the asset itself. The cards hold no state and hand every action to the callbacks in hands.
 */
import { Download, Expand, FolderInput, Link2, Sparkles } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { ApiImage } from '../../../ui/ApiImage.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { ChatImageAttachment, ChatPlace } from '../contract.ts'
import { generatedAssetAttachment, type GeneratedImageAsset } from '../logic/generated-images.ts'

/**
 * MessageHands extends this, so a message row can pass its own hands straight on to the cards.
 */
export interface ImageHands {
  onOpen(image: ChatImageAttachment): void
  onDownload(image: ChatImageAttachment): void
  onCopyLink(image: ChatImageAttachment): void
  /** Undefined for those who may not file pictures. */
  onMove: ((image: GeneratedImageAsset) => void) | undefined
}

/**
 * Both sides must be known and above zero: 1024 and 768 give 1024x768, while a missing or zero
 * height gives null. The card then shows the media library text in place of the size.
 */
const sizeOf = ({ width, height }: GeneratedImageAsset) => (width && height ? `${width}x${height}` : null)

/** The pictures that an agent made for a message. */
export function GeneratedImageCard({
  images,
  place,
  hands,
}: {
  images: GeneratedImageAsset[]
  place: ChatPlace
  hands: ImageHands
}) {
  const t = useText()
  // Taken out as a constant so that the check before the move button still holds inside its click
  // handler; TypeScript would not carry the narrowing of hands.onMove into that function.
  const { onMove } = hands
  return (
    <ul className="mt-2 grid max-w-105 grid-cols-[repeat(auto-fill,minmax(min(100%,13rem),1fr))] gap-2">
      {images.map((generated) => {
        // Built once per card and shared by the thumbnail and the three attachment buttons, so
        // they all act on the same address and name.
        const image = generatedAssetAttachment(place, generated)
        // An empty title is possible: the visible caption then falls back to a general text.
        const { title } = generated
        return (
          <li key={generated.id} className="relative overflow-hidden rounded-lg border border-ai/24 bg-ai/6">
            <button
              type="button"
              aria-label={t('appChat.generatedImageOpen', { title })}
              onClick={() => hands.onOpen(image)}
              className="block aspect-4/3 w-full"
            >
              <ApiImage src={image.url} alt="" loading="lazy" className="size-full object-cover" />
            </button>
            <span className="pointer-events-none absolute top-1.5 left-1.5 flex max-w-[calc(100%-12px)] items-center gap-1 rounded-md bg-overlay px-1.5 py-0.5 text-2xs text-ai-text">
              <Sparkles size={11} aria-hidden className="shrink-0" />
              <span className="truncate">{t('appChat.generatedImageBadge')}</span>
            </span>
            <div className="flex flex-wrap items-center gap-1 py-1.5 pr-1.5 pl-2.5 text-xs">
              <div className="min-w-24 flex-1">
                <p className="truncate font-medium">{title || t('appChat.generatedImageFallback')}</p>
                <p className="truncate text-2xs text-muted">
                  {sizeOf(generated) ?? t('appChat.generatedImageMediaLibrary')}
                </p>
              </div>
              <div className="ml-auto flex gap-1">
                <IconButton
                  size="sm"
                  icon={<Expand />}
                  label={t('appChat.generatedImageOpen', { title })}
                  onClick={() => hands.onOpen(image)}
                />
                <IconButton
                  size="sm"
                  icon={<Download />}
                  label={t('appChat.generatedImageDownload')}
                  onClick={() => hands.onDownload(image)}
                />
                <IconButton
                  size="sm"
                  icon={<Link2 />}
                  label={t('appChat.generatedImageCopyLink')}
                  onClick={() => hands.onCopyLink(image)}
                />
                {onMove && (
                  <IconButton
                    size="sm"
                    icon={<FolderInput />}
                    label={t('appChat.generatedImageMove')}
                    onClick={() => onMove(generated)}
                  />
                )}
              </div>
            </div>
          </li>
        )
      })}
    </ul>
  )
}

/** Stands where a picture will be. */
export function GeneratedImagePendingCard() {
  // Takes no props and knows nothing of the picture to come. The status role lets screen readers
  // announce the wait without moving the focus, and the frame has the same 4:3 shape as the
  // thumbnails of finished pictures.
  const t = useText()
  return (
    <div
      role="status"
      className="mt-2 grid aspect-4/3 w-full max-w-52 place-content-center justify-items-center gap-1 rounded-lg border border-ai/24 bg-ai/6 p-4 text-center text-xs"
    >
      <Spinner />
      <p className="mt-1 font-medium">{t('appChat.generatedImagePendingTitle')}</p>
      <p className="text-muted">{t('appChat.generatedImagePendingDetail')}</p>
    </div>
  )
}
