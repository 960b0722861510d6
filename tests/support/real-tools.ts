/** Real coding-agent tools for the tests that run whole missions. */
import { execFileSync } from 'node:child_process'
import { existsSync, mkdirSync, renameSync, rmSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'

const TOOLS = {
  codex: { package: '@openai/codex', version: '0.177.3' },
  claude: { package: '@anthropic-ai/claude-code', version: '2.1.358' },
}

/** The path of a tool, which is installed into the user's cache when it is missing there. */
export function installTool(command: keyof typeof TOOLS): string {
  const tool = TOOLS[command]
  const cache = path.join(process.env['XDG_CACHE_HOME'] || path.join(os.homedir(), '.cache'), 'quillon-tools')
  const folder = path.join(cache, `${command}-${tool.version}`)
  if (!existsSync(folder)) {
    // Under another name until it is whole.
    const unfinished = `${folder}.${process.pid}`
    mkdirSync(unfinished, { recursive: true })
    const options = ['--no-audit', '--no-fund', '--loglevel=error']
    execFileSync('npm', ['install', '--prefix', unfinished, ...options, `${tool.package}@${tool.version}`])
    if (existsSync(folder)) rmSync(unfinished, { recursive: true })
    else renameSync(unfinished, folder)
  }
  return path.join(folder, 'node_modules', '.bin', command)
}
