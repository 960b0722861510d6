/*
 * Decides whether a mission is to be judged against attached pictures and, if so, supplies the
 * prompt lines that say how. The images come from the attachments of the mission's pending
 * guidance, and the decision also needs a word about looks in the mission's texts. The prompt
 * section asks that decision first, so it is empty whenever either half is missing.
 */
import type { LocalMission } from '../../../../shared/missions.ts'

/**
 * English and French words are matched anywhere in the text, even inside a longer word: “style”
 * also matches “styles”. The two letters “ui” count only together with “ux” after a slash, as in
 * “UI / UX”.
 */
const VISUAL_WORDS =
  /maquette|mockup|redesign|interface|design|visuel|visual|rendu|rendered|layout|style|fidelity|fidélité|ui\s*\/\s*ux/i

/**
 * Guidance without attachments adds nothing, and the MIME type is compared in lower case, so
 * `IMAGE/PNG` counts too.
 */
export const imageReferences = (mission: LocalMission) =>
  (mission.pendingGuidance ?? [])
    .flatMap((item) => item.attachments ?? [])
    .filter((attachment) => attachment.mimeType.toLowerCase().startsWith('image/'))

/** Whether the result is to be judged against pictures that people attached. */
export function requiresVisualReferenceFidelity(mission?: LocalMission): boolean {
  if (!mission || imageReferences(mission).length === 0) return false
  const guidance = (mission.pendingGuidance ?? []).map((item) => item.content)
  const texts = [mission.objective, mission.card?.title, mission.card?.description, ...guidance]
  return VISUAL_WORDS.test(texts.filter((text) => text != null).join(' '))
}

/**
 * The empty list lets a caller spread the result into its prompt without a check; otherwise the
 * first, empty line sets the section apart.
 */
export function buildReferenceFidelityPromptSection(mission: LocalMission): string[] {
  if (!requiresVisualReferenceFidelity(mission)) return []
  // An image without a local path is still listed, by its original name.
  const references = imageReferences(mission).map((image) => image.localPath ?? image.originalName)
  return [
    '',
    'Visual reference acceptance gate:',
    `- This mission contains ${references.length} image reference(s): ${references.join(', ')}.`,
    '- Inspect every reference image before editing. Treat its visible composition, hierarchy, typography, palette, materials, density, controls, and spatial relationships as acceptance evidence.',
    '- Static source assertions, marker scripts, a successful build, or a self-authored UX score cannot prove visual fidelity.',
    '- Before reporting done, run the rendered product at the reference viewport or the closest justified viewport, capture the final screen, and directly compare it with the reference.',
    '- Record a concrete mismatch ledger covering at least layout, typography, palette/material treatment, control anatomy, and spacing. Fix every material mismatch that is achievable in scope.',
    '- The final verification summary must name the reference, rendered viewport dimensions, screenshot method, and comparison outcome. If rendering, capture, or direct comparison is unavailable, do not use resolutionStatus="done".',
    '- Never invent user satisfaction, stakeholder approval, or design sign-off. A checklist item requiring human validation remains incomplete until explicit human confirmation exists; use needs_input or partial when that is the only remaining criterion.',
  ]
}
