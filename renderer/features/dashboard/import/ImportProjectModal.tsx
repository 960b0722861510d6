import { Upload } from 'lucide-react'
import { useId, useLayoutEffect, useRef, useState, type FormEvent } from 'react'
import { useNavigate } from 'react-router'
import { importProject } from '../../../api/projects.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { MOST_CHARACTERS, readProjectFile } from './project-file.ts'

const EXAMPLE = '{"project":{"name":"..."},"columns":[{"name":"..."}],"cards":[]}'

interface Props {
  isOpen: boolean
  orgSlug: string
  wsSlug: string
  /** Kept by the page: whoever cancels finds the text again. */
  written: string
  onWrite(written: string): void
  onClose(): void
}

/** Creates a project from the file that another one was exported to. */
export function ImportProjectModal({ isOpen, orgSlug, wsSlug, written, onWrite, onClose }: Props) {
  const t = useText()
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  const formId = useId()
  const chooser = useRef<HTMLInputElement>(null)
  const isSent = useRef(false)
  const isShown = useRef(false)
  useLayoutEffect(() => {
    isShown.current = isOpen
    return () => {
      isShown.current = false
    }
  }, [isOpen])
  const [error, setError] = useState('')
  const [isImporting, setImporting] = useState(false)

  const write = (text: string) => {
    setError(text.length > MOST_CHARACTERS ? t('dashboard.importTooLarge') : '')
    if (text.length <= MOST_CHARACTERS) onWrite(text)
  }
  const choose = async (file: File | undefined) => {
    if (!file) return
    // Read no further than what could be imported.
    if (file.size > MOST_CHARACTERS * 4) return setError(t('dashboard.importTooLarge'))
    try {
      write(await file.text())
    } catch {
      setError(t('dashboard.importFileUnreadable'))
    }
  }
  const submit = async (event: FormEvent) => {
    event.preventDefault()
    if (isSent.current || !written.trim()) return
    setError('')
    const read = readProjectFile(written)
    if ('problem' in read) return setError(t(read.problem))
    isSent.current = true
    setImporting(true)
    try {
      const { id } = await importProject(orgSlug, wsSlug, read.payload)
      onWrite('')
      addNotification({ type: 'success', message: t('dashboard.projectImported') })
      // Nobody who has gone elsewhere meanwhile is torn away from there.
      if (isShown.current)
        void navigate(`/o/${orgSlug}/w/${wsSlug}/projects/${encodeURIComponent(id)}`, { replace: true })
    } catch (failure) {
      setError(safeErrorMessage(failure, t('api.projects.importError')))
    }
    isSent.current = false
    setImporting(false)
  }
  const dismiss = () => {
    if (isImporting) return
    onWrite('')
    setError('')
    onClose()
  }
  return (
    <Modal
      isOpen={isOpen}
      onClose={dismiss}
      title={t('dashboard.importProject')}
      footer={
        <div className="flex justify-end gap-2">
          <Button variant="ghost" disabled={isImporting} onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button type="submit" form={formId} disabled={!written.trim() || isImporting} aria-busy={isImporting}>
            {isImporting && <Spinner />}
            {t(isImporting ? 'common.importing' : 'common.import')}
          </Button>
        </div>
      }
    >
      <form id={formId} className="grid gap-3" onSubmit={(event) => void submit(event)}>
        <p className="text-muted">{t('dashboard.importDescription')}</p>
        <input
          ref={chooser}
          type="file"
          accept=".json,application/json"
          aria-label={t('dashboard.importChooseFile')}
          className="hidden"
          onChange={({ target }) => {
            void choose(target.files?.[0])
            // The same file can be chosen again.
            target.value = ''
          }}
        />
        <button
          type="button"
          disabled={isImporting}
          onClick={() => chooser.current?.click()}
          className="flex items-center justify-center gap-2 rounded-lg border border-dashed border-line-strong py-3 text-muted transition hover:bg-hover hover:text-ink"
        >
          <Upload size={14} aria-hidden />
          {t('dashboard.importChooseFile')}
        </button>
        <Textarea
          label={t('dashboard.importContent')}
          rows={8}
          className="min-h-30 font-mono text-xs"
          spellCheck={false}
          data-voice-dictation-exclude
          placeholder={EXAMPLE}
          disabled={isImporting}
          value={written}
          onChange={({ target }) => write(target.value)}
        />
        {error && (
          <p role="alert" className="text-error">
            {error}
          </p>
        )}
      </form>
    </Modal>
  )
}
