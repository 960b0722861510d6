/*
 * Checks how creating a project and importing agent configuration behave when single steps fail.
 * Cloud requests go through the real API functions to a fake cloud that gives prepared answers and
 * records requests in `sent`, while the desktop bridge consists of mocks. Several tests make a
 * request fail whose effect did take place, and expect the code to find that out. The shared
 * `progress` carries finished steps from one `attempt` to the next and is cleared before each
 * test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import { LOCAL_REPOSITORY_ERRORS, type AgentConfigItemContent } from '../../../../shared/bridge/repos.ts'
import { answer, fakeCloud, jsonOf, sent } from '../../../../tests/support/api-calls.ts'
import { createProject } from '../../../api/projects.ts'
import { loadTexts, text } from '../../../core/i18n.ts'
import { emptyForm, withRepository, withSource } from '../logic/form.ts'
import { planOf, type Surroundings } from '../logic/plan.ts'
import { createWorkUnit, type CreateProjectProgress } from './create-project.ts'
import { importAgentConfiguration } from './import-config.ts'

const PROJECT = { id: 'p', name: 'Shop' }
const LINK = { workspaceId: 'w', projectId: 'p', projectName: 'Shop', linkedAt: '' }
const repos = { clone: vi.fn(), readAgentConfig: vi.fn() }
const sync = vi.fn()
/**
 * Holds just the parts of the bridge that these tests touch, hence the cast.
 */
const desktop = { repos, localRunners: { sync } } as unknown as QuillonBridge
const askParent = vi.fn(async (): Promise<string | null> => '/chosen')
const tell = vi.fn()

const around: Surroundings = {
  isDesktop: true,
  github: { workspaceConnected: true },
  repositories: [],
  cloneConfig: undefined,
  remote: undefined,
}
/**
 * A private GitHub repository as the source, with `/code` as the proposed parent folder for the
 * clone.
 */
const form = withRepository(withSource(emptyForm({ kind: 'project', parentDirectory: '/code' }), 'github'), {
  id: 'r',
  fullName: 'acme/shop',
  visibility: 'private',
})

/**
 * Stands in for what the caller remembers between tries: `onProgress` writes it, and the next
 * `attempt` hands it back.
 */
let progress: CreateProjectProgress | null
const attempt = (cloneName = 'shop') => {
  // The plan is made anew from the changed form, so a new folder name takes effect on the next
  // try.
  const now = { ...form, cloneName }
  return createWorkUnit({
    orgSlug: 'acme',
    wsSlug: 'studio',
    workspaceId: 'w',
    canCreateSkills: true,
    form: now,
    plan: planOf(now, around),
    desktop,
    progress,
    askParent,
    tell,
    signal: new AbortController().signal,
    // The real API function runs here, so the request lands in `sent` and can be counted.
    createProject: (input) => createProject('acme', 'studio', input),
    onStep() {},
    onProgress: (next) => (progress = next),
  })
}
/**
 * Requests to paths below a project don't end in `/projects` and are not counted.
 */
const created = () => sent.filter(({ method, path }) => method === 'POST' && path.endsWith('/projects'))

fakeCloud()
beforeEach(async () => {
  // The expectations compare translated messages, so the texts have to be there first.
  await loadTexts('creation')
  // Forgets the recorded calls but keeps the implementations: `askParent` goes on answering
  // `/chosen`.
  vi.clearAllMocks()
  progress = null
  answer({ body: PROJECT })
  repos.clone.mockResolvedValue({ id: 'c', projectLinks: [LINK] })
  sync.mockResolvedValue({})
})

// Three tries: the clone into `shop` fails, the clone into `shop-2` works but the sync fails, and
// the third repeats only the sync. That makes two clone calls, two syncs and a single project.
it('goes on after a failed clone with the folder name of now, and creates no second project', async () => {
  repos.clone.mockRejectedValueOnce(new Error(LOCAL_REPOSITORY_ERRORS.folderExists))
  await expect(attempt()).rejects.toThrow(text('project.create.local.errors.folderExists'))
  sync.mockRejectedValueOnce(new Error('offline'))
  await expect(attempt('shop-2')).rejects.toThrow(text('project.create.repository.syncError'))
  expect(await attempt('shop-2')).toEqual(PROJECT)
  expect(created()).toHaveLength(1)
  expect(repos.clone.mock.calls.map(([{ directoryName }]) => directoryName)).toEqual(['shop', 'shop-2'])
  // What failed is done again, not taken for done.
  expect(sync).toHaveBeenCalledTimes(2)
})

// The refusal leads to a question for the folder, and the clone is tried again with the answer
// `/chosen`.
it('asks for the folder to clone into when the proposed one is refused', async () => {
  repos.clone.mockRejectedValueOnce(new Error(LOCAL_REPOSITORY_ERRORS.parentNotChosen))
  await attempt()
  expect(repos.clone).toHaveBeenLastCalledWith(expect.objectContaining({ parentDirectory: '/chosen' }))

  // Without this, the second half would continue from the finished first attempt and never reach
  // the clone.
  progress = null
  // `null` means that no folder was picked; the refusal then reaches the person as the error.
  askParent.mockResolvedValueOnce(null)
  repos.clone.mockRejectedValueOnce(new Error(LOCAL_REPOSITORY_ERRORS.parentNotChosen))
  await expect(attempt()).rejects.toThrow(text('project.create.local.errors.parentNotChosen'))
})

it('keeps the project when GitHub refuses, and says so', async () => {
  // The project is created and the request after it fails. `attempt` must still resolve, with one
  // warning.
  answer({ body: PROJECT }, { status: 500 })
  await attempt()
  expect(tell).toHaveBeenCalledExactlyOnceWith('warning', expect.any(String))
})

/**
 * A skill by default. Its content has a front matter block, which the expected prompts no longer
 * contain. Items that override nothing else share this `path`.
 */
const item = (fields: Partial<AgentConfigItemContent>): AgentConfigItemContent => ({
  id: 'i',
  kind: 'skill',
  tool: 'claude-code',
  path: '.claude/skills/review/SKILL.md',
  name: 'Review',
  description: null,
  size: 1,
  content: '---\nname: Review\n---\nRead it twice.',
  truncated: false,
  ...fields,
})

it('imports each file as what it is, and a skill that the workspace has already not at all', async () => {
  // One answer for each request, in order: the folder, the document, the list of existing skills,
  // the new skill, and the memory, which fails.
  answer(
    { body: { id: 'folder' } },
    { body: {} },
    { body: [{ slug: 'review', prompt: 'Read.' }] },
    { body: {} },
    { status: 500 },
  )
  // The second item is the skill that the workspace already has under the slug `review`. The third
  // is named "Review" too, but is expected as `plan`, after its folder.
  const items = [
    item({ kind: 'instructions', path: 'CLAUDE.md' }),
    item({}),
    item({ path: '.claude/skills/plan/SKILL.md' }),
    item({ kind: 'memory', name: 'deploys', description: 'How' }),
  ]
  const words = { folderName: 'Agents', importedFrom: () => 'From a file' }
  // The path in `failures` belongs to the memory, which kept the default `path` of `item`. The
  // skipped skill counts neither as imported nor as failed.
  expect(await importAgentConfiguration('acme', 'studio', 'p', items, words)).toEqual({
    documents: 1,
    skills: 1,
    memories: 0,
    failures: ['.claude/skills/review/SKILL.md'],
  })
  // Leaves out the request that lists the skills, so four of the five remain. The skill has no
  // description of its own and gets the words from `importedFrom`; the memory's description is put
  // before its text.
  const bodies = sent.filter(({ method }) => method !== 'GET').map(jsonOf)
  expect(bodies).toMatchObject([
    { name: 'Agents' },
    { title: 'CLAUDE.md', folderId: 'folder' },
    { slug: 'plan', prompt: 'Read it twice.', description: 'From a file' },
    { entries: [{ key: 'deploys', insight: 'How\n\nRead it twice.' }] },
  ])
})

it('counts a file as brought along where only the answer got lost', async () => {
  // Creating the document answers 502, but the listing that follows contains its title. That is
  // taken as proof that it arrived.
  answer({ body: { id: 'folder' } }, { status: 502 }, { body: { folders: [], documents: [{ title: 'CLAUDE.md' }] } })
  const words = { folderName: 'Agents', importedFrom: () => 'From a file' }
  const instructions = item({ kind: 'instructions', path: 'CLAUDE.md' })
  const counts = await importAgentConfiguration('acme', 'studio', 'p', [instructions], words)
  expect(counts).toMatchObject({ documents: 1, failures: [] })
})

it('gives the local repository the remote that was made although its answer got lost', async () => {
  const blank = { ...emptyForm({ kind: 'project', name: 'Shop', parentDirectory: '/code' }), createsLocal: true }
  // The GitHub part is put in by hand, so the plan asks for a new private repository beside the
  // local one.
  const plan = { ...planOf(blank, around), github: { does: 'create', name: 'shop', isPrivate: true } as const }
  const create = vi.fn(async () => ({ id: 'c', projectLinks: [LINK] }))
  // The second request, which creates the repository, fails. Reading the project again shows a
  // `githubRepoFullName`, so the repository exists after all.
  answer({ body: PROJECT }, { status: 500 }, { body: { ...PROJECT, githubRepoFullName: 'acme/shop' } })
  await createWorkUnit({
    orgSlug: 'acme',
    wsSlug: 'studio',
    workspaceId: 'w',
    canCreateSkills: true,
    form: blank,
    plan,
    askParent,
    tell,
    desktop: { ...desktop, repos: { ...repos, create } } as unknown as QuillonBridge,
    progress: null,
    signal: new AbortController().signal,
    createProject: (input) => createProject('acme', 'studio', input),
    onStep() {},
    onProgress() {},
  })
  // The address is built from the name found on the second look: `acme/shop` ends up in the remote
  // URL. As nothing was lost, no warning is due.
  expect(create).toHaveBeenCalledWith(expect.objectContaining({ remoteUrl: 'https://github.com/acme/shop.git' }))
  expect(tell).not.toHaveBeenCalled()
})
