/*
 * Creates a project from exported JSON that somebody pastes or picks as a file. Both ways go
 * through write, which checks the length and hands the text to the page that owns it. Submitting
 * reads that text with readProjectFile, and only a valid payload goes on to importProjectOnce by
 * way of useSubmission. Trouble at any of these steps ends up in the one `problem` shown under the
 * field.
 */
import { Upload } from 'lucide-react'
import { useId, useRef, useState, type Dispatch, type FormEvent, type SetStateAction } from 'react'
import { useNavigate } from 'react-router'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { importProjectOnce } from '../../../shell/projects/project-once.ts'
import { Button } from '../../../ui/Button.tsx'
import { FileInput } from '../../../ui/FileInput.tsx'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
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
  onWrite: Dispatch<SetStateAction<string>>
  onClose(): void
}

/** Creates a project from the file that another one was exported to. */
export function ImportProjectModal({ isOpen, orgSlug, wsSlug, written, onWrite, onClose }: Props) {
  const t = useText()
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  const formId = useId()
  const chooser = useRef<HTMLInputElement>(null)
  const [problem, setProblem] = useState('')
  const title = t('dashboard.importProject')
  const { isBusy, submit } = useSubmission(isOpen, 'api.projects.importError', title, { onError: setProblem })

  // Text over the limit is refused as a whole, so the field keeps what it had. Any text that fits
  // also clears the last error.
  const write = (text: string) => {
    setProblem(text.length > MOST_CHARACTERS ? t('dashboard.importTooLarge') : '')
    if (text.length <= MOST_CHARACTERS) onWrite(text)
  }
  const choose = async (file: File | undefined) => {
    // The file size counts bytes and the limit counts characters. UTF-8 takes at most four bytes
    // for one character, so a file above 40,000,000 bytes cannot fit. Smaller ones are measured
    // exactly in write.
    if (!file) return
    // Read no further than what could be imported.
    if (file.size > MOST_CHARACTERS * 4) return setProblem(t('dashboard.importTooLarge'))
    try {
      // Awaited inside the try, so that a file that cannot be read is caught here.
      write(await file.text())
    } catch {
      setProblem(t('dashboard.importFileUnreadable'))
    }
  }
  const onSubmit = (event: FormEvent) => {
    event.preventDefault()
    if (!written.trim()) return
    // Parsed only on submit, so half-typed JSON raises no error.
    const read = readProjectFile(written)
    setProblem('problem' in read ? t(read.problem) : '')
    if ('problem' in read) return
    void submit(
      async () => {
        const project = await importProjectOnce(orgSlug, wsSlug, read.payload)
        // Empties the field only if it still holds the text that was sent; what somebody typed in
        // the meantime stays. A failed import throws before this line and so keeps the text too.
        onWrite((now) => (now === written ? '' : now))
        return project
      },
      // Nobody who has gone elsewhere meanwhile is torn away from there.
      ({ id }) => {
        addNotification({ type: 'success', message: t('dashboard.projectImported') })
        // Takes the place of the current history entry, so going back does not lead to the page
        // the import began on.
        void navigate(`/o/${orgSlug}/w/${wsSlug}/projects/${encodeURIComponent(id)}`, { replace: true })
      },
    )
  }
  // The button in the footer ends here and leaves the text with the page, whereas closing through
  // the Modal itself goes through dismiss and drops it.
  const cancel = () => {
    setProblem('')
    onClose()
  }
  const dismiss = () => {
    // What is on its way may still fail.
    if (!isBusy) onWrite('')
    cancel()
  }
  // The submit button stands in the footer, outside the form, and reaches it through formId. The
  // dashed button opens the file chooser by clicking the input behind `chooser`.
  return (
    <Modal
      isOpen={isOpen}
      onClose={dismiss}
      title={title}
      footer={
        <div className="flex justify-end gap-2">
          <Button variant="ghost" onClick={cancel}>
            {t(isBusy ? 'common.close' : 'common.cancel')}
          </Button>
          <Button type="submit" form={formId} disabled={!written.trim()} aria-busy={isBusy}>
            {isBusy && <Spinner />}
            {t(isBusy ? 'common.importing' : 'common.import')}
          </Button>
        </div>
      }
    >
      <form id={formId} className="grid gap-3" onSubmit={onSubmit}>
        <p className="text-muted">{t('dashboard.importDescription')}</p>
        <FileInput
          ref={chooser}
          accept=".json,application/json"
          aria-label={t('dashboard.importChooseFile')}
          onFiles={([file]) => void choose(file)}
        />
        <button
          type="button"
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
          value={written}
          onChange={({ target }) => write(target.value)}
        />
        {problem && (
          <p role="alert" className="text-error">
            {problem}
          </p>
        )}
      </form>
    </Modal>
  )
}
