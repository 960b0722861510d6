/**
 * What the main process says of runners, models and runs, as it stores and sends it: in English. The page knows these
 * sentences again and shows them in its reader's language; a name in braces stands for any words. The first that fits
 * counts.
 */
export const RUNNER_MESSAGES = {
  connect: 'Connect',
  setUp: 'Setup',
  start: 'Start',

  claudeNotFound: 'Claude Code runner was not found on this machine.',
  notFound: '{{app}} was not found on this machine.',
  codexNotFound: 'Codex CLI not found or not executable.',
  notExecutableHere: '{{app}} is not executable on this machine.',
  notExecutable: '{{app}} is not executable.',
  notHeadless: '{{app}} is installed, but required headless execution flags were not detected.',
  cursorNotHeadless: 'Cursor Agent CLI is installed, but headless execution flags are unavailable.',
  tooOld:
    '{{app}} is older than {{minimum}}, the first version that runs missions without a terminal. Update it, then search again.',
  notStartable: '{{app}} could not be started from the chosen location.',
  notClaude: 'The chosen file is not Claude Code (its --version does not mention Claude Code).',

  codexNoModel: 'Codex model catalog did not return any ready local model.',
  codexNoCatalog: 'Codex model catalog unavailable.',
  claudeNoModelYet:
    'Claude Code is signed in, but no local model was detected yet. Run Claude Code once to populate the catalog.',
  claudeNoModel: 'Claude Code is installed, but no local Claude Code model was detected yet.',
  claudeUnverified: 'Claude Code sign-in status could not be verified.',
  cursorNoModel: 'Cursor Agent did not report any ready model for this account.',
  geminiNoModel:
    'Gemini CLI is installed, but no local Gemini model or authenticated default was detected. Since June 18, 2026 it only runs with a paid Gemini API key or Code Assist Standard/Enterprise; personal Google accounts use Antigravity CLI (agy).',
  antigravityNoModel:
    'Antigravity CLI is installed. Run agy once in a terminal to sign in with Google (or set GEMINI_API_KEY), then search again.',
  continueNoModel:
    'Continue mission execution is unavailable until Quillon can provide a complete isolated model and authentication configuration.',
  qwenNoModel: 'Qwen Code is installed, but no local Qwen model or authenticated default was detected.',
  gooseNoModel: 'Goose is installed, but no configured Goose provider/model was detected.',
  copilotNoToken: 'GitHub Copilot CLI requires an explicit token environment variable for isolated mission execution.',
  ampNotHeadless: 'Amp is installed, but a stable headless execution mode was not detected.',
  noConfiguredModel: '{{app}} is installed, but no configured {{app}} model was detected.',

  lmStudioNoModel: 'LM Studio is running, but no loaded model was reported.',
  lmStudioStopped: 'Start the LM Studio local server to use its loaded models.',
  lmStudioMissing: 'LM Studio local server was not detected.',
  ollamaNoModel: 'Ollama is running, but no chat model is installed. Run "ollama pull <model>", then refresh.',
  ollamaStopped: 'Ollama is installed but not running. Start it to use its local models.',
  ollamaMissing: 'Ollama was not detected.',
  anythingLlmNoKey: 'AnythingLLM is running. Add a local API key to share its workspaces.',
  anythingLlmMissing: 'AnythingLLM local API was not detected.',
  anythingLlmRefused: 'AnythingLLM requires a valid local API key.',
  anythingLlmNoWorkspace: 'No ready AnythingLLM workspace was reported.',
  serverSilent: 'Local API request timed out.',
  serverUnavailable: 'Local API is unavailable.',
  commandFailed: 'Command failed: {{command}}',

  cursorModelWithEffort: 'Detected by Cursor Agent. Reasoning is selected separately.',
  cursorModel: 'Detected by Cursor Agent.',
  claudeModelUsed: 'Detected from local Claude Code sessions.',
  claudeModelOffered: 'Offered by the installed Claude Code; not used on this computer yet.',
  lmStudioModelLoaded: 'Loaded in LM Studio.',
  lmStudioModel: 'Reported by LM Studio local server.',
  anythingLlmModel: 'AnythingLLM workspace ready locally.',
  ollamaCloudModel: 'Ollama cloud model (needs "ollama signin").',
  ollamaModel: 'Installed in Ollama.',
  ollamaModelOfSize: 'Installed in Ollama. {{size}}',
  modelListed: 'Detected from {{app}} model catalog.',
  modelInSettings: 'Detected from {{app}} local settings.',
  modelConfigured: 'Detected from {{app}} local configuration.',
  modelOfApp: 'Uses the {{app}} configured model: {{model}}.',
  modelByDefault: 'Uses {{app}} authenticated local default.',

  noRepository: 'No authorized local repository is linked to this Quillon project.',
  repositoryMissing:
    'The local repository "{{name}}", which is linked to this Quillon project, is missing on this computer.',
  repositoryGone: 'Linked local repository is missing or no longer authorized.',
  notRecoverable: 'Mission is no longer recoverable from Quillon Cloud.',
  mayStillRun: 'The cancelled mission may still have a local runner. Restart the computer before confirming its stop.',
  markedFailed: 'Interrupted local execution was marked failed by the user.',
  stopped: 'Local mission was stopped after the local runner and temporary mission resources were cleaned up.',
  runnerSilent: 'The local runner did not answer in time.',
  folderGone: 'The local mission cannot resume because its authorized repository is unavailable.',
  tooLong: '{{app}} cannot receive a mission this long on this computer. Shorten it or choose another coding app.',
  tooLongOnWindows: '{{app}} cannot receive a mission this long on Windows.',
  repositoryOrders:
    '{{app}} would follow "{{file}}" of this repository, which may run commands or send your key elsewhere. Take that out, or choose another coding app.',
  toolError: 'The tool reported an error.',
  notSignedIn: '{{app}} authentication is unavailable for an isolated local mission.',
  exited: '{{app}} exited with code {{code}}',
  noCursorModel: 'No ready Cursor Agent model is selected.',
  cursorModelNotReady: 'Selected Cursor Agent model is not reported ready by Cursor Agent.',
  noModel: 'No ready {{app}} model is selected.',
  policyNotEnforced: 'The selected local runner cannot enforce this mission tool policy.',
  toolsNotLimited: 'The selected local runner cannot prove that native tools are limited to this mission policy.',
  toolsNotWithheld:
    'The selected local runner cannot prove a no-tools mission is isolated from native and MCP capabilities.',
  runnerChanged: 'The local runner fingerprint changed and the mission policy must be reviewed before launch.',
  runnerChangedSinceClaim: 'The local runner fingerprint or tool controls changed since this mission was claimed.',
  runnerChangedAtLaunch: 'The local runner probe changed after claim; the mission must be reviewed before launch.',
  resultRefused: 'Quillon Cloud refused this result: {{reason}}',
  resultNotTaken: 'Quillon Cloud did not take the mission result in time.',
  resultNotSent: 'Mission result delivery failed.',
  failed: 'Local execution failed.',
} as const

/**
 * The union of the table's keys: after a rename, code that still uses the old name no longer
 * compiles.
 */
export type RunnerMessageName = keyof typeof RUNNER_MESSAGES

/** A longer one is what a tool printed. */
const MAX_CHARS = 1_000

/** A name that comes again in the same sentence stands for the same words. */
function patternOf(message: string): RegExp {
  // Created anew for each sentence, because a name ties words together within one sentence only.
  const known = new Set<string>()
  // Escaping has to come first: done second, it would also escape the groups inserted here. Braces
  // are not among the escaped characters, so the second replacement still finds its placeholders.
  // `{{app}} is not executable.` becomes `{{app}} is not executable\.` and then `(?<app>.+?) is
  // not executable\.`.
  const source = message.replace(/[\\^$.*+?()[\]|]/g, '\\$&').replace(/\{\{(\w+)\}\}/g, (_, name: string) => {
    // Read before the name is added below; the other way round, even the first occurrence would
    // become a reference with no group behind it.
    const isKnown = known.has(name)
    known.add(name)
    // The first occurrence captures and later ones refer back, since two groups of one name in a
    // sequence are a syntax error. `Goose is installed, but no configured Goose model was
    // detected.` fits `noConfiguredModel`; with `Amp` in second place it does not. `.+?` needs at
    // least one character, so an empty name never fits.
    return isKnown ? `\\k<${name}>` : `(?<${name}>.+?)`
  })
  // The anchors demand the whole message and make the lazy groups stretch: without `$`, `Command
  // failed: git status` would capture just `g`. The `s` flag lets the dot cross line breaks inside
  // the captured words.
  return new RegExp(`^${source}$`, 's')
}

/**
 * Compiled once, when the module loads. The table's written order is kept, and it decides between
 * overlapping sentences: `Claude Code runner was not found on this machine.` fits both
 * `claudeNotFound` and `notFound`, and with the general one first the result would name an app
 * called `Claude Code runner`. Put a sentence with placeholders below the fixed ones that it also
 * fits. The cast is there because `Object.entries` types its keys as plain strings.
 */
const PATTERNS = Object.entries(RUNNER_MESSAGES).map(
  ([name, message]) => [name as RunnerMessageName, patternOf(message)] as const,
)

/** Which of these sentences a message is, with the words that it names; nothing for any other. */
export function recognizeRunnerMessage(message: string) {
  // Comes before the patterns, which bounds the backtracking that lazy groups can cause on long
  // text. Exactly 1,000 characters are still tried; 1,001 are not.
  if (message.length > MAX_CHARS) return undefined
  for (const [name, pattern] of PATTERNS) {
    // Without a `g` or `y` flag, `exec` starts at the beginning each time, so the shared patterns
    // carry no position from one call to the next.
    const found = pattern.exec(message)
    // `Codex exited with code 1` gives `exited` with `app` as `Codex` and `code` as the string
    // `1`. For a sentence without placeholders `words` is undefined.
    if (found) return { name, words: found.groups }
  }
  // An unknown message, the empty one included, is a normal outcome and not an error.
  return undefined
}
