import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { thisComputer } from '../../main/programs/computer.ts'

/** Variables by which the tools find the settings and sign-ins of whoever runs the tests. */
const PERSONAL = [
  'CODEX_HOME',
  'CLAUDE_CONFIG_DIR',
  'CURSOR_CONFIG_DIR',
  'XDG_CONFIG_HOME',
  'XDG_DATA_HOME',
  'XDG_CACHE_HOME',
  'OPENAI_API_KEY',
  'ANTHROPIC_API_KEY',
  'CLAUDE_CODE_OAUTH_TOKEN',
  'CURSOR_API_KEY',
  'CURSOR_AUTH_TOKEN',
]

/** Changes the environment of this process; the result changes it back. */
function setVariables(values: Record<string, string | undefined>) {
  const before = Object.fromEntries(Object.keys(values).map((name) => [name, process.env[name]]))
  for (const [name, value] of Object.entries(values))
    if (value === undefined) delete process.env[name]
    else process.env[name] = value
  return () => void setVariables(before)
}

/** A computer with a home, a repository and temporary files of its own, and no tools but those that a test adds. */
export function toolComputer(env: Record<string, string> = {}) {
  const work = mkdtempSync(path.join(os.tmpdir(), 'tool-computer-'))
  const folder = (name: string) => {
    mkdirSync(path.join(work, name))
    return path.join(work, name)
  }
  const [bin, home, repository, temp] = [folder('bin'), folder('home'), folder('repository'), folder('temp')]
  execFileSync('git', ['init', '-q', repository])
  const own = { PATH: `${bin}${path.delimiter}${process.env['PATH']}`, HOME: home, TMPDIR: temp, SHELL: '/bin/sh' }
  const noneOfTheirs = Object.fromEntries(PERSONAL.map((name) => [name, undefined]))
  const restore = setVariables({ ...noneOfTheirs, ...own, ...env })
  return {
    home,
    repository,
    computer: { ...thisComputer, env: process.env, homeDir: home },
    /** Puts a shell script on the search path. */
    addTool(name: string, script: string) {
      const file = path.join(bin, name)
      writeFileSync(file, `#!/bin/sh\n${script}\n`, { mode: 0o755 })
      return file
    },
    /** What the program forgot to remove. */
    leftovers: () => readdirSync(temp).filter((name) => name.startsWith('quillon-')),
    dispose() {
      restore()
      rmSync(work, { recursive: true, force: true, maxRetries: 5 })
    },
  }
}
