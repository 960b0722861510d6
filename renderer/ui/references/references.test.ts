/*
 * Pins down how references and application routes are built: which parameters a route keeps, what
 * a card's path takes from the route it was seen on, how a thing's own details are laid over those
 * of its screen, and how a reference reads as text. The cases share one project page, so that an
 * expected path differs from it only in its query.
 */
import { describe, expect, it } from 'vitest'
import { buildAppRoute } from '../../core/app-route.ts'
import { text } from '../../core/i18n.ts'
import type { ContextReference } from '../menu/reference-menu.ts'
import { buildReferenceContextText, screenKindFromPath } from './context-text.ts'
import { buildCardReference, mergeContextReference } from './references.ts'

const PAGE = '/o/a/w/b/projects/p'

// A token and an API key are dropped whatever their case, but "tokens" stays, since only whole
// names count. An override of null removes its parameter, and %20 must come out as it went in.
it.each([
  [`${PAGE}?token=x&view=board&API-Key=y#top`, {}, `${PAGE}?view=board#top`],
  [`${PAGE}?panel=x`, { card: 'c1', panel: null }, `${PAGE}?card=c1`],
  [`${PAGE}?q=a%20b&tokens=1`, { gone: null }, `${PAGE}?q=a%20b&tokens=1`],
])('the route %s with %j is %s', (route, overrides, built) => {
  expect(buildAppRoute(route, overrides)).toBe(built)
})
// Browsers read two leading slashes, or a slash and a backslash, as the start of another host, so
// a leading slash alone does not make a route.
it.each(['//elsewhere/x', 'projects/p', String.raw`/\elsewhere/x`, 'https://a.test/'])('%s is no route', (route) => {
  expect(() => buildAppRoute(route)).toThrow('An application route is required')
})

it('a card keeps the board and the view in which it was seen, and no mode of the project', () => {
  const card = { id: 'c', title: 'Card', projectId: 'p' }
  const seenOn = (route: string) => buildCardReference(card, { orgSlug: 'a', wsSlug: 'b', route }).path
  // "roadmap" is a mode of the project page, so it is dropped while the scope stays.
  expect(seenOn(`${PAGE}?view=roadmap&scope=s`)).toBe(`${PAGE}?scope=s&card=c`)
  expect(seenOn(`${PAGE}?view=v`)).toBe(`${PAGE}?view=v&card=c`)
  // The route belongs to another project, so its scope says nothing about this card.
  expect(seenOn('/o/a/w/b/projects/other?scope=s')).toBe(`${PAGE}?card=c`)
})

describe('a thing on a screen', () => {
  const screen: ContextReference = {
    kind: 'view',
    name: 'Board',
    id: 'v',
    summary: 'of the screen',
    path: `${PAGE}?scope=s&view=v`,
    organization: { id: 'o', name: 'Acme' },
    project: { id: 'p', name: 'Portal' },
    scope: { id: 's', name: 'Main' },
    view: { id: 'v', name: 'Board' },
  }
  const merged = (update: Partial<ContextReference>) =>
    mergeContextReference(screen, { kind: 'card', name: 'Card', ...update })

  it('has the names that the screen knows, and nothing of the screen itself', () => {
    // The project is given by id alone and gets its name from the screen, because both ids are
    // "p". The summary is the screen's own and must not pass to the card.
    expect(merged({ id: 'c', project: { id: 'p' }, query: { card: 'c' } })).toEqual({
      ...screen,
      kind: 'card',
      name: 'Card',
      id: 'c',
      summary: undefined,
      path: `${PAGE}?scope=s&view=v&card=c`,
    })
  })

  it('of another page keeps only where that page is', () => {
    // Another pathname means that only organization and workspace are carried over.
    expect(merged({ path: '/o/a/w/b/team' })).toMatchObject({ organization: screen.organization, workspace: undefined })
    expect(merged({ path: '/o/a/w/b/team' })).not.toHaveProperty('project')
  })

  it.each<[Partial<ContextReference>, Partial<ContextReference>, (keyof ContextReference)[]]>([
    [{ kind: 'scope', scope: { id: 's2' } }, { scope: { id: 's2' } }, ['view']],
    [{ kind: 'project', project: { id: 'p' } }, { project: { id: 'p', name: 'Portal' } }, ['scope', 'view']],
    [{ query: { scope: 's2', view: null } }, { scope: { id: 's2' } }, ['view']],
    [{ path: `${PAGE}?scope=s` }, { scope: { id: 's', name: 'Main' } }, ['view']],
  ])('given as %j', (update, has, lacks) => {
    const result = merged(update)
    expect(result).toMatchObject(has)
    // Fields that no longer hold must be gone: a new scope or a path without a view takes the old
    // view away.
    for (const field of lacks) expect(result).not.toHaveProperty(field)
  })
})

it('is told in a few lines', () => {
  const lines = (reference: ContextReference) =>
    buildReferenceContextText(reference, 'https://q.test/x', text).split('\n')
  expect(lines({ kind: 'screen', name: 'Team' })).toEqual([
    'Quillon',
    'What: Screen — Team',
    'Link: https://q.test/x',
    'Route: /',
  ])
  // The summary has 5000 characters with line breaks, yet must fill a single line with 1200 of
  // them.
  const long = lines({ kind: 'card', name: 'Card', summary: 'a\n'.repeat(2500), project: { id: 'p', name: 'Portal' } })
  expect(long[2]).toBe('Project: Portal (p)')
  expect(long[3]).toHaveLength('Summary: '.length + 1200)
  // Here "projects" and "settings" are slugs, so they must not be taken for the screen.
  expect(screenKindFromPath('/o/projects/w/settings/team', text)).toBe('Team')
})
