/*
 * Edits one AI model and decides whether it is offered. What is typed is kept by `useEdits` under
 * the name of the model, where the list can find it to mark the row. Two ways lead to the cloud:
 * the form saves the typed fields through `save`, and the buttons for approving and disabling go
 * through `decide`, which sends the status alone. Both share `read` and `write` and run inside
 * `send`. Each answer goes into the query cache, from where the lists get it.
 */
import { Ban, Check, Undo2 } from 'lucide-react'
import { listAdminAiModels, updateAdminAiModel } from '../../../api/admin.ts'
import type { AiModelCatalogEntry } from '../../../api/admin-records.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { UserFacingError } from '../../../core/errors.ts'
import { useLanguage, useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'
import { Property, PropertyList } from '../../../ui/layout/PropertyList.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { formatModelReleaseMonth } from '../../agents/public.ts'
import { storeChanges, useEdits } from '../edits/use-edits.ts'
import { editsOf, toAiModelEditDraft, useModelCache, type AiModelEditDraft } from './catalog.ts'
import { formatSeen, ModelBadges, modelWords } from './looks.tsx'

/**
 * What a model can be set to. The "all" of the filters is no status and has no place here.
 */
const STATUSES = ['pending', 'approved', 'disabled'] as const
const TEXT_FIELDS = ['displayName', 'family', 'category'] as const

interface Props {
  model: AiModelCatalogEntry
  /**
   * An empty message takes away the one that is shown.
   */
  onProblem(message: string): void
}

/** One model. Its key is its id: what is typed or sent for one never reaches another. */
export function AiModelEditor({ model, onProblem }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const catalog = useModelCache()
  // Turns a missing family or category into an empty text, so that the inputs have a string to
  // show and to compare with.
  const draft = toAiModelEditDraft(model)
  const { fields, changed, set, discard, save } = useEdits(editsOf(model), draft)
  const { isBusy, submit } = useSubmission(true, 'admin.aiModels.saveError', model.displayName, { onError: onProblem })

  const labelOf = (name: keyof AiModelEditDraft) => t(`admin.aiModels.${name}`)
  const read = async () => {
    // A search for the model's name may find several, so the id decides below. If none has it, the
    // model is gone and nothing is written.
    const { models } = await listAdminAiModels({ search: model.modelId })
    const latest = models.find(({ id }) => id === model.id)
    if (!latest) throw new UserFacingError(t('admin.aiModels.gone'))
    await catalog.show(latest)
    return toAiModelEditDraft(latest)
  }
  const write = async (changes: Partial<AiModelEditDraft>) => {
    const saved = await updateAdminAiModel(model.id, changes)
    // Before the reload: `show` cancels the list requests under way and would cancel this one too.
    // The reload isn't awaited, since the lists that have the model already show the answer; it
    // only settles where the model belongs and the counts.
    await catalog.show(saved)
    void catalog.reload()
    return toAiModelEditDraft(saved)
  }
  const send = (work: () => Promise<unknown>) => {
    onProblem('')
    void submit(work, () => addNotification({ type: 'success', message: t('admin.aiModels.saved') }))
  }
  /** The status alone, whatever else is typed; never over a decision that nobody here has seen. */
  const decide = (status: AiModelEditDraft['status']) =>
    send(async () => {
      // Reads first, then compares with the `model` of the click, which stays the same in here
      // even when `read` brings a newer one to the screen. Shown as pending and clicked to
      // approve: if the cloud says disabled by now, this throws; if it says approved, nothing is
      // written and it counts as done; if it still says pending, the status is stored.
      const latest = await read()
      if (latest.status !== model.status && latest.status !== status)
        throw new UserFacingError(t('admin.edits.overtaken', { fields: labelOf('status') }))
      if (latest.status !== status) await storeChanges({ read, write }, { status })
      // A status chosen in the field but not saved gives way to the decision. Names, family and
      // category stay as typed.
      discard(['status'])
    })

  // The hook sits in the argument, so this line has to run in every drawing and can't move behind
  // a condition.
  const released = formatModelReleaseMonth(model.releasedAt, useLanguage())
  return (
    <form
      className="flex min-h-0 flex-1 flex-col"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault()
        send(() => save({ read, write, labelOf }))
      }}
    >
      <header className="flex flex-wrap items-center gap-x-4 gap-y-2 border-b border-line px-4 py-3">
        <div className="grid min-w-0 flex-1 basis-60 gap-1">
          <span className="flex flex-wrap items-center gap-1.5">
            <h4 className="min-w-0 truncate text-base leading-5 font-semibold">{model.displayName || model.modelId}</h4>
            <span className="leading-5 whitespace-nowrap">
              <ModelBadges model={model} words={modelWords(t)} />
            </span>
          </span>
          <code className="truncate text-xs text-muted select-text">{model.modelId}</code>
        </div>
        <div className="flex flex-wrap gap-2">
          {model.status !== 'approved' && (
            <Button variant="secondary" size="sm" disabled={isBusy} onClick={() => decide('approved')}>
              <Check size={14} aria-hidden />
              {t('admin.aiModels.approve')}
            </Button>
          )}
          {model.status !== 'disabled' && (
            <Button variant="secondary" size="sm" disabled={isBusy} onClick={() => decide('disabled')}>
              <Ban size={14} aria-hidden />
              {t('admin.aiModels.disable')}
            </Button>
          )}
          {changed.length > 0 && (
            <Button variant="ghost" size="sm" onClick={() => discard()}>
              <Undo2 size={14} aria-hidden />
              {t('admin.edits.discard')}
            </Button>
          )}
          <Button type="submit" size="sm" disabled={isBusy} aria-busy={isBusy}>
            {isBusy && <Spinner />}
            {t('common.save')}
          </Button>
        </div>
      </header>
      <ScrollArea place={`admin ai-model ${model.id}`} className="p-4">
        <div className="grid max-w-180 gap-6">
          <section className="grid gap-3">
            <SectionHeading title={t('admin.aiModels.identity')} level={4} />
            <div className="grid gap-4 sm:grid-cols-2">
              {TEXT_FIELDS.map((name) => (
                <Input
                  key={name}
                  label={labelOf(name)}
                  value={fields[name]}
                  onChange={({ target }) => set(name, target.value)}
                />
              ))}
              <SelectField
                label={labelOf('status')}
                value={fields.status}
                options={STATUSES.map((value) => ({ value, label: t(`admin.aiModels.is.${value}`) }))}
                onChange={(value) => set('status', value)}
              />
            </div>
          </section>
          <section>
            <SectionHeading title={t('admin.aiModels.metadata')} level={4} />
            <PropertyList>
              <Property label={t('admin.aiModels.provider')}>{model.provider}</Property>
              <Property label={t('admin.aiModels.source')}>{model.source}</Property>
              <Property label={t('admin.aiModels.released')}>{released ?? '-'}</Property>
              <Property label={t('admin.aiModels.seen')}>{formatSeen(model.lastSeenAt, t)}</Property>
            </PropertyList>
          </section>
        </div>
      </ScrollArea>
    </form>
  )
}
