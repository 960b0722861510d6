/*
 * Shows the figure in one chosen mood and gesture, the panels in one chosen look, and a sample of
 * page marks to try her on. The choices live in local state: mood and act go to PracticeFigure,
 * while look picks the set from which each panel state draws its layers. The live part runs apart
 * from these: one button registers or releases a surface, and the event buttons send their names
 * through emitPellEvent whatever is selected above.
 */
import { useEffect, useRef, useState } from 'react'
import { useLanguage } from '../../../core/i18n.ts'
import { emitPellEvent, registerPellSurface } from '../../../core/persona.ts'
import { Button } from '../../../ui/Button.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { FAIRY_ACTS, type ActId } from '../motion/fairy-acts.ts'
import { FAIRY_MOODS, type MoodId } from '../motion/moods.ts'
import { FairyPanelAura, FairyPanelFrame, FairyPanelThread } from '../overlay/FairyPanel.tsx'
import {
  FAIRY_BUBBLE_LOOK,
  FAIRY_CTA_LOOK,
  FAIRY_MENU_LOOK,
  FAIRY_PANEL_STATES,
  type FairyPanelLook,
} from '../overlay/looks.ts'
import { roundedPath } from '../overlay/paths.ts'
import { PracticeFigure } from './PracticeFigure.tsx'
import { SiteMarks } from './SiteMarks.tsx'
import { ACT_NAMES, MOOD_NOTES, STATE_NAMES } from './words.ts'

/** The lattice alone, without anything that fills or shines. */
const ghostPanelLook = (look: FairyPanelLook): FairyPanelLook => ({
  ...look,
  fondAlpha: 0,
  teinteAlpha: 0,
  coeurOpacite: 0,
  contourOpacite: 0,
  contourCoeurLargeur: 0,
  areteHaloOpacite: 0,
  areteFilOpacite: 0,
  lueurRayon: 0,
  auraRayon: 0,
  glintActif: false,
  filActif: false,
  animActive: false,
})

/**
 * Object.keys gives plain strings, so the casts restore the id types. The menus follow the key
 * order of the two tables, and an entry added there turns up here by itself.
 */
const MOODS = Object.keys(FAIRY_MOODS) as MoodId[]
const ACTS = Object.keys(FAIRY_ACTS) as ActId[]
/**
 * The keys serve both as state values and as menu labels. A look needs an entry for each id in
 * FAIRY_PANEL_STATES, since the panels read LOOKS[look][etatId].
 */
const LOOKS = { menu: FAIRY_MENU_LOOK, action: FAIRY_CTA_LOOK, bubble: FAIRY_BUBBLE_LOOK }
const LOOK_NAMES = Object.keys(LOOKS) as (keyof typeof LOOKS)[]
const EVENTS = ['cheer', 'sorry', 'thinking', 'silence', 'reveil', 'undock'] as const

/** The figure in every mood and gesture, and what stands beside her, for whoever works on them. */
export default function PracticePage() {
  const language = useLanguage()
  // French labels come from FAIRY_ACTS itself and English ones from ACT_NAMES, so a language other
  // than 'fr' gets English.
  const nameOfAct = (id: ActId | '') => {
    if (language === 'fr') return id ? FAIRY_ACTS[id].label : 'aucun'
    return id ? ACT_NAMES[id] : 'none'
  }
  const [mood, setMood] = useState<MoodId>('calm')
  // The empty string is the select's value for no gesture; PracticeFigure receives undefined in
  // its place.
  const [act, setAct] = useState<ActId | ''>('')
  const [isAlive, setAlive] = useState(false)
  const [look, setLook] = useState<keyof typeof LOOKS>('menu')
  const page = useRef<HTMLElement>(null)
  // What registerPellSurface returns becomes the effect's cleanup, so React runs it when isAlive
  // turns false and when the page unmounts.
  useEffect(() => (isAlive ? registerPellSurface('gallery', 20) : undefined), [isAlive])

  return (
    <main ref={page} className="h-full overflow-auto p-6" data-pell-ecran="login" data-pell-persona="demo">
      <div className="mx-auto grid max-w-240 gap-8">
        <h1 className="text-xl font-semibold">Persona</h1>
        <section className="grid gap-3">
          <div className="flex flex-wrap items-center gap-2">
            <SelectField
              label="Mood"
              value={mood}
              options={MOODS.map((value) => ({ value, label: FAIRY_MOODS[value].label[language] }))}
              onChange={(value) => setMood(value as MoodId)}
            />
            <SelectField
              label="Gesture"
              value={act}
              options={['' as const, ...ACTS].map((value) => ({ value, label: nameOfAct(value) }))}
              onChange={(value) => setAct(value as ActId | '')}
            />
          </div>
          <p className="text-muted">{MOOD_NOTES[mood][language]}</p>
          <PracticeFigure mood={mood} act={act || undefined} />
        </section>
        <section className="grid gap-3">
          <h2 className="text-lg font-semibold" data-fairy-stop="">
            Panels
          </h2>
          <SelectField
            label="Look"
            value={look}
            options={LOOK_NAMES.map((value) => ({ value, label: value }))}
            onChange={(value) => setLook(value)}
          />
          <div className="flex flex-wrap gap-6">
            {FAIRY_PANEL_STATES.map((etatId) => {
              // One set of props feeds the aura, frames and thread, so that they trace the same
              // outline. The 300 by 160 box appears in both chemin and boite, and the two must
              // change together.
              const layer = {
                i: 0,
                q: LOOKS[look][etatId],
                etatId,
                chemin: roundedPath(260, 120, 24, [300, 160]),
                boite: [300, 160] as const,
              }
              // The second frame sets q after the spread, so the ghost look replaces the full one;
              // placed before it, layer.q would win and the frame would be drawn twice alike.
              return (
                <figure key={etatId} className="relative h-44 w-75">
                  <FairyPanelAura {...layer} />
                  <FairyPanelFrame {...layer} />
                  <FairyPanelFrame {...layer} q={ghostPanelLook(layer.q)} />
                  <FairyPanelThread {...layer} />
                  <figcaption className="absolute bottom-0 text-xs text-muted">
                    {STATE_NAMES[etatId].name[language]} ({STATE_NAMES[etatId].note[language]})
                  </figcaption>
                </figure>
              )
            })}
          </div>
        </section>
        <section className="grid gap-3">
          <h2 className="text-lg font-semibold" data-fairy-stop="">
            On a page
          </h2>
          <div className="flex flex-wrap gap-2">
            <Button onClick={() => setAlive(!isAlive)}>{isAlive ? 'Let her go' : 'Let her fly here'}</Button>
            {EVENTS.map((name) => (
              <Button key={name} variant="ghost" onClick={() => emitPellEvent(name)}>
                {name}
              </Button>
            ))}
          </div>
          <SiteMarks />
        </section>
      </div>
    </main>
  )
}
