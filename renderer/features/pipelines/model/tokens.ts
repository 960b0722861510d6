const TOKEN = /\{\{\s*([^}]+)\s*\}\}/g

/** How texts name a value that is filled in when the workflow runs. */
export const toTemplateToken = (path: string) => `{{${path}}}`

/** The paths of all tokens, each once, in the order in which they are read. */
export const extractTemplateReferences = (text: string = ''): string[] => [
  ...new Set([...text.matchAll(TOKEN)].map(([, path]) => path!.trim()).filter(Boolean)),
]
