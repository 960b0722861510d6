/*
 * Edits the part of a campaign's draft meant for X: a text cut to `X_TEXT_LENGTH` and one image.
 * The image comes from the file picker or from a paste, and both ways end in `take`, which uploads
 * the file and puts the resulting address into the draft. Every change goes through `set`, which
 * merges into the newest draft, so an upload that ends late keeps what was typed meanwhile.
 */
import { Trash2 } from 'lucide-react'
import { useId } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { ApiImage } from '../../../../ui/ApiImage.tsx'
import { imagesIn } from '../../../../ui/editor/pasted-images.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { Textarea } from '../../../../ui/Textarea.tsx'
import { useFailureNotice } from '../data/use-campaign-actions.ts'
import type { EditCampaign } from '../data/use-campaign-draft.ts'
import { useImageUpload } from '../data/use-image-upload.ts'
import { X_TEXT_LENGTH, type CampaignDraft } from '../logic/campaign-draft.ts'
import { ImageButton } from './ImageButton.tsx'

interface Props {
  draft: CampaignDraft
  edit: EditCampaign
}

/** X takes one short text, and never without an image. */
export function XSection({ draft, edit }: Props) {
  const t = useText()
  // One id serves twice: bare for the text field, and with `-image` for the line that names the
  // group of image controls.
  const id = useId()
  const { isUploading, upload } = useImageUpload(useFailureNotice())
  // A falsy `imageUrl` shows the hint with the insert button, anything else the picture with its
  // replace and remove buttons.
  const { text, imageUrl } = draft.x
  // Merges on two levels, so `set({ text })` leaves both `imageUrl` and the other parts of the
  // draft alone.
  const set = (changes: Partial<CampaignDraft['x']>) => edit((now) => ({ ...now, x: { ...now.x, ...changes } }))
  const take = (file: File) => {
    // The buttons are disabled during an upload, but a paste isn't held back by that, so the check
    // stands here for both. A file that comes meanwhile is dropped, not queued.
    if (!isUploading) void upload(file, (url) => set({ imageUrl: url }))
  }
  return (
    <>
      <div className="grid gap-1">
        <Textarea
          id={id}
          rows={4}
          label={t('admin.communications.composer.xText')}
          value={text}
          onChange={({ currentTarget }) => set({ text: currentTarget.value.slice(0, X_TEXT_LENGTH) })}
        />
        <span className="justify-self-end text-xs text-muted tabular-nums">
          {formatNumber(text.length)}/{X_TEXT_LENGTH}
        </span>
      </div>
      <div
        role="group"
        aria-labelledby={`${id}-image`}
        // Takes a paste once something inside has the focus, or a click beside the buttons.
        tabIndex={-1}
        className="grid gap-2"
        onPaste={(event) => {
          // The draft holds one image, so further ones in the same paste are ignored.
          const image = imagesIn(event.clipboardData)[0]
          // Without an image the event is left to the browser, which pastes as usual.
          if (!image) return
          event.preventDefault()
          take(image)
        }}
      >
        <p id={`${id}-image`} className="text-xs leading-4 font-semibold text-muted">
          {t('admin.communications.composer.xImage')}
        </p>
        {imageUrl ? (
          <div className="flex flex-wrap items-center gap-3">
            <ApiImage src={imageUrl} alt="" className="h-20 w-32 rounded-md border border-line object-cover" />
            <span className="min-w-0 flex-1 basis-32">{t('admin.communications.composer.xImageReady')}</span>
            <ImageButton isUploading={isUploading} onPick={take}>
              {t('admin.communications.composer.xImageReplace')}
            </ImageButton>
            <IconButton
              icon={<Trash2 />}
              label={t('admin.communications.composer.xImageRemove')}
              onClick={() => set({ imageUrl: '' })}
            />
          </div>
        ) : (
          <div className="flex flex-wrap items-center gap-3 rounded-lg border border-dashed border-line-strong p-3">
            <span className="min-w-0 flex-1 basis-40 text-xs leading-4.5 text-muted">
              {t('admin.communications.composer.xImageHint')}
            </span>
            <ImageButton isUploading={isUploading} onPick={take}>
              {t('admin.communications.composer.insertImage')}
            </ImageButton>
          </div>
        )}
      </div>
    </>
  )
}
