/*
 * Shows what accompanies the text being written: the message replied to, the attached images and
 * the state of the voice input. The parts keep no state; they draw their props and report clicks
 * through callbacks. ChatComposer mounts the first two only when there is something to show,
 * whereas VoiceNote is always mounted and decides for itself.
 */
import { MicOff, X } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { LiveVoiceWaveform } from '../../../ui/voice/VoiceWaveform.tsx'
import type { ChatImageAttachment, ComposerVoice, ReplyTarget } from '../contract.ts'

/**
 * An empty excerpt is replaced by the general text for an image, so the second line is not left
 * blank.
 */
export function ReplyNote({ target, onEnd }: { target: ReplyTarget; onEnd(): void }) {
  const t = useText()
  return (
    <div className="flex items-center gap-2 rounded-md border-l-2 border-accent bg-hover py-1 pr-1 pl-2.5 text-xs leading-4">
      <div className="min-w-0 flex-1">
        <p className="truncate font-semibold">{t('appChat.replyingTo', { name: target.author })}</p>
        <p className="truncate text-muted">{target.excerpt || t('appChat.imageAttachmentFallback')}</p>
      </div>
      <IconButton size="sm" icon={<X />} label={t('appChat.cancelReply')} onClick={onEnd} />
    </div>
  )
}

/**
 * Draws thumbnails in the order of the draft and hands the whole image back on removal, because
 * the caller needs its id to filter the draft and the image itself to release the URL.
 */
export function ImageNotes({
  images,
  onRemove,
}: {
  /**
   * The ids must differ within a draft: they are the keys here, and removal in ChatComposer drops
   * whatever carries the same id.
   */
  images: readonly ChatImageAttachment[]
  onRemove(image: ChatImageAttachment): void
}) {
  const t = useText()
  return (
    // In one row: the messages above keep their room, however many there are.
    <ul className="-mt-1.5 flex gap-2 overflow-x-auto pt-1.5 pr-1.5 pb-1">
      {images.map((image) => (
        <li key={image.id} className="relative shrink-0">
          <img
            src={image.url}
            alt={image.name || t('appChat.imageAttachmentFallback')}
            className="h-16 w-20 rounded-md border border-line object-cover"
          />
          <button
            type="button"
            aria-label={t('appChat.removeAttachment', { name: image.name })}
            onClick={() => onRemove(image)}
            className="absolute -top-1.5 -right-1.5 grid size-5 place-items-center rounded-full border border-line-strong bg-overlay text-muted transition hover:text-ink"
          >
            <X size={12} aria-hidden />
          </button>
        </li>
      ))}
    </ul>
  )
}

/** What becomes of what somebody says. */
export function VoiceNote({ state, message, stream, closeMessage }: ComposerVoice) {
  const t = useText()
  // The states are asked before the message, so a message left from earlier stays hidden while
  // something is recorded, transcribed or sent. isHere is not looked at: a recording shows
  // whichever conversation it belongs to.
  if (state === 'recording')
    return (
      <div role="status" className="flex h-8 items-center rounded-md bg-hover px-2.5 text-error">
        <LiveVoiceWaveform stream={stream} label={t('appChat.voiceRecording')} />
      </div>
    )
  if (state === 'transcribing' || state === 'sending')
    return (
      <p role="status" className="flex items-center gap-2 text-xs text-muted">
        <Spinner />
        {t(state === 'sending' ? 'appChat.voiceSending' : 'appChat.voiceTranscribing')}
      </p>
    )
  // Even the error state draws nothing without a message.
  if (!message) return null
  // A message can also come with a state other than error; it is then muted instead of red. It
  // stays until closeMessage or a new state takes it away.
  return (
    <div className={`flex items-center gap-2 text-xs leading-4 ${state === 'error' ? 'text-error' : 'text-muted'}`}>
      <MicOff size={14} aria-hidden className="shrink-0" />
      <p role="alert" className="min-w-0 flex-1">
        {message}
      </p>
      <IconButton size="sm" icon={<X />} label={t('common.close')} onClick={closeMessage} />
    </div>
  )
}
