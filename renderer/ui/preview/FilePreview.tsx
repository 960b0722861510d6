import { Download, FileText, Image, RefreshCw } from 'lucide-react'
import { useRef, useState, type ReactNode } from 'react'
import { useNotifications } from '../../contexts/notifications.tsx'
import { useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { Spinner } from '../Spinner.tsx'
import { formatByteSize, isTooLarge, kindOf, saveFile } from './file.ts'
import { useFile, type ReadFile } from './useFile.ts'

/** Shows bytes in an element for as long as it is there, as what they are and not as what somebody calls them. */
function showIn(element: HTMLImageElement | HTMLIFrameElement, { bytes, type }: ReadFile, view = '') {
  const url = URL.createObjectURL(new Blob([bytes], { type: type! }))
  element.src = url + view
  return () => URL.revokeObjectURL(url)
}

const Said = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-wrap items-center gap-3 p-4 text-sm text-muted">{children}</div>
)

function Content({ name, file, onBroken }: { name: string; file: ReadFile; onBroken(): void }) {
  const t = useText()
  const kind = kindOf(file.type)
  if (!kind) return <Said>{t('preview.unknown')}</Said>
  if (isTooLarge(kind, file.bytes.size)) return <Said>{t('preview.tooLarge')}</Said>
  if (file.text === '') return <Said>{t('preview.empty')}</Said>
  if (kind === 'text')
    return (
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, and keys must reach it too
      <pre tabIndex={0} className="max-h-120 overflow-auto p-4 font-mono text-xs leading-5 select-text">
        {file.text}
      </pre>
    )
  return kind === 'pdf' ? (
    <iframe
      // Without the column of small pages, which would take half of the room.
      ref={(frame) => (frame ? showIn(frame, file, '#navpanes=0&view=FitH') : undefined)}
      title={name}
      className="block h-120 w-full"
    />
  ) : (
    <img
      ref={(image) => (image ? showIn(image, file) : undefined)}
      alt={name}
      className="mx-auto block max-h-120"
      onError={onBroken}
    />
  )
}

interface Props {
  name: string
  /** What the sender says it is: decides whether it is fetched at all. What is shown goes by the bytes. */
  type: string
  size?: number
  /** Fetches the bytes. Another file needs another `key`. */
  read(signal?: AbortSignal): Promise<Blob>
  /** What is saved, where the bytes that show were made from another file. */
  original?: () => Promise<Blob>
}

/** A file that somebody sent or an agent made: shown where that is possible, and always there to be saved. */
export function FilePreview({ name, type, size, read, original }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const frame = useRef<HTMLElement>(null)
  const [isSaving, setSaving] = useState(false)
  const [isBroken, setBroken] = useState(false)
  const kind = kindOf(type)
  const isLarge = kind !== undefined && size !== undefined && isTooLarge(kind, size)
  const { file, retry } = useFile(read, kind !== undefined && !isLarge)
  const Icon = kind === 'image' ? Image : FileText

  const download = async () => {
    setSaving(true)
    try {
      saveFile(original ? await original() : typeof file === 'object' ? file.bytes : await read(), name)
    } catch {
      addNotification({ type: 'error', message: t('preview.downloadFailed') })
    }
    setSaving(false)
  }
  const tryAgain = () => {
    // The button that was pressed goes away, and the focus must not go with it.
    frame.current?.focus()
    setBroken(false)
    retry()
  }

  const shown = isLarge ? (
    <Said>{t('preview.tooLarge')}</Said>
  ) : file === 'loading' ? (
    <Said>
      <Spinner />
      <span role="status">{t('preview.loading')}</span>
    </Said>
  ) : file === 'failed' || isBroken ? (
    <Said>
      <span role="alert">{t('preview.failed')}</span>
      <Button variant="secondary" size="sm" onClick={tryAgain}>
        <RefreshCw size={14} aria-hidden />
        {t('common.retry')}
      </Button>
    </Said>
  ) : (
    <Content name={name} file={file} onBroken={() => setBroken(true)} />
  )
  return (
    <figure ref={frame} tabIndex={-1} className="overflow-hidden rounded-lg border border-line bg-floor outline-none">
      {kind && shown}
      <figcaption
        className={`flex items-center gap-2.5 bg-surface py-2 pr-2 pl-4 text-sm ${kind ? 'border-t border-line' : ''}`}
      >
        <Icon size={15} aria-hidden className="shrink-0 text-muted" />
        <span className="min-w-0 truncate">{name}</span>
        {size !== undefined && <span className="shrink-0 text-xs text-faint">{formatByteSize(size)}</span>}
        <Button variant="ghost" size="sm" className="ml-auto" disabled={isSaving} onClick={() => void download()}>
          {isSaving ? <Spinner /> : <Download size={14} aria-hidden />}
          {t('preview.download')}
        </Button>
      </figcaption>
    </figure>
  )
}
