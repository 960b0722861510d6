/*
 * Puts the media library into a dialog and hands the chosen picture to the caller. The place is
 * passed on unchanged.
 */
import type { MediaAsset } from '../../../api/media.ts'
import { useText } from '../../../core/i18n.ts'
import { Modal } from '../../../ui/Modal.tsx'
import MediaLibrary from './MediaLibrary.tsx'
import type { MediaPlace } from './useMedia.ts'

interface Props extends MediaPlace {
  open: boolean
  onClose(): void
  onSelect(asset: MediaAsset): void
}

/** Chooses a picture of the library for a text. */
export default function MediaInsertModal({ open, onClose, onSelect, ...place }: Props) {
  const t = useText()
  return (
    <Modal isOpen={open} size="xl" title={t('mediaLibrary.insertTitle')} onClose={onClose}>
      <MediaLibrary
        {...place}
        compact
        onInsert={(asset) => {
          // The choice is reported before the dialog closes, so onSelect runs while the caller
          // still has it open.
          onSelect(asset)
          onClose()
        }}
      />
    </Modal>
  )
}
