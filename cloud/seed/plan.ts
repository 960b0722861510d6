/*
 * Holds the fixed projects and cards that seeds refer to, so that they can name the same rows
 * without looking them up. Ids are computed from a kind and a number, projects are built from ids,
 * and cards hold their project. PLACES then lines up the English and French ones under shared
 * keys, which lets a seed loop over both with the same code. The constants are built while the
 * module loads, so the helpers and PROJECTS must stay above what uses them.
 */
import { FRENCH_WORKSPACE, WORKSPACE } from './ids.ts'

/** The projects and cards that several seeds speak of. Whoever seeds projects and cards gives them the rest. */
export interface SeedProject {
  id: string
  name: string
  workspaceId: string
  kindKey?: 'case'
}
/**
 * The project is the object itself rather than its id, so a seed can read `card.project.id` or its
 * workspace directly.
 */
export interface SeedCard {
  id: string
  title: string
  project: SeedProject
}

/** The same id in every run, as the cloud draws them. `kind` is a number that no other kind of rows has taken. */
export const seedId = (kind: number, number: number) =>
  `7c0f4a52-3b1e-4d6a-${String(9000 + kind)}-${number.toString(16).padStart(12, '0')}`

/**
 * The key is left off entirely when there is no kind, instead of being present as undefined.
 * Spreading undefined adds nothing.
 */
const project = (number: number, workspaceId: string, name: string, kindKey?: 'case'): SeedProject => ({
  id: seedId(1, number),
  name,
  workspaceId,
  ...(kindKey && { kindKey }),
})

/**
 * The numbers decide the ids, so they must stay unique across both workspaces. Renumbering a
 * project changes its id for everything that refers to it.
 */
export const PROJECTS = {
  relaunch: project(1, WORKSPACE, 'Website relaunch'),
  mobile: project(2, WORKSPACE, 'Mobile app 2.0'),
  onboarding: project(3, WORKSPACE, 'Customer onboarding'),
  northwind: project(4, WORKSPACE, 'Northwind contract dispute', 'case'),
  refonte: project(5, FRENCH_WORKSPACE, 'Refonte du site'),
  appli: project(6, FRENCH_WORKSPACE, 'Application mobile'),
  accueil: project(7, FRENCH_WORKSPACE, 'Accueil des clients'),
  marceau: project(8, FRENCH_WORKSPACE, 'Litige Marceau', 'case'),
} as const

const card = (number: number, owner: SeedProject, title: string): SeedCard => ({
  id: seedId(2, number),
  title,
  project: owner,
})

/**
 * Numbers run on through both languages, 1 to 10 in English and 11 to 17 in French, since the id
 * doesn't contain the workspace.
 */
export const CARDS = {
  checkout: card(1, PROJECTS.relaunch, 'Shorten the checkout to three steps'),
  search: card(2, PROJECTS.relaunch, 'Make the product search forgive typos'),
  images: card(3, PROJECTS.relaunch, 'Load product images only when they come into view'),
  pricing: card(4, PROJECTS.relaunch, 'Write the new pricing page'),
  offline: card(5, PROJECTS.mobile, 'Keep drafts while the phone is offline'),
  push: card(6, PROJECTS.mobile, 'Bundle push notifications into one a morning'),
  crash: card(7, PROJECTS.mobile, 'Crash when a photo is rotated twice'),
  welcome: card(8, PROJECTS.onboarding, 'Rewrite the welcome e-mails'),
  checklist: card(9, PROJECTS.onboarding, 'First-week checklist for new customers'),
  timeline: card(10, PROJECTS.northwind, 'Timeline of the disputed deliveries'),
  panier: card(11, PROJECTS.refonte, 'Réduire le panier à trois étapes'),
  recherche: card(12, PROJECTS.refonte, 'Tolérer les fautes de frappe dans la recherche'),
  tarifs: card(13, PROJECTS.refonte, 'Rédiger la nouvelle page des tarifs'),
  horsLigne: card(14, PROJECTS.appli, 'Garder les brouillons hors connexion'),
  plantage: card(15, PROJECTS.appli, 'Plantage quand une photo est tournée deux fois'),
  bienvenue: card(16, PROJECTS.accueil, 'Réécrire les e-mails de bienvenue'),
  chronologie: card(17, PROJECTS.marceau, 'Chronologie des livraisons contestées'),
} as const

/** The two workspaces side by side: most seeds tell the same story in both languages. */
export const PLACES = [
  {
    language: 'en',
    workspaceId: WORKSPACE,
    web: PROJECTS.relaunch,
    app: PROJECTS.mobile,
    customers: PROJECTS.onboarding,
    dispute: PROJECTS.northwind,
    cards: {
      checkout: CARDS.checkout,
      search: CARDS.search,
      pricing: CARDS.pricing,
      offline: CARDS.offline,
      crash: CARDS.crash,
      welcome: CARDS.welcome,
      timeline: CARDS.timeline,
    },
  },
  {
    language: 'fr',
    workspaceId: FRENCH_WORKSPACE,
    web: PROJECTS.refonte,
    app: PROJECTS.appli,
    customers: PROJECTS.accueil,
    dispute: PROJECTS.marceau,
    cards: {
      checkout: CARDS.panier,
      search: CARDS.recherche,
      pricing: CARDS.tarifs,
      offline: CARDS.horsLigne,
      crash: CARDS.plantage,
      welcome: CARDS.bienvenue,
      timeline: CARDS.chronologie,
    },
  },
] as const
/**
 * A union of the two entries, in which `language` is 'en' or 'fr'. A card key must exist in both
 * entries, or reading it from a SeedPlace no longer compiles.
 */
export type SeedPlace = (typeof PLACES)[number]
