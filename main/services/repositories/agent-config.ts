/*
 * Lists what a project folder holds for coding agents and reads chosen items of that list. Both
 * exported calls on a folder search it afresh through `locateItems`; an item's id is what links
 * the two. A caller therefore hands in ids and never a path, and an id that the search does not
 * turn up yields nothing. Paths on disk stay inside, beside each item.
 */
import path from 'node:path'
import type { AgentConfigItem, AgentConfigItemContent, AgentConfigSummary } from '../../../shared/bridge/repos.ts'
import { claudeProjectData, claudeProjectSlug, type DiscoveryEnvironment, listFolder } from './discovery.ts'
import { readMcpServers } from './mcp-servers.ts'
import { locateFile, readStart, readTextFile, toText } from './read-start.ts'

/**
 * Holds for each rules folder and each skills folder by itself, not for the whole list.
 */
const MAX_LISTED_FILES = 60
const MAX_MEMORIES = 200
const MAX_READ_ITEMS = 60
const MAX_ITEM_BYTES = 64 * 1024
const FRONT_MATTER_BYTES = 4 * 1024
/**
 * The rules folder itself is depth 0: `a/b/c/x.md` below it is found, `a/b/c/d/x.md` is not.
 */
const MAX_RULE_DEPTH = 3

const INSTRUCTION_FILES = [
  ['CLAUDE.md', 'claude-code'],
  ['.claude/CLAUDE.md', 'claude-code'],
  ['AGENTS.md', 'codex'],
  ['GEMINI.md', 'gemini'],
  ['.cursorrules', 'cursor'],
  ['.github/copilot-instructions.md', 'copilot'],
  ['.windsurfrules', 'windsurf'],
  ['.clinerules', 'cline'],
] as const

const INSTRUCTION_FOLDERS = [
  ['.cursor/rules', 'cursor', /\.mdc?$/i],
  ['.github/instructions', 'copilot', /\.instructions\.md$/i],
  ['.windsurf/rules', 'windsurf', /\.md$/i],
] as const

const SKILL_FOLDERS = [
  ['.claude/skills', 'claude-code'],
  ['.codex/skills', 'codex'],
  ['.agents/skills', 'agents'],
] as const

interface LocatedItem {
  item: AgentConfigItem
  file: string
}

/** The instructions, skills, memories and MCP servers that a project folder carries for coding agents. */
export async function inspectAgentConfig(
  folder: string,
  environment: DiscoveryEnvironment,
): Promise<AgentConfigSummary> {
  const [located, mcpServers] = await Promise.all([
    locateItems(folder, environment),
    readMcpServers(folder, environment),
  ])
  return { items: located.map(({ item }) => item), mcpServers }
}

/**
 * Answers in the order of the search, not of the ids. Items that are blank or cannot be read are
 * left out, so the result may be shorter than the request.
 */
export async function readAgentConfigItems(
  folder: string,
  itemIds: string[],
  environment: DiscoveryEnvironment,
): Promise<AgentConfigItemContent[]> {
  // Cut before duplicates are removed, so a repeated id uses up one of the 60 places.
  const wanted = new Set(itemIds.slice(0, MAX_READ_ITEMS))
  const located = (await locateItems(folder, environment)).filter(({ item }) => wanted.has(item.id))
  const read = await Promise.all(
    located.map(async ({ item, file }) => {
      const start = await readStart(file, MAX_ITEM_BYTES).catch(() => undefined)
      const content = start ? toText(start.bytes) : ''
      // `size` is that of the whole file: at exactly 65,536 bytes nothing is missing, one byte
      // more and the content is marked as cut. Content that is not blank implies that `start` is
      // there.
      return content.trim() ? [{ ...item, content, truncated: start!.size > MAX_ITEM_BYTES }] : []
    }),
  )
  return read.flat()
}

async function locateItems(folder: string, environment: DiscoveryEnvironment): Promise<LocatedItem[]> {
  const groups = await Promise.all([
    ...INSTRUCTION_FILES.map(([file, tool]) => locateInstructions(folder, file, tool, file)),
    ...INSTRUCTION_FOLDERS.map(([rules, tool, names]) => locateRules(folder, rules, tool, names)),
    ...SKILL_FOLDERS.map(([skills, tool]) => locateSkills(folder, skills, tool)),
    locateMemories(folder, environment),
  ])
  // The groups keep the order in which they are listed above, whichever search finishes first.
  return groups.flat()
}

async function locateInstructions(
  folder: string,
  relativePath: string,
  tool: string,
  name: string,
): Promise<LocatedItem[]> {
  const found = await locateFile(folder, relativePath)
  if (!found) return []
  const { file, size } = found
  const id = `file:${relativePath}`
  return [{ file, item: { id, kind: 'instructions', tool, path: relativePath, name, description: null, size } }]
}

async function locateRules(folder: string, rules: string, tool: string, names: RegExp): Promise<LocatedItem[]> {
  const files = await findFiles(folder, rules, names, 0)
  const located = await Promise.all(
    files.map((file) => locateInstructions(folder, file, tool, path.posix.basename(file))),
  )
  // The search can return more than the limit: with 59 files found it still enters a subfolder,
  // which may add 60 of its own.
  return located.flat().slice(0, MAX_LISTED_FILES)
}

async function findFiles(root: string, folder: string, names: RegExp, depth: number): Promise<string[]> {
  const files: string[] = []
  const entries = await listFolder(path.join(root, folder))
  // Sorted by plain comparison, so the limit cuts off the same files each time, whatever order the
  // disk gives.
  for (const entry of entries.toSorted((a, b) => (a.name < b.name ? -1 : 1))) {
    if (files.length >= MAX_LISTED_FILES) break
    // Joined with `/` on every system, because this path becomes part of the id.
    const relativePath = `${folder}/${entry.name}`
    if (!entry.isDirectory()) files.push(...(names.test(entry.name) ? [relativePath] : []))
    else if (depth < MAX_RULE_DEPTH) files.push(...(await findFiles(root, relativePath, names, depth + 1)))
  }
  return files
}

async function locateSkills(folder: string, skills: string, tool: string): Promise<LocatedItem[]> {
  const entries = await listFolder(path.join(folder, skills))
  // A link to a folder does not count as a directory here, so linked skills are let in by the
  // second test. The limit comes before the look for `SKILL.md`, so folders without one use up
  // places too.
  const folders = entries.filter((entry) => entry.isDirectory() || entry.isSymbolicLink()).slice(0, MAX_LISTED_FILES)
  const located = await Promise.all(
    folders.map(async ({ name }) => {
      const relativePath = `${skills}/${name}/SKILL.md`
      const found = await locateFile(folder, relativePath)
      const labels = { id: `file:${relativePath}`, kind: 'skill', tool, path: relativePath } as const
      return found ? [await describe(found, labels, name)] : []
    }),
  )
  return located.flat()
}

async function locateMemories(folder: string, environment: DiscoveryEnvironment): Promise<LocatedItem[]> {
  // Memories lie outside the project, in Claude's own data for this folder.
  const memories = path.join(claudeProjectData(environment, folder), 'memory')
  const names = (await listFolder(memories))
    .map(({ name }) => name)
    .filter((name) => name.endsWith('.md') && name !== 'MEMORY.md')
    .toSorted()
    .slice(0, MAX_MEMORIES)
  const located = await Promise.all(
    names.map(async (name) => {
      const found = await locateFile(memories, name)
      // Only for display; the file is located through `memories` and its name.
      const shownPath = `~/.claude/projects/${claudeProjectSlug(folder)}/memory/${name}`
      const labels = { id: `memory:${name}`, kind: 'memory', tool: 'claude-code', path: shownPath } as const
      return found ? [await describe(found, labels, name.replace(/\.md$/, ''))] : []
    }),
  )
  return located.flat()
}

async function describe(
  { file, size }: { file: string; size: number },
  labels: Pick<AgentConfigItem, 'id' | 'kind' | 'tool' | 'path'>,
  fallbackName: string,
): Promise<LocatedItem> {
  // Only the first 4 KiB are read. If the front matter closes after that, it counts as absent and
  // the fallback name is used.
  const { name, description } = parseFrontmatter((await readTextFile(file, FRONT_MATTER_BYTES)) ?? '')
  return { file, item: { ...labels, name: name ?? fallbackName, description: description ?? null, size } }
}

/** The name and the description that a markdown file gives itself in its first lines. */
export function parseFrontmatter(text: string): { name?: string; description?: string } {
  // Without a closing `---` nothing matches and the block is empty. The text may start with a byte
  // order mark and use either kind of line break.
  const [, block = ''] = /^\uFEFF?---[ \t]*\r?\n((?:.*\r?\n)*?)---/.exec(text) ?? []
  const found: { name?: string; description?: string } = {}
  for (const [, field, raw = ''] of block.matchAll(/^(name|description):(.*)$/gm)) {
    // `name: "Code review"` gives `Code review`. An empty value is skipped, so the fallback still
    // applies; of two filled ones the later wins.
    const value = raw.trim().replace(/^["']/, '').replace(/["']$/, '').slice(0, 500)
    if (value) found[field as 'name' | 'description'] = value
  }
  return found
}
