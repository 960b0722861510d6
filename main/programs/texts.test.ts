/*
 * Runs the text helpers on fixed input and compares whole results, including parts that must come
 * through unchanged.
 */
import { expect, it } from 'vitest'
import {
  compareVersionLikeDesc,
  extractJsonObjectText,
  sanitizeRuntimeMessage,
  stripTerminalFormatting,
} from './texts.ts'

// The last `[0m` of the second row stays because a space follows it: a code without its ESC goes
// only directly before a letter or digit.
it.each([
  ['\u001b[32mready\u001b[0m', 'ready'],
  ['[1;32mready (0mnow) [0m done', 'ready (now) [0m done'],
  ['\u001b]0;title', '0;title'],
])('takes terminal colours out of %j', (text, plain) => expect(stripTerminalFormatting(text)).toBe(plain))

// `/home/` in the web address stays because an `m` stands before its slash, not a space or quote.
it.each([
  ['spawn /Users/ada/bin/codex ENOENT', 'spawn [local-path] ENOENT'],
  ['in C:\\Users\\ada or d:/work "x"', 'in [local-path] or [local-path] "x"'],
  [`open '/home/ada/x', HOME="/Users/ada"`, `open '[local-path]', HOME="[local-path]"`],
  ['see /etc/hosts and /Users', 'see /etc/hosts and /Users'],
  ['https://example.com/home/page', 'https://example.com/home/page'],
])('hides the places of this computer in %j', (text, clean) => expect(sanitizeRuntimeMessage(text)).toBe(clean))

it('cuts a JSON value out of what stands around it', () => {
  expect(extractJsonObjectText('Loading…\n[{"a":1}] and {"b":2}\nbye')).toBe('[{"a":1}] and {"b":2}')
  expect(extractJsonObjectText('nothing here')).toBe('nothing here')
})

it('sorts version folders by number, the newest first', () => {
  const folders = ['9.0.0', '1.2', '20.1.0', '1.2.0', '18.17.0']
  // A missing part counts as 0, so `1.2` ties with `1.2.0` and the text comparison puts the longer
  // name first.
  expect(folders.toSorted(compareVersionLikeDesc)).toEqual(['20.1.0', '18.17.0', '9.0.0', '1.2.0', '1.2'])
})
