/*
 * Checks that paths within the program survive and others give the fallback:
 * `/.//elsewhere.test/x` begins with one slash, but with two once its dot segment is resolved.
 */
import { expect, it } from 'vitest'
import { safeRedirect } from './safe-redirect.ts'

it.each([
  [undefined, 'home'],
  ['', 'home'],
  ['login', 'home'],
  ['//elsewhere.test/x', 'home'],
  ['/\\elsewhere.test', 'home'],
  ['/\t/elsewhere.test', 'home'],
  ['/.//elsewhere.test/x', 'home'],
  ['/a/..//elsewhere.test/x', 'home'],
  ['https://elsewhere.test', 'home'],
  ['javascript:alert(1)', 'home'],
  ['/login', '/login'],
  ['/o/acme/x/../w/main?a=//b#c', '/o/acme/w/main?a=//b#c'],
])('%j leads to %s', (value, path) => {
  expect(safeRedirect(value, 'home')).toBe(path)
})
