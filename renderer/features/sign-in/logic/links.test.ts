/*
 * Checks the addresses and fragments that lead into and out of sign-in, mostly by a trip there and
 * back: what one function writes, another reads. The cases centre on input from outside, such as
 * half an answer, a foreign host or a token full of path and query signs.
 */
import { expect, it } from 'vitest'
import { text } from '../../../core/i18n.ts'
import { readArrivalPoint } from '../../../core/persona.ts'
import { safeRedirect } from '../../../core/safe-redirect.ts'
import { leadsBack, rightsIn } from './consent.ts'
import { backPath, keepSecondStep, readFragment, readSecondStep } from './github-return.ts'
import { backToInvitation } from './invitation.ts'

it.each([
  ['0.25,1', { x: 0.25, y: 1 }],
  [' .5,1.00 ', { x: 0.5, y: 1 }],
  ['1.5,0.2', null],
  ['0.1234,0.5', null],
  ['-0.1,0.5', null],
  ['off', null],
])('reads the point of arrival %s', (value, point) => {
  expect(readArrivalPoint(value)).toEqual(point)
})

it('reads how a sign-in at GitHub ended, and nothing from half an answer', () => {
  const second = { status: '2fa', redirectTo: '/o/acme', source: 'register', twoFactorToken: 't', email: 'a@b.test' }
  expect(readFragment('#status=success&redirect=//elsewhere.test')).toEqual({ status: 'success', redirectTo: '/' })
  // The extra redirectTo parameter is ignored; the path comes from redirect.
  expect(readFragment(`#${new URLSearchParams({ ...second, redirect: '/o/acme' })}`)).toEqual(second)
  expect([readFragment('#status=2fa&twoFactorToken=t'), readFragment('#status=new'), readFragment('')]).toEqual([
    null,
    null,
    null,
  ])
  // With nothing stored yet, an empty object is parsed, and its missing token gives null.
  expect(readSecondStep()).toBeNull()
  keepSecondStep(second as Parameters<typeof keepSecondStep>[0])
  expect(readSecondStep()).toEqual(second)
  expect([backPath('register', '/'), backPath('login', '/a?b')]).toEqual(['/register', '/login?redirect=%2Fa%3Fb'])
})

it('leads back to an invitation alone, whatever its token is made of', () => {
  // Does what a page does with the link: reading the query takes off one encoding, then the
  // redirect is checked.
  const redirectOf = (token: string) =>
    safeRedirect(new URLSearchParams(backToInvitation('/login', token).split('?')[1]).get('redirect'))
  expect(backToInvitation('/login', 'Ab_-9')).toBe('/login?redirect=/invite/Ab_-9')
  // A slash is encoded twice, to %252F, so %2F is left after the query is read and the token
  // remains one segment.
  expect(redirectOf('../../o/acme')).toBe('/invite/..%2F..%2Fo%2Facme')
  expect(redirectOf('a&redirect=/x#y')).toBe('/invite/a%26redirect%3D%2Fx%23y')
  // Encoding leaves dots as they are, so this token would climb out of /invite/ and falls back to
  // the home path.
  expect(redirectOf('..')).toBe('/')
})

it('names every right that an outside program asks for, and goes back to no address that would run here', () => {
  // Known rights come in the order of the SCOPES table, not of the request; unknown ones follow by
  // their raw name.
  expect(rightsIn(text, ['offline_access', 'secrets:read', 'projects:read'])).toEqual([
    'Read projects, cards and documents',
    'Stay connected until you revoke access',
    'secrets:read',
  ])
  const addresses = [
    'https://a.test/x',
    'editor://done?code=1',
    'javascript:alert(1)',
    'data:text/html,x',
    'blob:x',
    'file:///etc',
    'x',
  ]
  expect(addresses.filter(leadsBack)).toEqual(['https://a.test/x', 'editor://done?code=1'])
})
