/*
 * Asks once for the project's draft and, if it is still being generated, puts the setup into the
 * address. That happens only if the person may use AI and has neither left the project nor moved
 * on within it while the answer was on its way.
 */
import { useEffect, useEffectEvent } from 'react'
import { useLocation } from 'react-router'
import { getProjectDraftByProject } from '../../../api/project-drafts.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { warnFailure } from '../../../core/warnings.ts'
import { PROJECT_MODULES } from '../page-context.ts'
import type { ProjectId } from './records.ts'

const isModule = (name: string | null) => PROJECT_MODULES.some((module) => module === name)

/** Whether the person has not gone anywhere since: the page itself may have put its first board into the address. */
function isStillThere(before: string, now: string) {
  if (before === now) return true
  const query = new URLSearchParams(now)
  return (
    before === '' &&
    [...query.keys()].every((name) => name === 'scope' || name === 'view') &&
    !isModule(query.get('view'))
  )
}

/** Comes back to a plan that AI is still drawing up for the project. */
export function useStartedPlan({ orgSlug, wsSlug, projectId }: ProjectId, showError: (message: string) => void) {
  const { search } = useLocation()
  const updateSearchParams = useUpdateSearchParams()
  const isPossible = usePermissions().can('ai.use')
  const searchNow = useEffectEvent(() => search)
  const resume = useEffectEvent(() => updateSearchParams((query) => query.set('setup', 'ai'), { replace: true }))
  const complain = useEffectEvent((error: unknown) => {
    warnFailure('project draft auto-resume check', error)
    showError(safeErrorMessage(error, text('api.drafts.loadDraftFailed')))
  })
  // The address is read through an effect event, so moving about does not ask again. An answer or
  // failure that comes after the cleanup is dropped.
  useEffect(() => {
    if (!isPossible) return
    let isLeft = false
    const before = searchNow()
    getProjectDraftByProject(orgSlug, wsSlug, projectId).then(
      (draft) => {
        if (!isLeft && draft?.status === 'generating' && isStillThere(before, searchNow())) resume()
      },
      (error: unknown) => {
        if (!isLeft) complain(error)
      },
    )
    return () => {
      isLeft = true
    }
  }, [orgSlug, wsSlug, projectId, isPossible])
}
