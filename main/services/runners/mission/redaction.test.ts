/*
 * Runs texts through redactCodexOutput with one shared context and compares the whole result, so a
 * row shows both what is replaced and what must stay. The last test guards the running time of the
 * patterns on long input.
 */
import { expect, it } from 'vitest'
import { redactCodexOutput } from './redaction.ts'

/**
 * The token overlaps with the bearer line, so the longer value must be replaced first. SHORT is
 * below the minimum length: otherwise the "*" in "2 * 3" would vanish.
 */
const context = {
  repository: { path: '/home/ada/atlas' },
  executablePath: '/opt/codex',
  toolPlan: {
    env: { QUILLON_MISSION_MCP_TOKEN: 'lease-1', SETTINGS: '/x/quillon-mission-tools-a/s.json', SHORT: '*' },
    redactions: ['lease-1', 'Bearer lease-1', 'https://cloud.test/mcp'],
  },
  redactions: ['C:\\Users\\ada\\.config'],
}

it.each([
  ['/home/ada/atlas/a.ts run by /opt/codex', '[authorized-repo]/a.ts run by [local-codex-binary]'],
  [
    'Bearer lease-1 and lease-1 at https://cloud.test/mcp',
    '[redacted-authorization] and [redacted-secret] at [mission-gateway]',
  ],
  ['/x/quillon-mission-tools-a/s.json is 2 * 3', '[mission-temp] is 2 * 3'],
  ['C:/Users/ada/.config/x', '[redacted-secret]/x'],
  ['OPENAI_API_KEY=sk-1 "GH_TOKEN": "gh1"', '[redacted-secret] "[redacted-secret]"'],
  ['Authorization: Bearer abc, authorization: Basic YTpi', '[redacted-authorization] [redacted-authorization]'],
  [
    '{"apiKey":"k1","token":"t1"} {\\"apiKey\\":\\"k1\\"}',
    '{"[redacted-authorization]","[redacted-secret]"} {\\"[redacted-authorization]"}',
  ],
  ['bearer 12345678901 bearer 123456789012', 'bearer 12345678901 [redacted-authorization]'],
  ['see https://h/a?x=1&signature=s or https://h/mcp/mission/1', 'see [mission-gateway] or [mission-gateway]'],
  ['git clone https://ada:pw@github.test/a.git', 'git clone https://github.test/a.git'],
  ['/private/tmp/a/quillon-runner-x/y /tmp/other', '[mission-temp] /tmp/other'],
  ['/home/eve/.codex/auth.json', '/home/eve[codex-auth-config]'],
  ['ws://127.0.0.1:90/a. ws://localhost:90', '[local-codex-server]. ws://localhost:90'],
  [
    'D:\\work\\a E:/b https://docs.test/a?b=c 5 tokens: 7',
    '[local-path] [local-path] https://docs.test/a?b=c 5 tokens: 7',
  ],
])('cleans %s', (text, clean) => {
  expect(redactCodexOutput(text, context)).toBe(clean)
})

it('takes no longer for a text without a break than for another', () => {
  // CPU time of this process, so that other programs on a busy machine do not count.
  const before = process.cpuUsage()
  // Pieces that keep starting a match, at about 200,000 characters for each text.
  for (const piece of ['a.', 'A_', '/tmp', 'http://', 'token'])
    redactCodexOutput(piece.repeat(200_000 / piece.length), context)
  // Some milliseconds; looking again from every place would take ten seconds.
  expect(process.cpuUsage(before).user / 1000).toBeLessThan(2_000)
})
