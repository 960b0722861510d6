import { needsApproval } from './command-risks.ts'

/** Destructive wherever they stand in a command line, also behind a tool that would run them. */
const DENIED = [
  /(?:^|\s)rm\s+-[a-z]*r/i,
  /(?:^|\s)git\s+(?:reset|checkout|clean|restore)\b/i,
  /(?:^|\s)git\s+push\s.*(?:--force|-f)\b/i,
  /(?:^|\s)(?:sudo|doas)\b/i,
  /(?:^|\s)(?:mkfs|dd|shutdown|reboot|kill|killall|pkill)\b/i,
]

/** Nothing that a shell would read as more than a word: no quotes, variables, redirections, chains or line breaks. */
const PLAIN_WORDS = /^[\w./:=,@+ \t-]*$/

const ALLOWED = [
  /^(?:npm|pnpm|yarn|bun)(?:\s+(?:run|run-script|test|ci|install|i|add|ls|list|outdated|why)(?=\s|$)|$)/i,
  /^node\s+\S/i,
  /^(?:tsc|eslint|prettier|vitest|jest|playwright|biome)(?=\s|$)/i,
  /^git\s+(?:status|log|diff|branch|show|fetch|remote|describe|rev-parse|ls-files|blame|tag)(?=\s|$)/i,
  /^(?:ls|cat|head|tail|pwd|echo|wc|which|whoami|date|tree|stat|file|du|df)(?=\s|$)/i,
  /^(?:grep|rg|ripgrep|find|fd|ack)(?=\s|$)/i,
  /^sed\s+-n\s+\d+(?:,\d+)?p(?:\s+[^-\s]\S*)*$/i,
  /^(?:make|cargo|go|python|python3|pip|pip3|poetry|ruby|bundle|mvn|gradle|dotnet)\s+\S/i,
  /^docker\s+(?:ps|images|version|info)(?=\s|$)/i,
]

/**
 * Whether an agent may run a command line unattended: commands that read, build, test and inspect, made of plain
 * arguments. Everything else waits for a person.
 */
export function classifyCommand(input: string): { allowed: boolean } {
  const command = input.trim()
  const allowed =
    !DENIED.some((rule) => rule.test(command)) &&
    PLAIN_WORDS.test(input) &&
    ALLOWED.some((rule) => rule.test(command)) &&
    !needsApproval(command.split(/\s+/))
  return { allowed }
}
