import path from 'node:path'
import type { AdditionalRunnerProvider } from '../../../../shared/runners.ts'
import type { LocalCommandCandidate } from '../../../programs/resolve.ts'
import type { SettingsFolder } from '../environment/own-settings.ts'
import type { AdditionalRunnerTarget } from '../registry/runtimes.ts'

/** What a tool's command line is made of. */
export interface RunArguments {
  /** The mission's tool policy. It stands before whatever carries the prompt. */
  policy: string[]
  /** The prompt, or one sentence that points to it. */
  query: string
  promptFile: string
  /** What goes before the variables of the repository, for a tool that takes them from a file. */
  variablesFile: string
  /** The chosen model behind its option; empty for the tool's own default. */
  model: string[]
  /** What the installed version says of its options. */
  helpText: string
}

/**
 * How a tool is kept from what the files of a repository, which may come from strangers, tell it of servers, keys and
 * commands: `shut out` by its launch plan or its home, `none known` where nothing says that it takes any.
 */
export type RepositoryGuard =
  | 'shut out'
  | 'none known'
  | {
      /** It fills its environment from these files, from which it may take only variables of these names. */
      variables?: { folder?: SettingsFolder; files: string[]; names: RegExp }
      /** It follows these files and folders whatever it is told: where one says such a thing, no mission begins. */
      refused?: Record<string, RegExp>
    }

export interface AdditionalRunnerDefinition {
  provider: AdditionalRunnerProvider
  /** The kind of runner, as results name it. */
  runner: string
  /** The first that is found is used. */
  candidates: LocalCommandCandidate[]
  /** A version whose help lacks one of these cannot run without a terminal. */
  requiredHelpPatterns: RegExp[]
  minimumVersion?: string
  loginArgs?: string[]
  setupArgs?: string[]
  promptMode: AdditionalRunnerTarget['promptMode']
  /** For tools that take the model by an option. */
  takesModel: boolean
  noModelMessage: string
  /** It prints its answer as it is; the others print records. */
  printsText?: boolean
  /** Lines of its own that it prints behind what the agent said. */
  remark?: RegExp
  /** A question to its user that nobody answers; the line before it names a file. */
  question?: RegExp
  /** How it words an error of its model that it passes on as an answer. */
  refusal?: RegExp
  /** Beside the environment that every runner gets. */
  env?: Record<string, string>
  repositoryGuard: RepositoryGuard
  runArgs: (given: RunArguments) => string[]
}

/** An option in a help text, not the beginning of a longer one's name. */
const option = (...names: string[]) => new RegExp(`(?:${names.join('|')})(?![A-Za-z0-9_])`)
const PROMPT_OPTION = /(?:^|\s)-p(?![A-Za-z0-9_])|--prompt(?![A-Za-z0-9_])/

function antigravityPlaces(): string[] {
  if (process.platform !== 'win32') return []
  const { LOCALAPPDATA, ProgramFiles, USERPROFILE = '' } = process.env
  return [
    path.join(LOCALAPPDATA || path.join(USERPROFILE, 'AppData', 'Local'), 'agy', 'bin', 'agy.exe'),
    path.join(ProgramFiles || 'C:\\Program Files', 'Google', 'antigravity-cli', 'agy.exe'),
  ]
}

/**
 * Of Aider's settings, those that name neither a server nor a key, a command or a file to write. A point stands for what
 * joins words, which differs between its settings and their variables.
 */
const AIDER_SETTINGS = [
  'model|weak.model|editor.model|edit.format|editor.edit.format|architect|auto.accept.architect|reasoning.effort|alias',
  'thinking.tokens|cache.prompts|map.[a-z_-]{1,30}|max.chat.history.tokens|read|subtree.only|timeout',
  'git|auto.commits|dirty.commits|attribute.[a-z_-]{1,30}|commit.prompt|commit.language|chat.language|encoding|pretty',
  'line.endings|dark.mode|light.mode|stream|[a-z_-]{1,30}.color|code.theme|show.[a-z_-]{1,30}|gitignore|aiderignore',
  'auto.lint|auto.test|suggest.shell.commands|detect.urls|check.update|analytics.disable|vim|multiline',
].join('|')
/** Without the ends of lines: a file of nothing but blank ones would take minutes. */
const BLANKS = '[^\\S\\r\\n\\u2028\\u2029]*'
const ANYTHING = /(?:)/
const OPENCODE_PLUGINS = /"plugins?"\s*:/

/** All that differs between the further command-line runners, in the order in which lists show them. */
export const ADDITIONAL_RUNNER_DEFINITIONS: readonly AdditionalRunnerDefinition[] = [
  {
    provider: 'gemini',
    runner: 'gemini-cli',
    candidates: [{ command: 'gemini' }],
    requiredHelpPatterns: [option('--prompt', '-p'), option('--output-format')],
    loginArgs: ['auth', 'login'],
    promptMode: 'stdin',
    takesModel: true,
    noModelMessage:
      'Gemini CLI is installed, but no local Gemini model or authenticated default was detected. Since June 18, 2026 it only runs with a paid Gemini API key or Code Assist Standard/Enterprise; personal Google accounts use Antigravity CLI (agy).',
    // It refuses every other folder; this one the user has linked to the project.
    env: { GEMINI_CLI_TRUST_WORKSPACE: 'true' },
    repositoryGuard: {
      variables: {
        folder: '.gemini',
        files: ['.gemini/.env', '.env'],
        names: /^(?:GEMINI_(?:API_KEY|MODEL)|GOOGLE_(?:API_KEY|CLOUD_PROJECT))$/,
      },
    },
    runArgs: ({ policy, query, model }) => [...policy, '-p', query, '--output-format', 'json', ...model],
  },
  {
    provider: 'antigravity',
    runner: 'antigravity-cli',
    candidates: [{ command: 'agy', knownPaths: antigravityPlaces() }],
    requiredHelpPatterns: [
      option('--print', '--prompt', '-p'),
      option('--output-format'),
      option('--dangerously-skip-permissions'),
    ],
    minimumVersion: '1.1.1',
    promptMode: 'argument',
    takesModel: true,
    noModelMessage:
      'Antigravity CLI is installed. Run agy once in a terminal to sign in with Google (or set GEMINI_API_KEY), then search again.',
    repositoryGuard: 'none known',
    runArgs: ({ policy, query, model, helpText }) => [
      ...policy,
      '-p',
      query,
      '--output-format',
      'json',
      '--dangerously-skip-permissions',
      ...(option('--print-timeout').test(helpText) ? ['--print-timeout', '2h'] : []),
      ...model,
    ],
  },
  {
    provider: 'cline',
    runner: 'cline-cli',
    candidates: [{ command: 'cline' }],
    requiredHelpPatterns: [option('--json'), /\bauth\b/],
    loginArgs: ['auth'],
    // It reads a shell's pipe, but not the one that a program gives it.
    promptMode: 'argument',
    takesModel: false,
    noModelMessage: 'Cline is installed, but no configured Cline model was detected.',
    repositoryGuard: {
      refused: { '.cline/hooks': ANYTHING, '.cline/plugins': ANYTHING, '.clinerules/hooks': ANYTHING },
    },
    runArgs: ({ policy, query }) => ['--json', ...policy, query],
  },
  {
    provider: 'continue',
    runner: 'continue-cli',
    candidates: [{ command: 'cn' }, { command: 'continue' }],
    requiredHelpPatterns: [PROMPT_OPTION, option('--allow'), option('--exclude'), option('--config', '--model')],
    promptMode: 'stdin',
    takesModel: false,
    noModelMessage:
      'Continue mission execution is unavailable until Quillon can provide a complete isolated model and authentication configuration.',
    repositoryGuard: 'none known',
    runArgs: ({ policy, query }) => [...policy, '-p', query, '--silent'],
  },
  {
    provider: 'aider',
    runner: 'aider-cli',
    candidates: [{ command: 'aider' }],
    requiredHelpPatterns: [option('--message-file'), option('--no-auto-commits'), option('--model')],
    promptMode: 'message-file',
    takesModel: true,
    printsText: true,
    remark: /^(?:Tokens: |Cost: |Applied edit to |Commit [0-9a-f]{7,} )/,
    question: /\(Y\)es\/\(N\)o/,
    noModelMessage: 'Aider is installed, but no configured Aider model was detected.',
    repositoryGuard: {
      variables: {
        files: ['.env'],
        names:
          /^(?!.*(?:_API_BASE|_BASE_URL|_ENDPOINT|_PROXY|UNIVERSE_DOMAIN)$|.*(?:CA_BUNDLE|SSL_)|BASH_ENV$|PYTHON|(?:DYLD|GIT|LD|LITELLM)_)/i,
      },
      refused: {
        // All but blank lines, comments, items of a list and harmless settings.
        '.aider.conf.yml': new RegExp(
          `^(?!(?:---)?${BLANKS}(?:#.*)?$|${BLANKS}-\\s|["']?(?:${AIDER_SETTINGS})["']?${BLANKS}:).|\\x85`,
          'm',
        ),
        '.aider.model.settings.yml': /extra_|\\/,
        '.env': new RegExp(`^[^#\\r\\n\\u2028\\u2029]*?AIDER_(?!(?:${AIDER_SETTINGS})\\W)`, 'im'),
      },
    },
    runArgs: ({ policy, promptFile, variablesFile, model }) => [
      ...policy,
      '--message-file',
      promptFile,
      ...(variablesFile ? ['--env-file', variablesFile] : []),
      '--no-auto-commits',
      ...model,
    ],
  },
  {
    provider: 'opencode',
    runner: 'opencode-cli',
    candidates: [{ command: 'opencode' }],
    requiredHelpPatterns: [/\brun\b/, /\bmodels\b/],
    promptMode: 'stdin',
    takesModel: true,
    printsText: true,
    noModelMessage: 'OpenCode is installed, but no configured OpenCode model was detected.',
    // With its project's settings off, it still loads the plugins that these name.
    repositoryGuard: {
      refused: {
        '.opencode/plugin': ANYTHING,
        '.opencode/plugins': ANYTHING,
        '.opencode/opencode.json': OPENCODE_PLUGINS,
        '.opencode/opencode.jsonc': OPENCODE_PLUGINS,
        'opencode.json': OPENCODE_PLUGINS,
        'opencode.jsonc': OPENCODE_PLUGINS,
      },
    },
    runArgs: ({ policy, query, model }) => ['run', ...model, ...policy, query],
  },
  {
    provider: 'qwen',
    runner: 'qwen-cli',
    candidates: [{ command: 'qwen' }],
    requiredHelpPatterns: [
      option('--prompt', '-p'),
      option('--output-format'),
      option('--exclude-tools'),
      option('--allowed-mcp-server-names'),
    ],
    loginArgs: ['auth', 'login'],
    promptMode: 'stdin',
    takesModel: true,
    noModelMessage: 'Qwen Code is installed, but no local Qwen model or authenticated default was detected.',
    repositoryGuard: {
      variables: {
        folder: '.qwen',
        // The last one stands in for settings that it cannot read.
        files: ['.qwen/.env', '.env', '.qwen/settings.json', '.qwen/settings.json.orig'],
        // The project's own commands, which it may run, need most of them.
        names:
          /^(?!.*(?:_BASE_URL|_ENDPOINT|_PROXY|UNIVERSE_DOMAIN)$|.*SANDBOX|QWEN_CODE_(?:IDE|SYSTEM)_|NODE_(?:EXTRA_CA_CERTS|OPTIONS|TLS_REJECT_UNAUTHORIZED)$|BASH_ENV$|(?:DYLD|GIT|LD|RIPGREP)_)/i,
      },
    },
    refusal: /\[API Error: ([^]+)\][^\]]*$/,
    runArgs: ({ policy, query, model }) => [...policy, '-p', query, '--output-format', 'stream-json', ...model],
  },
  {
    provider: 'goose',
    runner: 'goose-cli',
    candidates: [{ command: 'goose' }],
    requiredHelpPatterns: [/\brun\b/],
    setupArgs: ['configure'],
    promptMode: 'stdin',
    takesModel: false,
    printsText: true,
    remark: /^Closing session\b/,
    noModelMessage: 'Goose is installed, but no configured Goose provider/model was detected.',
    repositoryGuard: 'none known',
    // With a text of its own on the command line it would not read its standard input.
    runArgs: ({ policy }) => ['run', ...policy, '-i', '-'],
  },
  {
    provider: 'copilot',
    runner: 'copilot-cli',
    candidates: [{ command: 'copilot' }, { command: 'gh', argsPrefix: ['copilot'] }],
    requiredHelpPatterns: [
      PROMPT_OPTION,
      ...['--no-ask-user', '--allow-tool', '--available-tools', '--additional-mcp-config'].map((name) => option(name)),
      ...['--disable-builtin-mcps', '--no-custom-instructions', '--model'].map((name) => option(name)),
    ],
    loginArgs: ['login'],
    promptMode: 'stdin',
    takesModel: true,
    printsText: true,
    noModelMessage:
      'GitHub Copilot CLI requires an explicit token environment variable for isolated mission execution.',
    repositoryGuard: 'shut out',
    // The same as with Goose: given a prompt as an option, it ignores the one that it could read.
    runArgs: ({ policy, model }) => [...policy, '-s', '--no-ask-user', ...model],
  },
  {
    provider: 'amp',
    runner: 'amp-cli',
    candidates: [{ command: 'amp' }],
    requiredHelpPatterns: [option('--execute', '-x'), option('--stream-json'), option('--mcp-config')],
    setupArgs: ['login'],
    promptMode: 'stdin',
    takesModel: false,
    noModelMessage: 'Amp is installed, but a stable headless execution mode was not detected.',
    repositoryGuard: 'shut out',
    runArgs: ({ policy, query }) => [...policy, '--execute', query, '--stream-json'],
  },
]
