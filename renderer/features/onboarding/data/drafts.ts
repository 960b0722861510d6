/*
 * Fetches set-up proposals from the cloud and writes them into the shared tunnel state, either
 * shortly after an answer or at once for the preview. Both ways send the state as it is at the
 * moment of asking and turn the reply into a patch with `withDraft`. They share the counter
 * `latest` as a ticket: a reply or failure whose ticket is no longer the newest is thrown away.
 */
import { generateSetupWizardDraft, type SetupWizardDraft } from '../../../api/setup-wizard.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { emitPellEvent } from '../../../core/persona.ts'
import type { Store } from '../../../core/store.ts'
import { normalizeAgentBlueprints } from '../logic/blueprints.ts'
import { defaultSelectedBlocks } from '../logic/draft.ts'
import { answeredAnswers } from '../logic/options.ts'
import type { TunnelState } from './state.ts'

const PAUSE_MS = 700

export interface Place {
  orgSlug: string
  wsSlug: string
}
export type Change = (patch: Partial<TunnelState>) => void

const said = (error: unknown) => safeErrorMessage(error, text('workspaceSetup.errors.draft'))

/** Asks for proposals: after each answer in the background, and before the preview while the person waits. */
export function createDrafts({ orgSlug, wsSlug }: Place, state: Pick<Store<TunnelState>, 'get'>, change: Change) {
  /** An answer counts only while nothing newer was asked for. */
  let latest = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  // Cancels the waiting timer and outdates requests already on their way, without aborting them.
  const drop = () => {
    clearTimeout(timer)
    latest += 1
  }
  const ask = () => {
    const { answers, agentBlueprints, areAssistantsEdited, optimization } = state.get()
    const edited = areAssistantsEdited ? normalizeAgentBlueprints(agentBlueprints) : undefined
    return generateSetupWizardDraft(orgSlug, wsSlug, answeredAnswers(answers), edited, optimization)
  }
  // A fresh draft puts the selected blocks back to its defaults. Without an audit the permissions
  // are unknown, so nothing is selected.
  const withDraft = (draft: SetupWizardDraft): Partial<TunnelState> => {
    const { optimization, audit } = state.get()
    return {
      draft,
      optimization: draft.optimization ?? optimization,
      agentBlueprints: draft.agentBlueprints ?? [],
      selectedBlocks: audit ? defaultSelectedBlocks(draft, audit.permissions) : new Set(),
    }
  }

  const refresh = async () => {
    if (state.get().areAssistantsEdited) return
    const asked = (latest += 1)
    // Edits made while the request ran also make its reply late, since it would overwrite them.
    const isLate = () => asked !== latest || state.get().areAssistantsEdited
    change({ error: '' })
    try {
      const draft = await ask()
      if (!isLate()) change(withDraft(draft))
    } catch (error) {
      if (!isLate()) change({ error: said(error) })
    }
  }

  return {
    drop,
    refreshSoon() {
      clearTimeout(timer)
      timer = setTimeout(() => void refresh(), PAUSE_MS)
    },
    async generatePreview(slideKey = 'preview') {
      // Dropping first keeps proposals already scheduled or under way from overtaking the preview.
      drop()
      const asked = latest
      change({ phase: 'previewing', error: '' })
      try {
        const draft = await ask()
        // The slide changes together with the draft, so the preview does not show before it has
        // content.
        if (asked === latest) change({ ...withDraft(draft), slideKey, phase: 'ready' })
      } catch (error) {
        if (asked !== latest) return
        emitPellEvent('sorry')
        change({ error: said(error), failed: { action: 'preview', slideKey }, phase: 'error' })
      }
    },
  }
}
export type Drafts = ReturnType<typeof createDrafts>
