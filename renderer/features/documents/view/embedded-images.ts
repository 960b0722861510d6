const EMBEDDED_IMAGE_PATTERN = /!\[([^\]]*)\]\((data:image\/[^;)]+;base64,[^)]+)\)/gi
const READABLE = /^data:(image\/(?:png|jpeg|webp));base64,([a-z0-9+/=]+)$/i

export const hasEmbeddedImages = (markdown: string) => markdown.includes('data:image/')

const embeddedImageExtension = (type: string) => ({ 'image/jpeg': 'jpg', 'image/webp': 'webp' })[type] ?? 'png'

/** The picture that stands in a text; only of the kinds that the library keeps. */
function dataUrlToImageFile(url: string, name: string): File {
  const [, type, payload] = READABLE.exec(url) ?? []
  if (!type || !payload) throw new Error('Unsupported embedded image')
  const kind = type.toLowerCase()
  const bytes = Uint8Array.from(atob(payload), (letter) => letter.codePointAt(0)!)
  return new File([bytes], `${name}.${embeddedImageExtension(kind)}`, { type: kind })
}

/** Puts the pictures that stand in a markdown text elsewhere, each once. `upload` gives the address of a picture. */
export async function uploadEmbeddedImages(
  markdown: string,
  title: string,
  upload: (file: File, title: string) => Promise<string>,
): Promise<string> {
  const addresses = new Map<string, string>()
  let moved = ''
  let end = 0
  for (const [at, { 0: mark, 1: alt = '', 2: url = '', index }] of [
    ...markdown.matchAll(EMBEDDED_IMAGE_PATTERN),
  ].entries()) {
    let address = addresses.get(url)
    if (!address) {
      const file = dataUrlToImageFile(url, `${title || 'embedded-image'}-${at + 1}`)
      // oxlint-disable-next-line no-await-in-loop -- the first failure stops the rest
      address = await upload(file, title || alt || file.name)
      addresses.set(url, address)
    }
    moved += `${markdown.slice(end, index)}![${alt}](${address})`
    end = index + mark.length
  }
  return moved + markdown.slice(end)
}
