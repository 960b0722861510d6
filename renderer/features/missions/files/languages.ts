/** How the highlighter calls the language of a file, by the end of its name. */
const BY_LANGUAGE = {
  javascript: 'js jsx mjs cjs',
  typescript: 'ts tsx',
  json: 'json json5',
  markdown: 'md markdown mdx',
  css: 'css',
  scss: 'scss',
  less: 'less',
  xml: 'html htm xml svg vue',
  python: 'py',
  ruby: 'rb',
  go: 'go',
  rust: 'rs',
  java: 'java',
  kotlin: 'kt',
  c: 'c h',
  cpp: 'cpp cc',
  csharp: 'cs',
  php: 'php',
  swift: 'swift',
  bash: 'sh bash zsh env',
  yaml: 'yml yaml',
  ini: 'toml ini',
  sql: 'sql',
  graphql: 'graphql gql',
}
/**
 * Turned round for lookup by ending: `ts tsx` becomes the entries `ts` and `tsx`, both leading to
 * `typescript`.
 */
const EXTENSION_LANGUAGES = new Map(
  Object.entries(BY_LANGUAGE).flatMap(([language, ends]) => ends.split(' ').map((end) => [end, language] as const)),
)

/**
 * Judges the last part of the path in lower case, after either kind of slash. `Dockerfile` and
 * `Makefile` go by their whole name, since they have no ending to look up.
 */
export function languageForPath(path: string): string | undefined {
  const name = path.split(/[/\\]/).at(-1)!.toLowerCase()
  if (name === 'dockerfile' || name.endsWith('.dockerfile')) return 'dockerfile'
  if (name === 'makefile') return 'makefile'
  // The last ending decides: `a.test.ts` is looked up as `ts`, and `.env` as `env`, which gives
  // `bash`. An unlisted ending or a name without a dot gives undefined.
  return name.includes('.') ? EXTENSION_LANGUAGES.get(name.split('.').at(-1)!) : undefined
}

const LANGUAGE_DISPLAY_NAMES: Record<string, string> = {
  javascript: 'JavaScript',
  typescript: 'TypeScript',
  json: 'JSON',
  markdown: 'Markdown',
  xml: 'HTML/XML',
  python: 'Python',
  bash: 'Shell',
  yaml: 'YAML',
  css: 'CSS',
  scss: 'SCSS',
  sql: 'SQL',
  csharp: 'C#',
  cpp: 'C++',
}
/**
 * A language without an entry shows under its own id, as `rust` does.
 */
export const languageDisplayName = (language: string) => LANGUAGE_DISPLAY_NAMES[language] ?? language
