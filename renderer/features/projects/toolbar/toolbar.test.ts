/*
 * Checks two functions with tables of cases: settleTabs, which turns stored tab ids into the tabs
 * to show, and keyOf, which reads the printed sign from a key event.
 */
import { expect, test } from 'vitest'
import type { ScopeView } from '../../../api/scopes.ts'
import { settleTabs } from '../logic/open-views.ts'
import { keyOf } from './shortcuts.ts'

/**
 * Only b is the default, so the cases that stored nothing usable show it coming in as the first
 * tab.
 */
const views = ['a', 'b', 'c'].map((id) => ({ id, isDefault: id === 'b' }) as ScopeView)

test.each([
  { stored: ['c', 'gone', 'a'], shown: 'a', tabs: ['c', 'a'] },
  { stored: ['gone'], shown: undefined, tabs: ['b'] },
  { stored: [], shown: 'c', tabs: ['b', 'c'] },
  { stored: ['a'], shown: 'gone', tabs: ['a'] },
])('the tabs $stored become $tabs', ({ stored, shown, tabs }) => expect(settleTabs(stored, views, shown)).toEqual(tabs))

test('tabs wait for the views', () => expect(settleTabs(['x'], [], undefined)).toEqual(['x']))

// & is no letter or digit, so the code Digit1 decides and gives 1. R is a letter and wins over
// KeyO. Equal fits neither pattern and gives an empty string.
test.each([
  ['a French number key', '&', 'Digit1', '1'],
  ['the Option key of a Mac', 'ø', 'KeyO', 'o'],
  ['a letter that lies elsewhere', 'R', 'KeyO', 'r'],
  ['a sign', '+', 'Equal', ''],
])('reads %s', (_what, key, code, read) => expect(keyOf({ key, code })).toBe(read))
