/** ESC sequences, then colour codes that lost their ESC on the way and stand directly before a word. */
// oxlint-disable-next-line no-control-regex
const ESCAPES = /\u001b(?:\[[0-?]*[ -/]*[@-~]|[@-Z\\-_])/g
const BARE_COLOURS = [
  /(^|[\s([{])\[\d{1,3}(?:;\d{1,3})*m(?=[\p{L}\p{N}])/gu,
  /(^|[\s([{])\d{1,3}(?:;\d{1,3})*m(?=[\p{L}\p{N}])/gu,
]

export function stripTerminalFormatting(text: string): string {
  return BARE_COLOURS.reduce((rest, pattern) => rest.replace(pattern, '$1'), text.replace(ESCAPES, ''))
}

/** Keeps the places of this computer out of a message that the page or the cloud gets to see. */
export function sanitizeRuntimeMessage(text: string): string {
  return text
    .replace(/\b[A-Za-z]:[\\/][^\s"'<>`]+/g, '[local-path]')
    .replace(/(^|[\s(:="'`])\/(?:Users|home|tmp|var|Applications|opt|usr)\/[^\s"'<>`]+/g, '$1[local-path]')
}

/** Cuts a JSON value out of the lines that a tool printed around it. */
export function extractJsonObjectText(text: string): string {
  const start = text.search(/[{[]/)
  const end = Math.max(text.lastIndexOf('}'), text.lastIndexOf(']'))
  return start >= 0 && end > start ? text.slice(start, end + 1) : text
}

/** Sorts version-like names, the newest first. */
export function compareVersionLikeDesc(a: string, b: string): number {
  const [left, right] = [a, b].map((name) => name.split(/\D+/).map(Number)) as [number[], number[]]
  for (let at = 0; at < Math.max(left.length, right.length); at++) {
    const difference = (right[at] ?? 0) - (left[at] ?? 0)
    if (difference) return difference
  }
  return b.localeCompare(a)
}
