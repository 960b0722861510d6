/** What stands before a screen: nothing, the sign-in, the sign-in with the frame, a workspace with the frame. */
export type Guard = 'public' | 'signedIn' | 'framed' | 'workspace' | 'admin'

const workspace = (...paths: string[]) => paths.map((path) => ['workspace', path] as const)

/** Every address of the page. One without a screen says so, instead of not being found. */
export const ADDRESSES: readonly (readonly [Guard, string])[] = [
  ['public', '/login'],
  ['public', '/register'],
  ['public', '/auth/github/complete'],
  ['public', '/desktop-auth'],
  ['public', '/desktop-connected'],
  ['public', '/forgot-password'],
  ['public', '/reset-password'],
  ['public', '/invite/:token'],
  ['public', '/verify-email'],
  ['public', '/unsubscribe'],
  ['signedIn', '/oauth/authorize'],
  ...workspace(
    '',
    'projects/:id',
    'projects/:id/documents',
    'new-project',
    'new-project/:draftId',
    'knowledge',
    'cockpit',
    'dashboard',
    'team',
    'pipelines',
    'pipelines/:runId',
    'settings',
    'settings/agents/:agentId',
    'settings/tool-access',
    'settings/plugins',
    'settings/skills',
    'settings/pipelines',
    'settings/pipelines/:runId',
    'delegation',
    'ai-activity',
  ),
  ['framed', '/o/:orgSlug/settings'],
  ['framed', '/feedback'],
  ['framed', '/feedback/:id'],
  ['framed', '/settings'],
  ['admin', '/super-admin'],
  ['signedIn', '/'],
]
