/*
 * Exercises folder selection, project discovery and agent configuration against real files and a
 * real git. Each test gets a fresh base folder with its own home, registry file and service, and
 * the base is removed afterwards. The clock handed to the service is a variable, so a selection
 * can expire without waiting. The small helpers build the file tree by paths relative to the base
 * and set modification times where the order of results depends on them.
 */
import { execFileSync } from 'node:child_process'
import {
  mkdirSync,
  mkdtempSync,
  readdirSync,
  realpathSync,
  rmSync,
  symlinkSync,
  utimesSync,
  writeFileSync,
} from 'node:fs'
import path from 'node:path'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { parseFrontmatter } from './agent-config.ts'
import type { DiscoveryEnvironment } from './discovery.ts'
import { claudeProjectSlug } from './discovery.ts'
import { canInitializeGitIn, ProjectFolderService } from './folders.ts'
import { extractReadmeSummary } from './manifest.ts'
import { RepositoryRegistryService } from './registry.ts'

let base: string
let home: string
let clock: number
let registry: RepositoryRegistryService
let folders: ProjectFolderService
const link = { workspaceId: 'studio', projectId: 'app', projectName: 'App' }

/**
 * Strings are written as they are and anything else as JSON. Parent folders are made on the way.
 */
const write = (name: string, content: unknown = 'text') => {
  const target = path.join(base, name)
  mkdirSync(path.dirname(target), { recursive: true })
  writeFileSync(target, typeof content === 'string' ? content : JSON.stringify(content))
  return target
}
const folder = (name: string) => {
  mkdirSync(path.join(base, name), { recursive: true })
  return path.join(base, name)
}
/**
 * Discovery takes its times from modification times, so this must run after the last write to the
 * file or folder.
 */
const activeAt = (name: string, time: string) => utimesSync(path.join(base, name), new Date(time), new Date(time))

beforeEach(() => {
  // Folders below the system's temporary one never count as projects.
  base = realpathSync(mkdtempSync('/var/tmp/quillon-folders-'))
  home = folder('home')
  clock = Date.parse('2026-01-01T00:00:00Z')
  registry = new RepositoryRegistryService(path.join(base, 'repositories.json'))
  const environment: DiscoveryEnvironment = { home, platform: 'linux' }
  folders = new ProjectFolderService(registry, environment, () => clock)
})
afterEach(() => rmSync(base, { recursive: true, force: true }))

describe('a selected folder', () => {
  it('is initialized, registered and linked once', async () => {
    const { selectionId, folder: inspection } = await folders.selectFolder(folder('fresh'))
    expect(inspection).toMatchObject({ isEmpty: true, isGitRepository: false, canInitializeGit: true, name: 'fresh' })
    // This refusal also puts the selection back, which is why the same id can still be used below.
    await expect(folders.authorizeFolder({ ...link, selectionId })).rejects.toThrow('LOCAL_REPO_NOT_GIT')
    const authorize = () => folders.authorizeFolder({ ...link, selectionId, initializeGit: true })
    // The first call removes the selection before it first awaits, so the second finds none. The
    // outcome does not depend on how fast git is.
    const [first, second] = await Promise.allSettled([authorize(), authorize()])
    expect(first).toMatchObject({ value: { path: path.join(base, 'fresh'), projectLinks: [link] } })
    expect(second).toMatchObject({ reason: { message: 'LOCAL_REPO_SELECTION_EXPIRED' } })
    expect(execFileSync('git', ['-C', path.join(base, 'fresh'), 'symbolic-ref', 'HEAD'], { encoding: 'utf8' })).toBe(
      'refs/heads/main\n',
    )
  })

  it('gets no repository of its own while git does not say whether it lies in one', async () => {
    const { selectionId } = await folders.selectFolder(folder('part'))
    writeFileSync(path.join(folder('bin'), 'git'), '#!/bin/sh\n[ "$3" = init ] && touch "$2/made" || exec sleep 30\n', {
      mode: 0o755,
    })
    // The folder comes first in PATH so that its git is found before the real one.
    vi.stubEnv('PATH', `${folder('bin')}:${process.env['PATH']}`)
    await expect(folders.authorizeFolder({ ...link, selectionId, initializeGit: true })).rejects.toThrow('Only Git')
    vi.unstubAllEnvs()
    // An empty folder proves that init was not run, since it would have left its mark.
    expect(readdirSync(folder('part'))).toEqual([])
    // The failed attempt restored the selection, so the same id succeeds once the real git
    // answers.
    expect(await folders.authorizeFolder({ ...link, selectionId, initializeGit: true })).toMatchObject({ name: 'part' })
  })

  it('expires after half an hour, and is described by its repository', async () => {
    execFileSync('git', ['init', '--quiet', folder('repo')])
    write('repo/package.json', { name: '@acme/shop', description: ' Sells things. ' })
    write('repo/src/.DS_Store')
    const { selectionId, folder: inspection } = await folders.selectFolder(path.join(base, 'repo/src'))
    expect(inspection).toMatchObject({
      path: path.join(base, 'repo'),
      suggestedName: 'shop',
      suggestedDescription: 'Sells things.',
      canInitializeGit: false,
    })
    // Exactly the lifetime: a selection whose expiry equals the current time is already expired.
    clock += 30 * 60_000
    await expect(folders.authorizeFolder({ ...link, selectionId })).rejects.toThrow('LOCAL_REPO_SELECTION_EXPIRED')
    await expect(folders.readAgentConfig({ selectionId, itemIds: [] })).rejects.toThrow('LOCAL_REPO_SELECTION_EXPIRED')
  })

  it('is not described by a private file that a link in it leads to', async () => {
    write('diary.md', 'Nobody else is meant to read any of this.')
    folder('cloned')
    // The link lies inside the folder but its target does not, so its text must not turn up as the
    // description.
    symlinkSync(path.join(base, 'diary.md'), path.join(base, 'cloned/README.md'))
    const { folder: inspection } = await folders.selectFolder(path.join(base, 'cloned'))
    expect(inspection.suggestedDescription).toBeNull()
  })

  it('never becomes a repository that holds the whole home folder or disk', () => {
    // On POSIX systems os.homedir() follows HOME, so the second path is the home folder that the
    // function compares with.
    expect(['/', process.env['HOME']!, '/srv/app'].map(canInitializeGitIn)).toEqual([false, false, true])
  })
})

it('takes the first paragraph of prose out of a README', () => {
  // Title, badge, short line, code block and list come first and must each be passed over. The
  // last paragraph shows that markup is removed and its line break becomes a space.
  const readme = [
    '# Shop\n[![build](x)](y)',
    'Short.',
    '```\nnpm install everything here\n```',
    '- a list of many points',
    'Sells **things** to [people](https://x.test)\nwho need `them`.',
  ].join('\n\n')
  expect(extractReadmeSummary(readme)).toBe('Sells things to people who need them.')
  // The 500 characters of input are cut to 278 or 279, plus the ellipsis.
  expect(extractReadmeSummary('word '.repeat(100))).toMatch(/^.{278,279}…$/)
  expect(extractReadmeSummary('# Only a title')).toBeNull()
})

describe('discovery', () => {
  it('merges what the coding tools and the registry know, newest first', async () => {
    const shop = folder('work/shop')
    const site = folder('work/site')
    // Only the shop entry may survive: the others are a relative path, the home folder itself and
    // a temporary folder.
    write('home/.claude.json', { projects: { [shop]: {}, relative: {}, [home]: {}, '/tmp/x': {} } })
    folder(`home/.claude/projects/${claudeProjectSlug(shop)}`)
    activeAt(`home/.claude/projects/${claudeProjectSlug(shop)}`, '2025-01-01')
    // One header uses a quoted string and the other a literal one. The second folder lies below
    // .codex and is therefore ignored.
    write('home/.codex/config.toml', `[projects."${site}"]\ntrust = 1\n[projects.'${path.join(home, '.codex/x')}']\n`)
    // A dated Codex folder without any project marker, so the first discovery must leave it out
    // although a session names it.
    const scratch = folder('home/Codex/2025-03-01/idea')
    write('home/.codex/sessions/2025/03/01/a.jsonl', `{"payload":{"cwd":${JSON.stringify(scratch)}}}`)
    write('home/.codex/sessions/2025/03/01/b.jsonl', `{"payload":{"cwd":${JSON.stringify(shop)}}}`)
    // The shop now has times from January and March. The later one counts and puts it ahead of the
    // site, which has February.
    activeAt('home/.codex/sessions/2025/03/01/b.jsonl', '2025-03-01')
    write('home/.config/Cursor/User/workspaceStorage/1/workspace.json', { folder: `file://${site}` })
    activeAt('home/.config/Cursor/User/workspaceStorage/1', '2025-02-01')
    // A remote workspace has no local path and gives no report.
    write('home/.config/Cursor/User/workspaceStorage/2/workspace.json', { folder: 'vscode-remote://ssh/x' })
    execFileSync('git', ['init', '--quiet', site])
    // Registering adds the id, the links and a last tool to the entry that the coding tools
    // already produced.
    const { id } = await registry.addRepository(site)
    await registry.linkProject(id, link)

    const found = await folders.discoverProjects()
    expect(found.map(({ name, tools, repositoryId }) => [name, tools, repositoryId])).toEqual([
      ['shop', ['claude-code', 'codex'], null],
      ['site', ['codex', 'cursor', 'quillon'], id],
    ])
    expect(found[1]!.projectLinks).toMatchObject([link])
    expect((await folders.selectDiscoveredFolder(found[0]!.candidateId)).folder.path).toBe(shop)

    // The README turns the scratch folder into a project. Its session file was written just now,
    // so it comes before the site.
    write('home/Codex/2025-03-01/idea/README.md')
    rmSync(shop, { recursive: true })
    expect((await folders.discoverProjects()).map(({ name }) => name)).toEqual(['idea', 'site'])
    // The second discovery replaced all candidates, and the deleted shop is no longer among them.
    await expect(folders.selectDiscoveredFolder(found[0]!.candidateId)).rejects.toThrow('LOCAL_REPO_SELECTION_EXPIRED')
  })
})

describe('agent configuration', () => {
  it('lists and reads what the folder itself holds', async () => {
    const shop = folder('shop')
    write('private.md', 'secret')
    // The link leads out of the shop, so CLAUDE.md is neither listed nor readable by its id.
    symlinkSync(path.join(base, 'private.md'), path.join(shop, 'CLAUDE.md'))
    write('shop/AGENTS.md', 'x'.repeat(70_000))
    // An empty file is not listed, whereas the blank .cursorrules below is listed but yields no
    // content when read.
    write('shop/GEMINI.md', '')
    write('shop/.cursorrules', ' \n')
    write('shop/.cursor/rules/b/style.mdc')
    write('shop/.cursor/rules/a.md')
    write('shop/.cursor/rules/notes.txt')
    write('shop/.claude/skills/review/SKILL.md', '---\nname: "Review"\ndescription: Reads code\n---\nHow')
    folder('shop/.claude/skills/empty')
    write(`home/.claude/projects/${claudeProjectSlug(shop)}/memory/choices.md`)
    write(`home/.claude/projects/${claudeProjectSlug(shop)}/memory/MEMORY.md`)
    write('shop/.mcp.json', { mcpServers: { search: {}, board: {} } })
    // The server search is in two files but is expected once, under claude-code.
    write('shop/.cursor/mcp.json', { mcpServers: { search: {} } })
    write('shop/.codex/config.toml', '[mcp_servers.db]\n[mcp_servers."my files"]\n')

    const { selectionId, folder: inspection } = await folders.selectFolder(shop)
    const { items, mcpServers } = inspection.agentConfig
    expect(items.map(({ id, name }) => [id, name])).toEqual([
      ['file:AGENTS.md', 'AGENTS.md'],
      ['file:.cursorrules', '.cursorrules'],
      ['file:.cursor/rules/a.md', 'a.md'],
      ['file:.cursor/rules/b/style.mdc', 'style.mdc'],
      ['file:.claude/skills/review/SKILL.md', 'Review'],
      ['memory:choices.md', 'choices'],
    ])
    expect(mcpServers).toEqual([
      { name: 'board', tool: 'claude-code' },
      { name: 'db', tool: 'codex' },
      { name: 'my files', tool: 'codex' },
      { name: 'search', tool: 'claude-code' },
    ])
    // Of these five ids two give content. The blank file, the outward link and the path that
    // climbs out of the folder are left out without an error.
    const itemIds = ['file:AGENTS.md', 'file:.cursorrules', 'file:CLAUDE.md', 'file:../private.md', 'memory:choices.md']
    const read = await folders.readAgentConfig({ selectionId, itemIds })
    // The 70,000 characters of AGENTS.md are cut to 65,536 and flagged as truncated.
    expect(read.map(({ id, content, truncated }) => [id, content.length, truncated])).toEqual([
      ['file:AGENTS.md', 65_536, true],
      ['memory:choices.md', 4, false],
    ])
  })

  it('reads front matter only at the start of a text', () => {
    // Covers a byte order mark, CRLF line ends and quoted values. The later name replaces the
    // earlier one, the empty description is dropped, and the name after the closing line is not
    // read.
    expect(parseFrontmatter("\uFEFF---\r\nname: 'A'\r\ndescription:\r\nname: B\r\n---\r\nname: C")).toEqual({
      name: 'B',
    })
    expect(parseFrontmatter('Text\n---\nname: A\n---\n')).toEqual({})
  })
})
