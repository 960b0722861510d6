/*
 * Edits a role in a dialog, from the first typed letter to the saved result. useRoleForm holds the
 * draft, the submission and the rules for leaving; RoleForm only draws them and reports changes;
 * RoleEditorModal joins the two and passes the ways of closing to Modal. A save goes from the
 * form's submit through RoleForm's check of the name to the hook, which tidies the input and calls
 * onSave. How the dialog was left is noted before onClose, because closed reads it afterwards to
 * decide whether the draft is forgotten.
 */
import { useRef, useState } from 'react'
import { PERMISSION_GROUPS } from '../../../api/permissions.ts'
import type { WorkspaceRole } from '../../../api/roles.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { TextDifferences } from '../../../ui/compare/TextDifferences.tsx'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { normalizeRoleSlug, type Permissions } from './permission-set.ts'
import { PermissionGroupBlock } from './PermissionGroupBlock.tsx'

/**
 * Only 'view' locks the form by itself; a system role is read-only in the other modes too.
 */
export type RoleEditorMode = 'create' | 'edit' | 'view'
export type RoleInput = Pick<WorkspaceRole, 'name' | 'slug' | 'description' | 'permissions'>

interface Props {
  /** Under which the words of this role are kept until they are saved. */
  draftName: string
  /**
   * May be false while mode and role still hold the last values, so that the dialog has something
   * to show as it closes.
   */
  isOpen: boolean
  mode: RoleEditorMode
  /**
   * Null stands for a role that is still to be made. Only then can the slug be typed.
   */
  role: WorkspaceRole | null
  /** Only owners give the sensitive permissions. */
  isOwner: boolean
  /** Rejects with what the person should read. `begun` is the role on which they began to change it. */
  onSave(role: RoleInput, begun: Omit<RoleInput, 'slug'>): Promise<unknown>
  onClose(): void
}

/** A compared list of permissions has their codes, one a line. */
const inWords = (text: string) =>
  text.replace(/^\w+(\.\w+)+$/gm, (code) => textFor(`roleEditor.permission.${code}`, code))

/**
 * The order of the entries is the order of the blocks in the form.
 */
const GROUPS = Object.entries(PERMISSION_GROUPS)

/** What is typed, and the way to save it. It outlives a dialog that is left while it saves. */
function useRoleForm({ draftName, isOpen, mode, role, onSave, onClose }: Props) {
  const t = useText()
  // Built from the role at every render, so it moves along when the caller puts a newer role in
  // place, whereas begun is the state on which the person started. The save below needs both.
  const original = {
    name: role?.name ?? '',
    /** Null follows the name. */
    slug: role?.slug ?? null,
    description: role?.description ?? '',
    permissions: role?.permissions ?? [],
  }
  const { form, begun, change, taken, forget } = useFormDraft(draftName, original)
  const title = t(role ? 'roleEditor.editTitle' : 'roleEditor.createTitle', { name: role?.name ?? '' })
  const { isBusy, error, contested, submit } = useSubmission(isOpen, 'common.error', title)
  const name = form.name.trim()
  // True when the dialog was left in a way that must keep the draft. A ref, because a save that is
  // already running has to see a change made after it started; a state value would be the one from
  // its own render.
  const isLeft = useRef(false)
  return {
    form,
    change,
    isBusy,
    error,
    contested,
    isReadOnly: mode === 'view' || Boolean(role?.isSystem),
    // Lowers the mark first, since an earlier dismissal of the same dialog may have left it
    // raised, and then closed would keep a draft that has been saved.
    save() {
      // Null and an emptied field both fall back on the name: "Équipe Nord & Sud!" is saved as
      // "equipe-nord-sud". A role that exists already brings its own slug.
      const slug = form.slug || normalizeRoleSlug(form.name)
      isLeft.current = false
      void submit(async () => {
        // Whoever was shown what others have changed decides over that.
        const known = contested.length ? original : begun
        // A rejection skips the line below, so whoever left during the save still has the draft
        // when it fails. After a success taken is called only if they left; otherwise closed
        // clears the draft.
        await onSave({ ...form, name, slug, description: form.description.trim() }, known)
        if (isLeft.current) taken()
      }, onClose)
    },
    // The button for cancelling. With nothing under way the mark is false and closed drops the
    // draft; during a save it is true and the draft waits for the outcome.
    leave() {
      isLeft.current = isBusy
      onClose()
    },
    /** A key or a click beside it throws no new role away: it is there the next time. */
    dismiss() {
      // Differs from leave only for a new role, whose draft is kept even when nothing is being
      // saved. Changes to an existing role are dropped unless a save is running.
      isLeft.current = isBusy || mode === 'create'
      onClose()
    },
    /** Until it has closed it shows what it showed. */
    closed() {
      if (!isLeft.current) forget()
    },
  }
}

function RoleForm({ role, isOwner, ...editor }: Pick<Props, 'role' | 'isOwner'> & ReturnType<typeof useRoleForm>) {
  const t = useText()
  const { form, change, isBusy, error, contested, isReadOnly, leave } = editor
  const { name, description } = form
  // The draft keeps an array and the blocks work on a set; their onChange spreads the new set back
  // into an array.
  const held: Permissions = new Set(form.permissions)
  // Stays true until the next save, so the message below also asks whether the name is still empty
  // and goes away at the first letter typed.
  const [isNameMissing, setNameMissing] = useState(false)
  // A name of blanks alone counts as missing, and nothing is sent for a read-only role.
  const save = () => {
    setNameMissing(!name.trim())
    if (!isReadOnly && name.trim()) editor.save()
  }
  return (
    <form
      className="grid gap-4"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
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
          onChange={(event) => change({ name: event.target.value })}
        />
        <Input
          label={t('common.slug')}
          placeholder={t('roleEditor.slugPlaceholder')}
          value={form.slug ?? normalizeRoleSlug(name)}
          disabled={isReadOnly || role !== null}
          autoComplete="off"
          autoCapitalize="none"
          spellCheck={false}
          data-voice-dictation-exclude="true"
          onChange={(event) => change({ slug: event.target.value })}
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
        onChange={(event) => change({ description: event.target.value })}
      />
      <section className="grid gap-2">
        <SectionHeading title={t('roleEditor.permissions')} level={3} />
        {GROUPS.map(([group, permissions]) => (
          <PermissionGroupBlock
            key={group}
            group={group}
            permissions={permissions}
            held={held}
            isOwner={isOwner}
            isReadOnly={isReadOnly}
            onChange={(next) => change({ permissions: [...next] })}
          />
        ))}
      </section>
      {/* The list is long: the answer and the buttons stay in sight. */}
      <div className="sticky -bottom-5 -mx-5 -mb-5 grid gap-3 rounded-b-xl border-t border-line bg-elevated px-5 py-3">
        {error && (
          <Callout tone="error" role="alert">
            {error}
            {contested.length > 0 && (
              <TextDifferences
                texts={contested.map((one) => ({ ...one, mine: inWords(one.mine), theirs: inWords(one.theirs) }))}
              />
            )}
          </Callout>
        )}
        <div className="flex flex-wrap justify-end gap-2">
          <Button variant={isReadOnly ? 'secondary' : 'ghost'} onClick={leave}>
            {t(isReadOnly || isBusy ? 'common.close' : 'common.cancel')}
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
  const { isOpen, mode, role } = props
  // Called here and not in RoleForm, so the draft and a running save do not depend on whether
  // Modal keeps its content once closed.
  const editor = useRoleForm(props)
  const titles = {
    create: 'roleEditor.createTitle',
    edit: 'roleEditor.editTitle',
    view: 'roleEditor.viewTitle',
  } as const
  return (
    <Modal
      isOpen={isOpen}
      size="xl"
      title={t(titles[mode], { name: role?.name ?? '' })}
      onClose={editor.dismiss}
      onAfterClose={editor.closed}
    >
      <RoleForm role={role} isOwner={props.isOwner} {...editor} />
    </Modal>
  )
}
