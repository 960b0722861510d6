/*
 * Lets people write a comment about the program, with a picture if they like, and hands both on to
 * be sent. The text, the wish for emails and the context live in a stored draft, while the picture
 * is held only in the state of this component. Submitting runs send from useSending, which calls
 * back here to empty and close the dialog or to lead to what was sent. Picked and pasted pictures
 * pass through the same check, and its errors share one place with those of sending.
 */
import { ImagePlus, X } from 'lucide-react'
import { useEffect, useId, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import type { Slots } from '../../../core/features.ts'
import { useText } from '../../../core/i18n.ts'
import { useFeedback } from '../../../shell/feedback/feedback.ts'
import { Button } from '../../../ui/Button.tsx'
import { FileInput } from '../../../ui/FileInput.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { CheckLine } from '../CheckLine.tsx'
import { useContextNow } from '../context.ts'
import { ContextDetails } from '../ContextDetails.tsx'
import { useFeedbackDraft } from './draft.ts'
import { isScreenshot, pastedPicture, SCREENSHOT_ACCEPT, useScreenshot } from './screenshot.ts'
import { useSending } from './sending.ts'

/** The dialog in which people say what they think of the program. It stays with its draft while it is closed. */
export default function FeedbackComposer({ open, onClose }: Slots['feedbackComposer']) {
  const t = useText()
  const navigate = useNavigate()
  const id = useId()
  const now = useContextNow()
  // Without a feedback context this is undefined, and a failure notice then carries no button to
  // open the dialog again.
  const openAgain = useFeedback()?.openComposer
  const [draft, setDraft] = useFeedbackDraft(now)
  const screenshot = useScreenshot()
  const field = useRef<HTMLTextAreaElement>(null)
  const picker = useRef<HTMLInputElement>(null)

  // Remembers the last value of open, so that the change from closed to open is noticed during
  // rendering. React then renders again at once, and the dialog does not first appear with the
  // context of an earlier screen. The comparison is needed: setting state on every render would
  // never come to rest.
  const [wasOpen, setWasOpen] = useState(false)
  if (open !== wasOpen) {
    setWasOpen(open)
    // What was begun belongs to the screen where it was begun.
    if (open && !draft.comment && !screenshot.file) setDraft({ ...draft, context: now })
  }
  useEffect(() => {
    if (!open) return
    // The focus waits a frame, so that the dialog has been put on the page first. Closing before
    // then cancels it.
    const frame = requestAnimationFrame(() => field.current?.focus())
    return () => cancelAnimationFrame(frame)
  }, [open])

  // Closes first, since the dialog would otherwise stay open over the page it leads to. The draft
  // is left as it is.
  const goTo = (address: string) => {
    onClose()
    void navigate(address)
  }
  const { isSending, error, setError, send } = useSending({
    draft,
    screenshot: screenshot.file,
    isOpen: open,
    // An empty comment makes the draft's setter clear the stored copy as well. Dropping the
    // picture also releases its object URL, through the effect in useScreenshot.
    onSent() {
      setDraft({ comment: '', emailUpdates: false, context: now })
      screenshot.choose(undefined)
      onClose()
    },
    onFollow: (sentId) => void navigate(`/feedback/${encodeURIComponent(sentId)}`),
    onReopen: openAgain ?? undefined,
  })
  // No file, as when nothing was picked, changes nothing. A picture of the wrong type or above 4
  // MiB sets an error but leaves one chosen earlier in place; a good one replaces it and clears
  // whatever error is showing, even one from sending.
  const takePicture = (file: File | undefined) => {
    if (!file) return
    const isGood = isScreenshot(file)
    setError(isGood ? '' : t('feedback.imageError'))
    if (isGood) screenshot.choose(file)
  }

  return (
    <Modal
      isOpen={open}
      onClose={onClose}
      size="lg"
      title={t('feedback.sendTitle')}
      footer={
        <div className="grid gap-3">
          {error && (
            <Callout tone="error" role="alert">
              {error}
            </Callout>
          )}
          <div className="flex flex-wrap items-center justify-end gap-2">
            <Button variant="ghost" className="mr-auto -ml-4 text-accent-text!" onClick={() => goTo('/feedback')}>
              {t('feedback.mine')}
            </Button>
            <Button variant="ghost" onClick={onClose}>
              {t(isSending ? 'common.close' : 'common.cancel')}
            </Button>
            <Button type="submit" form={`${id}-form`} disabled={!draft.comment.trim()} aria-busy={isSending}>
              {isSending && <Spinner />}
              {t(isSending ? 'feedback.sending' : 'feedback.send')}
            </Button>
          </div>
        </div>
      }
    >
      <form
        id={`${id}-form`}
        className="grid gap-4"
        onSubmit={(event) => {
          // Keeps the browser from loading a page for the form. The submit button stands in the
          // footer, outside the form, and reaches it through its form attribute.
          event.preventDefault()
          void send()
        }}
      >
        <p className="text-muted">{t('feedback.sendHint')}</p>
        <Textarea
          ref={field}
          id={`${id}-comment`}
          aria-label={t('feedback.comment')}
          aria-describedby={`${id}-context`}
          placeholder={t('feedback.placeholder')}
          rows={5}
          maxLength={10_000}
          value={draft.comment}
          onChange={({ target }) => setDraft({ ...draft, comment: target.value })}
          onPaste={(event) => {
            const { clipboardData } = event
            const picture = pastedPicture({
              files: clipboardData.files,
              // Wrapped in a function because pastedPicture takes getData out of its object, and
              // the browser's method fails when it is called without its clipboard.
              getData: (type) => clipboardData.getData(type),
            })
            // Without a picture the browser goes on to paste the text as usual; only a picture
            // stops that.
            if (!picture) return
            event.preventDefault()
            takePicture(picture)
          }}
        />
        <div className="flex items-center gap-2.5">
          <FileInput ref={picker} accept={SCREENSHOT_ACCEPT} onFiles={([file]) => takePicture(file)} />
          <Button variant="secondary" size="sm" onClick={() => picker.current?.click()}>
            <ImagePlus size={14} aria-hidden />
            {t('feedback.addImage')}
          </Button>
          <span className="text-xs text-faint">{t('feedback.optional')}</span>
        </div>
        {screenshot.url && (
          <div className="relative w-fit max-w-full">
            <img
              src={screenshot.url}
              alt={t('feedback.imagePreview')}
              className="block max-h-36 max-w-full rounded-lg border border-line"
            />
            <span className="absolute top-2 right-2 flex rounded-md bg-overlay">
              <IconButton
                icon={<X />}
                label={t('feedback.removeImage')}
                size="sm"
                variant="subtle"
                onClick={() => screenshot.choose(undefined)}
              />
            </span>
          </div>
        )}
        <div className="grid gap-2.5">
          <p id={`${id}-context`} className="text-xs leading-4.5 text-muted">
            {t('feedback.contextHint')}
          </p>
          <ContextDetails context={draft.context} />
        </div>
        <CheckLine
          label={t('feedback.emailUpdates')}
          checked={draft.emailUpdates}
          onChange={(emailUpdates) => setDraft({ ...draft, emailUpdates })}
        />
      </form>
    </Modal>
  )
}
