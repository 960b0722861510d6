import { useState } from 'react'
import { listAgents, updateAgent, type Agent, type AgentChanges } from '../../../api/agents.ts'
import {
  createToolAccessProfile,
  deleteToolAccessProfile,
  listToolAccessProfiles,
  updateToolAccessProfile,
} from '../../../api/tool-access.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { createStore } from '../../../core/store.ts'
import { materializeToolAccessPolicy } from '../../../../shared/tool-access/policy.ts'
import { useIsShown } from '../../../ui/behaviour/useIsShown.ts'
import { changeOnce, patchOnce } from '../../../ui/forms/change-once.ts'
import { changedRecord } from '../../../ui/forms/changed-record.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import { mergeTools } from '../logic/merge.ts'
import type { Work } from '../logic/types.ts'
import { dropProfile, profileOf, takeProfile, wordsOf } from '../logic/work.ts'
import type { useDesk } from './desk.ts'
import type { EditorTarget } from './editing.ts'

interface Gate {
  /** Nobody has seen yet whom this draft of a profile reaches. */
  isPreviewPending: boolean
  /** A runner that can be held to the policy only in part was not accepted: what is saved would not hold. */
  needsAcceptance: boolean
  usesUnaccepted: boolean
}

/** Saves one thing at a time; a refused save keeps the draft. */
export function useSaving(target: EditorTarget, desk: ReturnType<typeof useDesk>, gate: Gate) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [error, setError] = useState<string>()
  const [isSaving, setSaving] = useState(false)
  const isShown = useIsShown()
  const tellProblem = useFailureNews(setError, t('agent.toolAccess.title'))
  /** Of a profile to be made: typed in one view, it stands in the others too, and typing draws nothing else again. */
  const [newName] = useState(() => createStore(''))
  const { orgSlug, wsSlug, agent, profileManager: isManager = false } = target
  const { work, change } = desk

  /** An editor that was left meanwhile must not close the one that stands there now. */
  const finish = () => target.onDone?.({ discardChanges: true, isLeft: !isShown() })

  /** Whether it worked. */
  const run = async (send: (work: Work) => Promise<void>, fallback: string) => {
    if (!work || !target.canManage || isSaving) return false
    setSaving(true)
    setError(undefined)
    const isDone = await send(work).then(
      () => true,
      (failure: unknown) => {
        tellProblem(safeErrorMessage(failure, fallback))
        return false
      },
    )
    setSaving(false)
    return isDone
  }

  const saveProfile = async (last: Work) => {
    const profile = profileOf(last)
    if (!profile) return
    const { id, revision: expectedRevision } = profile
    const changes = {
      ...(isManager &&
        changedRecord({ name: last.name.trim(), description: last.description.trim() }, wordsOf(profile), profile)),
      policy: materializeToolAccessPolicy(last.draft, last.catalog),
    }
    // A save whose answer got lost has made it another revision, which would count as somebody else's.
    const saved = await patchOnce(
      changes,
      (patch) => updateToolAccessProfile(orgSlug, wsSlug, id, { ...patch, expectedRevision }),
      async () => (await listToolAccessProfiles(orgSlug, wsSlug)).profiles.find((one) => one.id === id)!,
    )
    change((now) => takeProfile(now, saved, 'profile-edit'))
    addNotification({ type: 'success', message: t('agent.toolAccess.profileSaved', { name: saved.name }) })
  }

  const saveTarget = async (last: Work) => {
    const profile = profileOf(last)
    const isLink = profile !== undefined && last.intent === 'link'
    if (target.onSelectionApplied) {
      const policy = materializeToolAccessPolicy(last.draft, last.catalog)
      target.onSelectionApplied(
        isLink ? { profileId: profile.id, profileName: profile.name, policy: null } : { profileId: null, policy },
      )
      return
    }
    if (agent) {
      // An exception is made from what the profile says, which may be stricter by now. A link only has to know them all.
      const known = (await listToolAccessProfiles(orgSlug, wsSlug)).profiles
      const profiles = isLink ? [...last.profiles, ...known] : known
      const changesOf = (newest: Agent): AgentChanges => {
        const { intent, profileId, draft } = mergeTools(last, newest, profiles)
        const policy = materializeToolAccessPolicy(draft, last.catalog)
        // Without what others have changed: that would count as this person's own the next time, and be taken back.
        const own = materializeToolAccessPolicy(last.draft, last.catalog)
        change((now) => ({ ...now, sent: [...now.sent, { intent, profileId, draft: own }] }))
        return {
          toolAccessProfileId: intent === 'custom' ? null : profileId,
          toolAccessPolicy: intent === 'link' && profileId ? null : policy,
        }
      }
      const readAndSave = async () => {
        const newest = (await listAgents(orgSlug, wsSlug)).find(({ id }) => id === agent.id) ?? agent
        target.onAgentUpdated?.(newest)
        return updateAgent(orgSlug, wsSlug, agent.id, changesOf(newest))
      }
      const saved = await (target.saveAgent?.(changesOf) ?? readAndSave())
      target.onAgentUpdated?.(saved)
    }
    finish()
  }

  const problem = (last: Work) => {
    const isProfile = last.intent === 'profile-edit'
    if (isProfile && isManager && profileOf(last) && !last.name.trim()) return t('agent.toolAccess.profileNameRequired')
    if (gate.isPreviewPending) return t('agent.toolAccess.errorImpactPending')
    return gate.needsAcceptance ? t('agent.toolAccess.errorPartialAcceptance') : undefined
  }

  const save = async () => {
    if (!work || !target.canManage) return
    const found = problem(work)
    if (found) return setError(found)
    const isProfile = work.intent === 'profile-edit'
    const isSaved = await run(isProfile ? saveProfile : saveTarget, t('agent.toolAccess.errorSave'))
    if (isSaved && isProfile) finish()
  }

  /** From the draft as it is; whether it was created. */
  const createProfile = async (name: string) => {
    if (!name.trim()) return false
    if (gate.usesUnaccepted) {
      setError(t('agent.toolAccess.errorPartialAcceptance'))
      return false
    }
    return run(async (last) => {
      const policy = materializeToolAccessPolicy(last.draft, last.catalog)
      const profile = { name: name.trim(), description: '', policy }
      const created = await makeOnce(
        ['tool-profile', orgSlug, wsSlug, profile],
        () => createToolAccessProfile(orgSlug, wsSlug, profile),
        {
          list: async () => (await listToolAccessProfiles(orgSlug, wsSlug)).profiles,
          isIt: (one) => one.name === profile.name,
        },
      )
      change((now) => takeProfile(now, created, isManager ? 'profile-edit' : 'link'))
    }, t('agent.toolAccess.errorSave'))
  }

  const deleteProfile = () =>
    run(async (last) => {
      const profile = profileOf(last)
      if (!profile || profile.systemKey || profile.linkedAgentCount > 0) return
      await changeOnce(() => deleteToolAccessProfile(orgSlug, wsSlug, profile.id), {
        read: async () => (await listToolAccessProfiles(orgSlug, wsSlug)).profiles,
        isDone: (all) => !all.some(({ id }) => id === profile.id),
      })
      change((now) => dropProfile(now, profile.id))
    }, t('agent.toolAccess.errorDeleteProfile'))

  return { error, setError, isSaving, newName, save, createProfile, deleteProfile }
}
