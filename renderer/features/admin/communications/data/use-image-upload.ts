import { useState } from 'react'
import { uploadCommsImage } from '../../../../api/admin-communications.ts'
import { createStore } from '../../../../core/store.ts'

/** How many images are on their way: a campaign that went out meanwhile would be without them. */
export const imagesOnTheirWay = createStore(0)

export const IMAGE_TYPES = 'image/png,image/jpeg,image/webp'

export function useImageUpload(onError: (failure: unknown) => void) {
  const [isUploading, setUploading] = useState(false)
  /** Hands over the image's address, unless that fails. */
  const upload = async (file: File, done: (url: string) => void) => {
    setUploading(true)
    imagesOnTheirWay.set((count) => count + 1)
    try {
      done((await uploadCommsImage(file)).url)
    } catch (failure) {
      onError(failure)
    }
    imagesOnTheirWay.set((count) => count - 1)
    setUploading(false)
  }
  return { isUploading, upload }
}
