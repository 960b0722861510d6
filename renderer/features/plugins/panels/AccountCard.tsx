/*
 * Draws one connected account as a list item, with its state and the buttons to test, rename and
 * remove it. The card itself only remembers whether it is being renamed; everything else comes
 * from its parent, which also does the work behind the callbacks. While renaming, a text field
 * takes the place of title, badge and subtitle, and it goes away once the parent reports a
 * successful save or the edit is cancelled.
 */
import { Check, CircleCheck, Pencil, Trash2, TriangleAlert } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { PluginIcon } from '../components/PluginIcon.tsx'

interface Props {
  /**
   * Also the beginning of the text keys, so a further service needs its own `workspacePanel` texts
   * and an icon under this slug.
   */
  service: 'email' | 'x'
  title: string
  subtitle: string
  label: string
  badge: ReactNode
  needsAttention: boolean
  /**
   * Locks testing, renaming and removing together. The test and remove buttons both show a
   * spinner, whichever of them was used.
   */
  isBusy: boolean
  /** Answers whether it was saved. */
  onRename(label: string): Promise<boolean>
  onTest(): void
  onRemove(): void
  /** Further buttons. */
  children?: ReactNode
}

interface LabelProps extends Pick<Props, 'service' | 'label' | 'isBusy' | 'onRename'> {
  /**
   * Closes the field, after a save as well as after Escape.
   */
  onDone(): void
}

/**
 * Exists only while renaming, so each time it opens it starts from the current label and not from
 * an abandoned text.
 */
function LabelField({ service, label, isBusy, onRename, onDone }: LabelProps) {
  const t = useText()
  const [typed, setTyped] = useState(label ?? '')
  // The trimmed name is what gets saved: " News " becomes "News", and spaces alone cannot be
  // saved.
  const name = typed.trim()
  const save = async () => {
    // Enter does not go through the button, so the conditions that disable it are repeated here.
    // If the parent answers `false`, the field stays open with the typed text.
    if (name && !isBusy && (await onRename(name))) onDone()
  }
  return (
    <div className="flex min-w-0 flex-1 items-center gap-1.5">
      <input
        // The button that opened it has gone.
        // oxlint-disable-next-line jsx-a11y/no-autofocus
        autoFocus
        aria-label={t(`${service}.workspacePanel.labelPlaceholder`)}
        placeholder={t(`${service}.workspacePanel.labelPlaceholder`)}
        value={typed}
        onChange={(event) => setTyped(event.target.value)}
        onKeyDown={(event) => {
          // While an input method is composing, Enter and Escape belong to it: they confirm or
          // cancel characters, not the name.
          if (event.nativeEvent.isComposing) return
          if (event.key === 'Enter') void save()
          if (event.key !== 'Escape') return
          // The panel around it stays open.
          event.preventDefault()
          // Nothing is saved, and the typed text goes away with the field.
          onDone()
        }}
        className="quillon-input quillon-input-compact"
      />
      <IconButton
        icon={isBusy ? <Spinner /> : <Check />}
        label={t(`${service}.workspacePanel.saveLabel`)}
        variant="primary"
        disabled={isBusy || !name}
        onClick={() => void save()}
      />
    </div>
  )
}

/** One connected account of a service, with what can be done with it. */
export function AccountCard({ service, title, subtitle, label, badge, needsAttention, isBusy, ...rest }: Props) {
  const { onRename, onTest, onRemove, children } = rest
  const t = useText()
  const [isRenaming, setRenaming] = useState(false)
  // The capital letter matters: JSX would take a lower-case name for an HTML element.
  const State = needsAttention ? TriangleAlert : CircleCheck
  return (
    <li className="rounded-lg border border-line bg-elevated p-3">
      <div className="flex items-center gap-3">
        <PluginIcon slug={service} />
        {isRenaming ? (
          <LabelField
            service={service}
            label={label}
            isBusy={isBusy}
            onRename={onRename}
            onDone={() => setRenaming(false)}
          />
        ) : (
          <div className="min-w-0 flex-1">
            <div className="flex items-center gap-2">
              <span className="truncate font-medium">{title}</span>
              {badge}
            </div>
            <p className="truncate text-xs leading-4 text-muted">{subtitle}</p>
          </div>
        )}
        <State size={16} aria-hidden className={`shrink-0 ${needsAttention ? 'text-warning' : 'text-success'}`} />
      </div>
      {needsAttention && (
        <Callout tone="warning" className="mt-3">
          {t(`${service}.workspacePanel.attentionDesc`)}
        </Callout>
      )}
      <div className="mt-3 flex flex-wrap gap-2">
        {children}
        <Button variant="secondary" size="sm" about={title} disabled={isBusy} onClick={onTest}>
          {isBusy && <Spinner />}
          {t(`${service}.workspacePanel.testAccount`)}
        </Button>
        {!isRenaming && (
          <Button variant="secondary" size="sm" about={title} disabled={isBusy} onClick={() => setRenaming(true)}>
            <Pencil size={14} aria-hidden />
            {t(`${service}.workspacePanel.editLabel`)}
          </Button>
        )}
        <Button
          variant="ghost"
          size="sm"
          about={title}
          className="ml-auto text-error!"
          disabled={isBusy}
          onClick={onRemove}
        >
          {isBusy ? <Spinner /> : <Trash2 size={14} aria-hidden />}
          {t(`${service}.workspacePanel.removeAccount`)}
        </Button>
      </div>
    </li>
  )
}
