/*
 * Shows the address of an organization and swaps it for a form when the person edits it.
 * OrgSlugEditor holds whether editing is on; SlugForm holds the draft, the error and the sending
 * state, all of which are lost when it closes. A submitted draft is turned into a slug, validated,
 * sent, and on success handed up through onChanged. Cancel, Escape and success all end in onDone,
 * after which focus goes back to the edit button.
 */
import { useEffect, useId, useRef, useState } from 'react'
import { changeOrganizationSlug, listOrganizations, type Organization } from '../../../api/organizations.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { buildPublicAppUrl } from '../../../core/outside-links.ts'
import { SLUG_ERROR_KEYS, slugify, slugifyInput, validateSlug } from '../../../core/slug.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import { Button } from '../../../ui/Button.tsx'
import { errorIdOf } from '../../../ui/Field.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { Input } from '../../../ui/Input.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

interface Props {
  organization: Pick<Organization, 'id' | 'slug'>
  canEdit: boolean
  onChanged(organization: Organization): void
}

/**
 * Cuts the leading http or https scheme for display, so that host and path remain.
 */
const orgAddressBase = () => buildPublicAppUrl('/o/').replace(/^https?:\/\//, '')

interface EditorProps extends Omit<Props, 'canEdit'> {
  onDone(): void
}

function SlugForm({ organization: { id: organizationId, slug }, onChanged, onDone }: EditorProps) {
  const t = useText()
  const id = useId()
  const field = useRef<HTMLInputElement>(null)
  const [draft, setDraft] = useState(slug)
  const [error, setError] = useState('')
  const [isSending, setSending] = useState(false)
  // Selects the current slug once on opening, so that typing replaces it.
  useEffect(() => field.current?.select(), [])
  // The draft is what the field holds; this is what the preview shows and what is validated and
  // sent. The two may differ while somebody is typing.
  const wanted = slugify(draft)
  const refuse = (why: string) => {
    setError(why)
    field.current?.focus()
  }
  const tellFailure = useFailureNews((message) => {
    setSending(false)
    refuse(message)
  }, t('orgSettings.address.submit'))
  const submit = async () => {
    // The submit button is marked busy while sending but not disabled, so a second submit has to
    // be stopped here. An unchanged slug sends nothing either.
    if (isSending || wanted === slug) return
    const fault = validateSlug(wanted)
    // A slug that breaks the rules is refused before any request, with the focus put back into the
    // field.
    if (fault) return refuse(t(SLUG_ERROR_KEYS[fault]))
    setSending(true)
    setError('')
    try {
      const changed = await changeOnce(() => changeOrganizationSlug(slug, wanted), {
        // Found by id, because the slug is the very thing that changes. The result may be
        // undefined, hence the check before onChanged.
        read: async () => (await listOrganizations()).find((one) => one.id === organizationId),
        isDone: (now) => now?.slug === wanted,
      })
      // Closes the form before the parent learns of the new address. The sending state is not
      // reset on this path, as it goes away with the form; on failure the form stays open with its
      // draft.
      onDone()
      if (changed) onChanged(changed)
    } catch (failure) {
      tellFailure(safeErrorMessage(failure, t('api.organizations.changeSlugError')))
    }
  }
  return (
    <form
      noValidate
      className="grid gap-2"
      onSubmit={(event) => {
        event.preventDefault()
        void submit()
      }}
    >
      <Input
        ref={field}
        id={id}
        label={t('orgSettings.address.label')}
        value={draft}
        maxLength={60}
        className="font-mono sm:max-w-100"
        autoFocus
        autoComplete="off"
        autoCapitalize="none"
        autoCorrect="off"
        spellCheck={false}
        data-voice-dictation-exclude="true"
        aria-describedby={[errorIdOf(id, error), `${id}-preview`, `${id}-help`].join(' ')}
        {...(error && { error })}
        onChange={(event) => {
          const { value, selectionStart } = event.target
          const clean = slugifyInput(value)
          setDraft(clean)
          setError('')
          // What is cleaned under the hand that types keeps its place.
          const at = slugifyInput(value.slice(0, selectionStart ?? value.length)).length
          // Waits for the next frame, since the cleaned value has to be in the field first;
          // writing it there can throw the caret to the end.
          requestAnimationFrame(() => field.current?.setSelectionRange(at, at))
        }}
        onKeyDown={(event) => {
          // Escape is taken here and kept from handlers further up, so it ends the editing and not
          // something around the form. While sending it is left alone, just as Cancel is disabled
          // then.
          if (event.key !== 'Escape' || isSending) return
          event.preventDefault()
          event.stopPropagation()
          onDone()
        }}
      />
      <p id={`${id}-preview`} className="font-mono text-xs leading-4.5 break-all text-muted">
        <span className="sr-only">{t('orgSettings.address.previewLabel')} </span>
        {orgAddressBase()}
        <strong className="font-semibold text-ink">{wanted || '…'}</strong>
      </p>
      <p id={`${id}-help`} className="text-xs leading-4.5 text-muted">
        {t('orgSettings.address.help')}
      </p>
      <div className="flex flex-wrap gap-2">
        <Button type="submit" size="sm" disabled={wanted === slug} aria-busy={isSending}>
          {isSending && <Spinner />}
          {t(isSending ? 'orgSettings.address.submitting' : 'orgSettings.address.submit')}
        </Button>
        <Button variant="ghost" size="sm" disabled={isSending} onClick={onDone}>
          {t('common.cancel')}
        </Button>
      </div>
    </form>
  )
}

/** The word that names an organization in every address. Its former ones go on leading there. */
export function OrgSlugEditor({ organization, canEdit, onChanged }: Props) {
  const t = useText()
  const [isEditing, setEditing] = useState(false)
  const wasEditing = useRef(false)
  const button = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    // Focus moves only when editing has just ended. On the first render the ref is still false, so
    // the page does not pull the focus to this button. The old value must be read before the next
    // line overwrites it.
    if (wasEditing.current && !isEditing) button.current?.focus()
    wasEditing.current = isEditing
  }, [isEditing])
  if (isEditing) return <SlugForm organization={organization} onChanged={onChanged} onDone={() => setEditing(false)} />
  return (
    <div className="flex flex-wrap items-end justify-between gap-3">
      <div className="min-w-0">
        <p className="text-xs leading-5 font-semibold text-muted">{t('orgSettings.address.label')}</p>
        <p className="font-mono text-xs leading-6 break-all text-muted select-text">
          {orgAddressBase()}
          <strong className="font-semibold text-ink">{organization.slug}</strong>
        </p>
        {!canEdit && <p className="text-xs leading-4.5 text-muted">{t('orgSettings.address.ownerOnly')}</p>}
      </div>
      {canEdit && (
        <Button ref={button} variant="secondary" size="sm" onClick={() => setEditing(true)}>
          {t('common.edit')}
        </Button>
      )}
    </div>
  )
}
