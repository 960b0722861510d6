import { useQuery } from '@tanstack/react-query'
import { Download, FileText, Image } from 'lucide-react'
import { useEffect, useRef, useState, type ReactNode } from 'react'
import { fetchDeliveryFile, type DeliveryFile } from '../../../api/delegation.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { inboxKey, type Place } from '../data/place.ts'
import { formatSize, isTooLarge, previewOf } from '../logic/deliveries.ts'
import { Failed, Waiting } from './Placeholders.tsx'

interface Props {
  place: Place
  deliveryId: string
  file: DeliveryFile
}

/**
 * Shows bytes in an element for as long as it is there. They get the type that the file is known by: what the cloud
 * says of them could make a page of them.
 */
function showIn(element: HTMLImageElement | HTMLIFrameElement, bytes: Blob, type: string, view = '') {
  const url = URL.createObjectURL(new Blob([bytes], { type }))
  element.src = url + view
  return () => URL.revokeObjectURL(url)
}

function TextPreview({ bytes }: { bytes: Blob }) {
  const t = useText()
  const [content, setContent] = useState<string>()
  useEffect(() => void bytes.text().then(setContent), [bytes])
  if (content === '') return <p className="p-4 text-sm text-muted">{t('delegation.fileEmpty')}</p>
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, and keys must reach it too
    <pre tabIndex={0} className="max-h-120 overflow-auto p-4 font-mono text-xs leading-5 select-text">
      {content}
    </pre>
  )
}

interface PreviewProps {
  file: DeliveryFile
  preview: NonNullable<ReturnType<typeof previewOf>>
  bytes: Blob | undefined
  hasFailed: boolean
  onRetry(): void
}

function Preview({ file, preview, bytes, hasFailed, onRetry }: PreviewProps): ReactNode {
  const t = useText()
  const [isBroken, setBroken] = useState(false)
  const retry = () => {
    setBroken(false)
    onRetry()
  }
  if (isTooLarge(preview, bytes?.size ?? file.size))
    return <p className="p-4 text-sm text-muted">{t('delegation.previewTooLarge')}</p>
  if (hasFailed || isBroken)
    return (
      <div className="px-4">
        <Failed text={t('delegation.previewUnavailable')} onRetry={retry} />
      </div>
    )
  if (!bytes)
    return (
      <div className="px-4">
        <Waiting text={t('delegation.loadingPreview')} />
      </div>
    )
  if (preview === 'text') return <TextPreview bytes={bytes} />
  return preview === 'pdf' ? (
    <iframe
      // Without the column of small pages, which would take half of the room.
      ref={(frame) => (frame ? showIn(frame, bytes, file.mimeType, '#navpanes=0&view=FitH') : undefined)}
      title={file.name}
      className="block h-120 w-full"
    />
  ) : (
    <img
      ref={(image) => (image ? showIn(image, bytes, file.mimeType) : undefined)}
      alt={file.name}
      className="mx-auto block max-h-120"
      onError={() => setBroken(true)}
    />
  )
}

const KEPT_FOR_SAVING_MS = 30_000

function save(bytes: Blob, name: string) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(bytes)
  link.download = name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), KEPT_FOR_SAVING_MS)
}

/** A delivered file: shown where that is possible, and always there to be saved. */
export function DeliveryFilePreview({ place, deliveryId, file }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const frame = useRef<HTMLElement>(null)
  const [isSaving, setSaving] = useState(false)
  const preview = previewOf(file)
  const Icon = preview === 'image' ? Image : FileText
  const { data, isError, isFetching, refetch } = useQuery({
    queryKey: [...inboxKey(place), 'file', deliveryId, file.id],
    queryFn: ({ signal }) => fetchDeliveryFile(place, deliveryId, file.id, signal),
    enabled: preview !== undefined && !isTooLarge(preview, file.size),
    // A file never changes: it is read once while it is on the screen, and not kept after.
    staleTime: Infinity,
    gcTime: 0,
  })
  const retry = () => {
    // The button that was pressed goes away, and the focus must not go with it.
    frame.current?.focus()
    void refetch()
  }
  const download = async () => {
    setSaving(true)
    try {
      save(data ?? (await fetchDeliveryFile(place, deliveryId, file.id)), file.name)
    } catch {
      addNotification({ type: 'error', message: t('delegation.fileError') })
    }
    setSaving(false)
  }
  return (
    <figure ref={frame} tabIndex={-1} className="overflow-hidden rounded-lg border border-line bg-floor outline-none">
      {preview && (
        <Preview file={file} preview={preview} bytes={data} hasFailed={isError && !isFetching} onRetry={retry} />
      )}
      <figcaption
        className={`flex items-center gap-2.5 bg-surface py-2 pr-2 pl-4 text-sm ${preview ? 'border-t border-line' : ''}`}
      >
        <Icon size={15} aria-hidden className="shrink-0 text-muted" />
        <span className="min-w-0 truncate">{file.name}</span>
        <span className="shrink-0 text-xs text-faint">{formatSize(file.size)}</span>
        <Button variant="ghost" size="sm" className="ml-auto" disabled={isSaving} onClick={() => void download()}>
          {isSaving ? <Spinner /> : <Download size={14} aria-hidden />}
          {t('delegation.download')}
        </Button>
      </figcaption>
    </figure>
  )
}
