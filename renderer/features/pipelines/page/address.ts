import { useLocation } from 'react-router'
import { useOpened, useUpdateSearchParams } from '../../../contexts/url-state.ts'

const PANEL = 'workflowPanel'
const EDIT = 'edit'
/** The panels of the open workflow: the next one must not open with them. */
const EDITOR_PANELS = 'editorPanels'

export type PagePanel = { kind: 'templates' } | { kind: 'run' | 'history'; pipelineId: string }

export function parsePanel(value: string | null): PagePanel | null {
  if (value === 'templates') return { kind: 'templates' }
  const [, kind, pipelineId] = /^(run|history):(.+)$/.exec(value ?? '') ?? []
  return pipelineId ? { kind: kind as 'run' | 'history', pipelineId } : null
}

/** What is open on the page of workflows, as the address says it. */
export function usePageAddress() {
  const query = new URLSearchParams(useLocation().search)
  const update = useUpdateSearchParams()
  const panel = useOpened(PANEL)
  return {
    hasPanel: panel.value !== null,
    panel: parsePanel(panel.value),
    edit: query.get(EDIT),
    openPanel: panel.open,
    closePanel: () => panel.close(),
    openEditor: (id: string, options?: { replace: boolean }) =>
      update((next) => {
        next.set(EDIT, id)
        next.delete(PANEL)
        next.delete(EDITOR_PANELS)
      }, options),
    /** The same workflow under its first id: its panels stay. */
    nameEditor: (id: string) => update((next) => next.set(EDIT, id), { replace: true }),
    closeEditor: () =>
      update(
        (next) => {
          next.delete(EDIT)
          next.delete(EDITOR_PANELS)
        },
        { replace: true },
      ),
  }
}
