/*
 * Takes a name in a small form and asks the editing object to create a profile under it. The typed
 * name lives in a store of that object instead of in this component, so it outlasts an unmount for
 * as long as the store does.
 */
import { Plus } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { Button } from '../../../ui/Button.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import type { OpenEditing } from '../data/editing.ts'

/** Makes a shared profile of the draft. */
export function NewProfile({ editing }: { editing: OpenEditing }) {
  const t = useText()
  const { isSaving, createProfile, newName } = editing
  const name = useStore(newName)
  const create = async () => {
    // Clears the field only after success and only if it still holds the name that was sent. If
    // "Ops" is sent and "Ops 2" typed during the wait, "Ops 2" stays; after a failure the name
    // stays too.
    if (await createProfile(name)) newName.set((now) => (now === name ? '' : now))
  }
  return (
    <form
      className="flex flex-wrap items-center gap-2"
      onSubmit={(event) => {
        // Keeps the browser from submitting the form itself, which would load the page anew.
        event.preventDefault()
        void create()
      }}
    >
      <input
        aria-label={t('agent.toolAccess.profileName')}
        placeholder={t('agent.toolAccess.profileName')}
        value={name}
        maxLength={80}
        onChange={(event) => newName.set(event.target.value)}
        onKeyDown={(event) => {
          // Escape is left alone when the field is empty, and during IME composition, where it
          // belongs to the input method.
          if (event.key !== 'Escape' || !name || event.nativeEvent.isComposing) return
          // The dialog around it stays open.
          event.preventDefault()
          event.currentTarget.blur()
        }}
        className="quillon-input quillon-input-compact w-auto! min-w-32 flex-1"
      />
      <Tooltip text={t('agent.toolAccess.createProfileTooltip')}>
        <Button type="submit" variant="secondary" disabled={isSaving || !name.trim()}>
          <Plus size={14} aria-hidden />
          {t('common.create')}
        </Button>
      </Tooltip>
    </form>
  )
}
