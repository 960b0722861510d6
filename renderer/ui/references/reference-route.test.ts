/*
 * Tests links of the form `#kind:id` in two steps: the route that one leads to, given the known
 * members, cards and documents, and the bare reading of kind and id. The routes are written
 * without their organization and workspace, which the assertion puts in front.
 */
import { expect, it } from 'vitest'
import type { MentionData } from '../../contexts/mention-data.ts'
import { readReference } from './reference-href.ts'
import { resolveReferenceRoute } from './reference-route.ts'

/**
 * "lost" belongs to a scope but names none, so its route can only lead to the project.
 */
const mentionData: MentionData = {
  members: [
    { id: 'ada', name: 'Ada' },
    { id: 'bot', name: 'Bot', isAgent: true },
  ],
  scopes: [{ id: 's', name: 'Main', projectId: 'p' }],
  tasks: [{ id: 'c', title: 'Card', projectId: 'p' }],
  folders: [{ id: 'f', name: 'Plans', projectId: 'p' }],
  documents: [
    { id: 'own', title: 'a', contextType: 'project', projectId: 'p' },
    { id: 'board', title: 'b', contextType: 'scope', projectId: 'p', scopeId: 's' },
    { id: 'lost', title: 'c', contextType: 'scope', projectId: 'p' },
    { id: 'all', title: 'd', contextType: 'workspace' },
  ],
}

// What is looked up and not found differs by kind: a card or scope gives null, a folder the
// knowledge page, and a mention still a member panel. The second row also has a blank in front and
// a query behind, and both are dropped.
it.each([
  ['#task:c', '/projects/p?card=c'],
  [' #card:c?x=1', '/projects/p?card=c'],
  ['#card:elsewhere', null],
  ['#scope:s', '/projects/p?scope=s'],
  ['#scope:elsewhere', null],
  ['#project:a b', '/projects/a%20b'],
  ['#folder:f', '/projects/p?view=documents'],
  ['#folder:elsewhere', '/knowledge'],
  ['#doc:own', '/projects/p?view=documents&document=own'],
  ['#doc:board', '/projects/p?view=documents&document=board&scope=s'],
  ['#doc:lost', '/projects/p?view=documents&document=lost'],
  ['#doc:all', '/knowledge?document=all'],
  ['#mention:bot', '/team?panel=agent&id=bot'],
  ['#mention:gone', '/team?panel=member&id=gone'],
  ['#pipeline-run:r', '/pipelines/r'],
  ['#other:x', null],
])('%s leads to %s', (href, route) => {
  const found = resolveReferenceRoute(href, { orgSlug: 'o', wsSlug: 'w', mentionData })
  // A null route stays null; any other gets the prefix built from the slugs "o" and "w".
  expect(found).toBe(route && `/o/o/w/w${route}`)
})

// Only the first colon divides, so an id may hold more of them, but neither side may be empty. The
// last address can't be parsed even against the page's own, and gives null instead of throwing.
it.each([
  ['#task:a:b', { kind: 'task', id: 'a:b' }],
  ['https://elsewhere.test/x#doc:d', { kind: 'doc', id: 'd' }],
  ['#task:', null],
  ['#:x', null],
  ['#top', null],
  ['https://elsewhere.test/x', null],
  ['http://[', null],
])('%s names %j', (href, reference) => {
  expect(readReference(href)).toEqual(reference)
})
