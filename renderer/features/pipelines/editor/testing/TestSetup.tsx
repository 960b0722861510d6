/*
 * Shows the preset panel while the test is being configured, and starts the run with the chosen
 * preset together with the edited steps and start settings.
 */
import { lazy, Suspense } from 'react'
import { useStore } from '../../../../core/store.ts'
import type { PipelineEditorState } from '../../state/content.ts'
import type { EditorTest } from './useEditorTest.ts'

const TestPresetPanel = lazy(() => import('../../test-run/setup/TestPresetPanel.tsx'))

interface Props {
  orgSlug: string
  wsSlug: string
  test: EditorTest
  content: PipelineEditorState
}

/** Asks what a test is to work on, over the editor. */
export function TestSetup({ orgSlug, wsSlug, test, content }: Props) {
  const { testRun, isConfiguring } = test
  // Has to stay above the early return, since hooks must run in the same order at each drawing.
  // Returning `null` there also means the lazy panel is first fetched when somebody configures a
  // test.
  const { isStarting } = useStore(testRun)
  const { steps, startConfig } = content
  if (!isConfiguring) return null
  return (
    <Suspense>
      <TestPresetPanel
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        startConfig={startConfig}
        isStarting={isStarting}
        onStart={(preset) => void testRun.start({ ...preset, steps: [...steps], startConfig })}
        onClose={testRun.reset}
      />
    </Suspense>
  )
}
