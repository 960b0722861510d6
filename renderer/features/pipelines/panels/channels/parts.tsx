/*
 * Supplies the pieces that channel panels are put together from: a coloured header, a field for a
 * channel's own message, the text used in its place and a frame for the preview. None of them
 * holds state; texts come in as props and edits leave through `onChange`.
 */
import type { ReactNode } from 'react'
import type { NotificationStep } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import type { TextKey } from '../../../../core/texts.ts'
import { Button } from '../../../../ui/Button.tsx'
import { hueStyle } from '../../../../ui/format/hues.ts'
import { useCanEdit } from '../../fields/reading.tsx'
import { TemplateTextField } from '../../fields/TemplateField.tsx'
import type { Steps } from '../../model/links.ts'
import { isBlank } from './accounts.ts'
import { CHANNELS, type PanelChannel } from './channels.ts'

/**
 * Border, background and icon take their colour from `--hue`, so the icon has to stay inside the
 * element that carries `hueStyle`.
 */
export function ChannelHeader({ channel, description }: { channel: PanelChannel; description: TextKey }) {
  const t = useText()
  const { title, icon: Icon, hue } = CHANNELS[channel]
  return (
    <div style={hueStyle(hue)} className="flex gap-2.5 rounded-lg border border-(--hue)/25 bg-(--hue)/8 px-3 py-2.5">
      <Icon size={16} aria-hidden className="mt-px shrink-0 text-(--hue)" />
      <div>
        <p className="leading-4.5 font-medium">{t(title)}</p>
        <p className="text-xs leading-4 text-muted">{t(description)}</p>
      </div>
    </div>
  )
}

interface MessageProps {
  label: string
  placeholder: string
  rows: number
  /** Empties the text: the channel then says what all others say. */
  clearLabel: string
  steps: Steps
  /**
   * Undefined is shown as an empty text, without a button to clear it.
   */
  value: string | undefined
  /**
   * Gets the whole new text, and '' when it is cleared.
   */
  onChange(value: string): void
}

/** What one channel says in other words. */
export const OwnMessage = ({ clearLabel, value = '', onChange, ...field }: MessageProps) => (
  <div className="grid gap-1.5">
    <TemplateTextField {...field} value={value} onChange={onChange} />
    {useCanEdit() && !isBlank(value) && (
      <Button size="sm" variant="ghost" className="-ml-3 justify-self-start" onClick={() => onChange('')}>
        {clearLabel}
      </Button>
    )}
  </div>
)

/** What a channel shows where nothing was written for it. */
export const useMainMessage = ({ message }: NotificationStep) => {
  const t = useText()
  // `||` matters here: a message of only spaces is '' once trimmed, and `??` would let that
  // through as an empty preview.
  return message?.trim() || t('pipelines.notifications.previewFallback')
}

interface PreviewProps {
  title: string
  /** Above the text: where and to whom. */
  head: ReactNode
  /**
   * Line breaks in a text are kept, and long words wrap.
   */
  children: ReactNode
}

export const Preview = ({ title, head, children }: PreviewProps) => (
  <section aria-label={title} className="grid gap-1.5">
    <p className="text-xs leading-4 font-semibold text-muted">{title}</p>
    <div className="rounded-lg border border-line bg-elevated px-3 py-2.5">
      <div className="mb-1 text-2xs leading-4 text-muted">{head}</div>
      <div className="whitespace-pre-wrap wrap-anywhere">{children}</div>
    </div>
  </section>
)
