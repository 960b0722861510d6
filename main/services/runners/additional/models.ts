/*
 * Works out which models an installed tool can run with, going by a table of places to look. The
 * configured model is sought first, in variables and then in files of the home folder, but a list
 * that the tool prints itself takes precedence over it. Only when neither gives a model does a
 * sign-in count, and then the tool is offered with its own default. An empty array means that the
 * tool can't be used yet. The table decides which of these steps apply to a tool: what it leaves
 * out is passed over.
 */
import path from 'node:path'
import {
  type AdditionalRunnerProvider,
  type LocalRunnerModelOption,
  REASONING_EFFORTS,
} from '../../../../shared/runners.ts'
import type { Computer } from '../../../programs/computer.ts'
import type { AdditionalRunnerDiscovery } from './discovery.ts'
import { EFFORT_TEXTS, modelDisplayName } from '../model-ids.ts'
import { extractModelsFromText, modelsInSettings, normalizeModelToken } from './model-texts.ts'

/**
 * For each command, not for all together: a tool with three listings may take 90 seconds, as they
 * run one after another.
 */
const LISTING_MS = 30_000
const MAX_MODELS = 60
const MAX_LISTING_BYTES = 4 * 1024 ** 2

const DEFAULT_REASONING = REASONING_EFFORTS.map((effort) => ({ effort, description: EFFORT_TEXTS[effort] }))

/** Where one tool's models may be found; the first place that knows one decides. */
interface ModelPlaces {
  /** Commands that list models, for versions that have them. */
  listings?: string[][]
  /**
   * In order of preference; the first that holds a usable id wins, and then no file is read for
   * one.
   */
  variables?: string[]
  /** In the user's home folder. */
  files?: string[]
  /**
   * Tried in this order on the raw text of each file; the first group of a match is the model.
   */
  keys?: RegExp[]
  /** The tool runs with the model of its own settings: that one can be shown, not chosen. */
  isFixed?: boolean
  /** With one of these it can run with its own default. */
  signIn?: { variables?: string[]; files?: string[]; source: string; description: string }
  /** Without one of these nothing else counts. */
  requiredVariables?: string[]
  listed?: [source: string, description: string]
  configured?: [source: string, description: string]
  /**
   * Offers the reasoning efforts with each named model, though never with the value “default”.
   */
  reasons?: boolean
}

/**
 * Searches the text without parsing it, at any depth. A key whose value is an object doesn't
 * match: in {"model": {"name": "x"}} only jsonKey('name') finds x.
 */
const jsonKey = (name: string) => new RegExp(`"${name}" *: *"([^"]+)"`)
/**
 * Neither tied to the start of a line nor to the case of letters, so that “model” also finds
 * gpt-4o in “GOOSE_MODEL: gpt-4o”. The value ends at the first character that an id can't have,
 * such as a quote or a space.
 */
const yamlKey = (name: string) => new RegExp(`${name} *: *["']?([A-Za-z0-9._:/+-]+)`, 'i')
const COPILOT_TOKENS = ['COPILOT_GITHUB_TOKEN', 'GH_TOKEN', 'GITHUB_TOKEN']

/**
 * The type demands an entry for each provider except “continue”, which discoverModels must turn
 * away before it looks here.
 */
const PLACES: Record<Exclude<AdditionalRunnerProvider, 'continue'>, ModelPlaces> = {
  gemini: {
    listings: [['models'], ['model', 'list'], ['--list-models']],
    listed: ['gemini-models', 'Detected from Gemini CLI model catalog.'],
    variables: ['GEMINI_MODEL', 'GEMINI_CLI_MODEL', 'GOOGLE_GENAI_MODEL'],
    files: ['.gemini/settings.json'],
    keys: [jsonKey('name'), jsonKey('model')],
    configured: ['gemini-config', 'Detected from Gemini CLI local settings.'],
    signIn: {
      variables: ['GEMINI_API_KEY', 'GOOGLE_API_KEY', 'GOOGLE_APPLICATION_CREDENTIALS'],
      files: ['.gemini/oauth_creds.json', '.gemini/settings.json'],
      source: 'gemini-auth',
      description: 'Uses Gemini CLI authenticated local default.',
    },
  },
  antigravity: {
    listings: [['models']],
    listed: ['antigravity-models', 'Detected from the Antigravity CLI model catalog.'],
    reasons: true,
    signIn: {
      variables: ['GEMINI_API_KEY'],
      files: ['.gemini/antigravity-cli/settings.json'],
      source: 'antigravity-default',
      description: 'Uses the Antigravity CLI default model.',
    },
  },
  cline: {
    variables: ['CLINE_MODEL'],
    files: ['.cline/settings.json', '.cline/config.json', '.cline/data/settings/providers.json'],
    keys: [jsonKey('model')],
    isFixed: true,
    configured: ['cline-config', 'Uses the Cline configured model'],
  },
  aider: {
    variables: ['AIDER_MODEL'],
    files: ['.aider.conf.yml', '.aider.conf.yaml', '.aider.conf.json'],
    keys: [yamlKey('model')],
    configured: ['aider-config', 'Detected from Aider local configuration.'],
    reasons: true,
  },
  opencode: {
    listings: [['models']],
    listed: ['opencode-models', 'Detected from OpenCode model catalog.'],
    files: ['.config/opencode/opencode.json', '.opencode.json'],
    keys: [jsonKey('model')],
    configured: ['opencode-config', 'Detected from OpenCode local configuration.'],
  },
  qwen: {
    listings: [['models'], ['model', 'list'], ['--list-models']],
    listed: ['qwen-models', 'Detected from Qwen Code model catalog.'],
    variables: ['QWEN_MODEL', 'QWEN_CODE_MODEL'],
    files: ['.qwen/settings.json', '.qwen/config.yaml'],
    keys: [jsonKey('model'), yamlKey('default_model')],
    configured: ['qwen-config', 'Detected from Qwen Code local configuration.'],
    signIn: {
      variables: ['QWEN_API_KEY', 'DASHSCOPE_API_KEY'],
      source: 'qwen-auth',
      description: 'Uses Qwen Code authenticated local default.',
    },
  },
  goose: {
    files: ['.config/goose/config.yaml', '.config/goose/config.json'],
    keys: [yamlKey('model')],
    isFixed: true,
    configured: ['goose-config', 'Uses the Goose configured model'],
  },
  copilot: {
    requiredVariables: COPILOT_TOKENS,
    variables: ['COPILOT_MODEL'],
    files: ['.copilot/settings.json'],
    keys: [jsonKey('model')],
    configured: ['copilot-local', 'Detected from Copilot CLI local configuration.'],
    signIn: {
      variables: COPILOT_TOKENS,
      source: 'copilot-auth',
      description: 'Uses GitHub Copilot CLI authenticated local default.',
    },
  },
  // It offers no choice of a model to programs.
  amp: { signIn: { source: 'amp-help', description: 'Uses Amp local default after headless support is detected.' } },
}

/** The models that an installed tool can run with; none when it has still to be set up. */
export async function discoverModels(
  provider: AdditionalRunnerProvider,
  discovery: AdditionalRunnerDiscovery,
  computer: Computer,
): Promise<LocalRunnerModelOption[]> {
  if (provider === 'continue') return []
  const places = PLACES[provider]
  const { env } = computer
  // A variable that is empty or holds only spaces counts as not set.
  const isSet = (name: string) => Boolean(env[name]?.trim())
  // Comes before everything else: without a token, even a model named in a variable or a file
  // gives no option.
  if (places.requiredVariables && !places.requiredVariables.some(isSet)) return []
  const option = (value: string, label: string, source: string, description: string): LocalRunnerModelOption => {
    const reasons = places.reasons === true && value !== 'default'
    const capabilities = { chat: true, reasoning: reasons, repoEdits: true }
    // When this is false, spreading it adds nothing, so the field is absent.
    const efforts = reasons && { supportedReasoningEfforts: DEFAULT_REASONING }
    return { provider, value, label, description, source, ready: true, capabilities, ...efforts }
  }

  // A value that is no model id becomes undefined here, and the next variable gets its turn.
  const chosen = (places.variables ?? []).map((name) => normalizeModelToken(env[name] ?? '')).find(Boolean)
  const configured = chosen ?? (await configModel(places, computer))

  // Asked for even when a model is configured, since the list decides; the configured one then
  // only affects the order.
  const listed = await commandModels(places.listings ?? [], discovery, computer)
  const [listSource, listDescription] = places.listed ?? ['', '']
  if (listed.length) {
    // A long list is cut, but not by the model that the user works with.
    const own = listed.filter((id) => id === configured)
    // A Set keeps the first place of a duplicate, so the user's model moves to the front. Of 80
    // models with the user's at place 70, that one and the first 59 are shown. A configured model
    // that isn't in the list is not added.
    const shown = [...new Set([...own, ...listed])].slice(0, MAX_MODELS)
    return shown.map((id) => option(id, modelDisplayName(id), listSource, listDescription))
  }

  const [source, description] = places.configured ?? ['', '']
  // The value stays “default”, which leaves the choice to the tool, while the label and
  // description tell which model that is.
  if (configured && places.isFixed)
    return [option('default', modelDisplayName(configured), source, `${description}: ${configured}.`)]
  if (configured) return [option(configured, modelDisplayName(configured), source, description)]

  const { signIn } = places
  if (!signIn) return []
  // An entry with neither variables nor files asks for no proof of a sign-in, as with amp.
  const isOpen = !signIn.variables && !signIn.files
  // Files are read only when no variable is set. One that can be read is enough, whatever it says.
  if (!isOpen && !signIn.variables?.some(isSet) && !(await readTexts(signIn.files ?? [], computer)).length) return []
  return [option('default', 'Default', signIn.source, signIn.description)]
}

/**
 * Returns what the first fruitful command lists. One that fails counts like one that lists
 * nothing, and the next is tried.
 */
async function commandModels(listings: string[][], discovery: AdditionalRunnerDiscovery, { run, env }: Computer) {
  const { executablePath, argsPrefix = [], helpText = '' } = discovery
  for (const args of listings) {
    // Only the first word is looked up in the help: for “model list” that is “model”, which a line
    // with “models” doesn't satisfy. Without a help text no command is run.
    if (!executablePath || !offers(helpText, args[0]!)) continue
    const options = { timeoutMs: LISTING_MS, maxOutputBytes: MAX_LISTING_BYTES, env }
    const output = await run(executablePath, [...argsPrefix, ...args], options).catch(() => undefined)
    const models = output ? extractModelsFromText(`${output.stdout}\n${output.stderr}`) : []
    if (models.length) return models
  }
  return []
}

/** A tool takes a command that it doesn't know for a prompt, and asks a model that costs its user money. */
export const offers = (helpText: string, command: string) =>
  new RegExp(`^\\s*(?:[a-z]+ )?${command}(?![A-Za-z0-9_-])`, 'm').test(helpText)

/**
 * Keeps the order of the names, on which configModel relies. A missing file must come as
 * undefined: a rejection would end the whole discovery.
 */
async function readTexts(files: string[], { homeDir, readText }: Computer): Promise<string[]> {
  const texts = await Promise.all(files.map((file) => readText(path.join(homeDir, file))))
  return texts.filter((text) => text !== undefined)
}

/**
 * The first file with a model decides. In each file the keys come before the search through parsed
 * JSON, which finds nothing in YAML such as “model: gpt-5”.
 */
async function configModel({ files = [], keys = [] }: ModelPlaces, computer: Computer) {
  for (const text of await readTexts(files, computer)) {
    const model = keys.map((key) => normalizeModelToken(key.exec(text)?.[1] ?? '')).find(Boolean)
    const found = model ?? modelsInSettings(text)[0]
    if (found) return found
  }
  return undefined
}
