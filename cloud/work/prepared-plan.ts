import type { ReadinessAssessment, RefinementRound, RefiningQuestion } from '../../renderer/api/refining.ts'
import type { RoadmapPhase } from '../../renderer/api/roadmap.ts'

/** What a planning model would write: prepared texts, fitted with the names that people gave. */
type Language = 'fr' | 'en'
type Question = Omit<RefiningQuestion, 'id'>

const QUESTIONS: Record<Language, Question[][]> = {
  en: [
    [
      {
        question: 'Who is it for in the first place?',
        type: 'single_choice',
        options: ['New customers', 'Existing customers', 'Our own team'],
        recommendedOption: 'New customers',
        recommendation: 'One audience first keeps the plan short.',
      },
      { question: 'What must work on the first day?', type: 'text' },
      {
        question: 'How much may change on the way?',
        type: 'scale',
        scaleMin: 1,
        scaleMax: 5,
        scaleLabels: { min: 'Nothing', max: 'Everything' },
      },
    ],
    [
      {
        question: 'What could stop the project?',
        type: 'multi_choice',
        options: ['Time', 'Money', 'People', 'Technology'],
      },
      { question: 'When does it have to be ready?', type: 'date' },
    ],
  ],
  fr: [
    [
      {
        question: "À qui s'adresse-t-il en premier ?",
        type: 'single_choice',
        options: ['Nouveaux clients', 'Clients actuels', "L'équipe"],
        recommendedOption: 'Nouveaux clients',
        recommendation: 'Un seul public au début garde le plan court.',
      },
      { question: 'Que faut-il absolument le premier jour ?', type: 'text' },
      {
        question: 'Combien de choses peuvent changer en route ?',
        type: 'scale',
        scaleMin: 1,
        scaleMax: 5,
        scaleLabels: { min: 'Rien', max: 'Tout' },
      },
    ],
    [
      {
        question: "Qu'est-ce qui pourrait arrêter le projet ?",
        type: 'multi_choice',
        options: ['Temps', 'Argent', 'Équipe', 'Technique'],
      },
      { question: 'Pour quand doit-il être prêt ?', type: 'date' },
    ],
  ],
}

const READINESS: Record<Language, ReadinessAssessment[]> = {
  en: [
    {
      clarityScore: 46,
      readiness: 'refining',
      missingAreas: ['target', 'scope'],
      explanation: 'The goal is clear. Who it is for is not.',
    },
    {
      clarityScore: 78,
      readiness: 'almost_ready',
      missingAreas: ['timeline'],
      explanation: 'One round more and the plan will hold.',
    },
    { clarityScore: 94, readiness: 'ready', missingAreas: [], explanation: 'Everything that the plan needs is known.' },
  ],
  fr: [
    {
      clarityScore: 46,
      readiness: 'refining',
      missingAreas: ['target', 'scope'],
      explanation: "Le but est clair. Le public ne l'est pas.",
    },
    {
      clarityScore: 78,
      readiness: 'almost_ready',
      missingAreas: ['timeline'],
      explanation: 'Encore un tour et le plan tiendra.',
    },
    { clarityScore: 94, readiness: 'ready', missingAreas: [], explanation: 'Tout ce dont le plan a besoin est connu.' },
  ],
}

/** The round after the given ones; the third finds nothing more to ask. */
export function nextRound(rounds: readonly RefinementRound[], language: Language, isForced: boolean): RefinementRound {
  const at = isForced ? 2 : Math.min(rounds.length, 2)
  return {
    roundNumber: rounds.length + 1,
    questions: (QUESTIONS[language][at] ?? []).map((question, number) => ({
      id: `q${at + 1}-${number + 1}`,
      ...question,
    })),
    answers: {},
    readiness: READINESS[language][at]!,
  }
}

const PHASES: Record<Language, [name: string, text: string, duration: string, ...deliverables: string[]][]> = {
  en: [
    [
      'Find out',
      'Know what people need before anything is built.',
      '2 weeks',
      'Five conversations',
      'One page that says what {name} is',
    ],
    [
      'Build',
      'The smallest version that is worth something.',
      '5 weeks',
      'First version of {name}',
      'Texts and pictures',
      'Help pages',
    ],
    ['Open', 'Let everybody in, and listen.', '2 weeks', 'Announcement', 'Answers within a day'],
  ],
  fr: [
    [
      'Comprendre',
      'Savoir ce dont les gens ont besoin avant de construire.',
      '2 semaines',
      'Cinq entretiens',
      "Une page qui dit ce qu'est {name}",
    ],
    [
      'Construire',
      'La plus petite version qui vaut quelque chose.',
      '5 semaines',
      'Première version de {name}',
      'Textes et images',
      "Pages d'aide",
    ],
    ['Ouvrir', 'Laisser entrer tout le monde, et écouter.', '2 semaines', 'Annonce', 'Des réponses en un jour'],
  ],
}

/** A roadmap for what somebody described; feedback shows in its first phase. */
export const plannedPhases = (name: string, language: Language, feedback = ''): RoadmapPhase[] =>
  PHASES[language].map(([phase, text, estimatedDuration, ...deliverables], at) => ({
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

export const FIRST_COLUMNS: Record<Language, string[]> = {
  en: ['To do', 'In progress', 'Review', 'Done'],
  fr: ['À faire', 'En cours', 'En relecture', 'Terminé'],
}
