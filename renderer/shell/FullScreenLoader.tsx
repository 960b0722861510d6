import { Loader } from '../ui/LogoLoader.tsx'

/** While the session or the code of a screen is on its way. */
export const FullScreenLoader = () => (
  <main className="grid h-full place-items-center">
    <Loader size="lg" />
  </main>
)
