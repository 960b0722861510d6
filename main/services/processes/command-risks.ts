/** An option by its name, also shortened, as most tools accept it, and with its value after `=`. */
function isOption(token: string, ...names: string[]): boolean {
  const [given = ''] = token.split('=')
  return given.length > 2 && names.some((name) => name.startsWith(given))
}

const hasExactOption = (args: string[], names: Set<string>) =>
  args.some((token) => names.has(token.split('=')[0]!.toLowerCase()))

/** Of `-IBm pip` the letters before `m` are options of their own: gives what follows the letter. */
const afterShortOption = (token: string, before: string, letter: string) =>
  new RegExp(`^-[${before}]*${letter}(.*)$`).exec(token)?.[1]

const FIND_ACTIONS = new Set(
  '-exec -execdir -ok -okdir --exec --exec-batch -delete -fprint -fprint0 -fprintf -fls'.split(' '),
)
const EVALUATION = new Set('-e --eval -p --print -i --input-type -c --command -pe'.split(' '))
const LOADING = new Set(
  (
    '-r --require --import --loader --experimental-loader --experimental-network-imports ' +
    '--inspect --inspect-brk --inspect-wait'
  ).split(' '),
)
const PYTHON_TOOLS = new Set('pytest unittest mypy ruff black flake8 pylint isort coverage'.split(' '))
const MODULE_PATH = /^[a-z0-9-]+(?:\.[a-z0-9-]+)+\//i

/** Subcommands that fetch foreign code or run any program. */
const RISKY_SUBCOMMANDS: Record<string, string[]> = {
  poetry: ['run', 'add', 'self', 'source', 'shell', 'exec'],
  bundle: ['exec', 'add', 'plugin'],
  cargo: ['install', 'add'],
  dotnet: ['tool', 'add', 'new', 'nuget'],
  go: ['install', 'get', 'tool'],
}

/** Options before the subcommand would hide it; an option alone, such as `--version`, does nothing else. */
function hasRiskySubcommand(executable: string, args: string[]): boolean {
  const risky = RISKY_SUBCOMMANDS[executable]
  const subcommand = args[0]!.toLowerCase()
  if (!risky) return false
  return /^[-+]/.test(subcommand) ? args.length > 1 : risky.some((name) => name.startsWith(subcommand))
}

function packageScripts(args: string[]): boolean {
  const [subcommand = '', ...rest] = args.map((token) => token.toLowerCase())
  if (subcommand === 'run' || subcommand === 'run-script') return rest[0] === 'env'
  if (!['install', 'i', 'add', 'ci'].includes(subcommand)) return false
  return rest.some((token) => !token.startsWith('-') || isOption(token, '--registry'))
}

/** Only the repository's own requirement files and its own checkout install unattended. */
function pip([subcommand = '', ...rest]: string[]): boolean {
  if (['list', 'show', 'freeze', 'check', '--version', '-V'].includes(subcommand)) return false
  if (subcommand !== 'install') return true
  const tokens = rest.values()
  for (const token of tokens) {
    if (['-r', '--requirement', '-c', '--constraint', '-e', '--editable'].includes(token)) {
      const { value } = tokens.next()
      if (!value || value.includes(':')) return true
    } else if (!token.startsWith('-') || token.includes(':') || /^-[a-z]*[if]/.test(token)) return true
    else if (isOption(token, '--index-url', '--extra-index-url', '--find-links', '--trusted-host')) return true
  }
  return false
}

function python(args: string[]): boolean {
  if (hasExactOption(args, EVALUATION)) return true
  const flags = 'bBdEiIOPqsSuvx'
  if (args.some((token) => afterShortOption(token, flags, 'c') !== undefined)) return true
  const at = args.findIndex((token) => afterShortOption(token, flags, 'm') !== undefined)
  if (at < 0) return false
  const joined = afterShortOption(args[at]!, flags, 'm')
  const module = joined || args[at + 1]
  if (module === 'pip') return pip(args.slice(joined ? at + 1 : at + 2))
  return !PYTHON_TOOLS.has(module ?? '')
}

function git([subcommand = '', ...rest]: string[]): boolean {
  if (rest.some((token) => isOption(token.toLowerCase(), '--output', '--upload-pack', '--receive-pack', '--exec')))
    return true
  switch (subcommand.toLowerCase()) {
    case 'remote': {
      const action = rest.find((token) => !['-v', '--verbose'].includes(token.toLowerCase()))
      return action !== undefined && !['show', 'get-url'].includes(action.toLowerCase())
    }
    case 'branch':
    case 'tag':
      return rest.some(
        (token) =>
          /^-[a-zA-Z]*[dDfmMcCu]/.test(token) ||
          isOption(token, '--delete', '--force', '--move', '--copy') ||
          isOption(token, '--set-upstream-to', '--unset-upstream', '--edit-description'),
      )
    default:
      return false
  }
}

function go([subcommand = '', ...rest]: string[]): boolean {
  if (subcommand.toLowerCase() === 'env') return rest.includes('-w')
  return subcommand.toLowerCase() === 'run' && rest.some((token) => token.includes('@') || MODULE_PATH.test(token))
}

const RISKS: Record<string, (args: string[]) => boolean> = {
  find: (args) => hasExactOption(args, FIND_ACTIONS),
  fd: (args) => hasExactOption(args, FIND_ACTIONS) || args.some((token) => /^-[a-z]*x/i.test(token)),
  rg: (args) => hasExactOption(args, new Set(['--pre', '--pre-glob'])),
  ripgrep: (args) => hasExactOption(args, new Set(['--pre', '--pre-glob'])),
  ack: (args) => hasExactOption(args, new Set(['--pager'])),
  tree: (args) => args.some((token) => /^-[a-zA-Z]*o/.test(token)),
  node: (args) => hasExactOption(args, EVALUATION) || hasExactOption(args, LOADING),
  python,
  python3: python,
  ruby: (args) => args.some((token) => /^-[aclnpsvwW]*[er]/.test(token)),
  npm: packageScripts,
  pnpm: packageScripts,
  yarn: packageScripts,
  bun: packageScripts,
  pip,
  pip3: pip,
  go,
  make: (args) => args.some((token) => /^[a-z_]\w*=/i.test(token) || isOption(token, '--eval')),
  // A plugin's goal, as against a phase of the build, may come from anywhere.
  mvn: (args) => args.some((token) => !token.startsWith('-') && token.includes(':')),
  git,
}

function leavesRepository(token: string): boolean {
  const value = token.startsWith('-') && token.includes('=') ? token.slice(token.indexOf('=') + 1) : token
  return /^(?:\/|[a-z]:[\\/]|file:)|(?:^|\/)\.\.(?:\/|$)/i.test(value) || /=(?:\/|\.\.(?:\/|$))/.test(value)
}

/** Whether a command of an allowed tool goes further than reading, building and testing what the repository holds. */
export function needsApproval([first = '', ...args]: string[]): boolean {
  const executable = first.toLowerCase()
  if ([first, ...args].some(leavesRepository)) return true
  return args.length > 0 && (hasRiskySubcommand(executable, args) || (RISKS[executable]?.(args) ?? false))
}
