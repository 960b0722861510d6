import { Pencil, Plus, Trash2 } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import {
  deleteAdminPellAction,
  deleteAdminPellKnowledge,
  listAdminPellActions,
  listAdminPellKnowledge,
  type PellAction,
  type PellKnowledge,
} from '../../../api/admin-pell.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { LongRows } from '../../../ui/LongRows.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import type { AdminLoad } from '../data/use-admin-load.ts'
import { forgetEdits, useUnsaved } from '../edits/use-edits.ts'
import { UnsavedMark } from '../edits/UnsavedMark.tsx'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { ActionForm, byPosition } from './ActionForm.tsx'
import { usePellActions, usePellCache, usePellKnowledge } from './data.ts'
import type { PellFrame } from './frame.ts'
import { KnowledgeForm } from './KnowledgeForm.tsx'
import { PellDeletion, type Doomed } from './PellDeletion.tsx'
import { entryEdits, type OpenEntry } from './use-entry-form.ts'

interface SectionProps<Entry> {
  what: 'knowledge' | 'actions'
  title: string
  count: string
  addLabel: string
  emptyText: string
  load: AdminLoad<Entry[]>
  entries: readonly Entry[]
  nameOf(entry: Entry): string
  onOpen(entry: OpenEntry<Entry>): void
  onDelete(doomed: Doomed): void
  /** Stands above the list while it is open. */
  form: ReactNode
  children(entry: Entry): ReactNode
}

function Section<Entry extends { id: string; enabled: boolean }>({ load, entries, ...props }: SectionProps<Entry>) {
  const t = useText()
  const isUnsaved = useUnsaved()
  const { what, title, count, addLabel, emptyText, nameOf, onOpen, onDelete, form, children } = props
  return (
    <section aria-label={title} className="grid min-w-0 content-start gap-3">
      <SectionHeading title={title} level={3} count={load.data && count}>
        <Button variant="secondary" size="sm" onClick={() => onOpen('new')}>
          <Plus size={14} aria-hidden />
          {addLabel}
        </Button>
      </SectionHeading>
      {form}
      <AdminRetryBanner load={load} />
      {load.isLoading && <PaneLoading rows={3} />}
      {load.data && (
        <Surface>
          {entries.length === 0 && <p className="p-4 text-muted">{emptyText}</p>}
          <ul>
            <LongRows items={entries} idOf={({ id }) => id} rowHeight={64}>
              {(entry) => (
                <li key={entry.id} className="flex items-center gap-3 border-line px-4 py-3 not-first:border-t">
                  <div className="min-w-0 flex-1 leading-4.5">{children(entry)}</div>
                  {isUnsaved(entryEdits(what, entry.id)) && <UnsavedMark />}
                  {!entry.enabled && <Badge>{t('admin.pell.disabled')}</Badge>}
                  <IconButton
                    icon={<Pencil />}
                    size="sm"
                    label={phrase(t('admin.pell.edit'), ' ', nameOf(entry))}
                    tooltip={t('admin.pell.edit')}
                    onClick={() => onOpen(entry)}
                  />
                  <IconButton
                    icon={<Trash2 />}
                    size="sm"
                    className="hover:text-error"
                    label={phrase(t('admin.pell.delete'), ' ', nameOf(entry))}
                    tooltip={t('admin.pell.delete')}
                    onClick={() => onDelete({ id: entry.id, label: nameOf(entry) })}
                  />
                </li>
              )}
            </LongRows>
          </ul>
        </Surface>
      )}
    </section>
  )
}

/** Which forms are open: they stay so while another view shows. */
export interface OpenForms {
  knowledge: OpenEntry<PellKnowledge> | null
  actions: OpenEntry<PellAction> | null
}

interface Props {
  frame: PellFrame
  forms: OpenForms
  onForms(forms: Partial<OpenForms>): void
}

const keyOf = (open: OpenEntry<{ id: string }>) => (open === 'new' ? open : open.id)
const nameOfAction = ({ labelFr, slug }: PellAction) => labelFr || slug

/** What the assistant knows, and where it may lead visitors. */
export function PellAdminContent({ frame, forms, onForms }: Props) {
  const t = useText()
  const knowledge = usePellKnowledge()
  const actions = usePellActions()
  const { put } = usePellCache()
  const [doomed, setDoomed] = useState<(Doomed & { what: 'knowledge' | 'actions' }) | null>(null)
  const remove = async (id: string) => {
    const what = doomed!.what
    const isKnowledge = what === 'knowledge'
    const read = async () => {
      const newest = await (isKnowledge ? listAdminPellKnowledge() : listAdminPellActions())
      await put<{ id: string }[]>(what, () => newest)
      return newest
    }
    await changeOnce<{ id: string }[]>(() => (isKnowledge ? deleteAdminPellKnowledge(id) : deleteAdminPellAction(id)), {
      read,
      isDone: (all) => !all.some((entry) => entry.id === id),
    })
    const open = forms[what]
    if (open && keyOf(open) === id) onForms({ [what]: null })
    forgetEdits(entryEdits(what, id))
    await put<{ id: string }[]>(what, (now) => now?.filter((entry) => entry.id !== id))
  }
  return (
    <div className="grid gap-6 lg:grid-cols-2">
      <Section
        what="knowledge"
        title={t('admin.pell.knowledge')}
        count={t('admin.pell.knowledgeCount', { count: knowledge.data?.length ?? 0 })}
        addLabel={t('admin.pell.addKnowledge')}
        emptyText={t('admin.pell.noKnowledge')}
        load={knowledge}
        entries={knowledge.data ?? []}
        nameOf={({ title }) => title}
        onOpen={(open) => onForms({ knowledge: open })}
        onDelete={(entry) => setDoomed({ ...entry, what: 'knowledge' })}
        form={
          forms.knowledge && (
            <KnowledgeForm
              key={keyOf(forms.knowledge)}
              open={forms.knowledge}
              entries={knowledge.data}
              frame={frame}
              onClose={() => onForms({ knowledge: null })}
            />
          )
        }
      >
        {({ title, locale, content }) => (
          <>
            <span className="flex items-center gap-2">
              <span className="truncate font-medium">{title}</span>
              <Badge>{locale === 'all' ? t('admin.pell.localeAll') : locale?.toUpperCase()}</Badge>
            </span>
            <span className="line-clamp-2 text-xs text-muted">{content}</span>
          </>
        )}
      </Section>
      <Section
        what="actions"
        title={t('admin.pell.links')}
        count={t('admin.pell.linksCount', { count: actions.data?.length ?? 0 })}
        addLabel={t('admin.pell.addAction')}
        emptyText={t('admin.pell.noActions')}
        load={actions}
        entries={byPosition(actions.data ?? [])}
        nameOf={nameOfAction}
        onOpen={(open) => onForms({ actions: open })}
        onDelete={(entry) => setDoomed({ ...entry, what: 'actions' })}
        form={
          forms.actions && (
            <ActionForm
              key={keyOf(forms.actions)}
              open={forms.actions}
              entries={actions.data}
              frame={frame}
              onClose={() => onForms({ actions: null })}
            />
          )
        }
      >
        {(action) => (
          <>
            <span className="block truncate font-medium">{nameOfAction(action)}</span>
            <span className="block truncate text-xs text-muted">{action.url}</span>
          </>
        )}
      </Section>
      <PellDeletion doomed={doomed} remove={remove} onClose={() => setDoomed(null)} />
    </div>
  )
}
