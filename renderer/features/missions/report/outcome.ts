/*
 * Judges whether a text on checks reports success, failure or neither, in English and French.
 * Counted failures are cut out and summed, then phrases that deny a failure are removed, and only
 * what is left is searched for words. The patterns expect folded text, in lower case and without
 * accents.
 */
import { foldReportText } from './headings.ts'

export type VerificationOutcome = 'pass' | 'fail' | null

const FAILURE = String.raw`(?:fail(?:s|ed|ures?|ing)?|errors?|erreurs?|echecs?|echou\w*)`
/** Words between a number, or a "no", and what it counts: "0 unit tests failed", "aucun des tests n'a échoué". */
const BETWEEN = String.raw`(?:(?:unit|of|the|new|any|single|them|tests?|checks?|builds?|des|du|de|ces|verifications?|controles?|n'a|n'ont|has|have|en|unitaires?)\s+){0,5}`
const COUNT_BEFORE = new RegExp(String.raw`\b(\d+)\s+${BETWEEN}${FAILURE}\b`, 'g')
const COUNT_BEHIND = new RegExp(String.raw`\b${FAILURE}\s*[:=]?\s*(\d+)\b`, 'g')
const NO_FAILURE = new RegExp(String.raw`\b(?:zero|aucune?|no|none|sans|without)\s+${BETWEEN}${FAILURE}\b`, 'g')
const FAILED = new RegExp(String.raw`\b(?:${FAILURE}|blocked|ne passe(?:nt)? pas|a cote|ko)\b`)
const NOT_PASSED =
  /\b(?:not|don't|doesn't|didn't|pas|non)\s+(?:yet\s+|encore\s+)?(?:pass(?:ed|es|ing)?|ok|reussi\w*|valide\w*)\b/
const NONE_PASSED = /\b0\s+(?:tests?\s+)?pass(?:ed)?\b/g
const PASSED =
  /\b(?:passed|passes|passent|success|aucun probleme|reussi\w*|valide\w*|all (?:checks|tests) pass|ok|pass\s*[:=]?\s*[1-9]\d*|[1-9]\d*\s+pass)\b/

/** Whether checks went well: figures decide, then words. */
export function classifyVerificationText(text: string): VerificationOutcome {
  let rest = foldReportText(text).replace(/[‘’]/g, "'")
  let failures = 0
  const count = (_: string, figure: string) => {
    failures += Number(figure)
    return ' '
  }
  // Cutting out a counted phrase keeps its failure word from being found later: '12 tests passed,
  // 0 tests failed' adds 0 and leaves '12 tests passed', a pass.
  rest = rest.replace(COUNT_BEFORE, count).replace(COUNT_BEHIND, count)
  if (failures > 0) return 'fail'
  rest = rest.replace(NO_FAILURE, ' ').replace(NONE_PASSED, ' ')
  // Failure is looked for first, so a text that tells of both fails.
  if (FAILED.test(rest) || NOT_PASSED.test(rest)) return 'fail'
  return PASSED.test(rest) ? 'pass' : null
}
