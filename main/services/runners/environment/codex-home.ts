import { mkdtemp, readFile, realpath } from 'node:fs/promises'
import { homedir, tmpdir } from 'node:os'
import path from 'node:path'
import { toFileText, writeWhole } from '../../stores/files.ts'
import { parseJsonLine, recordOf, textOf } from '../../json.ts'
import { homeVariables, once, removeRunnerTree, writeSecureText, type RunnerMissionHome } from './temporary.ts'

/** Where the user's own Codex keeps its sign-in, settings and caches. */
export const codexFolder = (env: NodeJS.ProcessEnv, homeDir = homedir()) =>
  env['CODEX_HOME'] || path.join(homeDir, '.codex')

/** Apps and plugins belong to the user's account, so an empty home alone does not keep Codex from them. */
const SETTINGS = '[features]\napps = false\nplugins = false\n'

/** A home with nothing of the user's Codex but the sign-in: none of its settings, plugins, memories or tool servers. */
export async function createCodexMissionHome(
  env: NodeJS.ProcessEnv = process.env,
  tempRoot = tmpdir(),
): Promise<RunnerMissionHome> {
  const source = codexFolder(env)
  const sourceAuth = path.join(source, 'auth.json')
  const signIn = await readFile(sourceAuth, 'utf8').catch(() => undefined)
  const apiKey = env['OPENAI_API_KEY']?.trim()
  // Codex does not read the key from its environment, only from this file.
  const auth = signIn ?? (apiKey && JSON.stringify({ OPENAI_API_KEY: apiKey }))
  if (!auth) throw new Error('Codex authentication is unavailable for an isolated local mission.')

  const homeDir = await mkdtemp(path.join(tempRoot, 'quillon-codex-home-'))
  const missionAuth = path.join(homeDir, 'auth.json')
  try {
    await writeSecureText(homeDir, 'auth.json', auth)
    await writeSecureText(homeDir, 'config.toml', SETTINGS)
  } catch (error) {
    await removeRunnerTree(homeDir)
    throw error
  }
  return {
    homeDir,
    env: { CODEX_HOME: homeDir, ...homeVariables(homeDir) },
    redactions: [source, sourceAuth, missionAuth, homeDir, ...credentialsIn(auth)],
    cleanup: once(async () => {
      if (signIn !== undefined)
        await keepRenewedSignIn(sourceAuth, signIn, missionAuth).catch((error: Error) =>
          console.warn('[desktop] What became of the Codex sign-in could not be kept:', error.message),
        )
      await removeRunnerTree(homeDir)
    }),
  }
}

function credentialsIn(auth: string): string[] {
  const { OPENAI_API_KEY, tokens } = parseJsonLine(auth) ?? {}
  const { id_token, access_token, refresh_token } = recordOf(tokens)
  return [OPENAI_API_KEY, id_token, access_token, refresh_token].map(textOf).filter(Boolean)
}

/**
 * A run may renew the sign-in, which makes the old one worthless: thrown away with the home, it would sign the user out.
 * Only the renewed tokens are taken over, since an agent can write to this file too. A sign-in that the user changed
 * meanwhile is newer and stays.
 */
async function keepRenewedSignIn(sourceAuth: string, signIn: string, missionAuth: string) {
  const before = parseJsonLine(signIn)
  const { tokens, last_refresh } = parseJsonLine(await readFile(missionAuth, 'utf8')) ?? {}
  const account = recordOf(before?.['tokens'])['account_id']
  const isRenewed = JSON.stringify(tokens) !== JSON.stringify(before?.['tokens'])
  if (!account || !isRenewed || recordOf(tokens)['account_id'] !== account) return
  if ((await readFile(sourceAuth, 'utf8')) !== signIn) return
  await writeWhole(await realpath(sourceAuth), toFileText({ ...before, tokens, last_refresh }), 0o600)
}
