import { ImagePlus } from 'lucide-react'
import { useRef } from 'react'
import { Button } from '../../../../ui/Button.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { IMAGE_TYPES } from '../data/use-image-upload.ts'

interface Props {
  isUploading: boolean
  onPick(file: File): void
  children: string
}

/** Opens a file picker for one image. */
export function ImageButton({ isUploading, onPick, children }: Props) {
  const picker = useRef<HTMLInputElement>(null)
  return (
    <>
      <Button variant="secondary" size="sm" disabled={isUploading} onClick={() => picker.current?.click()}>
        {isUploading ? <Spinner /> : <ImagePlus size={14} aria-hidden />}
        {children}
      </Button>
      <input
        ref={picker}
        type="file"
        hidden
        aria-label={children}
        accept={IMAGE_TYPES}
        onChange={({ currentTarget }) => {
          const file = currentTarget.files?.[0]
          // The same file can be picked again.
          currentTarget.value = ''
          if (file) onPick(file)
        }}
      />
    </>
  )
}
