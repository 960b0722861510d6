import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useRef, useState, type KeyboardEvent } from 'react'
import { CardGoneError } from '../../../api/errors.ts'
import { useReferenceMentionData } from '../../../contexts/mention-data.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { createStore, useStore } from '../../../core/store.ts'
import { copyToClipboard } from '../../../ui/behaviour/clipboard.ts'
import { useIsShown } from '../../../ui/behaviour/useIsShown.ts'
import { TextChoice } from '../../../ui/compare/TextChoice.tsx'
import { EditorToolbar, RichTextEditor } from '../../../ui/editor/RichTextEditor.tsx'
import { SaveBadge } from '../../../ui/editor/SaveBadge.tsx'
import { readUnsavedText } from '../../../ui/editor/unsaved-text.ts'
import { useAutoSave } from '../../../ui/editor/useAutoSave.ts'
import { useCardDetail } from '../detail/card-context.ts'
import { useCloseGuard } from '../detail/close-guards.ts'
import { createDescriptionDesk, descriptionDraftKey, rescueWords } from './description-desk.ts'

const PAUSE_MS = 700

interface Props {
  /** Changes when somebody comes back to write on. */
  writes: number
  onDone(): void
}

/** Saves a description while it is typed, and never over the words of somebody else. */
export default function DescriptionEditor({ writes, onDone }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { card, project, files, saveText } = useCardDetail()
  const { orgSlug, wsSlug, projectId } = project
  const mentions = useReferenceMentionData({ orgSlug, wsSlug, mode: 'project', contextId: projectId, projectId })
  /** What a reload or a failed save has left behind. */
  const [unsaved] = useState(() => readUnsavedText(descriptionDraftKey(card.id)))
  const [desk] = useState(() =>
    createDescriptionDesk(unsaved?.base ?? card.description, (description, baseDescription) =>
      saveText({ description, baseDescription }, null),
    ),
  )
  const { base, theirs } = useStore(desk.standing)
  const tell = (type: 'info' | 'error', message: string) => addNotification({ type, message })
  const failure = useRef<unknown>(null)
  const isShown = useIsShown()
  const save = async (text: string) => {
    try {
      await desk.save(text)
    } catch (error) {
      failure.current = error
      // Whoever went elsewhere meanwhile sees no badge.
      if (!isShown() && !(error instanceof CardGoneError))
        tell('error', t('cardModal.descriptionKept', { title: card.title }))
      throw error
    }
  }
  const saving = useAutoSave(save, PAUSE_MS, { key: descriptionDraftKey(card.id), base })
  /** Each text that is not typed here gets an editor of its own. */
  const [opened, setOpened] = useState({ text: unsaved?.text ?? card.description, generation: 0 })
  /** Drawn by nobody: React would walk all of it for every key. */
  const [typed] = useState(() => createStore(opened.text))
  const [editor, setEditor] = useState<Editor | null>(null)
  const [isKeeping, setKeeping] = useState(false)

  const saveLeftBehind = useEffectEvent(() => {
    if (unsaved) saving.triggerSave(unsaved.text)
  })
  useEffect(() => saveLeftBehind(), [])

  useEffect(() => {
    editor?.commands.focus('end')
  }, [editor, writes])

  const change = (next: string) => {
    typed.set(next)
    if (theirs === null && next.trim() === base.trim()) saving.triggerUnchanged(next)
    else saving.triggerSave(next)
  }
  const flush = async () => {
    const isSaved = await saving.flush()
    if (!isSaved && failure.current instanceof CardGoneError) {
      // There is nothing to stay for: the words go where their writer can still use them.
      const isCopied = await rescueWords(card.id)
      tell('info', t(isCopied ? 'cardModal.goneCopied' : 'api.error.cardGone'))
      return isCopied
    }
    if (!isSaved && desk.standing.get().theirs === null)
      tell('error', safeErrorMessage(failure.current, t('common.saveError')))
    return isSaved
  }
  useCloseGuard(flush)
  const finish = async () => {
    if (await flush()) onDone()
  }
  const takeTheirs = async () => {
    const copied = editor ? copyToClipboard(editor.getText()).then(() => true, () => false) : Promise.resolve(false) // prettier-ignore
    saving.cancel()
    desk.settle()
    const stored = desk.standing.get().base
    typed.set(stored)
    setEditor(null)
    setOpened(({ generation }) => ({ text: stored, generation: generation + 1 }))
    tell('info', t((await copied) ? 'docView.conflict.reloadedCopied' : 'docView.conflict.reloaded'))
  }
  const keepMine = async () => {
    setKeeping(true)
    desk.settle()
    saving.triggerSave(typed.get())
    const isSaved = await saving.flush()
    if (!isSaved && desk.standing.get().theirs === null) tell('error', t('docView.conflict.saveFailed'))
    setKeeping(false)
    editor?.commands.focus()
  }
  /** They show among the files of the card, which are out of sight here. */
  const attach = async (images: readonly File[]) => {
    const isStored = await files.upload?.(images)
    if (isStored) tell('info', t('attachments.pasteImageUploaded', { count: images.length }))
    else tell('error', t('api.attachments.uploadError'))
  }
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.nativeEvent.isComposing) return
    // The card stays open: this key only ends the writing.
    event.preventDefault()
    void finish()
  }
  return (
    <div className="grid gap-2">
      {theirs !== null && (
        <TextChoice
          title={t('cardModal.descriptionConflict.title')}
          texts={[{ mine: typed.get(), theirs }]}
          isBusy={isKeeping}
          onChoose={(keepsMine) => void (keepsMine ? keepMine() : takeTheirs())}
        >
          {t('cardModal.descriptionConflict.body')}
        </TextChoice>
      )}
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the editor and its tools inside take the keys */}
      <div
        onKeyDown={onKeyDown}
        className="rounded-lg border border-line-strong bg-floor focus-within:border-accent/55"
      >
        <div className="border-b border-line p-1">
          <EditorToolbar editor={editor} />
        </div>
        <div className="min-h-24 px-3 pt-2">
          <RichTextEditor
            key={opened.generation}
            content={opened.text}
            contentFormat="markdown"
            label={t('cardModal.description')}
            placeholder={t('cardModal.addDescription')}
            mentions={mentions}
            workspaceSlugs={{ orgSlug, wsSlug }}
            allowVoiceDictation
            onChange={(next) => change(next.markdown())}
            onEditorReady={setEditor}
            {...(files.upload && { onPasteImageFiles: (images) => void attach(images) })}
          />
        </div>
        {/* In sight at the end of a long text too. */}
        <div className="pointer-events-none sticky bottom-0 flex h-6 items-center justify-end px-1.5">
          {theirs === null && <SaveBadge status={saving.status} />}
        </div>
      </div>
    </div>
  )
}
