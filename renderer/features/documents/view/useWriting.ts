import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useState } from 'react'
import { getDocument, type Document } from '../../../api/documents.ts'
import { RefusedError } from '../../../api/errors.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { meaningOf } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { keptIn } from '../../../core/kept-copy.ts'
import { useWorkingCopy } from '../../../core/useWorkingCopy.ts'
import { copyAction } from '../../../ui/behaviour/copy-action.ts'
import { useSettling } from '../../../ui/compare/useSettling.ts'
import { refusedWords } from '../../../ui/editor/refused-words.ts'
import { useSaveStatus } from '../../../ui/editor/useSaveStatus.ts'
import type { EditedText } from '../../../ui/editor/types.ts'
import { editorJsonToMarkdown } from '../../../ui/markdown/editor-json.ts'
import type { DocumentViewProps } from './props.ts'

const PAUSE_MS = 1500

type Text = Pick<Document, 'content' | 'contentFormat'>

const storedOf = ({ content, contentFormat, contentRevision }: Document) => ({
  text: { content, contentFormat },
  revision: contentRevision,
})
const isText = (value: unknown): value is Text => typeof (value as Text | null)?.content === 'string'
const wordsOf = ({ content, contentFormat }: Text) =>
  contentFormat === 'tiptap_json' ? editorJsonToMarkdown(content) : content

interface Options extends Pick<DocumentViewProps, 'document' | 'onUpdate' | 'onDocumentUpdated'> {
  canEdit: boolean
  orgSlug: string
  wsSlug: string
}

/** The text of one document while somebody writes it. */
export function useWriting({ document, canEdit, orgSlug, wsSlug, onUpdate, onDocumentUpdated }: Options) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { copy, state, shown, mine, theirs } = useWorkingCopy<Text, number>(
    `document:${document.id}`,
    storedOf(document),
    {
      async read() {
        const stored = await getDocument(orgSlug, wsSlug, document.id)
        onDocumentUpdated(stored)
        return storedOf(stored)
      },
      async write(text, { revision: baseContentRevision }) {
        if (!canEdit) throw new RefusedError(t('api.error.forbidden'), 403)
        const { contentRevision } = await onUpdate(document.id, { ...text, baseContentRevision })
        return { revision: contentRevision }
      },
      meaningOf,
      print: ({ content }) => content,
      keep: keptIn('session', `document:${document.id}`, isText),
      pause: PAUSE_MS,
      tellLeft({ state: how }, text) {
        if (!canEdit) return
        const title = document.title || t('documents.untitled')
        const isGone = how === 'gone'
        addNotification({
          type: 'error',
          message: isGone ? t('docView.leftGone', { title }) : t('docView.leftUnsaved', { title }),
          action: copyAction(() => wordsOf(text)),
          stays: isGone,
        })
      },
    },
  )
  const settle = useSettling(copy, wordsOf)
  const [isEditing, setEditing] = useState(false)
  const [editor, setEditor] = useState<Editor | null>(null)
  const hasOwnText = state !== 'same'

  // Whoever loses the right to write goes on as a reader.
  const stopWriting = useEffectEvent(() => {
    copy.showNewest()
    if (copy.hasOwn()) addNotification(refusedWords(document.title || t('documents.untitled'), wordsOf(copy.text())))
  })
  useEffect(() => {
    if (!canEdit) stopWriting()
  }, [canEdit])

  return {
    status: useSaveStatus(state),
    isEditing: isEditing && canEdit,
    /** What the editor opens with; another `version` needs another editor. */
    opened: shown,
    /** Words of one's own are not stored yet: writing goes on with them. */
    hasOwnText,
    /** For reading: the own words, as long as they are not stored. */
    shown: hasOwnText && canEdit ? shown.text : document,
    /** Another one needs another editor to show it. */
    shownKey: hasOwnText && canEdit ? `own ${shown.version}` : `revision ${document.contentRevision}`,
    editor,
    setEditor,
    save: copy.save,
    change(text: EditedText) {
      copy.edit(() => ({ content: text.json(), contentFormat: 'tiptap_json' }))
    },
    /** `stored` is the newest record. */
    begin(stored: Document) {
      copy.hear(storedOf(stored))
      copy.showNewest()
      setEditor(null)
      setEditing(true)
    },
    end() {
      copy.showNewest()
      setEditing(false)
      void copy.save()
    },
    /** For a change that the cloud makes to the text: nobody writes meanwhile. False when something could not be stored. */
    async hold() {
      editor?.setEditable(false)
      const isStored = await copy.save()
      if (!isStored) editor?.setEditable(true)
      return isStored
    },
    release: () => void editor?.setEditable(true),
    /** Takes over what such a change has made. */
    adopt(stored: Document) {
      copy.adopt(storedOf(stored))
      onDocumentUpdated(stored)
      setEditor(null)
    },
    /** Somebody else has saved another text: both, as markdown. */
    contest: canEdit && mine && theirs ? { mine: wordsOf(mine), theirs: wordsOf(theirs.text) } : null,
    settle(keepsMine: boolean) {
      if (!keepsMine) setEditor(null)
      void settle(keepsMine)
    },
  }
}
