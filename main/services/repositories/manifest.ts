/*
 * Suggests a project's name and description from its package files, and a summary from its README.
 * Reads go through readOwnText, so a file that is missing, empty or linked out of the folder
 * counts as null and the next source gets its turn. Patterns pick the values out of TOML and
 * Markdown, without a full parser.
 */
import { parseJson, readOwnText } from './read-start.ts'

const MAX_SUGGESTED_DESCRIPTION = 280
const MIN_SUMMARY = 12
const README_BYTES = 32 * 1024

interface ProjectManifest {
  name: string | null
  description: string | null
}

const clean = (value: unknown) =>
  typeof value === 'string' ? value.trim().slice(0, MAX_SUGGESTED_DESCRIPTION) || null : null

/** What the project's own package file calls it. */
export async function readProjectManifest(folder: string): Promise<ProjectManifest> {
  const manifest = parseJson(await readOwnText(folder, 'package.json')) as Record<string, unknown> | null
  const name = clean(manifest?.['name'])?.replace(/^@[^/]+\//, '') || null
  const description = clean(manifest?.['description'])
  // Values of two files are never mixed: a package.json with only a name ends the search with a
  // null description.
  if (name || description) return { name, description }
  for (const file of ['Cargo.toml', 'pyproject.toml']) {
    const text = (await readOwnText(folder, file)) ?? ''
    const found = { name: tomlText(text, 'name'), description: tomlText(text, 'description') }
    if (found.name || found.description) return found
  }
  return { name: null, description: null }
}

const tomlText = (text: string, key: string) =>
  clean(new RegExp(`^[ \\t]*${key}[ \\t]*=[ \\t]*["']([^"'\\r\\n]*)["']`, 'm').exec(text)?.[1])

export async function readReadmeDescription(folder: string, names: string[]): Promise<string | null> {
  const readme = names.find((name) => /^readme(?:\.(?:md|markdown|txt|rst))?$/i.test(name))
  const text = readme ? await readOwnText(folder, readme, README_BYTES) : null
  return text === null ? null : extractReadmeSummary(text)
}

const IS_NO_PROSE = /^(?:#|>|\||<|!\[|\[!\[|=+$|-+$|[-*+]\s|\d+\.\s)/

/** The first paragraph of prose, as plain text. */
export function extractReadmeSummary(markdown: string): string | null {
  // Fences and comments go before the split, since blank lines inside them would cut them into
  // pieces that pass for prose.
  const paragraphs = markdown
    .replace(/^```[\s\S]*?^```/gm, '')
    .replace(/<!--[\s\S]*?-->/g, '')
    .split(/\r?\n[ \t]*\r?\n/)
  for (const paragraph of paragraphs) {
    const summary = toPlainText(paragraph)
    if (summary.length < MIN_SUMMARY) continue
    // A longer summary keeps at most 279 characters, so that the ellipsis fits within 280.
    return summary.length > MAX_SUGGESTED_DESCRIPTION
      ? `${summary.slice(0, MAX_SUGGESTED_DESCRIPTION - 1).trimEnd()}…`
      : summary
  }
  return null
}

/**
 * Images go before links, because the link pattern also matches an image and would leave its '!'
 * and alt text behind.
 */
const toPlainText = (paragraph: string) =>
  paragraph
    .split(/\r?\n/)
    .map((line) => line.trim())
    .filter((line) => line !== '' && !IS_NO_PROSE.test(line))
    .join(' ')
    .replace(/!\[[^\]]*\]\([^)]*\)/g, '')
    .replace(/\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replace(/[*_`~]+/g, '')
    .replace(/\s+/g, ' ')
    .trim()
