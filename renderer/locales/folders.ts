/**
 * The texts of single features: what stands in `en/<feature>/` loads with the feature's first screen. The files beside
 * these folders are the frame's, and load at the start.
 */
const files = import.meta.glob<Record<string, string>>('./*/*/*.ts', { import: 'default' })

export async function loadFolder(language: string, folder: string): Promise<Record<string, string>> {
  const start = `./${language}/${folder}/`
  const found = Object.entries(files).filter(([file]) => file.startsWith(start))
  return Object.assign({}, ...(await Promise.all(found.map(([, load]) => load()))))
}
