/** The models that an installed Claude Code names in its own program file. */
import { realpath, stat } from 'node:fs/promises'
import { readPieces } from '../../../programs/read-pieces.ts'
import { newestClaudeGeneration } from './model-ids.ts'

const CLAUDE_INSTALLED_SCAN_MAX_BYTES = 512 * 1024 ** 2
/** An id that ends this close to the end of a piece may go on in the next. */
const CLAUDE_SCAN_OVERLAP = 64
const CLAUDE_MODEL_ID_IN_TEXT = /claude-(?:opus|sonnet|haiku|fable)-\d+(?:-\d{1,2})?(?:-\d{8})?(?![A-Za-z0-9_-])/g

/** One scan for each state of a file, for the life of the program: these files have hundreds of megabytes. */
const installedClaudeModelsCache = new Map<string, Promise<string[]>>()

async function scanForClaudeModelIds(file: string): Promise<string[]> {
  const found = new Set<string>()
  await readPieces(file, 2 * CLAUDE_SCAN_OVERLAP, (piece, isLast) => {
    // Few pieces name a model at all, and the search for bytes is much faster than the one for a pattern.
    if (!piece.includes('claude-')) return
    const end = isLast ? piece.length : piece.length - CLAUDE_SCAN_OVERLAP
    for (const match of piece.toString('latin1').matchAll(CLAUDE_MODEL_ID_IN_TEXT))
      if (match.index + match[0].length <= end) found.add(match[0])
  })
  return [...found]
}

export async function readInstalledClaudeCodeModels(executablePath: string): Promise<string[]> {
  try {
    const file = await realpath(executablePath)
    const info = await stat(file)
    if (!info.isFile() || info.size > CLAUDE_INSTALLED_SCAN_MAX_BYTES) return []
    const key = `${file}:${info.size}:${info.mtimeMs}`
    const scan = installedClaudeModelsCache.get(key) ?? scanForClaudeModelIds(file).then(newestClaudeGeneration)
    installedClaudeModelsCache.set(key, scan)
    return await scan.catch((error: unknown) => {
      installedClaudeModelsCache.delete(key)
      throw error
    })
  } catch {
    console.warn('[claude-runtime] Model scan failed; a later refresh can retry')
    return []
  }
}
