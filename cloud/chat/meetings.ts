/*
 * Supplies fixed meeting transcripts in English or French and renders them as a Markdown report.
 * newMeeting builds speakers and segments, reportOf turns those into text, and renameSpeaker edits
 * that text in place instead of rendering it again, so that what people added survives. The bold
 * name that reportOf writes is the pattern renameSpeaker searches for, so the two must change
 * together.
 */
import type { MeetingRecord } from '../../renderer/api/meetings.ts'
import type { Cloud } from '../server/cloud.ts'

export interface MeetingRow extends MeetingRecord {
  workspaceId: string
}
export const meetings = (cloud: Cloud) => cloud.table<MeetingRow>('meetings')

/**
 * The order carries meaning: reportOf takes the third line as the decision and the fourth as the
 * next step. Four lines shared by two speakers also give the segmentCount of 2 in newMeeting.
 */
const SPOKEN = {
  en: [
    'Let us begin with the checkout.',
    'The three steps are ready, only the payment provider is missing.',
    'Then we decide that today: we take the one that Marc tested.',
    'Good. I will write the contract card this afternoon.',
  ],
  fr: [
    'Commençons par le panier.',
    'Les trois étapes sont prêtes, il ne manque que le prestataire de paiement.',
    "Alors on décide aujourd'hui : on prend celui que Marc a testé.",
    "Bien. J'écris la carte du contrat cet après-midi.",
  ],
}
type Language = keyof typeof SPOKEN

/** What the transcription of the next piece of a recording says. */
export const spoken = (language: Language, sequence: number) =>
  SPOKEN[language][Math.abs(Math.trunc(sequence)) % SPOKEN[language].length]!

export const newMeeting = (language: Language): Pick<MeetingRecord, 'speakers' | 'segments'> => {
  const label = language === 'fr' ? 'Intervenant' : 'Speaker'
  const speakers = [1, 2].map((number) => ({
    id: `speaker-${number}`,
    label: `${label} ${number}`,
    displayName: `${label} ${number}`,
    segmentCount: 2,
  }))
  // Speakers alternate and lines start 14 seconds apart: the fourth, at index 3, goes to the
  // second speaker at 42,000 ms.
  const segments = SPOKEN[language].map((text, at) => ({
    speakerId: speakers[at % 2]!.id,
    startMs: at * 14_000,
    text,
  }))
  return { speakers, segments }
}

/** The report that stands in the meeting's document. */
export function reportOf({ speakers, segments }: Pick<MeetingRecord, 'speakers' | 'segments'>, language: Language) {
  const [decisions, next, said] =
    language === 'fr' ? ['Décisions', 'Prochaines étapes', 'Transcription'] : ['Decisions', 'Next steps', 'Transcript']
  // A segment whose speaker is not in the list shows the bare id.
  const nameOf = (id: string) => speakers.find((speaker) => speaker.id === id)?.displayName ?? id
  const lines = segments.map(({ speakerId, text }) => `**${nameOf(speakerId)}**: ${text}`)
  return `## ${decisions}\n\n- ${segments[2]?.text ?? '–'}\n\n## ${next}\n\n- ${segments[3]?.text ?? '–'}\n\n## ${said}\n\n${lines.join('\n\n')}`
}

/** Gives a speaker another name where the report names them, and leaves every other word as people have written it. */
export const renameSpeaker = (content: string, before: string, after: string) =>
  before === after
    ? content
    : content
        .replaceAll(`**${before}**`, () => `**${after}**`)
        // As the editor stores it.
        .replaceAll(`"text":${JSON.stringify(before)}`, () => `"text":${JSON.stringify(after)}`)
