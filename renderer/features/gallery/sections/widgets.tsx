import { Link } from 'react-router'
import { useSay } from '../say.ts'
import { Specimen } from '../Specimen.tsx'

export const order = 8
export const title = ['Widgets of the cockpit', 'Widgets du cockpit'] as const

/** They ask the cloud for their figures, so they stand in a workspace: the one that the local cloud is seeded with. */
export default function Widgets() {
  const say = useSay()
  return (
    <Specimen name="WidgetBody" from="../features/cockpit/grid/WidgetBody.tsx">
      <p>
        {say(
          'Each widget at its four densities: full, empty and failed.',
          'Chaque widget dans ses quatre densités : plein, vide et en échec.',
        )}
      </p>
      <Link to="/o/acme/w/default/gallery/widgets" className="w-fit text-accent-text hover:underline">
        {say('Open the widgets', 'Ouvrir les widgets')}
      </Link>
    </Specimen>
  )
}
