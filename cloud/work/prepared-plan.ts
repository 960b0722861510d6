/*
 * Answers planning requests with fixed texts in two languages. nextRound picks one of three stages
 * by the number of rounds held so far and joins its questions to a readiness; the answers in those
 * rounds are not looked at. plannedPhases fills a fixed roadmap with a name and, where given,
 * feedback. The lists are functions of `say`, so each call builds its texts anew in the language
 * asked for.
 */
import type { ReadinessAssessment, RefinementRound, RefiningQuestion } from '../../renderer/api/refining.ts'
import type { RoadmapPhase } from '../../renderer/api/roadmap.ts'
import { sayIn } from '../server/words.ts'

/** What a planning model would write: prepared texts, fitted with the names that people gave. */
type Language = 'fr' | 'en'
type Say = ReturnType<typeof sayIn>

/**
 * The outer list goes by stage and has to stay in step with readinessIn. It holds two entries
 * against three there: for the third stage nextRound finds nothing here and falls back to an empty
 * list, which ends the questions.
 */
const questionsIn = (say: Say): Omit<RefiningQuestion, 'id'>[][] => [
  [
    {
      question: say('Who is it for in the first place?', "À qui s'adresse-t-il en premier ?"),
      type: 'single_choice',
      options: [
        say('New customers', 'Nouveaux clients'),
        say('Existing customers', 'Clients actuels'),
        say('Our own team', "L'équipe"),
      ],
      recommendedOption: say('New customers', 'Nouveaux clients'),
      recommendation: say('One audience first keeps the plan short.', 'Un seul public au début garde le plan court.'),
    },
    {
      question: say('What must work on the first day?', 'Que faut-il absolument le premier jour ?'),
      type: 'text',
    },
    {
      question: say('How much may change on the way?', 'Combien de choses peuvent changer en route ?'),
      type: 'scale',
      scaleMin: 1,
      scaleMax: 5,
      scaleLabels: { min: say('Nothing', 'Rien'), max: say('Everything', 'Tout') },
    },
  ],
  [
    {
      question: say('What could stop the project?', "Qu'est-ce qui pourrait arrêter le projet ?"),
      type: 'multi_choice',
      options: [say('Time', 'Temps'), say('Money', 'Argent'), say('People', 'Équipe'), say('Technology', 'Technique')],
    },
    { question: say('When does it have to be ready?', 'Pour quand doit-il être prêt ?'), type: 'date' },
  ],
]

/**
 * There must be an entry for every index that nextRound can reach, 0 to 2, because the lookup
 * there takes it for granted.
 */
const readinessIn = (say: Say): ReadinessAssessment[] => [
  {
    clarityScore: 46,
    readiness: 'refining',
    missingAreas: ['target', 'scope'],
    explanation: say('The goal is clear. Who it is for is not.', "Le but est clair. Le public ne l'est pas."),
  },
  {
    clarityScore: 78,
    readiness: 'almost_ready',
    missingAreas: ['timeline'],
    explanation: say('One round more and the plan will hold.', 'Encore un tour et le plan tiendra.'),
  },
  {
    clarityScore: 94,
    readiness: 'ready',
    missingAreas: [],
    explanation: say('Everything that the plan needs is known.', 'Tout ce dont le plan a besoin est connu.'),
  },
]

/** The round after the given ones; the third finds nothing more to ask. */
export function nextRound(rounds: readonly RefinementRound[], language: Language, isForced: boolean): RefinementRound {
  const say = sayIn(language)
  // Forcing jumps to the last stage: with no rounds before, it gives round 1 without questions and
  // with readiness 'ready'. Otherwise the count is capped at 2, so a fourth round stays at that
  // stage while roundNumber goes on to 4.
  const at = isForced ? 2 : Math.min(rounds.length, 2)
  // After one round `at` is 1, so roundNumber is 2 and the ids are q2-1 and q2-2. Ids come from
  // stage and position alone and are therefore the same in both languages; moving a question
  // changes its id.
  return {
    roundNumber: rounds.length + 1,
    questions: (questionsIn(say)[at] ?? []).map((question, number) => ({
      id: `q${at + 1}-${number + 1}`,
      ...question,
    })),
    answers: {},
    readiness: readinessIn(say)[at]!,
  }
}

/**
 * plannedPhases takes each tuple apart by position, and whatever follows the duration is a
 * deliverable. Their order matters, since the first gets priority 'high' and the others 'medium'.
 * {name} is filled in only in deliverables, and only once in each, so it would stay as it is in a
 * phase name or text.
 */
const phasesIn = (say: Say): [name: string, text: string, duration: string, ...deliverables: string[]][] => [
  [
    say('Find out', 'Comprendre'),
    say('Know what people need before anything is built.', 'Savoir ce dont les gens ont besoin avant de construire.'),
    say('2 weeks', '2 semaines'),
    say('Five conversations', 'Cinq entretiens'),
    say('One page that says what {name} is', "Une page qui dit ce qu'est {name}"),
  ],
  [
    say('Build', 'Construire'),
    say('The smallest version that is worth something.', 'La plus petite version qui vaut quelque chose.'),
    say('5 weeks', '5 semaines'),
    say('First version of {name}', 'Première version de {name}'),
    say('Texts and pictures', 'Textes et images'),
    say('Help pages', "Pages d'aide"),
  ],
  [
    say('Open', 'Ouvrir'),
    say('Let everybody in, and listen.', 'Laisser entrer tout le monde, et écouter.'),
    say('2 weeks', '2 semaines'),
    say('Announcement', 'Annonce'),
    say('Answers within a day', 'Des réponses en un jour'),
  ],
]

/** A roadmap for what somebody described; feedback shows in its first phase. */
export const plannedPhases = (name: string, language: Language, feedback = ''): RoadmapPhase[] =>
  phasesIn(sayIn(language)).map(([phase, text, estimatedDuration, ...deliverables], at) => ({
    id: crypto.randomUUID(),
    name: phase,
    description: at || !feedback.trim() ? text : `${text} ${feedback.trim()}`,
    estimatedDuration,
    deliverables: deliverables.map((title, number) => ({
      id: crypto.randomUUID(),
      title: title.replace('{name}', name),
      priority: number ? 'medium' : 'high',
    })),
  }))

/**
 * Both languages hold the same four steps in the same order, so a position means the same step in
 * either.
 */
export const FIRST_COLUMNS: Record<Language, string[]> = {
  en: ['To do', 'In progress', 'Review', 'Done'],
  fr: ['À faire', 'En cours', 'En relecture', 'Terminé'],
}
