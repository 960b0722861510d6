import { mkdtemp } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { homeVariables, mkdirSecure, once, removeRunnerTree, type RunnerMissionHome } from './temporary.ts'

/** An empty home: GitHub Copilot keeps all its personal settings there, and signs in by its token variables alone. */
export async function createCopilotMissionHome(tempRoot = tmpdir()): Promise<RunnerMissionHome> {
  const root = await mkdtemp(path.join(tempRoot, 'quillon-runner-'))
  const homeDir = path.join(root, 'copilot-home')
  const cacheDir = path.join(root, 'copilot-cache')
  await Promise.all([homeDir, cacheDir].map(mkdirSecure))
  return {
    homeDir,
    env: { COPILOT_HOME: homeDir, COPILOT_CACHE_HOME: cacheDir, ...homeVariables(homeDir) },
    redactions: [root, homeDir, cacheDir],
    cleanup: once(() => removeRunnerTree(root)),
  }
}
