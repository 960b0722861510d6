/*
 * Gathers the MCP server names that three tools' settings give for one folder and pairs each with
 * a tool, sorted by name. The four sources are read side by side but added one after another, and
 * that order decides who keeps a shared name.
 */
import path from 'node:path'
import { type DiscoveryEnvironment, JSON_BYTES, readClaudeProjects } from './discovery.ts'
import { readJsonFile, readTextFile } from './read-start.ts'

const serverNames = (settings: unknown): string[] => {
  const servers = (settings as { mcpServers?: unknown } | null)?.mcpServers
  return typeof servers === 'object' && servers ? Object.keys(servers) : []
}

/** The names of a folder's MCP servers; the first tool that names one keeps it. */
export async function readMcpServers(folder: string, environment: DiscoveryEnvironment) {
  const [claude, cursor, projects, codex] = await Promise.all([
    readJsonFile(path.join(folder, '.mcp.json'), JSON_BYTES),
    readJsonFile(path.join(folder, '.cursor', 'mcp.json'), JSON_BYTES),
    readClaudeProjects(environment),
    readTextFile(path.join(folder, '.codex', 'config.toml')),
  ])
  // Both paths are resolved and put in lower case, so an entry for /Work/App serves /work/app.
  const userSettings = Object.entries(projects).find(
    ([project]) => path.resolve(project).toLowerCase() === path.resolve(folder).toLowerCase(),
  )?.[1]
  const tools = new Map<string, string>()
  const add = (tool: string, names: string[]) => {
    for (const name of names) if (!tools.has(name)) tools.set(name, tool)
  }
  add('claude-code', serverNames(claude))
  add('cursor', serverNames(cursor))
  add('claude-code', serverNames(userSettings))
  // The bracket must close right after the name: '[mcp_servers.docs]' gives docs, while
  // '[mcp_servers.docs.env]' is passed over.
  const headers = (codex ?? '').matchAll(/^[ \t]*\[mcp_servers\.(?:"([^"\r\n]+)"|([\w-]+))\]/gm)
  add(
    'codex',
    [...headers].map(([, quoted, bare]) => quoted ?? bare ?? ''),
  )
  return [...tools].map(([name, tool]) => ({ name, tool })).toSorted((a, b) => (a.name < b.name ? -1 : 1))
}
