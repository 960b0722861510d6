/*
 * Shows one chat picture in a large dialog, with buttons to copy and download it. The parent opens
 * it by passing an image and closes it by passing null; a copy in state keeps the last picture on
 * screen until the dialog has finished leaving.
 */
import { Copy, Download } from 'lucide-react'
import { useState } from 'react'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { ApiImage } from '../../../ui/ApiImage.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import type { ChatImageAttachment } from '../contract.ts'
import { copyChatImageToClipboard, downloadChatImage } from '../logic/images.ts'

interface Props {
  image: ChatImageAttachment | null
  onClose(): void
}

/** A picture as large as the window allows. */
export function ImagePreview({ image, onClose }: Props) {
  const t = useText()
  // It still shows while the dialog leaves.
  const [shown, setShown] = useState(image)
  const [problem, setProblem] = useState<string>()
  // Set during rendering, so React starts over with the new picture before anything of the old one
  // is painted. The inequality ends the loop, and the check for an image keeps closing from wiping
  // the picture early.
  if (image && image !== shown) {
    setShown(image)
    // A failure belongs to the picture it happened with.
    setProblem(undefined)
  }
  // Nothing to show before the first picture or after the closing has ended. It stands below the
  // hooks, which must run on every render.
  if (!shown) return null
  /** A failure is said here: the line above the composer lies behind the dialog. */
  async function attempt(work: () => Promise<unknown>, fallback: string) {
    setProblem(undefined)
    try {
      // Without await a rejected promise would slip past the catch.
      await work()
    } catch (error) {
      setProblem(safeErrorMessage(error, fallback))
    }
  }
  return (
    <Modal
      isOpen={image !== null}
      size="xl"
      title={shown.name}
      onClose={onClose}
      onAfterClose={() => setShown(null)}
      footer={
        <div className="flex flex-wrap items-center justify-end gap-2">
          {problem && (
            <p role="alert" className="min-w-40 flex-1 text-xs leading-4 text-error">
              {problem}
            </p>
          )}
          <Button
            variant="secondary"
            onClick={() => void attempt(() => copyChatImageToClipboard(shown), t('common.copyFailed'))}
          >
            <Copy size={14} aria-hidden />
            {t('appChat.copyAttachmentImage')}
          </Button>
          <Button
            onClick={() =>
              void attempt(() => downloadChatImage(shown), t('appChat.downloadFailed', { name: shown.name }))
            }
          >
            <Download size={14} aria-hidden />
            {t('appChat.downloadAttachmentPreview')}
          </Button>
        </div>
      }
    >
      <ApiImage
        src={shown.url}
        alt={shown.name}
        className="mx-auto max-h-[min(72vh,720px)] min-h-40 max-w-full object-contain"
      />
    </Modal>
  )
}
