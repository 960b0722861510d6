import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { getDocument, type Document } from '../../../api/documents.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { copyToClipboard } from '../../../ui/behaviour/clipboard.ts'
import type { EditedText } from '../../../ui/editor/types.ts'
import { readUnsavedText } from '../../../ui/editor/unsaved-text.ts'
import { useAutoSave } from '../../../ui/editor/useAutoSave.ts'
import { editorJsonToMarkdown } from '../../../ui/markdown/editor-json.ts'
import type { DocumentViewProps } from './props.ts'
import { createRevisionDesk } from './revision-desk.ts'

const PAUSE_MS = 1500

type Text = Pick<Document, 'content' | 'contentFormat'>

interface Options extends Pick<DocumentViewProps, 'document' | 'onUpdate' | 'onDocumentUpdated'> {
  canEdit: boolean
  orgSlug: string
  wsSlug: string
}

/** Saves the text of one document while it is typed, never over somebody else's words, and loses none. */
export function useWriting({ document, canEdit, orgSlug, wsSlug, onUpdate, onDocumentUpdated }: Options) {
  const t = useText()
  const { addNotification } = useNotifications()
  const draftKey = `document:${document.id}`
  /** What a reload or a failed save has left behind. */
  const [left] = useState(() => readUnsavedText(draftKey))
  const [desk] = useState(() => createRevisionDesk(left ? Number(left.base) : document.contentRevision))
  const { base, isContested } = useStore(desk.standing)
  /** Typed here and not stored yet. Kept apart from what is drawn: React would walk all of it for every key. */
  const newest = useRef(left?.text ?? null)
  /** The same as a reader sees it after the writing. */
  const [own, setOwn] = useState(left?.text ?? null)
  /** Each text that is not typed here gets an editor of its own. */
  const [opened, setOpened] = useState<Text & { generation: number }>({ ...document, generation: 0 })
  const [isEditing, setEditing] = useState(false)
  const [editor, setEditor] = useState<Editor | null>(null)
  const [isResolving, setResolving] = useState(false)
  const [failure, setFailure] = useState<string | null>(null)
  const isShown = useRef(false)

  const read = () => getDocument(orgSlug, wsSlug, document.id)
  const keepNothing = () => {
    newest.current = null
    setOwn(null)
  }
  const send = async (content: string, baseContentRevision: number) => {
    if (!canEdit) throw new UserFacingError(t('api.error.forbidden'))
    return onUpdate(document.id, { content, contentFormat: 'tiptap_json', baseContentRevision })
  }
  const tellLeft = (content: string) =>
    addNotification({
      type: 'error',
      message: t('docView.leftUnsaved', { title: document.title || t('documents.untitled') }),
      action: {
        label: t('common.copy'),
        onAction: () => void copyToClipboard(editorJsonToMarkdown(content)).catch(() => {}),
      },
    })
  const save = async (content: string) => {
    try {
      await desk.save(content, { send, read })
    } catch (error) {
      // Whoever went elsewhere meanwhile sees no status.
      if (!isShown.current) tellLeft(content)
      throw error
    }
    if (newest.current === content) keepNothing()
  }
  const saving = useAutoSave(save, PAUSE_MS, { key: draftKey, base: String(base) })

  const show = (text: Text) =>
    setOpened(({ generation }) => ({
      content: text.content,
      contentFormat: text.contentFormat,
      generation: generation + 1,
    }))
  const end = () => {
    setOwn(newest.current)
    setEditing(false)
  }

  const arrive = useEffectEvent(() => {
    if (left && canEdit) saving.triggerSave(left.text)
  })
  const leave = useEffectEvent(() => void saving.flush())
  useEffect(() => {
    isShown.current = true
    arrive()
    return () => {
      isShown.current = false
      leave()
    }
  }, [])
  const loseRight = useEffectEvent(end)
  useEffect(() => {
    if (!canEdit) loseRight()
  }, [canEdit])

  const resolve = async (work: (stored: Document) => Promise<unknown>, fallback: string) => {
    setResolving(true)
    setFailure(null)
    try {
      await work(await read())
    } catch (error) {
      setFailure(safeErrorMessage(error, fallback))
    }
    setResolving(false)
  }

  return {
    status: saving.status,
    isEditing: isEditing && canEdit,
    /** What the editor opens with; another `generation` needs another editor. */
    opened,
    /** Words of one's own are not stored yet: writing goes on with them. */
    hasOwnText: own !== null,
    /** For reading: the own words, as long as they are not stored. */
    shown: own !== null && canEdit ? { content: own, contentFormat: 'tiptap_json' as const } : document,
    /** Another one needs another editor to show it. */
    shownKey: own !== null && canEdit ? 'own' : `revision ${document.contentRevision}`,
    editor,
    setEditor,
    change(text: EditedText) {
      const content = text.json()
      newest.current = content
      saving.triggerSave(content)
    },
    /** `stored` is the newest record. */
    begin(stored: Document) {
      if (newest.current === null) desk.settle(stored.contentRevision)
      show(newest.current === null ? stored : { content: newest.current, contentFormat: 'tiptap_json' })
      setEditor(null)
      setEditing(true)
    },
    end() {
      end()
      void saving.flush()
    },
    /** For a change that the cloud makes to the text: nobody writes meanwhile. False when something could not be stored. */
    async hold() {
      editor?.setEditable(false)
      const isStored = (await saving.flush()) && newest.current === null && !desk.standing.get().isContested
      if (!isStored) editor?.setEditable(true)
      return isStored
    },
    release: () => void editor?.setEditable(true),
    /** Takes over what such a change has made. */
    adopt(stored: Document) {
      desk.settle(stored.contentRevision)
      onDocumentUpdated(stored)
      if (!isEditing) return
      setEditor(null)
      show(stored)
    },
    /** Somebody else has saved another text, or the choice between the two could not be carried out. */
    isContested: canEdit && (isContested || failure !== null),
    isResolving,
    failure,
    keepMine: () =>
      resolve(async (stored) => {
        desk.settle(stored.contentRevision)
        if (newest.current !== null) saving.triggerSave(newest.current)
        if (!(await saving.flush()) && !desk.standing.get().isContested) throw new Error('not saved')
      }, t('docView.conflict.saveFailed')),
    takeTheirs() {
      const words = newest.current && editorJsonToMarkdown(newest.current)
      // At once: the clipboard answers to a click, not to what comes of it later.
      const copied = words ? copyToClipboard(words).then(() => true, () => false) : Promise.resolve(false) // prettier-ignore
      return resolve(async (stored) => {
        saving.cancel()
        keepNothing()
        desk.settle(stored.contentRevision)
        onDocumentUpdated(stored)
        setEditor(null)
        show(stored)
        const isCopied = await copied
        addNotification({
          type: 'info',
          message: t(isCopied ? 'docView.conflict.reloadedCopied' : 'docView.conflict.reloaded'),
        })
      }, t('docView.conflict.reloadFailed'))
    },
  }
}
