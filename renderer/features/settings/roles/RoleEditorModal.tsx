import { useState } from 'react'
import { PERMISSION_GROUPS } from '../../../api/permissions.ts'
import type { WorkspaceRole } from '../../../api/roles.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { normalizeRoleSlug, type Permissions } from './permission-set.ts'
import { PermissionGroupBlock } from './PermissionGroupBlock.tsx'

export type RoleEditorMode = 'create' | 'edit' | 'view'
export type RoleInput = Pick<WorkspaceRole, 'name' | 'slug' | 'description' | 'permissions'>

interface Props {
  isOpen: boolean
  mode: RoleEditorMode
  role: WorkspaceRole | null
  /** Only owners give the sensitive permissions. */
  isOwner: boolean
  /** Rejects with what the person should read. */
  onSave(role: RoleInput): Promise<unknown>
  onClose(): void
}

const GROUPS = Object.entries(PERMISSION_GROUPS)

function RoleForm({ isOpen, mode, role, isOwner, onSave, onClose }: Props) {
  const t = useText()
  const isReadOnly = mode === 'view' || Boolean(role?.isSystem)
  const [name, setName] = useState(role?.name ?? '')
  /** Null follows the name. */
  const [typedSlug, setSlug] = useState<string | null>(role?.slug ?? null)
  const [description, setDescription] = useState(role?.description ?? '')
  const [held, setHeld] = useState<Permissions>(() => new Set(role?.permissions))
  const [isNameMissing, setNameMissing] = useState(false)
  const title = t(role ? 'roleEditor.editTitle' : 'roleEditor.createTitle', { name: role?.name ?? '' })
  const { isBusy, error, submit } = useSubmission(isOpen, 'common.error', title)

  const save = () => {
    const trimmed = name.trim()
    setNameMissing(!trimmed)
    if (isReadOnly || !trimmed) return
    const slug = typedSlug || normalizeRoleSlug(name)
    const input = { name: trimmed, slug, description: description.trim(), permissions: [...held] }
    void submit(() => onSave(input), onClose)
  }
  return (
    <form
      className="grid grid-cols-[minmax(0,1fr)] gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        save()
      }}
    >
      <div className="grid items-start gap-3 sm:grid-cols-2">
        <Input
          autoFocus={!isReadOnly}
          label={t('common.name')}
          placeholder={t('roleEditor.namePlaceholder')}
          value={name}
          disabled={isReadOnly}
          {...(isNameMissing && !name.trim() && { error: t('roleEditor.nameRequired') })}
          onChange={(event) => setName(event.target.value)}
        />
        <Input
          label={t('common.slug')}
          placeholder={t('roleEditor.slugPlaceholder')}
          value={typedSlug ?? normalizeRoleSlug(name)}
          disabled={isReadOnly || role !== null}
          autoComplete="off"
          autoCapitalize="none"
          spellCheck={false}
          data-voice-dictation-exclude="true"
          onChange={(event) => setSlug(event.target.value)}
        />
      </div>
      <Textarea
        id="role-description"
        label={t('common.description')}
        placeholder={t('roleEditor.descriptionPlaceholder')}
        rows={2}
        className="min-h-0!"
        value={description}
        disabled={isReadOnly}
        onChange={(event) => setDescription(event.target.value)}
      />
      <section className="grid grid-cols-[minmax(0,1fr)] gap-2">
        <SectionHeading title={t('roleEditor.permissions')} level={3} />
        {GROUPS.map(([group, permissions]) => (
          <PermissionGroupBlock key={group} {...{ group, permissions, held, isOwner, isReadOnly }} onChange={setHeld} />
        ))}
      </section>
      {/* The list is long: the answer and the buttons stay in sight. */}
      <div className="sticky -bottom-5 -mx-5 -mb-5 grid gap-3 rounded-b-xl border-t border-line bg-elevated px-5 py-3">
        {error && (
          <Callout tone="error" role="alert">
            {error}
          </Callout>
        )}
        <div className="flex flex-wrap justify-end gap-2">
          <Button variant={isReadOnly ? 'secondary' : 'ghost'} onClick={onClose}>
            {t(isReadOnly ? 'common.close' : 'common.cancel')}
          </Button>
          {!isReadOnly && (
            <Button type="submit" disabled={!name.trim()} aria-busy={isBusy}>
              {isBusy && <Spinner />}
              {t(isBusy ? 'common.saving' : role ? 'common.save' : 'roleEditor.createRole')}
            </Button>
          )}
        </div>
      </div>
    </form>
  )
}

/** Makes a role, changes one, or shows what it lets people do. */
export function RoleEditorModal(props: Props) {
  const t = useText()
  const { isOpen, mode, role, onClose } = props
  const titles = {
    create: 'roleEditor.createTitle',
    edit: 'roleEditor.editTitle',
    view: 'roleEditor.viewTitle',
  } as const
  return (
    <Modal isOpen={isOpen} size="xl" title={t(titles[mode], { name: role?.name ?? '' })} onClose={onClose}>
      <RoleForm {...props} />
    </Modal>
  )
}
