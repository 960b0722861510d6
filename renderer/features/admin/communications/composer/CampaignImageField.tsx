/*
 * Wraps a text area, with or without translation, so that an image can be pasted or picked and
 * ends up as markdown in the text. The upload takes time and the text may be edited meanwhile. So
 * the place is remembered in `target` and moved by an effect on each change, and the newest text
 * is read only when the address of the image arrives. Pasting takes the place from the event,
 * picking takes it from the field that last had the focus.
 */
import { useEffect, useId, useRef, type ClipboardEvent, type FocusEvent } from 'react'
import { insertImageMarkdown } from '../../../../core/announcement-body.ts'
import { useText } from '../../../../core/i18n.ts'
import { imagesIn } from '../../../../ui/editor/pasted-images.ts'
import { Textarea } from '../../../../ui/Textarea.tsx'
import { TranslateField } from '../../../../ui/TranslateField.tsx'
import { useImageUpload } from '../data/use-image-upload.ts'
import { followPlace, type Place } from '../logic/image-place.ts'
import { ImageButton } from './ImageButton.tsx'

interface Props {
  label: string
  value: string
  onChange(text: string): void
  onError(failure: unknown): void
  rows?: number
  /** Given, the field can be filled with a translation. */
  translation?: { sourceValue: string; sourceLang: string; targetLang: string }
}

/**
 * Start and end are equal when nothing is selected.
 */
const placeOf = ({ selectionStart, selectionEnd }: HTMLTextAreaElement): Place => ({
  start: selectionStart,
  end: selectionEnd,
})

/** A text that takes images: pasted where the cursor is, or picked. */
export function CampaignImageField({ label, value, onChange, onError, rows = 6, translation }: Props) {
  const t = useText()
  const id = useId()
  const { isUploading, upload } = useImageUpload(onError)
  /** The field, once somebody has been in it: it knows its cursor also when the focus has gone to the button. */
  const area = useRef<HTMLTextAreaElement>(null)
  // The callback of an upload belongs to the render in which it began. Through this ref it reaches
  // the current text and handler; with its own `value` it would wipe out what was typed since.
  const newest = useRef({ value, onChange })
  /** Where the image that is on its way belongs; it moves along while the text changes. */
  const target = useRef<Place>(null)
  useEffect(() => {
    // The old text has to be read before the ref is overwritten below, as the place is moved by
    // comparing the two.
    const before = newest.current.value
    if (target.current && before !== value) target.current = followPlace(target.current, before, value)
    newest.current = { value, onChange }
  }, [value, onChange])

  const insert = (file: File, where: Place | null) => {
    // There is only one `target`, so a second image during an upload is dropped rather than taking
    // over the place of the first.
    if (isUploading) return
    target.current = where
    void upload(file, (url) => {
      // Read at this moment, not when the upload began. If no place was known, start and end are
      // passed as undefined.
      const now = newest.current
      now.onChange(insertImageMarkdown(now.value, url, target.current?.start, target.current?.end))
      // Nothing is on its way now, so later edits needn't move a place.
      target.current = null
    })
  }
  const handlers = {
    onPaste(event: ClipboardEvent<HTMLElement>) {
      const image = imagesIn(event.clipboardData)[0]
      // Without an image the browser's own paste goes on and inserts the text. With several images
      // only the first is taken.
      if (!image) return
      event.preventDefault()
      insert(image, placeOf(event.target as HTMLTextAreaElement))
    },
    onFocus(event: FocusEvent<HTMLElement>) {
      // Stays set after the focus has moved on. Until the field has had the focus it is null, and
      // a picked image then has no place.
      area.current = event.target as HTMLTextAreaElement
    },
  }
  const field = { ...handlers, id, label, value, rows }
  return (
    <div className="grid content-start gap-2">
      {translation ? (
        <TranslateField
          {...field}
          {...translation}
          mode="textarea"
          inputClassName="align-top"
          onChange={onChange}
          onError={onError}
        />
      ) : (
        <Textarea {...field} onChange={({ currentTarget }) => onChange(currentTarget.value)} />
      )}
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <ImageButton isUploading={isUploading} onPick={(file) => insert(file, area.current && placeOf(area.current))}>
          {t('admin.communications.composer.insertImage')}
        </ImageButton>
        <span className="min-w-0 flex-1 basis-40 text-xs leading-4 text-muted">
          {t('admin.communications.composer.imageHint')}
        </span>
      </div>
    </div>
  )
}
