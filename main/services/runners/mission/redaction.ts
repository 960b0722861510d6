/** Keeps secrets and paths of this computer out of every text that a run reports. */

export interface RedactionContext {
  repository?: { path: string }
  /** The runner's program. */
  executablePath?: string
  /** What texts call it instead. */
  executableLabel?: string
  toolPlan?: { env: Record<string, string>; redactions: string[] }
  /** Further secrets, such as the values of the runner's own environment. */
  redactions?: string[]
}

/** Shorter paths and settings, such as `*`, would blank out ordinary text. */
const MIN_VALUE_CHARS = 4

const MISSION_FOLDER = /(^|[\\/])quillon-(mission-tools|runner|codex-home)-/

function labelOf(value: string, context: RedactionContext, secrets: Set<string>) {
  if (value === context.repository?.path) return '[authorized-repo]'
  if (MISSION_FOLDER.test(value)) return '[mission-temp]'
  if (/^https?:\/\//i.test(value)) return '[mission-gateway]'
  if (/^bearer\s/i.test(value)) return '[redacted-authorization]'
  return secrets.has(value) ? '[redacted-secret]' : (context.executableLabel ?? '[local-codex-binary]')
}

const RUN = '[^\\s"\'<>`]'
/** Also the one of a quoted name in JSON, even in JSON that stands in a text. */
const SEPARATOR = '(?:\\\\?["\'])?\\s*[:=]\\s*(?:\\\\?["\'])?'
const SCHEME = '(?:(?:bearer|basic|token)\\s+)?'

/** What to replace, and by what; with a third part only the matches that hold that too. */
const PATTERNS: [pattern: RegExp, label: string, telling?: RegExp][] = [
  [
    new RegExp(`\\b[A-Z][A-Z0-9_]*_(?:TOKEN|KEY|SECRET|PASSWORD)${SEPARATOR}(?:bearer\\s+)?${RUN}+`, 'g'),
    '[redacted-secret]',
  ],
  [
    new RegExp(`\\b(?:proxy-authorization|authorization|x-api-key|api[-_]?key)${SEPARATOR}${SCHEME}${RUN}+`, 'gi'),
    '[redacted-authorization]',
  ],
  [/\bbearer\s+[A-Za-z0-9._~+/=-]{12,}\b/gi, '[redacted-authorization]'],
  [
    new RegExp(`\\bhttps?://${RUN}*`, 'gi'),
    '[mission-gateway]',
    /\/mcp\/mission|[?&](?:token|access_token|lease|signature)=/i,
  ],
  // A name and a password in an address.
  [/(?<=\b[a-z][a-z0-9+.-]{0,20}:\/\/)[^\s"'<>`/?#]*@/gi, ''],
  [new RegExp(`\\b(?:access_)?token${SEPARATOR}${RUN}+`, 'gi'), '[redacted-secret]'],
  [
    new RegExp(`(?:^|[\\\\/])(?:private[\\\\/]tmp|tmp|var[\\\\/]folders)${RUN}*`, 'gi'),
    '[mission-temp]',
    /[\\/]quillon-(?:mission-tools|runner|codex-home)-/i,
  ],
  [new RegExp(`(?:^|[\\\\/])\\.codex(?:[\\\\/]${RUN}*)?`, 'gi'), '[codex-auth-config]'],
  [/\bws:\/\/127\.0\.0\.1:\d+(?:\/[^\s"'<>]*)?\b/g, '[local-codex-server]'],
  [new RegExp(`\\b[A-Za-z]:[\\\\/]${RUN}+`, 'g'), '[local-path]'],
]

/** The cleaning of one run, whose secrets are sorted once. */
export function createOutputRedactor(context: RedactionContext): (text: string) => string {
  const { repository, executablePath, toolPlan, redactions = [] } = context
  const secrets = new Set([...(toolPlan?.redactions ?? []), ...redactions])
  const settings = [repository?.path ?? '', executablePath ?? '', ...Object.values(toolPlan?.env ?? {})]
  const values = [...settings.filter((value) => value.length >= MIN_VALUE_CHARS), ...secrets].filter(Boolean)
  const replacements = [...new Set(values)]
    // A longer secret goes before the parts that it is made of.
    .toSorted((a, b) => b.length - a.length)
    .flatMap((value) => {
      const label = labelOf(value, context, secrets)
      // Some tools write Windows paths with slashes.
      return value.includes('\\')
        ? [
            [value, label],
            [value.replaceAll('\\', '/'), label],
          ]
        : [[value, label]]
    }) as [string, string][]
  return (text) => {
    let clean = text
    for (const [value, label] of replacements) clean = clean.replaceAll(value, () => label)
    for (const [pattern, label, telling] of PATTERNS)
      clean = clean.replace(pattern, (match) => (!telling || telling.test(match) ? label : match))
    return clean
  }
}

/** Cuts between two words: of a secret in two halves, neither would be recognized. */
export const cutAtWord = (text: string, maxChars: number) =>
  text.length > maxChars ? text.slice(0, maxChars).replace(/(?<=[\s"'<>`])[^\s"'<>`]+$/, '') : text

export const redactCodexOutput = (text: string, context: RedactionContext) => createOutputRedactor(context)(text)
