import { Upload } from 'lucide-react'
import { useState, type DragEvent, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'

interface Props {
  isOpen: boolean
  /** Which files it takes. */
  hint: string
  onDrop(files: readonly File[]): void
  children: ReactNode
}

/** Takes files that are dragged over its content. */
export function DropZone({ isOpen, hint, onDrop, children }: Props) {
  const t = useText()
  /** How many elements the files are over: the browser tells of each. */
  const [depth, setDepth] = useState(0)
  const hasFiles = ({ dataTransfer }: DragEvent) => isOpen && dataTransfer.types.includes('Files')
  return (
    <div
      className="relative flex min-h-0 flex-1 flex-col"
      onDragEnter={(event) => {
        if (!hasFiles(event)) return
        event.preventDefault()
        setDepth((before) => before + 1)
      }}
      onDragOver={(event) => {
        // Without it the window would open the file in place of the program.
        if (event.dataTransfer.types.includes('Files')) event.preventDefault()
      }}
      onDragLeave={() => setDepth((before) => Math.max(0, before - 1))}
      onDrop={(event) => {
        if (!event.dataTransfer.types.includes('Files')) return
        event.preventDefault()
        setDepth(0)
        if (isOpen) onDrop([...event.dataTransfer.files])
      }}
    >
      {children}
      {isOpen && depth > 0 && (
        <div className="pointer-events-none absolute inset-2 z-10 grid place-content-center justify-items-center rounded-lg border border-dashed border-accent bg-elevated/95 p-6 text-center">
          <Upload size={20} aria-hidden className="mb-2.5 text-accent" />
          <p className="font-semibold">{t('documents.importDropTitle')}</p>
          <p className="mt-0.5 text-xs text-muted">{hint}</p>
        </div>
      )}
    </div>
  )
}
