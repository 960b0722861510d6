/*
 * Checks which route a pressed link yields: a hash route on the page's own host is unwrapped, a
 * plain path keeps its query, and another host or protocol yields none.
 */
import { expect, it } from 'vitest'
import { text } from '../../core/i18n.ts'
import { createReferenceMenu } from './reference-menu.tsx'

it.each([
  ['#/o/a/w/b/team', '/o/a/w/b/team'],
  ['/o/a/w/b/team?tab=people', '/o/a/w/b/team?tab=people'],
  ['https://elsewhere.test/#/o/a/w/b/team', undefined],
  ['mailto:ada@acme.test', undefined],
])('takes a link to %s for the screen %s', (href, path) => {
  const route = '/o/a/w/b'
  const references = createReferenceMenu({
    pathname: route,
    route,
    organization: undefined,
    workspace: undefined,
    t: text,
    tell() {},
    toPublicUrl: (own) => own,
  })
  // Relative addresses resolve against the test page and so share its protocol and host.
  document.body.innerHTML = `<a href="${href}">Team</a>`
  references.point(document.querySelector('a')!)
  expect(references.pointedAt()?.path).toBe(path)
})
