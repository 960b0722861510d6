import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useState, type KeyboardEvent } from 'react'
import { useReferenceMentionData } from '../../../contexts/mention-data.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { personEra } from '../../../core/sign-out.ts'
import { useWorkingCopy } from '../../../core/useWorkingCopy.ts'
import { TextChoice } from '../../../ui/compare/TextChoice.tsx'
import { useSettling } from '../../../ui/compare/useSettling.ts'
import { EditorToolbar, RichTextEditor } from '../../../ui/editor/RichTextEditor.tsx'
import { refusedWords } from '../../../ui/editor/refused-words.ts'
import { SaveBadge } from '../../../ui/editor/SaveBadge.tsx'
import { useSaveStatus } from '../../../ui/editor/useSaveStatus.ts'
import { useCardDetail } from '../data/card-context.ts'
import { useCloseGuard } from '../data/close-guards.ts'
import { descriptionCopy, handedOut, keptDescription, rescueWords, storedWith } from './description-copy.ts'

const PAUSE_MS = 700

interface Props {
  /** Changes when somebody comes back to write on. */
  writes: number
  onDone(): void
}

/** A description while it is written. */
export default function DescriptionEditor({ writes, onDone }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { card, project, can, files, saveText } = useCardDetail()
  const { orgSlug, wsSlug, projectId } = project
  const mentions = useReferenceMentionData({ orgSlug, wsSlug, mode: 'project', contextId: projectId, projectId })
  const [editor, setEditor] = useState<Editor | null>(null)

  const [era] = useState(personEra)
  const kept = keptDescription(card.id)
  const rescue = async (isLeft = false) => {
    // Closed by hand and by the card's end at once, it says so once.
    if (kept.read()) addNotification(await rescueWords(card.id, isLeft))
  }
  const stored = { text: card.description, revision: card.updatedAt }
  const writing = useWorkingCopy<string, string>(descriptionCopy(card.id), stored, {
    ...storedWith((changes) => saveText(changes, null)),
    keep: kept,
    pause: PAUSE_MS,
    tellLeft({ state }) {
      // The next person at this computer has nothing to do with it.
      if (era !== personEra()) return
      if (state === 'gone') void rescue(true)
      else if (can.edit)
        addNotification({ type: 'error', message: t('cardModal.descriptionKept', { title: card.title }) })
    },
  })
  const { copy, state, shown, mine, theirs } = writing
  const status = useSaveStatus(state)
  const settle = useSettling(copy, (text) => editor?.getText().replace(/\n{3,}/g, '\n\n') ?? text)

  useEffect(() => {
    editor?.commands.focus('end')
  }, [editor, writes])

  const stopWriting = useEffectEvent(() => {
    if (copy.hasOwn()) addNotification(refusedWords(card.title, copy.text()))
    handedOut.add(card.id)
    onDone()
  })
  // Whoever loses the right to write goes on as a reader.
  useEffect(() => {
    if (!can.edit) stopWriting()
  }, [can.edit])

  const flush = async () => {
    if (await copy.save()) return true
    const { state: how, failure } = copy.standing.get()
    // There is nothing to stay for: the words go where their writer can still use them.
    if (how === 'gone') await rescue()
    else if (how !== 'contested')
      addNotification({ type: 'error', message: safeErrorMessage(failure, t('common.saveError')) })
    return how === 'gone'
  }
  useCloseGuard(flush)
  /** They show among the files of the card, which are out of sight here. */
  const attach = async (images: readonly File[]) => {
    const isStored = await files.upload?.(images)
    addNotification(
      isStored
        ? { type: 'info', message: t('attachments.pasteImageUploaded', { count: images.length }) }
        : { type: 'error', message: t('api.attachments.uploadError') },
    )
  }
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.nativeEvent.isComposing) return
    // The card stays open: this key only ends the writing.
    event.preventDefault()
    void flush().then((isDone) => isDone && onDone())
  }
  return (
    <div className="grid gap-2">
      {mine !== null && theirs && (
        <TextChoice
          title={t('cardModal.descriptionConflict.title')}
          texts={[{ mine, theirs: theirs.text }]}
          onChoose={(keepsMine) => {
            if (!keepsMine) setEditor(null)
            void settle(keepsMine)
          }}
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
            key={shown.version}
            content={shown.text}
            contentFormat="markdown"
            label={t('cardModal.description')}
            placeholder={t('cardModal.addDescription')}
            mentions={mentions}
            workspaceSlugs={{ orgSlug, wsSlug }}
            allowVoiceDictation
            onChange={(next) => copy.edit(() => next.markdown().trim())}
            onEditorReady={setEditor}
            {...(files.upload && { onPasteImageFiles: (images) => void attach(images) })}
          />
        </div>
        {/* In sight at the end of a long text too. */}
        <div className="pointer-events-none sticky bottom-0 flex h-6 items-center justify-end px-1.5">
          {!theirs && <SaveBadge status={status} />}
        </div>
      </div>
    </div>
  )
}
