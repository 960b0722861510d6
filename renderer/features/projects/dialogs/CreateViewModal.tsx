/*
 * Asks for the kind and name of a new view, with both kept in a draft under draftName. Until a
 * name is written, the shown name is derived from the kind and follows it; isMadeUp tells
 * NameDialog which of the two it has. One table of label keys supplies the choices, their labels
 * and the derived name.
 */
import { SquareKanban } from 'lucide-react'
import type { ScopeView, ViewType } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { ViewIcon } from '../../../shell/views/icons.tsx'
import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'
import { NameDialog } from '../../../ui/forms/NameDialog.tsx'
import { TypeChoice } from './TypeChoice.tsx'

/**
 * A ViewType without a label here fails to compile. The order of the keys is the order of the
 * choices.
 */
const VIEW_TYPE_LABEL_KEYS = {
  board: 'view.typeBoard',
  list: 'view.typeList',
  calendar: 'view.typeCalendar',
  stats: 'view.typeStats',
  pipeline: 'view.typePipeline',
  mindmap: 'view.typeMindmap',
} as const satisfies Record<ViewType, TextKey>
const VIEW_TYPES = Object.keys(VIEW_TYPE_LABEL_KEYS) as ViewType[]

interface Form {
  /** What the person wrote; until then a view is called as its kind. */
  written: string | null
  type: ViewType
}
const EMPTY: Form = { written: null, type: 'board' }

interface Props {
  /** Names the form in the whole program: what is typed waits under it. */
  draftName: string
  isOpen: boolean
  onClose(): void
  onCreate(view: Partial<ScopeView>): Promise<unknown>
}

export function CreateViewModal({ draftName, isOpen, onClose, onCreate }: Props) {
  const t = useText()
  const { form, change, taken } = useFormDraft(draftName, EMPTY)
  const { written, type } = form
  // Just null falls back to the label. A field that was emptied holds '' and stays empty, instead
  // of filling itself again.
  const name = written ?? t(VIEW_TYPE_LABEL_KEYS[type])
  return (
    <NameDialog
      isOpen={isOpen}
      title={t('view.createTitle')}
      name={name}
      isMadeUp={written === null}
      placeholder={t('view.namePlaceholder')}
      onName={(typed) => change({ written: typed })}
      create={async () => {
        // The name on display is what gets sent, so an untouched form stores the kind's label in
        // the current language.
        await onCreate({ name: name.trim(), type })
        taken()
      }}
      onClose={onClose}
    >
      <TypeChoice
        label={t('view.type')}
        options={VIEW_TYPES.map((kind) => ({
          type: kind,
          label: t(VIEW_TYPE_LABEL_KEYS[kind]),
          icon: <ViewIcon type={kind} other={SquareKanban} aria-hidden />,
        }))}
        chosen={type}
        onChoose={(option) => change({ type: option.type })}
      />
    </NameDialog>
  )
}
