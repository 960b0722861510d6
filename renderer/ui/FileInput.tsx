import type { ComponentProps } from 'react'

interface Props extends Pick<ComponentProps<'input'>, 'ref' | 'accept' | 'multiple' | 'aria-label'> {
  /** Gets at least one. */
  onFiles(files: File[]): void
}

/** Nobody sees it: a click on it, by the button beside it, asks for files of this computer. */
export const FileInput = ({ onFiles, ...props }: Props) => (
  <input
    {...props}
    type="file"
    hidden
    onChange={({ currentTarget }) => {
      const files = [...(currentTarget.files ?? [])]
      // The same file can be chosen again.
      currentTarget.value = ''
      if (files.length) onFiles(files)
    }}
  />
)
