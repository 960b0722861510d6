import { ReactFlowProvider, useReactFlow } from '@xyflow/react'
import { useEffect, useEffectEvent, useRef, useState, type ReactNode, type RefObject } from 'react'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { PanelStackProvider } from '../../../contexts/panel-stack.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { StackedPanelHost } from '../../../shell/panels/StackedPanelHost.tsx'
import { tabStops } from '../../../ui/behaviour/tab-stops.ts'
import { useMediaQuery } from '../../../ui/behaviour/useMediaQuery.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import { computeStepDisplayNumbers } from '../model/analysis.ts'
import { nodeIdOf } from '../model/edge-ids.ts'
import { addPipelineStep, canStart, changeStep, deletePipelineSteps } from '../model/edits.ts'
import { autoLayoutPipelineSteps } from '../model/layout.ts'
import { START_STEP_INDEX, type Steps } from '../model/links.ts'
import type { Edit, PanelHost } from '../panels/host.ts'
import { PipelinePanel } from '../panels/PipelinePanel.tsx'
import type { Editing } from '../state/editing.ts'
import { PanelDock, usePanelDock } from '../test-panel/PanelDock.tsx'
import { TestInTray } from '../test-run/TestInTray.tsx'
import { Canvas, type MenuPlace } from './Canvas.tsx'
import { useEditorChecks } from './checks.ts'
import { EditorAlerts } from './EditorAlerts.tsx'
import { EditorHeader, useStepKindItems } from './EditorHeader.tsx'
import { entryOf, panelEntryStepId, panelTitle, useEditorPanelStack } from './editor-panels.ts'
import { GraphContext } from './graph/surroundings.ts'
import { StepName } from './StepName.tsx'
import { useEditorPeople, useIntegrations } from './surroundings.ts'
import { EditorTestPanel } from './testing/EditorTestPanel.tsx'
import { TestSetup } from './testing/TestSetup.tsx'
import { TestTools } from './testing/TestTools.tsx'
import { useEditorTest } from './testing/useEditorTest.ts'
import { useUndoKeys } from './useUndoKeys.ts'

const START = nodeIdOf(START_STEP_INDEX)
/** Below that, graph, settings and test don't fit beside each other. */
const TIGHT = '(max-width: 1599.98px)'
const USUAL_BELOW = 300
type Kind = PipelineStep['type']
interface Props {
  orgSlug: string
  wsSlug: string
  editing: Editing
  /** Without it everything is there to be read. */
  canEdit: boolean
  onSave(): void
  /** Leaves the editor. Where it stands in a page of its own there is nothing to leave. */
  onCancel?: () => void
  /** Where the workflow may be used, and what else its host offers in the header. */
  availabilityControls?: ReactNode
  tools?: ReactNode
}

/** The keyboard goes back to the step whose panel has closed. */
function useReturnToCanvas(editor: RefObject<HTMLElement | null>, top: string | undefined) {
  const before = useRef<string>(undefined)
  useEffect(() => {
    const left = before.current
    before.current = top
    if (left === undefined || left === top || document.activeElement !== document.body) return
    editor.current?.querySelector<HTMLElement>(`.react-flow__node[data-id="${CSS.escape(left)}"]`)?.focus()
  }, [editor, top])
}

function Editor({ orgSlug, wsSlug, editing, canEdit, onSave, ...host }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { getViewport } = useReactFlow()
  const { content, pipeline, issues: refusals, isDraftSaving, draftError, ...state } = useStore(editing)
  const { hasUnsavedChanges, rearrangements } = state
  const { steps, startConfig } = content
  const { agents, members } = useEditorPeople(orgSlug, wsSlug)
  const { integrations, ...surroundings } = useIntegrations(orgSlug, wsSlug)
  const { stack, setStack } = useEditorPanelStack(steps)
  const [selected, setSelected] = useState<readonly string[]>([])
  const [menu, setMenu] = useState<MenuPlace>()
  const [isArranging, setArranging] = useState(false)
  const root = useRef<HTMLDivElement>(null)
  const panels = useRef<HTMLDivElement>(null)
  /** The step that was just added. */
  const named = useRef<string>(undefined)
  const displayNumbers = computeStepDisplayNumbers(steps)
  const checks = useEditorChecks(content, refusals)
  const test = useEditorTest(orgSlug, wsSlug, pipeline?.id, steps)
  const dock = usePanelDock('test')
  // The settings of a step stand beside the graph: the test then makes room, and shows below both.
  const isTight = useMediaQuery(TIGHT)
  const givesWay = isTight && stack.length > 0 && dock.position === 'right'
  /** For as long as the editor is open: its width beside the graph is another matter. */
  const [heightBelow, setHeightBelow] = useState(USUAL_BELOW)
  const shownDock = givesWay
    ? {
        ...dock,
        position: 'bottom' as const,
        size: heightBelow,
        resize: (next: number) => setHeightBelow(Math.min(dock.most, Math.max(dock.least, next))),
        reset: () => setHeightBelow(USUAL_BELOW),
      }
    : dock
  const mayRun = usePermissions().can('pipeline.run')
  useUndoKeys(editing, canEdit)

  const isMistaken = canEdit && checks.isMistaken
  const tell = useEffectEvent(() => addNotification({ type: 'error', message: checks.graphErrors.join(' · ') }))
  useEffect(() => {
    if (isMistaken) tell()
  }, [isMistaken])

  const edit: Edit<Steps> = (change, ...act) =>
    editing.edit(
      (old) => {
        const next = change(old.steps)
        return next === old.steps ? old : { ...old, steps: next }
      },
      ...act,
    )
  // What the canvas has chosen counts as long as its panels are open; else the panel that is seen.
  const open = stack.map(panelEntryStepId)
  const top = open.at(-1)
  const stillOpen = selected.filter((id) => open.includes(id))
  const chosen = stillOpen.length || top === undefined ? stillOpen : [top]
  useReturnToCanvas(root, top)
  // One entry of the window's history an act, however many steps a box has caught.
  const choose = (ids: readonly string[]) => {
    setSelected(ids)
    setStack(ids.map(entryOf), ids.length ? undefined : { type: 'CLOSE_ALL' })
  }
  const add = (kind: Kind, place?: MenuPlace) => {
    const { x, y, zoom } = getViewport()
    const at = place?.at ?? { x: (400 - x) / (zoom || 1), y: (300 - y) / (zoom || 1) }
    edit((newest) => addPipelineStep(newest, kind, t(`pipelines.stepTypes.${kind}`), at, place?.origin))
    // Over the panels that are open: closing it leads back to them.
    const added = nodeIdOf(editing.get().content.steps.length - 1)
    named.current = added
    setSelected([added])
    setStack([...stack, entryOf(added)])
  }
  // What a new step is called comes next: its name is there to be typed over as soon as its panel is.
  useEffect(() => {
    if (top === undefined || top !== named.current) return
    // The menu that added it gives the focus back as it closes.
    const frame = requestAnimationFrame(() => {
      named.current = undefined
      const field = panels.current?.querySelector<HTMLInputElement>('section:last-child input')
      field?.focus()
      field?.select()
    })
    return () => cancelAnimationFrame(frame)
  }, [top])
  const menuItems = useStepKindItems(
    (kind) => add(kind, menu),
    (kind) => menu?.origin?.branch !== 'start' || canStart({ type: kind }),
  )

  const panelHost: PanelHost = {
    orgSlug,
    wsSlug,
    steps,
    startConfig,
    canEdit,
    agents,
    members,
    integrations,
    stepDisplayOrder: displayNumbers,
    onChange: edit,
    onStartConfigChange: (change, act) =>
      editing.edit((old) => ({ ...old, startConfig: change(old.startConfig) }), act && `start ${act}`),
    onDeleteStep: (index) => edit((newest) => deletePipelineSteps(newest, new Set([index]))),
    onConfigureStart: () => choose([START]),
    onShowStep: (index) => choose([nodeIdOf(index)]),
    onHighlightNode: (index) => setSelected([nodeIdOf(index)]),
    hasUnsavedChanges: hasUnsavedChanges || !pipeline,
    draftSaving: isDraftSaving,
    draftSaveError: draftError !== null,
    onRetryDraftSave: editing.saveDraft,
  }
  const graph = {
    agents,
    members,
    inputs: startConfig.inputs,
    hasSharedInstructions: startConfig.sharedAgentInstructions.trim() !== '',
    ...(canEdit && {
      onToggleCollapse: (index: number) =>
        edit((newest) => changeStep(newest, index, { collapsed: !newest[index]?.collapsed })),
    }),
  }
  return (
    <div ref={root} className="flex size-full min-h-0 flex-col bg-bg">
      <EditorHeader
        {...host}
        editing={editing}
        canEdit={canEdit}
        isBlocked={checks.isBlocked}
        onAdd={add}
        onArrange={() => setArranging(true)}
        onSave={onSave}
        testTools={
          mayRun && <TestTools testRun={test.testRun} isKnown={pipeline !== null} isBlocked={checks.isBlocked} />
        }
      />
      <div className="relative flex min-h-0 flex-1">
        <PanelDock
          dock={shownDock}
          panel={
            test.run && (
              <EditorTestPanel
                test={test}
                content={content}
                position={shownDock.position}
                onChangePosition={givesWay ? undefined : dock.move}
              />
            )
          }
        >
          <div className="@container relative min-w-0 flex-1">
            <GraphContext value={graph}>
              <Canvas
                steps={steps}
                state={{ displayNumbers, analysis: checks.analysis, issues: checks.byStep, run: test.run }}
                canEdit={canEdit}
                edit={edit}
                chosen={chosen}
                rearrangements={rearrangements}
                onChoose={(ids) => {
                  choose(ids)
                  if (ids.length === 1 && ids[0] !== START) test.exploreStep(Number(ids[0]))
                }}
                onEnterPanel={() => panels.current && tabStops(panels.current)[0]?.focus()}
                onMenu={setMenu}
                onRefusedStart={() =>
                  addNotification({ type: 'error', message: t('pipelines.validation.startTargetType') })
                }
              />
            </GraphContext>
            {canEdit && !steps.length && (
              <div className="pointer-events-none absolute inset-0 z-5 grid place-content-center text-center">
                <p className="font-semibold">{t('pipelines.editor.empty')}</p>
                <p className="text-xs text-muted">{t('pipelines.editor.emptyHint')}</p>
              </div>
            )}
            {canEdit && (
              <EditorAlerts
                checks={checks}
                steps={steps}
                displayNumbers={displayNumbers}
                surroundings={surroundings}
                onSelectStep={panelHost.onShowStep}
              />
            )}
          </div>
          {/* One panel at a time: those below it are a step back away. */}
          <div ref={panels} className="max-w-full [&>*>section:not(:last-child)]:hidden">
            <PanelStackProvider stack={stack} onStackChange={setStack}>
              <StackedPanelHost
                positioning="flow"
                width={420}
                resolveTitle={(entry) => panelTitle(entry, steps, displayNumbers, t)}
                renderContent={(entry) => (
                  <>
                    {entry.type === 'pipeline_step' && <StepName index={Number(entry.id)} host={panelHost} />}
                    <PipelinePanel entry={entry} host={panelHost} />
                  </>
                )}
              />
            </PanelStackProvider>
          </div>
        </PanelDock>
      </div>
      <TestInTray orgSlug={orgSlug} wsSlug={wsSlug} testRun={test.testRun} />
      <TestSetup orgSlug={orgSlug} wsSlug={wsSlug} content={content} test={test} />
      <ContextMenu
        open={menu !== undefined}
        point={menu?.point ?? { x: 0, y: 0 }}
        ariaLabel={t('pipelines.editor.contextMenu.title')}
        items={[{ id: 'title', type: 'label', label: t('pipelines.editor.contextMenu.title') }, ...menuItems]}
        reference={false}
        onClose={() => setMenu(undefined)}
      />
      <ConfirmDialog
        isOpen={isArranging}
        title={t('pipelines.editor.autoLayout')}
        message={t('pipelines.editor.autoLayoutConfirm')}
        confirmLabel={t('pipelines.editor.autoLayoutApply')}
        onCancel={() => setArranging(false)}
        onConfirm={() => {
          editing.rearrange((old) => ({ ...old, steps: autoLayoutPipelineSteps(old.steps) }))
          setArranging(false)
        }}
      />
    </div>
  )
}

/** Draws a workflow, and lets people change it. What they change is kept by `editing`. */
export const PipelineEditor = (props: Props) => (
  <ReactFlowProvider>
    <Editor {...props} />
  </ReactFlowProvider>
)
