/*
 * Reads the widget's options and hands them to the slide deck with the dashboard.
 */
import { readConfigOption } from '../../kit/options.ts'
import type { CockpitWidgetProps } from '../../registry.ts'
import { BoardroomDeck } from './BoardroomDeck.tsx'
import { BOARDROOM_EXEC_MODES } from './narrative.ts'

/** Slides for a meeting, always up to date. */
export default function BoardroomWidget({ data, actions, config }: CockpitWidgetProps) {
  // The key mounts a new deck for another workspace, so that slide and play state don't carry
  // over. `startsPlaying` counts only at mounting.
  return (
    <BoardroomDeck
      key={`${data.orgSlug}/${data.wsSlug}`}
      dashboard={data.dashboard}
      mode={readConfigOption(config, 'execMode', BOARDROOM_EXEC_MODES, 'all')}
      showAiCosts={actions.showAiCosts === true}
      startsPlaying={config?.['autoPlay'] === true}
    />
  )
}
