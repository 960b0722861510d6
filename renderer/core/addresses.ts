import type { TextKey } from './texts.ts'

/** What stands before a screen: nothing, the sign-in, the sign-in with the frame, a workspace with the frame. */
export type Guard = 'public' | 'signedIn' | 'framed' | 'workspace' | 'admin'

/** A piece of the window's title: a text, or the name of the place that the person is in. */
export type TitlePart = TextKey | 'project' | 'workspace' | 'organization'

export interface Address {
  guard: Guard
  /** Below the workspace's own address for the guard `workspace`. */
  path: string
  /** The most specific part first. */
  title: readonly TitlePart[]
}

export const WORKSPACE_PATH = '/o/:orgSlug/w/:wsSlug'

export const absolutePath = ({ guard, path }: Pick<Address, 'guard' | 'path'>) =>
  guard !== 'workspace' ? path : path ? `${WORKSPACE_PATH}/${path}` : WORKSPACE_PATH

const at = (guard: Guard, path: string, ...title: TitlePart[]): Address => ({ guard, path, title })
const open = (path: string, title: TextKey) => at('public', path, title)
const section = (path: string, title: TextKey) => at('workspace', path, title, 'workspace')

/** Every address of the page. One without a screen says so, instead of not being found. */
export const ADDRESSES: readonly Address[] = [
  open('/login', 'auth.login.title'),
  open('/register', 'auth.register.title'),
  open('/auth/github/complete', 'auth.login.title'),
  open('/desktop-auth', 'auth.login.title'),
  open('/desktop-connected', 'auth.login.title'),
  open('/forgot-password', 'auth.forgotPassword.title'),
  open('/reset-password', 'auth.resetPassword.title'),
  open('/invite/:token', 'invite.receivedTitle'),
  open('/verify-email', 'pageTitle.verifyEmail'),
  open('/unsubscribe', 'unsubscribe.title'),
  at('signedIn', '/oauth/authorize', 'pageTitle.connectApp'),
  section('', 'sidebar.cockpit'),
  at('workspace', 'projects/:id', 'project', 'workspace'),
  at('workspace', 'projects/:id/documents', 'sidebar.documents', 'project', 'workspace'),
  section('new-project', 'sidebar.newProject'),
  section('new-project/:draftId', 'sidebar.newProject'),
  section('knowledge', 'sidebar.knowledge'),
  section('cockpit', 'sidebar.cockpit'),
  section('dashboard', 'sidebar.cockpit'),
  section('team', 'team.title'),
  section('pipelines', 'pipelines.title'),
  section('pipelines/:runId', 'pipelines.runPage.title'),
  section('settings', 'wsSettings.title'),
  section('settings/agents/:agentId', 'pageTitle.agent'),
  section('settings/tool-access', 'agent.toolAccess.profilesTitle'),
  section('settings/plugins', 'plugins.title'),
  section('settings/skills', 'skills.title'),
  section('settings/pipelines', 'pipelines.title'),
  section('settings/pipelines/:runId', 'pipelines.runPage.title'),
  section('delegation', 'delegation.title'),
  section('ai-activity', 'aiActivity.title'),
  at('framed', '/o/:orgSlug/settings', 'orgSettings.title', 'organization'),
  at('framed', '/feedback', 'feedback.mine'),
  at('framed', '/feedback/:id', 'feedback.yourComment', 'feedback.mine'),
  at('framed', '/settings', 'settings.title'),
  at('admin', '/super-admin', 'pageTitle.superAdmin'),
  at('signedIn', '/'),
]
