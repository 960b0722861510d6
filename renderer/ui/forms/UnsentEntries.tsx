/*
 * Draws outbox entries as rows, each with its words and either a mark or two buttons. It holds no
 * state: a button hands the entry's key to the caller, and the row changes once the caller passes
 * other entries.
 */
import { CloudUpload, RotateCw, X } from 'lucide-react'
import { useText } from '../../core/i18n.ts'
import { IconButton } from '../IconButton.tsx'
import { Tooltip } from '../Tooltip.tsx'
import { wordsOf, type Typed, type Unsent } from './outbox.ts'

/**
 * `nameOf` can be left out where `wordsOf` already finds the words in the input.
 */
interface Props<Input> {
  entries: readonly Unsent<Input>[]
  nameOf?: (input: Input) => string
  onRetry(key: string): void
  onDrop(key: string): void
}

/** What was added here and is not stored yet: a quiet mark while it is on its way, and a way on when it failed. */
export function UnsentEntries<Input extends Typed>({ entries, nameOf = wordsOf, onRetry, onDrop }: Props<Input>) {
  // Stays above the early return, since hooks must run in the same order on each render, also when
  // the list is empty.
  const t = useText()
  // Without entries there is no list at all, so a screen reader meets no empty one.
  if (!entries.length) return null
  return (
    <ul aria-label={t('forms.unsent')} className="grid">
      {entries.map(({ key, input, state, error }) => {
        // Also goes into the labels of both buttons, which would otherwise sound the same in each
        // failed row.
        const name = nameOf(input)
        return (
          <li key={key} className="grid py-1">
            <span className="flex min-h-6 items-center gap-2">
              <span className="min-w-0 flex-1 truncate text-muted">{name}</span>
              {state === 'failed' ? (
                <>
                  <IconButton
                    size="sm"
                    icon={<RotateCw />}
                    label={t('forms.sendAgain', { name })}
                    onClick={() => onRetry(key)}
                  />
                  <IconButton
                    size="sm"
                    icon={<X />}
                    label={t('forms.dropUnsent', { name })}
                    onClick={() => onDrop(key)}
                  />
                </>
              ) : (
                <Tooltip text={t('forms.notStoredYet')}>
                  <CloudUpload size={14} aria-label={t('forms.notStoredYet')} role="img" className="text-faint" />
                </Tooltip>
              )}
            </span>
            {state === 'failed' && (
              <span role="alert" className="text-xs text-error">
                {error}
              </span>
            )}
          </li>
        )
      })}
    </ul>
  )
}
