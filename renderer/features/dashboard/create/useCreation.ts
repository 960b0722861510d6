/*
 * Holds which kind of item is being written, and returns the dialog's props beside the two actions
 * that open it. Setting a kind opens the dialog, and null closes it.
 */
import { useState } from 'react'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { cockpitMaker } from './made-once.ts'
import type { PilotageItemDraft, PilotageItemKind } from './CreatePilotageItemModal.tsx'

/** What `CreatePilotageItemModal` needs, and the ways to open it. */
export function useCreation(orgSlug: string, wsSlug: string, refresh: () => void) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [kind, setKind] = useState<PilotageItemKind | null>(null)
  const onCreate = async (draft: PilotageItemDraft) => {
    const make = cockpitMaker(orgSlug, wsSlug)
    // A rejection leaves from here, before the success message and the refresh. It has to reach
    // the dialog, which keeps the text when `onCreate` rejects.
    if (draft.kind === 'mission') await make.mission(draft.objective)
    else await make.decision(draft.title, draft.impact)
    addNotification({
      type: 'success',
      message: t(draft.kind === 'mission' ? 'cockpit.create.missionCreated' : 'cockpit.create.decisionCreated'),
    })
    refresh()
  }
  return {
    dialog: { place: `${orgSlug}/${wsSlug}`, kind, onClose: () => setKind(null), onCreate },
    actions: { onCreateMission: () => setKind('mission'), onCreateDecision: () => setKind('decision') },
  }
}
