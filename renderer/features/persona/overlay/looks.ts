/** How a panel of the persona is drawn in one state. Lengths are in a box of 396. */
export interface FairyPanelLook {
  cellule: number
  grilleAngle: number
  finesOpacite: number
  finesLargeur: number
  maitresseOpacite: number
  maitresseLargeur: number
  haloOpacite: number
  haloLargeur: number
  couleurFine: string
  couleurMedian: string
  couleurClaire: string
  degradeAngle: number
  degradePos: number
  ondeFreq: number
  ondeAmpl: number
  graine: number
  areteHaloLargeur: number
  areteHaloOpacite: number
  areteFilOpacite: number
  areteFilLargeur: number
  areteCouleur: string
  teinteAlpha: number
  fondAlpha: number
  contourOpacite: number
  contourLargeur: number
  contourCoeurCouleur: string
  contourCoeurLargeur: number
  contourCoeurOpacite: number
  lueurCouleur: string
  lueurRayon: number
  lueurOpacite: number
  lueurLargeur: number
  auraCouleur: string
  auraRayon: number
  auraOpacite: number
  auraLargeur: number
  auraLointaine: number
  coeurCouleur: string
  coeurOpacite: number
  coeurRayon: number
  /**
   * With this off, useFairyPanelAnimation passes over the group, and its layers keep the
   * attributes they had.
   */
  animActive: boolean
  /**
   * The share of real time at which turning, waving, glint, thread and pulse run. The periods
   * below are divided by it: 2.48 at a pace of 0.17 lasts about 14.6 seconds.
   */
  animVitesse: number
  /**
   * Degrees for each second of slowed time: 6 at a pace of 0.17 is about 1 degree a second.
   */
  animRotation: number
  /**
   * The share by which the scale of the wave swings about its base: with 0.3, a base of 32 goes
   * between 22.4 and 41.6.
   */
  animOnde: number
  animPeriode: number
  glintActif: boolean
  glintCouleur: string
  glintOpacite: number
  glintLargeur: number
  glintAngle: number
  glintPeriode: number
  filActif: boolean
  filCouleur: string
  filHaloCouleur: string
  filOpacite: number
  filLargeur: number
  filHaloLargeur: number
  filFlou: number
  filLongueur: number
  filNombre: number
  filPeriode: number
  /**
   * A factor on the pace of the thread, so its sign sets the direction and 0 would hold it still.
   */
  filSens: number
  filDegrade: number
  /**
   * How far the opacity swings about 1 before it is cut to between 0 and 1. With 0.82 it falls to
   * 0.18, less a twinkle of up to 0.2.
   */
  filPulse: number
  filPulsePeriode: number
  /**
   * Counts in real seconds, untouched by animVitesse: 4 gives four slow twinkles a second at
   * whatever pace the rest moves.
   */
  filScintilleHz: number
}

/** At rest, under the pointer, and when it offers nothing. */
export const FAIRY_PANEL_STATES = ['normal', 'survol', 'inactif'] as const
export type FairyPanelState = (typeof FAIRY_PANEL_STATES)[number]
type Looks = Readonly<Record<FairyPanelState, FairyPanelLook>>

const BEAT = 0.62

/**
 * Complete and still, since animActive is off. The other looks come down to it by spreading and
 * name only what differs, so a new field needs a value here alone.
 */
const FAIRY_PANEL_BASE: FairyPanelLook = {
  cellule: 5,
  grilleAngle: 0,
  finesOpacite: 0.5,
  finesLargeur: 0.5,
  maitresseOpacite: 0.8,
  maitresseLargeur: 0.9,
  haloOpacite: 0.25,
  haloLargeur: 2.4,
  degradeAngle: 35,
  degradePos: 0.5,
  couleurFine: '#9901fe',
  couleurMedian: '#00ccff',
  couleurClaire: '#e2adff',
  ondeFreq: 0.018,
  ondeAmpl: 36,
  graine: 19,
  areteHaloLargeur: 12,
  areteHaloOpacite: 0.18,
  areteFilOpacite: 0.6,
  areteFilLargeur: 1,
  areteCouleur: '#818cf8',
  teinteAlpha: 0.18,
  fondAlpha: 0.72,
  contourOpacite: 0,
  contourLargeur: 2.75,
  contourCoeurCouleur: '#ffffff',
  contourCoeurLargeur: 0,
  contourCoeurOpacite: 0.7,
  lueurCouleur: '#5468ff',
  lueurRayon: 5,
  lueurOpacite: 0.5,
  lueurLargeur: 6,
  auraCouleur: '#2eb9ff',
  auraRayon: 0,
  auraOpacite: 0.6,
  auraLargeur: 8,
  auraLointaine: 0.24,
  coeurCouleur: '#5468ff',
  coeurOpacite: 0.12,
  coeurRayon: 90,
  animActive: false,
  animVitesse: 0.17,
  animRotation: 6,
  animOnde: 0.3,
  animPeriode: 4 * BEAT,
  glintActif: false,
  glintCouleur: '#1a9cff',
  glintOpacite: 0.8,
  glintLargeur: 60,
  glintAngle: 0,
  glintPeriode: 8 * BEAT,
  filActif: false,
  filCouleur: '#dff1ff',
  filHaloCouleur: '#38bdf8',
  filOpacite: 0.9,
  filLargeur: 1.4,
  filHaloLargeur: 4,
  filFlou: 3,
  filLongueur: 137,
  filNombre: 2,
  filPeriode: 8 * BEAT,
  filSens: 1,
  filDegrade: 0.8,
  filPulse: 0,
  filPulsePeriode: 4 * BEAT,
  filScintilleHz: 0.5,
}

/**
 * The hovered menu, the call to action and the bubble build on this, so a change here reaches them
 * wherever they don't set the field themselves. Its glint takes 0.8742 / 0.046, about 19 seconds,
 * to come round.
 */
const menuNormal: FairyPanelLook = {
  ...FAIRY_PANEL_BASE,
  couleurFine: '#fe017b',
  couleurMedian: '#00e1ff',
  couleurClaire: '#ee70ff',
  ondeFreq: 0.019,
  ondeAmpl: 32,
  contourOpacite: 0.62,
  contourLargeur: 4.25,
  auraCouleur: '#294cff',
  auraRayon: 2.5,
  auraLointaine: 0.16,
  animActive: true,
  animVitesse: 0.046,
  glintActif: true,
  glintPeriode: 0.8742,
  filActif: true,
}
const menuHovered: FairyPanelLook = {
  ...menuNormal,
  couleurFine: '#9901fe',
  couleurMedian: '#00ccff',
  couleurClaire: '#e2adff',
  ondeFreq: 0.032,
  ondeAmpl: 58,
  graine: 22,
  contourOpacite: 1,
  contourLargeur: 4,
  auraCouleur: '#512eff',
  auraRayon: 4.5,
  auraLointaine: 0.62,
  animVitesse: 0.17,
  glintCouleur: '#ff1a6a',
  glintPeriode: 0.7254,
  filLongueur: 207,
  filPulse: 0.82,
  filScintilleHz: 4,
}
/**
 * Made once for the module. useFairyPanelAnimation has the looks among its dependencies, so an
 * object made anew on each render would keep setting its clocks back to zero.
 */
export const FAIRY_MENU_LOOK: Looks = { normal: menuNormal, survol: menuHovered, inactif: FAIRY_PANEL_BASE }

export const FAIRY_CTA_LOOK: Looks = {
  normal: { ...menuNormal, contourOpacite: 0.54, auraLargeur: 9.5, auraLointaine: 0.58 },
  survol: {
    ...menuHovered,
    couleurFine: '#0134fe',
    couleurMedian: '#c800ff',
    couleurClaire: '#a218e2',
    areteHaloLargeur: 37,
    areteHaloOpacite: 0.3,
    areteFilLargeur: 6.5,
    contourLargeur: 6.5,
    contourCoeurLargeur: 4,
    auraCouleur: '#962eff',
    coeurOpacite: 0.27,
    coeurRayon: 111,
    glintOpacite: 1,
    glintLargeur: 88,
    filHaloLargeur: 3,
  },
  inactif: FAIRY_PANEL_BASE,
}

const bubbleNormal: FairyPanelLook = {
  ...menuNormal,
  couleurFine: '#38bdf8',
  couleurMedian: '#818cf8',
  couleurClaire: '#c084fc',
  grilleAngle: 8,
  fondAlpha: 0.28,
  teinteAlpha: 0,
  coeurRayon: 219,
  maitresseOpacite: 0.3,
  finesOpacite: 0.16,
  animPeriode: 0.9672,
  animVitesse: 0.24,
  filLongueur: 217,
  contourLargeur: 2,
  haloOpacite: 0.08,
}
/**
 * Hover builds on bubbleNormal and not on menuHovered, so the pace stays at 0.24 and four fields
 * change. The idle look starts from the base and takes none of the bubble's colours.
 */
export const FAIRY_BUBBLE_LOOK: Looks = {
  normal: bubbleNormal,
  survol: { ...bubbleNormal, fondAlpha: 0, lueurRayon: 16.5, filLongueur: 597, glintAngle: 15 },
  inactif: { ...FAIRY_PANEL_BASE, fondAlpha: 0, teinteAlpha: 0, coeurOpacite: 0 },
}
