import { ArrowLeft, Plus, Sparkles } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { useNavigate } from 'react-router'
import { deleteSkill, listSkills, type Skill } from '../../../api/skills.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useOpened } from '../../../contexts/url-state.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { removeOnce } from '../../../ui/forms/change-once.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { CreateSkillForm } from './CreateSkillForm.tsx'
import { parseSkillPanel } from './draft.ts'
import { useSkillLibrary } from './library.ts'
import { SkillDetail } from './SkillDetail.tsx'
import { SkillEditForm } from './SkillEditForm.tsx'
import { SkillList } from './SkillList.tsx'

interface Place {
  orgSlug: string
  wsSlug: string
}

function Library({ orgSlug, wsSlug }: Place) {
  const t = useText()
  const navigate = useNavigate()
  const { can } = usePermissions()
  const { addNotification } = useNotifications()
  const library = useSkillLibrary(orgSlug, wsSlug)
  const address = useOpened('skillPanel')
  const { skills, isKnown, isLoading, error } = library

  const panel = parseSkillPanel(address.value)
  const open = panel && panel.kind !== 'create' ? skills.find(({ id }) => id === panel.id) : undefined
  const mayDelete = can('skill.delete')
  const isCreating = panel?.kind === 'create' && can('skill.create')
  const asksToDelete = panel?.kind === 'delete' && open !== undefined && mayDelete && !open.isBuiltin

  // A link to something that is no more lands on the plain list.
  const isWrong = isKnown && !isLoading && address.value !== null && panel?.kind !== 'create' && !open
  const takeBack = useEffectEvent(() => address.close(address.value!))
  useEffect(() => {
    if (isWrong) takeBack()
  }, [isWrong, address.value])

  const close = () => address.value && address.close(address.value)
  const remove = async (skill: Skill) => {
    const asked = `delete:${skill.id}`
    try {
      await removeOnce(
        skill.id,
        () => deleteSkill(orgSlug, wsSlug, skill.id),
        () => listSkills(orgSlug, wsSlug),
      )
    } catch (failure) {
      addNotification({ type: 'error', message: safeErrorMessage(failure, t('skills.error.deleteFailed')) })
      return address.close(asked, `detail:${skill.id}`)
    }
    addNotification({ type: 'success', message: t('skills.deleted') })
    address.close(asked)
    library.remove(skill.id)
  }
  const createButton = (label: string) => (
    <Tooltip text={t('skills.createTooltip')} position="bottom">
      <Button onClick={() => address.open('create')}>
        <Plus size={14} aria-hidden />
        {label}
      </Button>
    </Tooltip>
  )
  return (
    <div className="flex h-full min-h-0 flex-col">
      <ScreenHeader icon={<Sparkles aria-hidden />} title={t('skills.title')} detail={t('skills.subtitle')}>
        <IconButton icon={<ArrowLeft />} label={t('common.back')} onClick={() => void navigate(-1)} />
        {can('skill.create') && createButton(t('skills.create'))}
      </ScreenHeader>
      {isCreating && (
        <CreateSkillForm
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          onClose={() => address.close('create')}
          onCreated={library.add}
        />
      )}
      {error && skills.length > 0 && (
        <RetryCallout className="mx-4 mt-3" onRetry={library.retry} isRetrying={library.isFetching}>
          {error}
        </RetryCallout>
      )}
      {isLoading ? (
        <PaneLoading />
      ) : skills.length > 0 ? (
        <SkillList
          place={`skills ${orgSlug}/${wsSlug}`}
          skills={skills}
          currentId={open?.id}
          mayDelete={mayDelete}
          onOpen={({ id }) => address.open(`detail:${id}`)}
          onDelete={({ id }) => address.open(`delete:${id}`)}
        />
      ) : isCreating ? null : error ? (
        <PaneFailed description={error} onRetry={library.retry} />
      ) : (
        <PaneEmpty
          icon={<Sparkles aria-hidden />}
          title={t('skills.empty')}
          description={t('skills.emptyHint')}
          action={can('skill.create') && createButton(t('skills.createFirst'))}
        />
      )}
      <SkillDetail
        skill={open}
        mayDelete={mayDelete}
        onClose={close}
        onDelete={() => open && address.open(`delete:${open.id}`)}
      >
        {(skill) => <SkillEditForm key={skill.id} skill={skill} mayEdit={can('skill.update')} save={library.save} />}
      </SkillDetail>
      <ConfirmDialog
        isOpen={asksToDelete}
        danger
        title={t('skills.deleteConfirm')}
        message={t('skills.deleteConfirmMsg', { name: open?.name ?? '' })}
        confirmLabel={t('common.delete')}
        onConfirm={() => open && remove(open)}
        onCancel={() => open && address.close(`delete:${open.id}`, `detail:${open.id}`)}
      />
    </div>
  )
}

/** What is open or typed here belongs to one workspace, and goes with it. */
export default function SkillsPage() {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  if (!orgSlug || !wsSlug) return null
  return <Library key={`${orgSlug}/${wsSlug}`} orgSlug={orgSlug} wsSlug={wsSlug} />
}
