/*
 * Ties the tunnel, which lives outside React, to the screen. The tunnel is created once and reads
 * the contexts through a store that is refreshed after each render. Its own state comes back
 * through useStore, and viewOf derives the slides from it. Effects load and stop it, and report
 * slides to the persona and to telemetry.
 */
import { useEffect, useLayoutEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { useAuth } from '../../contexts/auth.tsx'
import { useNotifications } from '../../contexts/notifications.tsx'
import { useOnboarding } from '../../contexts/onboarding.ts'
import { useOrgWorkspace } from '../../contexts/org-workspace.tsx'
import { usePlatform } from '../../contexts/platform.tsx'
import { changeLanguage } from '../../core/i18n.ts'
import { emitPellEvent, registerPellSurface } from '../../core/persona.ts'
import { personEra } from '../../core/sign-out.ts'
import { createStore, useStore } from '../../core/store.ts'
import { trackEvent } from '../../core/telemetry.ts'
import { warnOnFailure } from '../../core/warnings.ts'
import type { Place } from './data/drafts.ts'
import { viewOf } from './data/state.ts'
import { createTunnel, type Surroundings } from './data/tunnel.ts'

const PERSONA_LAYER = 240

/** The set-up of a workspace while it is on the screen. */
export function useTunnel(place: Place) {
  const { user, refreshUser } = useAuth()
  const { currentWorkspace, refreshWorkspaces } = useOrgWorkspace()
  const { close, defer } = useOnboarding()
  const desktop = usePlatform()?.desktop
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  // Fixed at the first render, so that tell can compare it with the present one and drop messages
  // that belong to an earlier person.
  const [era] = useState(personEra)
  const surroundings: Surroundings = {
    user,
    refreshUser,
    refreshWorkspaces,
    close,
    defer,
    isSetUp: currentWorkspace?.setupCompleted ?? false,
    // The app changes its language first. A failure on the desktop only leads to a warning, so it
    // does not make speak fail.
    async speak(language) {
      await changeLanguage(language)
      // Otherwise the next start speaks the old one.
      await desktop?.session.setLanguage({ language }).catch(warnOnFailure('keeping the language on the desktop'))
    },
    openProject: (projectId) => void navigate(`/o/${place.orgSlug}/w/${place.wsSlug}/projects/${projectId}?setup=ai`),
    tell(type, message) {
      // Whoever has signed in since knows nothing of it.
      if (era === personEra()) addNotification({ type, message })
    },
  }
  const [around] = useState(() => createStore(surroundings))
  // Without a dependency list it runs after every render, and before the effects below, so load
  // already finds current values.
  useLayoutEffect(() => around.set(surroundings))

  // Created once per mount: a different place needs a new mount to get its own tunnel.
  const [tunnel] = useState(() => createTunnel(place, around.get))
  const state = useStore(tunnel.state)
  const view = viewOf(state)
  const { phase, slideKey, index } = state
  const { step } = view.slide
  const total = view.slides.length

  useEffect(() => {
    void tunnel.load()
    return tunnel.stop
  }, [tunnel])
  useEffect(() => registerPellSurface('onboarding', PERSONA_LAYER), [])
  useEffect(() => {
    emitPellEvent('relire')
  }, [phase, slideKey])

  // Kept across renders and changed without causing one. A slide is reported once per mount, so
  // going back to it does not count again.
  const [viewed] = useState(() => new Set<string>())
  useEffect(() => {
    if (phase !== 'ready' || viewed.has(slideKey)) return
    viewed.add(slideKey)
    // Counts from one: index 0 is reported as 1, in line with total.
    trackEvent('onboarding_step_viewed', { step, index: index + 1, total })
  }, [viewed, phase, slideKey, step, index, total])
  return { tunnel, state, view }
}
