/*
 * Checks the repository registry, the helpers for remote addresses and folder names, and the
 * reading of files from linked repositories. Real git commands work on real folders below a
 * temporary one, which is made before each test and removed after it. The registry keeps its JSON
 * file in that folder too, so no state passes from one test to the next. Clones of GitHub
 * addresses stay on this computer, because git's own rewriting of URLs sends them to loopback
 * addresses or local folders. The file reader gets a stub with two repositories in place of the
 * registry.
 */
import { execFileSync } from 'node:child_process'
import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  renameSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs'
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import os from 'node:os'
import path from 'node:path'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { LocalRepository } from '../../../shared/bridge/repos.ts'
import { JsonFileStore } from '../stores/json-file-store.ts'
import { readRepoFile } from './file-reader.ts'
import { assertDirectoryName } from './paths.ts'
import { RepositoryRegistryService } from './registry.ts'
import { assertGitHubRemoteUrl, normalizeGitHubRemote, withoutUserInformation } from './remotes.ts'

let folder: string
let registry: RepositoryRegistryService
/**
 * A function, since the folder is only known once the setup of a test has run.
 */
const file = () => path.join(folder, 'data', 'repositories.json')
const git = (cwd: string, ...args: string[]) => execFileSync('git', args, { cwd, encoding: 'utf8' })
const link = { workspaceId: 'studio', projectId: 'app', projectName: 'App' }

/**
 * Nested names such as acme/origin.git work, as missing parents are made too. The branch is named
 * outright, so that the default of the installed git does not matter.
 */
function newRepository(name: string): string {
  const root = path.join(folder, name)
  mkdirSync(root, { recursive: true })
  git(root, 'init', '--initial-branch=main', '--quiet')
  return root
}

// With its own global configuration file, git ignores the settings of whoever runs the tests, and
// what a test writes with --global lands in the temporary folder. The child processes take the
// variable from process.env, so it has to be set before the first git command.
beforeEach(() => {
  folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-repositories-'))
  vi.stubEnv('GIT_CONFIG_GLOBAL', path.join(folder, 'gitconfig'))
  registry = new RepositoryRegistryService(file())
})
afterEach(() => {
  vi.unstubAllEnvs()
  rmSync(folder, { recursive: true, force: true })
})

describe('addresses and names', () => {
  // Names come out in lower case, whether a tab or a space stands behind the remote's name. The
  // host must be github.com as a whole: a longer host, another host's path or a local path that
  // merely contains it gives undefined, and so does a path of three parts.
  it.each([
    ['origin\tgit@github.com:Owner/Repo.git (fetch)', 'owner/repo'],
    ['origin\thttps://token@github.com/Owner/Repo (push) [blob:none]', 'owner/repo'],
    ['up ssh://git@github.com/a/b.git (fetch)', 'a/b'],
    ['origin github.com:a/b (fetch)', 'a/b'],
    ['origin https://github.com.evil.test/a/b (fetch)', undefined],
    ['origin https://evil.test/github.com/a/b (fetch)', undefined],
    ['origin git@notgithub.com:a/b.git (fetch)', undefined],
    ['origin https://github.com/a/b/c (fetch)', undefined],
    ['origin /srv/github.com/a (fetch)', undefined],
  ])('reads %s', (line, name) => expect(normalizeGitHubRemote(line)).toBe(name))

  it('takes secrets out of remote addresses', () => {
    // The password holds an @ itself. Everything up to the last @ before the host has to go: a cut
    // at the first one would leave "ken@" in the address.
    expect(withoutUserInformation('origin\thttps://me:t@ken@github.com/a/b (fetch)')).toBe(
      'origin\thttps://github.com/a/b (fetch)',
    )
  })

  it('accepts only plain GitHub addresses and safe folder names', () => {
    // Scheme and host are put in lower case, while owner and name keep their letters and the .git
    // ending stays.
    expect(assertGitHubRemoteUrl('HTTPS://GitHub.com/Own.er/re_po.git')).toBe('https://github.com/Own.er/re_po.git')
    for (const address of [
      'http://github.com/a/b',
      'https://me@github.com/a/b',
      'https://github.com:8443/a/b',
      'https://github.com/a/b?x',
      'https://github.com/a',
      '--upload-pack=x',
    ])
      expect(() => assertGitHubRemoteUrl(address), address).toThrow('Only credential-free HTTPS')
    expect(assertDirectoryName(' my-app_2.0 ')).toBe('my-app_2.0')
    // Windows reserves con as a device name, with an ending as well, so both forms are refused on
    // any platform. The name is also handed to expect as its message, which tells the failing
    // entry of the loop.
    for (const name of ['con', 'Con.txt', '.hidden', '-x', 'a/b', '', 'é', 'a'.repeat(121)])
      expect(() => assertDirectoryName(name), name).toThrow('Invalid repository folder name.')
  })
})

describe('the registry', () => {
  it('sees what is there although a full disk takes no note of it', async () => {
    const { path: root } = await registry.addRepository(newRepository('app'))
    // The registry makes its own store, so the write is replaced on the prototype. Listing must
    // still report the renamed folder as gone when the new state can't be saved.
    const full = vi.spyOn(JsonFileStore.prototype, 'write').mockRejectedValue(new Error('ENOSPC'))
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    renameSync(root, `${root}-renamed`)
    expect(await registry.list()).toMatchObject([{ path: root, exists: false }])
    expect(full).toHaveBeenCalled()
    vi.restoreAllMocks()
  })

  // With core.worktree set, git names another folder as the top of the working tree: the parent
  // for "..", the neighbour for "../other". The neighbour is a real repository, so it is the
  // mismatch that has to be noticed, not a missing target.
  it.each(['..', '../other'])('takes no folder for a repository that only claims it (%s)', async (claimed) => {
    newRepository('other')
    const root = newRepository('app')
    git(root, 'config', 'core.worktree', path.join(root, claimed))
    await expect(registry.addRepository(root)).rejects.toThrow('Only Git repositories can be authorized.')
  })

  it('registers the top folder of a repository once, and sees it go and come back', async () => {
    const root = newRepository('app')
    mkdirSync(path.join(root, 'src'))
    git(root, 'remote', 'add', 'origin', 'https://secret@github.com/Acme/App.git')
    // Adding a subfolder registers the repository's top folder, as the expected path shows.
    const added = await registry.addRepository(path.join(root, 'src'))
    expect(added).toMatchObject({ name: 'app', path: root, exists: true, git: { githubFullNames: ['acme/app'] } })
    expect(readFileSync(file(), 'utf8')).not.toContain('secret')
    await registry.linkProject(added.id, link)
    // Adding the same repository again gives back the entry with its id and its project links, not
    // a fresh one that would lose them.
    expect(await registry.addRepository(root)).toMatchObject({ id: added.id, projectLinks: [link] })

    renameSync(root, `${root}-away`)
    // While the folder is away git can't be asked, so the remotes that were last seen must
    // survive. Once it is back, they are read anew, which the changed origin below proves.
    expect(await registry.list()).toMatchObject([{ exists: false, git: { githubFullNames: ['acme/app'] } }])
    renameSync(`${root}-away`, root)
    expect(await registry.list()).toMatchObject([{ exists: true }])
    git(root, 'remote', 'set-url', 'origin', 'git@github.com:acme/renamed.git')
    expect(await registry.list()).toMatchObject([{ git: { githubFullNames: ['acme/renamed'] } }])
    await expect(registry.addRepository(folder)).rejects.toThrow('Only Git repositories can be authorized.')
  })

  // App and app can only lie side by side where the file system tells letter case apart, hence the
  // limit to Linux. The second is refused and the first entry stays.
  it.runIf(process.platform === 'linux')('refuses a folder that its id cannot tell from another', async () => {
    await registry.addRepository(newRepository('App'))
    await expect(registry.addRepository(newRepository('app'))).rejects.toThrow('differs only in letter case')
    expect(await registry.stored()).toHaveLength(1)
  })

  it('keeps one project a workspace, the newest link first', async () => {
    const { id } = await registry.addRepository(newRepository('app'))
    await registry.linkProject(id, link)
    await registry.linkProject(id, { ...link, workspaceId: 'atelier' })
    // The third link replaces studio's first one and moves to the front: studio/app, then
    // atelier/app before studio/app, then studio/site before atelier/app.
    const [linked] = await registry.linkProject(id, { ...link, projectId: 'site' })
    expect(linked!.projectLinks!.map((one) => [one.workspaceId, one.projectId])).toEqual([
      ['studio', 'site'],
      ['atelier', 'app'],
    ])
    const [unlinked] = await registry.unlinkProject(id, 'studio')
    expect(unlinked!.projectLinks).toHaveLength(1)
    // This id has the right form but belongs to no entry, while the upper-case one on the next
    // line already fails the check of its form. The two cases have different errors.
    await expect(registry.linkProject('repo_0123456789abcdef', link)).rejects.toThrow('authorization not found')
    await expect(registry.removeRepository(id.toUpperCase())).rejects.toThrow('Invalid repository id.')
    expect(await registry.removeRepository(id)).toEqual([])
  })

  it('keeps the old state of a repository whose git does not answer in time', async () => {
    const repository = await registry.addRepository(newRepository('app'))
    const slow = path.join(folder, 'bin')
    mkdirSync(slow)
    writeFileSync(path.join(slow, 'git'), '#!/bin/sh\nexec sleep 30\n', { mode: 0o755 })
    vi.stubEnv('PATH', `${slow}:${process.env['PATH']}`)
    expect(await registry.list()).toEqual([repository])
  })

  it('shares an answer that is recent enough until the registry changes', async () => {
    const root = newRepository('app')
    const { id } = await registry.addRepository(root)
    const first = registry.list({ maxAgeMs: 60_000 })
    // Compares the promises themselves, without awaiting them: a second caller joins the first
    // one's work even while it is still under way. The link made afterwards must void that answer,
    // although it is far younger than a minute.
    expect(registry.list({ maxAgeMs: 60_000 })).toBe(first)
    await registry.linkProject(id, link)
    expect((await registry.list({ maxAgeMs: 60_000 }))[0]!.projectLinks).toMatchObject([link])
  })
})

describe('new repositories', () => {
  const input = () => ({ ...link, parentDirectory: folder, directoryName: 'fresh' })

  it('creates one only in a chosen parent, and never touches a folder that was there', async () => {
    // Whether a folder exists is nobody's to find out.
    for (const parentDirectory of [folder, path.join(folder, 'nowhere')])
      await expect(registry.createRepository({ ...input(), parentDirectory })).rejects.toThrow(
        'LOCAL_REPO_PARENT_NOT_CHOSEN',
      )
    await registry.rememberChosenParent(folder)
    const created = await registry.createRepository({ ...input(), remoteUrl: 'https://github.com/acme/fresh' })
    expect(created).toMatchObject({ name: 'fresh', projectLinks: [link], git: { githubFullNames: ['acme/fresh'] } })
    // symbolic-ref reads the branch name even where no commit exists yet.
    expect(git(created.path, 'symbolic-ref', '--short', 'HEAD')).toBe('main\n')
    // A file of the user's shows that the refused second attempt neither empties nor removes the
    // folder it ran into.
    writeFileSync(path.join(created.path, 'work.txt'), 'mine')
    await expect(registry.createRepository(input())).rejects.toThrow('LOCAL_REPO_FOLDER_EXISTS')
    expect(existsSync(path.join(created.path, 'work.txt'))).toBe(true)
  })

  it('forgets the oldest of 21 chosen parents', async () => {
    // Counting from 0 to 20 makes 21 parents. The first drops out and parent-1 is still allowed,
    // so 20 are remembered.
    for (let at = 0; at <= 20; at++) {
      mkdirSync(path.join(folder, `parent-${at}`))
      await registry.rememberChosenParent(path.join(folder, `parent-${at}`))
    }
    const create = (parent: string) =>
      registry.createRepository({ ...input(), parentDirectory: path.join(folder, parent) })
    await expect(create('parent-0')).rejects.toThrow('LOCAL_REPO_PARENT_NOT_CHOSEN')
    await create('parent-1')
  })

  describe('cloned', () => {
    let refusing: Server
    // Git swaps the prefix for the address in any URL that begins with it. The rule goes to the
    // temporary global configuration, where the git processes started by the registry find it as
    // well.
    const redirect = (address: string, prefix: string) =>
      git(folder, 'config', '--global', '--add', `url.${address}.insteadOf`, prefix)

    beforeEach(async () => {
      await registry.rememberChosenParent(folder)
      refusing = createServer((_request, response) => response.writeHead(403).end())
      // Port 0 lets the system choose a free port, which can be read only after the server
      // listens.
      await new Promise<void>((done) => refusing.listen(0, '127.0.0.1', done))
    })
    afterEach(() => refusing.close())
    // Stays a function because the table of cases below is built before any server runs.
    const refusal = () => `http://127.0.0.1:${(refusing.address() as AddressInfo).port}/`
    const clone = () => registry.cloneRepository({ ...input(), remoteUrl: 'https://github.com/acme/origin' })

    it('takes the SSH way when HTTPS is refused; of two clones into one name the loser leaves the winner alone', async () => {
      const origin = newRepository('acme/origin.git')
      // The name and address are given here, since the temporary configuration has none and git
      // would refuse to commit.
      git(origin, '-c', 'user.name=t', '-c', 'user.email=t@t.test', 'commit', '--allow-empty', '-qm', 'first')
      redirect(refusal(), 'https://github.com/')
      redirect(`${folder}/`, 'git@github.com:')
      // Either clone may win, so the outcomes are sorted before they are compared. The commit in
      // the folder at the end shows that the loser did not clear away the winner's work.
      const results = await Promise.allSettled([clone(), clone()])
      expect(results.map(({ status }) => status).toSorted()).toEqual(['fulfilled', 'rejected'])
      expect(results.find(({ status }) => status === 'rejected')).toMatchObject({
        reason: { message: 'LOCAL_REPO_FOLDER_EXISTS' },
      })
      expect(git(path.join(folder, 'fresh'), 'log', '--format=%s')).toBe('first\n')
    })

    // A refusal on both ways counts as denied access. In the second case HTTPS reaches no server
    // that answers, and SSH is sent to a folder without acme/origin, which gives the general
    // failure.
    it.each([
      ['LOCAL_REPO_CLONE_ACCESS_DENIED', refusal, refusal],
      ['LOCAL_REPO_CLONE_FAILED', () => 'http://127.0.0.1:9/', () => `${folder}/`],
    ])('fails with %s and leaves nothing behind', async (code, https, ssh) => {
      redirect(https(), 'https://github.com/')
      redirect(ssh(), 'git@github.com:')
      await expect(clone()).rejects.toThrow(code)
      expect(existsSync(path.join(folder, 'fresh'))).toBe(false)
      expect(await registry.stored()).toEqual([])
    })

    it('says that git is missing', async () => {
      // The temporary folder becomes the whole search path, and it holds no git.
      vi.stubEnv('PATH', folder)
      await expect(clone()).rejects.toThrow('LOCAL_REPO_GIT_MISSING')
    })
  })
})

describe('reading files', () => {
  const write = (name: string, content: string | Buffer) => {
    const target = path.join(folder, name)
    mkdirSync(path.dirname(target), { recursive: true })
    writeFileSync(target, content)
    return target
  }
  // Only the stored list is needed for reading. Its order matters, as "one" is searched before
  // "two".
  const reader = {
    stored: async () =>
      ['one', 'two'].map(
        (name) => ({ path: path.join(folder, name), projectLinks: [{ projectId: `p-${name}` }] }) as LocalRepository,
      ),
  }
  const read = (input: unknown) => readRepoFile(reader, input)

  it('finds a file by its path or its name, the nearest first', async () => {
    write('two/src/a.ts', 'second')
    const first = write('one/src/a.ts', 'first')
    write('one/node_modules/hidden.ts', 'dependency')
    write('one/a/b/c/deep.ts', 'deep')
    write('two/deep.ts', 'near')
    expect(await read({ path: ' src/a.ts ' })).toEqual({
      relativePath: 'src/a.ts',
      absolutePath: first,
      content: 'first',
      truncated: false,
    })
    expect((await read({ path: 'src/a.ts', projectId: 'p-two' })).content).toBe('second')
    // The order of repositories outweighs depth: one/a/b/c/deep.ts is found by its name before
    // two/deep.ts, though the latter matches the path exactly.
    expect((await read('deep.ts')).content).toBe('deep')
    expect((await read(path.join(folder, 'two/deep.ts'))).content).toBe('near')
    // Dependencies can be read by their path, but a search by name passes them over.
    expect((await read('node_modules/hidden.ts')).content).toBe('dependency')
    await expect(read('hidden.ts')).rejects.toThrow('File not found in your linked repositories.')
    await expect(read('  ')).rejects.toThrow('A file path is required.')
  })

  it('refuses what lies outside, binary files and folders, and cuts long files', async () => {
    write('secret.txt', 'secret')
    write('one/binary', Buffer.from([65, 0, 66]))
    write('one/long.txt', 'é'.repeat(300_000))
    symlinkSync(path.join(folder, 'secret.txt'), path.join(folder, 'one/link.txt'))
    // The link lies inside a repository but leads outside, so its target counts. All these
    // requests get the same message, which does not tell an outside file from a missing one.
    for (const request of ['../secret.txt', path.join(folder, 'secret.txt'), 'link.txt', 'binary', '.', '/etc/hosts'])
      await expect(read(request), request).rejects.toThrow('File not found')
    const long = await read('long.txt')
    // The limit counts characters, not bytes: 262,144 of the 300,000 are kept, though each é takes
    // two bytes in UTF-8.
    expect([long.content.length, long.truncated]).toEqual([262_144, true])
  })
})
