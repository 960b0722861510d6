/*
 * Greets the signed-in user by name, lists the workspaces that the desktop bridge reports and
 * offers a way to log out.
 */
import { useQuery } from '@tanstack/react-query'
import { useAuth } from '../../contexts/auth.tsx'
import { getQuillonBridge } from '../../core/bridge.ts'
import { useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'

export default function HomePage() {
  const t = useText()
  const { user, logout } = useAuth()
  // The default covers loading and failure too, so both look like an empty list.
  const { data: workspaces = [] } = useQuery({
    queryKey: ['desktop-workspaces'],
    // Without a bridge the result is an empty array, since a query may not resolve to undefined.
    queryFn: async () => (await getQuillonBridge()?.workspaces.list()) ?? [],
  })
  return (
    <main className="grid gap-4 p-8">
      <h1 className="text-xl font-semibold">{user?.name}</h1>
      <ul>
        {workspaces.map(({ id, name, orgName }) => (
          <li key={id}>
            {orgName} / {name}
          </li>
        ))}
      </ul>
      <Button variant="secondary" className="w-fit" onClick={() => void logout()}>
        {t('auth.logout')}
      </Button>
    </main>
  )
}
