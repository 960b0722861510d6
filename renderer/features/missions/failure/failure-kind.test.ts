/*
 * Checks by sample messages which kind of failure each is sorted into, or that none is found.
 */
import { expect, it } from 'vitest'
import { failureKindOf } from './failure-kind.ts'

// The 404 sample is a 'model' failure because "model" comes after the number; the pattern doesn't
// take a 404 alone. `undefined` can come about in two ways that look the same here: a recognized
// sentence without a kind, or words that no pattern fits.
it.each([
  ['The local repository "shop", which is linked to this Quillon project, is missing on this computer.', 'folder'],
  ['The selected local runner cannot prove that native tools are limited to this mission policy.', 'tools'],
  ['Codex authentication is unavailable for an isolated local mission.', 'signedOut'],
  ['unexpected status 401 Unauthorized: invalid x-api-key, url: http://127.0.0.1:1/v1/responses', 'signedOut'],
  ['Invalid API key · Fix external API key', 'signedOut'],
  ['exceeded retry limit, last status: 429 Too Many Requests', 'quota'],
  ["You've hit your usage limit. Try again at 5 pm.", 'quota'],
  ['API Error: Request rejected (429) · You exceeded your current quota, please check your plan.', 'quota'],
  ['unexpected status 404 Not Found: model: claude-opus-4-6, url: http://127.0.0.1:1/v1/responses', 'model'],
  ["There's an issue with the selected model (opus). It may not exist or you may not have access to it.", 'model'],
  ['The local runner did not answer in time.', undefined],
  ['Claude Code exited with code 1', undefined],
])('knows what helps: %s', (message, kind) => expect(failureKindOf(message)).toBe(kind))
