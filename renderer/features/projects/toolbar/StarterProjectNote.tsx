import { Sparkles, X } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { useProjectData } from '../page-context.ts'

const KEY = 'quillon.starterProjectNote.dismissed'

function readDismissed(): string[] {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(KEY) ?? '[]')
    return Array.isArray(stored) ? stored.filter((id) => typeof id === 'string') : []
  } catch {
    return []
  }
}

function dismiss(projectId: string) {
  try {
    localStorage.setItem(KEY, JSON.stringify([...new Set([...readDismissed(), projectId])]))
  } catch {
    // it comes back with the next visit
  }
}

function Note({ projectId }: { projectId: string }) {
  const t = useText()
  const [isShown, setShown] = useState(() => !readDismissed().includes(projectId))
  if (!isShown) return null
  return (
    <div className="flex shrink-0 items-center gap-2.5 border-b border-line px-4 py-1.5 text-xs leading-4.5 text-muted">
      <Sparkles size={14} aria-hidden className="shrink-0 text-ai" />
      <p className="min-w-0 flex-1">{t('project.starterNote')}</p>
      <IconButton
        icon={<X />}
        label={t('common.close')}
        size="sm"
        tooltipPosition="bottom"
        onClick={() => {
          setShown(false)
          dismiss(projectId)
        }}
      />
    </div>
  )
}

/** Says once where a project came from that nobody made by hand. */
export default function StarterProjectNote() {
  const { project } = useProjectData()
  return project.createdBySetup ? <Note key={project.id} projectId={project.id} /> : null
}
