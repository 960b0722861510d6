type Risk = (args: string[]) => boolean

/** An option by its name, also shortened, as most tools accept it, and with its value after `=`. */
function isOption(token: string, ...names: string[]): boolean {
  const [given = ''] = token.split('=')
  return given.length > 2 && names.some((name) => name.startsWith(given))
}

/** Some tools take an underscore for a dash. */
const nameOf = (token: string) => token.split('=')[0]!.toLowerCase().replaceAll('_', '-')

const hasOneOf = (names: string): Risk => {
  const risky = new Set(names.split(' '))
  return (args) => args.some((token) => risky.has(nameOf(token)))
}

const findsAndActs = hasOneOf('-exec -execdir -ok -okdir --exec --exec-batch -delete -fprint -fprint0 -fprintf -fls')
const evaluates = hasOneOf('-e --eval -p --print -i --input-type -c --command -pe')
const loads = hasOneOf(
  '-r --require --import --loader --experimental-loader --experimental-network-imports ' +
    '--inspect --inspect-brk --inspect-wait',
)
const runsHelpers = hasOneOf('--pre --pre-glob --hostname-bin')

/** Subcommands that fetch foreign code, run any program, publish, or reach the user's own settings and secrets. */
const RISKY_SUBCOMMANDS: Record<string, string> = {
  bundle: 'add config exec plugin',
  cargo: 'add install login owner publish yank',
  dotnet: 'add dev-certs new nuget package tool user-secrets workload',
  go: 'get install tool',
  poetry: 'add config env exec publish run self shell source',
}

/** Options before the subcommand would hide it; an option alone, such as `--version`, does nothing else. */
function hasRiskySubcommand(executable: string, args: string[]): boolean {
  const risky = RISKY_SUBCOMMANDS[executable]
  const subcommand = args[0]!.toLowerCase()
  if (!risky) return false
  return /^[-+]/.test(subcommand) ? args.length > 1 : risky.split(' ').some((name) => name.startsWith(subcommand))
}

/** Installs only what the repository itself asks for, from where it always comes, into the repository. */
function packageScripts(args: string[]): boolean {
  const [subcommand = '', ...rest] = args.map((token) => token.toLowerCase())
  if (subcommand === 'run' || subcommand === 'run-script') return rest.find((token) => !token.startsWith('-')) === 'env'
  if (!['install', 'i', 'add', 'ci'].includes(subcommand)) return false
  return rest.some((token) => /^[^-]|:|^-\w*g/.test(token) || isOption(token, '--registry', '--global', '--location'))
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

const PYTHON_TOOLS = new Set('pytest unittest mypy ruff black flake8 pylint isort coverage'.split(' '))

/** Of `-IBm pip` the letters before `m` are options of their own: gives what follows the letter. */
const afterShortOption = (token: string, letter: string) =>
  new RegExp(`^-[abBdEiILOpPqsSuvx]*${letter}(.*)$`).exec(token)?.[1]

function python(args: string[]): boolean {
  if (evaluates(args) || args.some((token) => afterShortOption(token, 'c') !== undefined)) return true
  const at = args.findIndex((token) => afterShortOption(token, 'm') !== undefined)
  if (at < 0) return false
  const joined = afterShortOption(args[at]!, 'm')
  const [module = '', ...rest] = joined ? [joined, ...args.slice(at + 1)] : args.slice(at + 1)
  if (module === 'pip') return pip(rest)
  // It runs a module or a script as Python itself does.
  if (module === 'coverage' && rest[0] === 'run') return python(rest.slice(1))
  return !PYTHON_TOOLS.has(module) || rest.some((token) => isOption(token, '--install-types'))
}

const GIT_RISKS: Record<string, Risk> = {
  remote(args) {
    const action = args.find((token) => !['-v', '--verbose'].includes(token.toLowerCase()))
    return action !== undefined && !['show', 'get-url'].includes(action.toLowerCase())
  },
  branch: changesNames,
  tag: changesNames,
  // Onto a branch of this repository, from an address that it does not know, or over its tags.
  fetch: (args) => args.some((token) => /:|^--prune-|^-\w*P/.test(token)),
}

function changesNames(args: string[]): boolean {
  return args.some(
    (token) =>
      /^-[a-zA-Z]*[dDfmMcCu]/.test(token) ||
      isOption(token, '--delete', '--force', '--move', '--copy') ||
      isOption(token, '--set-upstream-to', '--unset-upstream', '--edit-description'),
  )
}

function git([subcommand = '', ...rest]: string[]): boolean {
  if (rest.some((token) => isOption(token.toLowerCase(), '--output', '--upload-pack', '--receive-pack', '--exec')))
    return true
  return GIT_RISKS[subcommand.toLowerCase()]?.(rest) ?? false
}

const MODULE_PATH = /^[a-z0-9-]+(?:\.[a-z0-9-]+)+\//i

function go([subcommand = '', ...rest]: string[]): boolean {
  if (rest.some((token) => /^--?(?:exec|toolexec|vettool)(?:=|$)/.test(token))) return true
  if (subcommand.toLowerCase() === 'env') return rest.some((token) => /^--?[uw](?:=|$)/.test(token))
  return subcommand.toLowerCase() === 'run' && rest.some((token) => token.includes('@') || MODULE_PATH.test(token))
}

const RISKS: Record<string, Risk> = {
  find: findsAndActs,
  fd: (args) => findsAndActs(args) || args.some((token) => /^-\w*x/i.test(token)),
  rg: runsHelpers,
  ripgrep: runsHelpers,
  ack: hasOneOf('--pager --ackrc'),
  tree: (args) => args.some((token) => /^-[a-zA-Z]*o/.test(token)),
  node: (args) => evaluates(args) || loads(args),
  python,
  python3: python,
  ruby: (args) => args.some((token) => /^-[acdhlnpsUvwWy\d]*[erS]/.test(token)),
  npm: packageScripts,
  pnpm: packageScripts,
  yarn: packageScripts,
  bun: packageScripts,
  pip,
  pip3: pip,
  go,
  make: (args) => args.some((token) => /^[^-].*=|^-[a-zA-Z]*E/.test(token) || isOption(token, '--eval')),
  // A plugin's goal, as against a phase of the build, may come from anywhere.
  mvn: (args) => args.some((token) => /^[^-].*:|^(?:site-)?deploy$/i.test(token)),
  gradle: (args) => args.some((token) => /(?:^|:)(?:publish|upload)/i.test(token)),
  dotnet: (args) => args.some((token) => token.includes('://')),
  git,
  // These fetch and install programs.
  eslint: hasOneOf('--init'),
  playwright: hasOneOf('install install-deps'),
  vitest: hasOneOf('init'),
}

/** An absolute path, or one that climbs out, wherever a tool would read it: `-f/x`, `--file=/x`, `@/x`, `a,/x`. */
const PATH_OUTSIDE = /(?:^(?:-\w+)?|[=@,])(?:\/|\.\.(?:\/|$)|[a-z]:[\\/]|file:)|\/\.\.(?:\/|$)/i

/** Whether a command of an allowed tool goes further than reading, building and testing what the repository holds. */
export function needsApproval([first = '', ...args]: string[]): boolean {
  const executable = first.toLowerCase()
  if ([first, ...args].some((token) => PATH_OUTSIDE.test(token))) return true
  return args.length > 0 && (hasRiskySubcommand(executable, args) || (RISKS[executable]?.(args) ?? false))
}
