import type { LocalRunnerProvider } from '../../../../shared/runners.ts'
import { homeVariables } from './temporary.ts'

/** All that a runner may see of the program's own environment. */
const SYSTEM_KEYS = [
  'PATH',
  'Path',
  'PATHEXT',
  'SystemRoot',
  'WINDIR',
  'ComSpec',
  'LANG',
  'LANGUAGE',
  'LC_ALL',
  'LC_CTYPE',
  'LC_MESSAGES',
  'TMPDIR',
  'TMP',
  'TEMP',
  'SSL_CERT_FILE',
  'SSL_CERT_DIR',
  'NODE_EXTRA_CA_CERTS',
  'HTTP_PROXY',
  'HTTPS_PROXY',
  'NO_PROXY',
  'http_proxy',
  'https_proxy',
  'no_proxy',
  // The macOS keychain finds a sign-in by the account's name.
  'XDG_RUNTIME_DIR',
  'USER',
  'LOGNAME',
]
const HOME_KEYS = [
  'HOME',
  'USERPROFILE',
  'APPDATA',
  'LOCALAPPDATA',
  'XDG_CONFIG_HOME',
  'XDG_DATA_HOME',
  'XDG_CACHE_HOME',
]

const CREDENTIAL_KEYS: Partial<Record<LocalRunnerProvider, string[]>> = {
  codex: ['OPENAI_API_KEY'],
  cursor: ['CURSOR_API_KEY', 'CURSOR_AUTH_TOKEN'],
  claude: ['ANTHROPIC_API_KEY', 'CLAUDE_CODE_OAUTH_TOKEN'],
  gemini: ['GEMINI_API_KEY', 'GOOGLE_API_KEY'],
  // The bus leads to the system keyring, where its ordinary sign-in is kept on Linux.
  antigravity: ['GEMINI_API_KEY', 'GOOGLE_GEMINI_BASE_URL', 'DBUS_SESSION_BUS_ADDRESS'],
  continue: ['CONTINUE_API_KEY'],
  opencode: ['OPENCODE_API_KEY'],
  qwen: ['DASHSCOPE_API_KEY', 'QWEN_API_KEY'],
  amp: ['AMP_API_KEY'],
  copilot: ['COPILOT_GITHUB_TOKEN', 'GH_TOKEN', 'GITHUB_TOKEN'],
  cline: ['CLINE_API_KEY'],
  aider: ['AIDER_API_KEY', 'OPENAI_API_KEY', 'ANTHROPIC_API_KEY'],
}

/** All that a launch plan may set. */
const MISSION_KEYS = [
  'QUILLON_MISSION_MCP_TOKEN',
  'QUILLON_MISSION_MCP_URL',
  'COPILOT_HOME',
  'COPILOT_CACHE_HOME',
  'AMP_URL',
  'OPENCODE_CONFIG_CONTENT',
  'OPENCODE_DISABLE_PROJECT_CONFIG',
  'GEMINI_CLI_SYSTEM_SETTINGS_PATH',
  'QWEN_CODE_SYSTEM_SETTINGS_PATH',
]

const SECRET_ENV_KEY = /_(TOKEN|KEY|SECRET|PASSWORD)$/i
const TELLING_KEY = /HOME|CONFIG|PATH|PROXY|CERT|URL/i
/** `NO_PROXY=*` would blank out every asterisk of the output. */
const MIN_TELLING_CHARS = 4

export interface LocalRunnerEnvironment {
  env: Record<string, string>
  /** Values that the runner may know but nobody else, longest first. */
  redactions: string[]
}

interface EnvironmentInput {
  provider: LocalRunnerProvider
  baseEnv?: NodeJS.ProcessEnv
  /** A disposable home for the runner. */
  homeDir?: string
  /** The variables of the launch plan. */
  missionEnv?: Record<string, string>
}

export const providerCredentialKeys = (provider: LocalRunnerProvider) => CREDENTIAL_KEYS[provider] ?? []

/** Builds a runner's whole environment from a list of what it may see. */
export function buildLocalRunnerEnvironment(input: EnvironmentInput): LocalRunnerEnvironment {
  const { provider, baseEnv = process.env, homeDir, missionEnv = {} } = input
  const env: Record<string, string> = {}
  const redactions = new Set<string>()
  const set = (key: string, value: string | undefined, isCredential = false) => {
    if (!value) return
    env[key] = value
    if (isCredential || SECRET_ENV_KEY.test(key)) redactions.add(value)
    else if (TELLING_KEY.test(key) && value.length >= MIN_TELLING_CHARS) redactions.add(value)
  }

  const hasOwnHome = provider === 'codex' || (homeDir && (provider === 'cursor' || provider === 'copilot'))
  for (const key of [...SYSTEM_KEYS, ...(hasOwnHome ? [] : HOME_KEYS)]) set(key, baseEnv[key])
  if (homeDir) {
    Object.assign(env, homeVariables(homeDir))
    redactions.add(homeDir)
  }
  for (const key of providerCredentialKeys(provider)) set(key, baseEnv[key], true)
  for (const key of MISSION_KEYS) set(key, missionEnv[key])
  return { env, redactions: [...redactions].sort((a, b) => b.length - a.length) }
}
