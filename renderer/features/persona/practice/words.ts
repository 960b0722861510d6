/*
 * Holds the wording that the practice page shows beside moods, gestures and panel states. The page
 * looks up a mood's note by mood and then language, and builds each panel caption from a name and
 * a note: in English, survol reads “Hovered (the pointer is over it)”. The tables are typed as
 * full records over the ids, so a mood, gesture or state added to its union fails to compile until
 * it has words here, and so does a key that no longer exists. Gestures alone carry one string
 * instead of a pair, because their French labels come from FAIRY_ACTS.
 */
import type { Language } from '../../../core/i18n.ts'
import type { ActId } from '../motion/fairy-acts.ts'
import type { MoodId } from '../motion/moods.ts'
import type { FairyPanelState } from '../overlay/looks.ts'

/**
 * Keyed by the whole Language union, so a reader can index with the current language and needs no
 * fallback. If Language gains a member, the object built by words no longer satisfies this type,
 * and the compiler points there first. Readonly matters because the tables are shared module
 * constants: a component that wrote to an entry would change it for all later readers.
 */
type Words = Readonly<Record<Language, string>>
/**
 * French comes first, English second. Both are plain strings, so a swapped pair compiles and shows
 * up only as the wrong language on the page. For example, words('Inactif', 'Inactive') gives { fr:
 * 'Inactif', en: 'Inactive' }, and the caption picks one with [language]. The ids used as keys are
 * not words to show: they must match MoodId, ActId and FairyPanelState exactly, so rewording means
 * changing the strings and never the keys.
 */
const words = (fr: string, en: string): Words => ({ fr, en })

/** What to see in each mood. */
export const MOOD_NOTES: Record<MoodId, Words> = {
  calm: words('au repos — bob lent, respiration à peine lisible', 'at rest: a slow bob, a breath that hardly shows'),
  sleepy: words(
    'bras qui pendent, respiration profonde avec une longue pause',
    'arms that hang, a deep breath with a long pause',
  ),
  listening: words('penchée en avant, bras repliés, presque immobile', 'leaning forward, arms folded, almost still'),
  curious: words('penchée vers ce qu’elle vise, tête inclinée', 'leaning towards what she looks at, head tilted'),
  surprised: words(
    'les quatre bras claqués en grand et TENUS, le corps qui recule',
    'all four arms thrown wide and HELD, the body drawing back',
  ),
  amazed: words(
    'tête levée, bras ouverts et FIGÉS, voiles longues et lentes — le souffle coupé',
    'head up, arms open and FROZEN, veils long and slow: out of breath',
  ),
  thinking: words(
    'la rafale du loader — 3 tours autour du cœur, queue coupée',
    'the burst of the loader: 3 turns around the heart, no tail',
  ),
  focused: words(
    'deux bras en avant et stables, deux rentrés — elle est au travail',
    'two arms ahead and steady, two drawn in: she is at work',
  ),
  impatient: words(
    'balancement régulier, un bras qui tapote — elle attend, et ça se voit',
    'a steady sway, one arm that taps: she waits, and it shows',
  ),
  greeting: words(
    'un bras levé haut qui fait signe — les trois autres au repos',
    'one arm up high that waves, the other three at rest',
  ),
  knowing: words(
    'penchée vers nous, un bras replié devant le cœur — elle sait quelque chose',
    'leaning towards us, one arm folded before the heart: she knows something',
  ),
  playful: words(
    'darde vite et de travers — elle prépare un mauvais coup',
    'darts quickly and askew: she is up to something',
  ),
  happy: words('battement large et alterné, queue plus longue', 'a wide beat from side to side, a longer tail'),
  content: words(
    'un petit redressement TENU, un seul battement lent — « voilà », sans triomphe',
    'drawn up a little and HELD, a single slow beat: “there”, without triumph',
  ),
  proud: words(
    'elle s’élève, bras ouverts et TENUS — puis elle s’immobilise',
    'she rises, arms open and HELD, and then is still',
  ),
  worried: words(
    'resserrée, petits regards alternés, respiration courte — quelque chose la tracasse',
    'drawn in, little looks to each side, short of breath: something bothers her',
  ),
  unsure: words('ralentie, bras à demi repliés, couleur désaturée', 'slowed down, arms half folded, her colour faded'),
  sorry: words('affaissée, rétrécie, bras repliés vers le cœur', 'sunk, smaller, arms folded towards the heart'),
}

/** The gestures have French names of their own. */
export const ACT_NAMES: Record<ActId, string> = {
  applaudissement: 'the applause',
  aurevoir: 'goodbye',
  balancier: 'the pendulum',
  barrel: 'barrel roll (the secret)',
  bow: 'bow',
  cape: 'the cape',
  celebrate: 'she exults',
  chuchote: 'she whispers',
  comeclose: 'she comes to look at you',
  comete: 'the comet',
  compte: 'she counts',
  'coup-de-queue': 'the flick of the tail',
  culbute: 'the somersault',
  depot: 'she places the bubble',
  dodge: 'dodge',
  ebroue: 'she shakes herself',
  'ecrit-champ': 'she writes in the field',
  epoussette: 'she smooths her veils',
  eventail: 'the fan',
  flap: 'beat from side to side',
  'fouet-claque': 'the crack of the whip',
  'frisson-queue': 'the shiver of the tail',
  gratte: 'she scratches her head',
  hoquet: 'the hiccup',
  invite: 'she invites you',
  land: 'landing',
  loader: 'the burst of the loader',
  lost: 'she feels lost',
  loupe: 'the magnifying glass',
  nod: 'she nods',
  peek: 'she takes a peek',
  pianote: 'she drums her fingers',
  pinceau: 'the brush',
  'pique-du-nez': 'she nods off',
  point: 'she points',
  'porte-carte': 'she carries a card',
  retourne: 'she turns round',
  ruban: 'the gymnast’s ribbon',
  shake: 'she shakes her head',
  shiver: 'shiver',
  soupir: 'the sigh',
  spin: 'pirouette',
  startle: 'start',
  stretch: 'stretch',
  tap: 'the tap',
  'toupie-ratee': 'the failed spin',
  typing: 'writing posture',
  wave: 'hello',
  yawn: 'yawn',
}

/** The states of a panel, and when it is in each. */
export const STATE_NAMES: Record<FairyPanelState, { name: Words; note: Words }> = {
  normal: {
    name: words('Normal', 'Normal'),
    note: words('au repos, rien sous le pointeur', 'at rest, no pointer over it'),
  },
  survol: { name: words('Au survol', 'Hovered'), note: words('le pointeur est dessus', 'the pointer is over it') },
  inactif: {
    name: words('Inactif', 'Inactive'),
    note: words('l’option n’est pas disponible', 'the option is not available'),
  },
}
