import { Loader } from '../ui/LogoLoader.tsx'
import { MainRegion } from './MainRegion.tsx'

/** While the session or the code of a screen is on its way. */
export const FullScreenLoader = () => (
  <MainRegion className="grid h-full place-items-center">
    <Loader size="lg" />
  </MainRegion>
)
