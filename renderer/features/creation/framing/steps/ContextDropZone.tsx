/*
 * Takes files in by two ways that end in the same `onFiles` call: a drop on the button, or a click
 * that is passed on to the `FileInput` beside it. `isOver` serves just the highlight while
 * something is dragged above.
 */
import { Upload } from 'lucide-react'
import { useRef, useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { FileInput } from '../../../../ui/FileInput.tsx'
import { CONTEXT_ACCEPTED_EXTENSIONS } from '../logic/context-documents.ts'

/** Takes files that are dropped on it, or opens the computer's own dialog. */
export function ContextDropZone({ disabled, onFiles }: { disabled: boolean; onFiles(files: File[]): void }) {
  const t = useText()
  const input = useRef<HTMLInputElement>(null)
  const [isOver, setOver] = useState(false)
  return (
    <>
      <button
        type="button"
        disabled={disabled}
        onClick={() => input.current?.click()}
        onDragOver={(event) => {
          // Without this the browser refuses the drop, and `onDrop` would not run.
          event.preventDefault()
          setOver(true)
        }}
        onDragLeave={() => setOver(false)}
        onDrop={(event) => {
          // Keeps the browser from opening the dropped file in place of the page.
          event.preventDefault()
          setOver(false)
          const files = [...event.dataTransfer.files]
          // Dragged text carries no files, so the list is empty and nothing is reported.
          if (files.length) onFiles(files)
        }}
        className={`grid justify-items-center gap-0.5 rounded-lg border border-dashed px-4 py-5 text-center transition disabled:opacity-40 ${isOver ? 'border-accent bg-accent/8' : 'border-line-strong hover:bg-hover'}`}
      >
        <Upload size={18} aria-hidden className="mb-1 text-faint" />
        <span>
          {t('wizard.dropFilesHere')} <span className="text-accent-text">{t('wizard.browse')}</span>
        </span>
        <span className="text-xs leading-4 text-muted">{t('wizard.dropFilesHint')}</span>
      </button>
      <FileInput ref={input} multiple accept={CONTEXT_ACCEPTED_EXTENSIONS.join(',')} onFiles={onFiles} />
    </>
  )
}
