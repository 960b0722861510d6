import { Copy, Download } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { ApiImage } from '../../../ui/ApiImage.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import type { ChatImage } from '../contract.ts'

interface Props {
  image: ChatImage | null
  onClose(): void
  onDownload(image: ChatImage): void
  onCopy(image: ChatImage): void
}

/** A picture as large as the window allows. */
export function ImagePreview({ image, onClose, onDownload, onCopy }: Props) {
  const t = useText()
  // It still shows while the dialog leaves.
  const [shown, setShown] = useState(image)
  if (image && image !== shown) setShown(image)
  if (!shown) return null
  return (
    <Modal
      isOpen={image !== null}
      size="xl"
      title={shown.name}
      onClose={onClose}
      onAfterClose={() => setShown(null)}
      footer={
        <div className="flex justify-end gap-2">
          <Button variant="secondary" onClick={() => onCopy(shown)}>
            <Copy size={14} aria-hidden />
            {t('appChat.copyAttachmentImage')}
          </Button>
          <Button onClick={() => onDownload(shown)}>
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
