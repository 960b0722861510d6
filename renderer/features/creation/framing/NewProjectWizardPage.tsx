/*
 * Reads the route and decides when the wizard is rebuilt, by using a generation number as its
 * React key. `openDraft` notes the address it is about to move to; when the route then changes to
 * just that address, the number stays and the wizard keeps its state.
 */
import { useState } from 'react'
import { useLocation, useNavigate, useParams } from 'react-router'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'
import { NewProjectWizard } from './NewProjectWizard.tsx'

/**
 * The page behind `new-project`, with or without a draft. Its own move to the address of a draft keeps the wizard as it
 * is; any other way there begins anew.
 */
export default function NewProjectWizardPage() {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const { draftId = null } = useParams()
  const query = new URLSearchParams(useLocation().search)
  const projectId = query.get('projectId')
  const navigate = useNavigate()

  // JSON keeps the parts apart and tells a missing draft (null) from any text.
  const keyOf = (draft: string | null, project: string | null) => JSON.stringify([orgSlug, wsSlug, draft, project])
  const routeKey = keyOf(draftId, projectId)
  const [shown, setShown] = useState({ routeKey, generation: 0, pendingKey: '' })
  // Setting state during render makes React render again at once, before the wizard is drawn with
  // an outdated key. The new `routeKey` ends the loop.
  if (shown.routeKey !== routeKey) {
    // At generation 3, an expected move stays at 3, while any other change of address gives 4 and
    // a new wizard.
    const isOwnMove = shown.pendingKey === routeKey
    setShown({ routeKey, generation: shown.generation + (isOwnMove ? 0 : 1), pendingKey: '' })
  }
  if (!orgSlug || !wsSlug) return null

  const openDraft = (draft: string, project: string | null) => {
    setShown((now) => ({ ...now, pendingKey: keyOf(draft, project) }))
    const address = `${workspacePath({ orgSlug, wsSlug })}/new-project/${encodeURIComponent(draft)}`
    void navigate(project ? `${address}?projectId=${encodeURIComponent(project)}` : address, { replace: true })
  }
  return (
    <NewProjectWizard
      key={shown.generation}
      orgSlug={orgSlug}
      wsSlug={wsSlug}
      draftId={draftId}
      projectId={projectId}
      isFresh={query.get('fresh') === '1'}
      openDraft={openDraft}
    />
  )
}
