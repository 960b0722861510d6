/*
 * Builds sample cards and state names in the current language. Both hooks take their words through
 * useSay, so a component that uses them redraws when the language changes. A card follows from its
 * index alone, apart from the language, so a redraw gives the same cards.
 */
import { useSay } from './say.ts'

const PEOPLE = ['Léa Fontaine', 'Nora Okafor', 'Marc Besson', 'Quill', 'Scout'] as const
const WORKS = [
  ['Write the new pricing page', 'Écrire la nouvelle page des prix'],
  ['Make the product search forgive typos', 'Rendre la recherche tolérante aux fautes'],
  ['Shorten the checkout to three steps', 'Réduire le paiement à trois étapes'],
  ['Fill the gaps in the product data', 'Compléter les données des produits'],
  ['Publish the product pages', 'Publier les pages des produits'],
  ['Redirect the old addresses', 'Rediriger les anciennes adresses'],
  ['Measure how long people wait', 'Mesurer combien de temps les gens attendent'],
] as const

export const STATES = ['todo', 'progress', 'review'] as const
/**
 * Follows the array: a state added there also needs a name in useStateNames.
 */
export type State = (typeof STATES)[number]

/** Even, but without a pattern that shows. */
const pick = <Value>(from: readonly Value[], seed: number) => from[(seed * 7919 + (seed >> 2)) % from.length]!

/** Cards that look like work, in any number. */
export function useSampleCards(count: number) {
  const say = useSay()
  return Array.from({ length: count }, (_, at) => {
    const [en, fr] = WORKS[at % WORKS.length]!
    const title = say(en, fr)
    // For index 3 the due day is 1 + 33 % 28 = 6 January and the hours are 1 + 15 = 16. Index 7
    // reuses the first title, with 8 after it.
    return {
      id: `card-${at}`,
      title: at < WORKS.length ? title : `${title} ${at + 1}`,
      state: pick(STATES, at),
      person: pick(PEOPLE, at + 2),
      /** Of January. */
      due: new Date(2027, 0, 1 + ((at * 11) % 28)),
      hours: 1 + ((at * 5) % 40),
    }
  })
}
export type SampleCard = ReturnType<typeof useSampleCards>[number]

export function useStateNames(): Record<State, string> {
  const say = useSay()
  return {
    todo: say('To do', 'À faire'),
    progress: say('In progress', 'En cours'),
    review: say('Review', 'Relecture'),
  }
}
