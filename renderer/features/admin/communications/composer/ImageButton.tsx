/*
 * A click on the button is passed through a ref to the file input beside it, and the first file
 * picked goes to `onPick`. While `isUploading` is set the button is disabled and a spinner takes
 * the icon's place, so no second picker opens from it.
 */
import { ImagePlus } from 'lucide-react'
import { useRef } from 'react'
import { Button } from '../../../../ui/Button.tsx'
import { FileInput } from '../../../../ui/FileInput.tsx'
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
      <FileInput ref={picker} accept={IMAGE_TYPES} aria-label={children} onFiles={([file]) => onPick(file!)} />
    </>
  )
}
