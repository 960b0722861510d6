import { useQuery } from '@tanstack/react-query'
import { ChevronDown, FileText, FolderOpen, Paperclip, X } from 'lucide-react'
import { useRef, useState } from 'react'
import { listProjectDocuments } from '../../../api/documents.ts'
import type { MailDraftAttachment } from '../../../api/mail-records.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { includesWords } from '../../../core/names.ts'
import { Button } from '../../../ui/Button.tsx'
import { FileInput } from '../../../ui/FileInput.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { AnchoredMenu } from '../../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../../ui/menu/AnchoredMenuItem.tsx'
import { formatByteSize } from '../../../ui/preview/file.ts'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useMailPlace } from '../place.ts'
import type { DraftFiles } from './attachments.ts'

/** The names of what goes along. */
export function AttachedFiles({
  all,
  files,
  isDisabled,
}: {
  all: readonly MailDraftAttachment[]
  files: DraftFiles
  isDisabled: boolean
}) {
  const t = useText()
  if (!all.length) return null
  return (
    <ul className="flex flex-wrap gap-2 pb-2">
      {all.map(({ id, name, size }) => (
        <li
          key={id}
          className="flex h-8 max-w-full items-center gap-2 rounded-md border border-line pr-0.5 pl-2.5 text-xs"
        >
          <FileText size={14} aria-hidden className="shrink-0 text-faint" />
          <span className="truncate">{name}</span>
          <span className="shrink-0 text-muted tabular-nums">{formatByteSize(size)}</span>
          <IconButton
            size="sm"
            icon={files.removingId === id ? <Spinner /> : <X />}
            label={t('mail.removeAttachmentNamed', { name })}
            disabled={isDisabled || Boolean(files.removingId)}
            onClick={() => void files.remove(id)}
          />
        </li>
      ))}
    </ul>
  )
}

function DocumentList({ files, onDone }: { files: DraftFiles; onDone(): void }) {
  const t = useText()
  const place = useMailPlace()
  const { orgSlug, wsSlug, projectId } = place
  const [search, setSearch] = useState('')
  const { data, error, isPending, refetch } = useQuery({
    queryKey: ['mail', orgSlug, wsSlug, 'project-documents', projectId],
    queryFn: () => listProjectDocuments(orgSlug, wsSlug, projectId),
  })
  const wanted = search.trim().toLowerCase()
  const found = data?.filter(({ title }) => includesWords(title, wanted)) ?? []
  return (
    <>
      <div className="sticky top-0 z-1 bg-overlay p-1.5">
        <SearchField className="w-full" label={t('mail.searchDocuments')} value={search} onChange={setSearch} />
      </div>
      {error ? (
        <RetryCallout className="m-1.5" onRetry={refetch}>
          {safeErrorMessage(error, t('mail.documentsLoadError'))}
        </RetryCallout>
      ) : isPending || !found.length ? (
        <p role="status" className="px-2.5 py-2 text-xs text-muted">
          {t(isPending ? 'common.loading' : 'mail.noDocuments')}
        </p>
      ) : (
        found.map(({ id, title }) => (
          <AnchoredMenuItem
            key={id}
            label={title}
            icon={files.attachingId === id ? <Spinner /> : <FileText aria-hidden />}
            onPick={() => {
              if (!files.attachingId) void files.attachDocument(id).then((isDone) => isDone && onDone())
            }}
          />
        ))
      )}
    </>
  )
}

export function AttachButtons({ files, isDisabled }: { files: DraftFiles; isDisabled: boolean }) {
  const t = useText()
  const chooser = useRef<HTMLInputElement>(null)
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <FileInput ref={chooser} multiple onFiles={(chosen) => void files.upload(chosen)} />
      <IconButton
        icon={files.isUploading ? <Spinner /> : <Paperclip />}
        label={t('mail.attachFromComputer')}
        disabled={isDisabled || files.isUploading}
        onClick={() => chooser.current?.click()}
      />
      <Button
        ref={button}
        variant="ghost"
        size="sm"
        className="px-2!"
        disabled={isDisabled}
        aria-label={t('mail.attachFromDocuments')}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        <FolderOpen size={16} aria-hidden />
        <span className="@max-xl:hidden">{t('mail.attachFromDocuments')}</span>
        <ChevronDown size={12} aria-hidden className={`transition-transform ${isOpen ? 'rotate-180' : ''}`} />
      </Button>
      {isOpen && (
        <AnchoredMenu
          label={t('mail.attachFromDocuments')}
          anchorRef={button}
          className="w-72"
          onClose={() => setOpen(false)}
        >
          <DocumentList files={files} onDone={() => setOpen(false)} />
        </AnchoredMenu>
      )}
    </>
  )
}
