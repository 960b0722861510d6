/*
 * The form for creating or changing one action of the assistant. The draft, and the requests that
 * store it, live in `useEntryForm`; this component ties each field to the draft and decides when
 * it is complete, while `EntryForm` draws the frame, sends it and closes it. Input is tidied on
 * its way into the draft, so the fields show what will be stored.
 */
import {
  createAdminPellAction,
  listAdminPellActions,
  updateAdminPellAction,
  type PellAction,
} from '../../../api/admin-pell.ts'
import { useText } from '../../../core/i18n.ts'
import { NumberField } from '../../../ui/fields/NumberField.tsx'
import { Input } from '../../../ui/Input.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import { cleanSlug, isAllowedAddress, PELL_ACTION_DEFAULTS, type ActionFields } from './entries.ts'
import { EntryForm } from './EntryForm.tsx'
import type { PellFrame } from './frame.ts'
import { useEntryForm, type OpenEntry } from './use-entry-form.ts'

/**
 * Sorts a copy, so a list that others hold keeps its order; actions with the same position stay as
 * they stood.
 */
export const byPosition = (actions: readonly PellAction[]) =>
  actions.toSorted((one, other) => one.position - other.position)

/**
 * `entries` may be undefined, for a form that is open while the list is not there.
 */
interface Props {
  open: OpenEntry<PellAction>
  entries: PellAction[] | undefined
  frame: PellFrame
  onClose(): void
}

/** A button or link that the assistant may offer. */
export function ActionForm({ open, entries, frame, onClose }: Props) {
  const t = useText()
  // The name of a field is also the end of its text key, so a field renamed in `ActionFields`
  // needs its text renamed too.
  const labelOf = (name: keyof ActionFields) => t(`admin.pell.${name}`)
  // What is not taken out here goes on to `EntryForm` in one spread, among it `isNew`.
  const { fields, set, discard, ...form } = useEntryForm<PellAction, ActionFields>(open, entries, {
    what: 'actions',
    defaults: PELL_ACTION_DEFAULTS,
    list: listAdminPellActions,
    create: createAdminPellAction,
    update: updateAdminPellAction,
    // A stored action goes where its position puts it, not to the end of the list.
    place: (others, made) => byPosition([...others, made]),
    labelOf,
  })
  // Trimmed again, because an address that was not typed here may still have spaces around it. An
  // empty one shows no error under the field.
  const url = fields.url.trim()
  const text = (name: 'labelFr' | 'labelEn') => (
    <Input label={labelOf(name)} value={fields[name]} onChange={({ target }) => set(name, target.value)} />
  )
  // These fields are null when empty, never an empty string. The anchor is trimmed as it is typed.
  // The descriptions are not, since that would swallow the space after a word before the next one
  // could be typed.
  const optional = (name: 'anchor' | 'descriptionFr' | 'descriptionEn') => (
    <Input
      label={labelOf(name)}
      value={fields[name] ?? ''}
      onChange={({ target: { value } }) => set(name, (name === 'anchor' ? value.trim() : value) || null)}
    />
  )
  return (
    <EntryForm
      {...form}
      label={t(form.isNew ? 'admin.pell.addAction' : 'admin.pell.edit')}
      frame={frame}
      isComplete={fields.slug.trim() !== '' && isAllowedAddress(url)}
      onCancel={() => {
        // Only a cancel drops the draft. Leaving while the changes are on their way closes the
        // form and keeps them.
        discard()
        onClose()
      }}
      onLeave={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Input
          label={labelOf('slug')}
          value={fields.slug}
          spellCheck={false}
          onChange={({ target }) => set('slug', cleanSlug(target.value))}
        />
        <NumberField
          label={labelOf('position')}
          value={fields.position}
          min={0}
          isWhole
          onChange={(position) => set('position', position)}
        />
        {text('labelFr')}
        {text('labelEn')}
      </div>
      <Input
        type="url"
        label={labelOf('url')}
        value={fields.url}
        {...(url && !isAllowedAddress(url) && { error: t('admin.pell.urlWrong') })}
        onChange={({ target }) => set('url', target.value.trim())}
      />
      <SelectField
        label={labelOf('kind')}
        value={fields.kind}
        options={[
          { value: 'link', label: t('admin.pell.kindLink') },
          { value: 'highlight', label: t('admin.pell.kindHighlight') },
        ]}
        onChange={(kind) => set('kind', kind)}
      />
      {optional('anchor')}
      <div className="grid gap-4 sm:grid-cols-2">
        {optional('descriptionFr')}
        {optional('descriptionEn')}
      </div>
      <Toggle
        label={t(fields.enabled ? 'admin.pell.enabled' : 'admin.pell.disabled')}
        checked={fields.enabled}
        onChange={(enabled) => set('enabled', enabled)}
      />
    </EntryForm>
  )
}
