import { Plus, X } from 'lucide-react'
import { useRef, useState, type KeyboardEvent } from 'react'
import type { Document } from '../../../api/documents.ts'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { stopSpaceKeyPropagation } from '../../../ui/behaviour/text-entry.ts'
import { UnsentEntries } from '../../../ui/forms/UnsentEntries.tsx'
import { useOutbox } from '../../../ui/forms/useOutbox.ts'
import sendTag, { changeTags, withoutTag, type TagPlace } from './send-tag.ts'
import { isVisibleTag } from './tags.ts'

interface Props {
  at: TagPlace
  tags: readonly string[]
  canEdit: boolean
  onChanged(document: Document): void
  /** A tag could not be removed. */
  onFailed(error: unknown): void
}

/** What is turned down shows below the tags: the field is for the next one. */
const NO_FIELD = { isEmpty: false, write() {} }

/** The tags of a document. Those that the program keeps for itself stay in the list, unseen. */
export function Tags({ at, tags: stored, canEdit, onChanged, onFailed }: Props) {
  const t = useText()
  const { entries, ...unsent } = useOutbox<string, TagPlace>(
    `document-tag:${at[2]}`,
    at,
    async (entry) => onChanged(await sendTag(entry)),
    'documents.updateFailed',
    NO_FIELD,
  )
  const failed = entries.filter(({ state }) => state === 'failed')
  const added = entries.flatMap((entry) => (failed.includes(entry) ? [] : entry.input))
  const [leaving, setLeaving] = useState<readonly string[]>([])
  const tags = [...new Set([...stored, ...added])].filter((tag) => !leaving.includes(tag))
  const [typed, setTyped] = useState<string | null>(null)
  const button = useRef<HTMLButtonElement>(null)
  const visible = tags.filter(isVisibleTag)

  const add = () => {
    const tag = typed?.trim().toLowerCase()
    if (tag && !tags.includes(tag)) unsent.add(tag)
  }
  const remove = (tag: string) => {
    setLeaving((all) => [...all, tag])
    void changeTags(at, withoutTag(tag))
      .then(onChanged, onFailed)
      .finally(() => setLeaving((all) => all.filter((other) => other !== tag)))
  }
  const close = () => {
    setTyped(null)
    requestAnimationFrame(() => button.current?.focus())
  }
  const onKeyDown = (event: KeyboardEvent) => {
    stopSpaceKeyPropagation(event)
    if (event.nativeEvent.isComposing) return
    const last = visible.at(-1)
    if (event.key === 'Backspace' && !typed && last) remove(last)
    if (event.key !== 'Enter' && event.key !== 'Escape') return
    event.preventDefault()
    if (event.key === 'Escape') return close()
    add()
    setTyped('')
  }
  if (!visible.length && !canEdit) return null
  return (
    <div>
      <div role="group" aria-label={t('docView.tags')} className="flex min-h-7 flex-wrap items-center gap-1">
        {visible.map((tag) => (
          <span key={tag} className="flex min-h-6 items-center rounded-sm bg-hover pl-2 text-xs text-muted last:pr-2">
            <span className={canEdit ? 'wrap-anywhere' : 'pr-2 wrap-anywhere'}>#{tag}</span>
            {canEdit && (
              <button
                type="button"
                aria-label={t('docView.removeTag', { tag })}
                className="grid size-6 shrink-0 place-items-center rounded-sm text-faint hover:text-ink"
                onClick={() => remove(tag)}
              >
                <X size={12} aria-hidden />
              </button>
            )}
          </span>
        ))}
        {canEdit &&
          (typed !== null ? (
            <input
              autoFocus
              aria-label={t('docView.addTag')}
              placeholder={t('documents.tagPlaceholder')}
              value={typed}
              onChange={({ target }) => setTyped(target.value)}
              onKeyDown={onKeyDown}
              onBlur={() => {
                add()
                setTyped(null)
              }}
              className="h-6 w-36 rounded-sm bg-hover px-2 text-xs outline-none placeholder:text-muted"
            />
          ) : visible.length > 0 ? (
            <IconButton
              ref={button}
              size="sm"
              icon={<Plus />}
              label={t('docView.addTag')}
              onClick={() => setTyped('')}
            />
          ) : (
            <button
              ref={button}
              type="button"
              className="-mx-1.5 flex h-6 items-center gap-1.5 rounded-sm px-1.5 text-xs text-muted transition hover:bg-hover hover:text-ink"
              onClick={() => setTyped('')}
            >
              <Plus size={12} aria-hidden />
              {t('docView.addTag')}
            </button>
          ))}
      </div>
      <UnsentEntries entries={failed} onRetry={unsent.retry} onDrop={unsent.drop} />
    </div>
  )
}
