import { useEffect, useState } from 'react'

const TYPES = ['image/png', 'image/jpeg', 'image/webp']
const MOST_BYTES = 4 * 1024 * 1024

export const SCREENSHOT_ACCEPT = TYPES.join(',')

export const isScreenshot = ({ type, size }: Pick<File, 'type' | 'size'>) => TYPES.includes(type) && size <= MOST_BYTES

/** The picture among what is pasted. Copied cells bring one of themselves along: there the text is meant. */
export function pastedPicture({ files, getData }: { files: Iterable<File>; getData(type: string): string }) {
  return getData('text/plain') ? undefined : [...files].find(({ type }) => type.startsWith('image/'))
}

/** A chosen picture with the address under which it can be seen, for as long as it is chosen. */
export function useScreenshot() {
  const [chosen, setChosen] = useState<{ file: File; url: string }>()
  const url = chosen?.url
  useEffect(() => {
    if (!url) return
    return () => URL.revokeObjectURL(url)
  }, [url])
  return {
    file: chosen?.file,
    url,
    choose: (file: File | undefined) => setChosen(file && { file, url: URL.createObjectURL(file) }),
  }
}
