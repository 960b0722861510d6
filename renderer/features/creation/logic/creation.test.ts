import { expect, it } from 'vitest'
import type { LocalRepository } from '../../../../shared/bridge/repos.ts'
import type { GithubRepository } from '../../../api/github.ts'
import { importedSkillSlug, stripFrontmatter } from './agent-config.ts'
import { emptyForm, withKind, withName, withRepository, withSource } from './form.ts'
import { caseReferenceCode, displayNameFromSlug, parseGithubRepositoryReference } from './names.ts'
import { joinDirectoryPath, parentDirectoryOf, shortenPath, slugifyFolderName } from './paths.ts'
import { obstacleTo, planOf, type Surroundings } from './plan.ts'

it.each([
  [slugifyFolderName, 'Été 2026 / Dossier', 'ete-2026-dossier'],
  [slugifyFolderName, '..x..', 'x'],
  [displayNameFromSlug, 'my-cool_app.git', 'My cool app'],
  [displayNameFromSlug, 'MyApp', 'MyApp'],
  [parentDirectoryOf, '/home/me/', '/home'],
  [parentDirectoryOf, '/home', null],
  [stripFrontmatter, '---\nname: x\n---\nDo it.\n', 'Do it.'],
  [stripFrontmatter, 'A\n---\nB', 'A\n---\nB'],
  [parseGithubRepositoryReference, 'https://www.GitHub.com/Acme/shop.git?tab=readme', 'Acme/shop'],
  [parseGithubRepositoryReference, 'git@github.com:acme/shop.git', 'acme/shop'],
  [parseGithubRepositoryReference, ' acme/shop.js ', 'acme/shop.js'],
  [parseGithubRepositoryReference, 'https://example.com/acme/shop', null],
  [parseGithubRepositoryReference, 'a shop', null],
])('%o makes of %j: %j', (make, text, made) => {
  expect(make(text)).toBe(made)
})

it('shortens and joins the paths of both kinds of system', () => {
  expect(shortenPath(String.raw`C:\Users\me\code`, 2)).toBe(String.raw`…\me\code`)
  expect(shortenPath('/home/me', 2)).toBe('/home/me')
  expect(joinDirectoryPath('C:\\code\\', 'shop')).toBe(String.raw`C:\code\shop`)
})

it('files a case under its day and name', () => {
  const today = new Date(2026, 2, 5)
  expect(caseReferenceCode('Alpha contre Société X', today)).toBe('2026-03-05-ALPHA-CONTRE-SOCIETE-X')
  expect(caseReferenceCode('…', today)).toBe('')
  expect(caseReferenceCode('é'.repeat(90), today)).toHaveLength(80)
})

it('knows an imported skill by its folder', () => {
  expect(importedSkillSlug({ path: '.claude/skills/Revue de code/SKILL.md', name: 'x' })).toBe('revue-de-code')
})

const REPOSITORY: GithubRepository = { id: 'r', fullName: 'acme/my-shop', description: 'Sells', visibility: 'private' }
const blank = emptyForm({ kind: 'project', parentDirectory: '/code' })

it('fills in what nobody wrote, and leaves what somebody did', () => {
  const suggested = withRepository(withSource(blank, 'github'), REPOSITORY)
  expect(suggested).toMatchObject({
    name: 'My shop',
    description: 'Sells',
    cloneName: 'my-shop',
    folderName: 'my-shop',
  })
  expect(withSource(suggested, 'blank')).toMatchObject({ name: '', description: '' })
  const own = withRepository(withSource(withName(blank, 'Mine'), 'github'), REPOSITORY)
  expect(own).toMatchObject({ name: 'Mine', description: 'Sells', folderName: 'mine' })
  expect(withKind(own, 'case').referenceCode).toMatch(/-MINE$/)
})

const AROUND: Surroundings = {
  isDesktop: true,
  github: { workspaceConnected: true, repositoryCreationAvailable: true },
  repositories: [],
  cloneConfig: undefined,
  remote: undefined,
}

it('plans what each source needs, and only the project itself for a case', () => {
  const local = { ...withName(blank, 'Shop'), createsLocal: true }
  expect(planOf(local, AROUND)).toMatchObject({ local: { does: 'create' }, github: { does: 'create', name: 'shop' } })
  expect(planOf({ ...local, createsGithub: false }, AROUND).github).toBeNull()
  expect(planOf(withKind(local, 'case'), AROUND)).toMatchObject({ local: null, github: null, isSourceOpen: false })

  const github = withRepository(withSource(blank, 'github'), REPOSITORY)
  const remoteUrl = 'https://github.com/acme/my-shop.git'
  expect(planOf(github, AROUND).local).toEqual({ does: 'clone', folderName: 'my-shop', remoteUrl })
  expect(planOf(github, { ...AROUND, isDesktop: false }).local).toBeNull()
  const clone = { id: 'c', exists: true, git: { githubFullNames: ['acme/my-shop'] } } as LocalRepository
  expect(planOf(github, { ...AROUND, repositories: [clone] }).local).toEqual({ does: 'link', repositoryId: 'c' })
})

it('says what is wrong with a folder before anything exists', () => {
  const obstacle = (name: string, parent = '/code') =>
    obstacleTo(planOf({ ...blank, createsLocal: true, folderName: name }, AROUND), parent)
  expect(obstacle('shop')).toBeNull()
  expect(obstacle('shop', '')).toBe('project.create.repository.locationRequired')
  expect(obstacle('')).toBe('project.create.repository.locationRequired')
  expect(obstacle('_shop')).toBe('project.create.repository.nameRefused')
  expect(obstacle('aux')).toBe('project.create.repository.nameRefused')
})
