import {
  Activity,
  BookOpen,
  Building2,
  FolderCog,
  Inbox,
  LayoutDashboard,
  Plug,
  Settings,
  ShieldCheck,
  Sparkles,
  UsersRound,
  Workflow,
  type LucideIcon,
} from 'lucide-react'
import type { WorkspacePermission } from '../../shared/permissions.ts'
import type { TextKey } from './texts.ts'

/** What stands before a screen: nothing, the sign-in, the sign-in with the frame, a workspace with the frame. */
export type Guard = 'public' | 'signedIn' | 'framed' | 'workspace' | 'admin'

/** A piece of the window's title: a text, or the name of the place that the person is in. */
export type TitlePart = TextKey | 'project' | 'workspace' | 'organization'

/** The strip at the window's edge, the phone's drawer, the command palette. */
export type NavigationList = 'rail' | 'drawer' | 'palette'

/** A right, or a part of the workspace that people may hide for themselves. */
export type Need = WorkspacePermission | 'pipelines' | 'knowledge' | 'team'

/** How the frame offers a screen. */
export interface Listing {
  label: TextKey
  icon: LucideIcon
  lists: readonly NavigationList[]
  /** More words by which the palette finds it, in both languages and in small letters. */
  words?: string
  needs?: Need
}

export interface Address {
  guard: Guard
  /** Below the workspace's own address for the guard `workspace`. */
  path: string
  /** The most specific part first. */
  title: readonly TitlePart[]
  listing?: Listing
}

export const WORKSPACE_PATH = '/o/:orgSlug/w/:wsSlug'

export const absolutePath = ({ guard, path }: Pick<Address, 'guard' | 'path'>) =>
  guard !== 'workspace' ? path : path ? `${WORKSPACE_PATH}/${path}` : WORKSPACE_PATH

const at = <Path extends string>(guard: Guard, path: Path, ...title: TitlePart[]) => ({ guard, path, title })
const open = <Path extends string>(path: Path, title: TextKey) => at('public', path, title)
const section = <Path extends string>(path: Path, title: TextKey) => at('workspace', path, title, 'workspace')

const EVERYWHERE = ['rail', 'drawer', 'palette'] as const
const MENUS = ['drawer', 'palette'] as const

const listed = <Known extends Address>(
  address: Known,
  icon: LucideIcon,
  lists: readonly NavigationList[],
  words: string,
  needs?: Need,
  /** Where its title says too little among others. */
  label = address.title[0] as TextKey,
) => ({
  ...address,
  listing: { label, icon, lists, words, ...(needs && { needs }) },
})

/** In the order in which lists offer them. */
const TABLE = [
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
  listed(
    section('', 'sidebar.cockpit'),
    LayoutDashboard,
    ['rail', 'palette'],
    'cockpit accueil home tableau de bord dashboard',
  ),
  section('cockpit', 'sidebar.cockpit'),
  section('dashboard', 'sidebar.cockpit'),
  at('workspace', 'projects/:id', 'project', 'workspace'),
  at('workspace', 'projects/:id/documents', 'sidebar.documents', 'project', 'workspace'),
  section('new-project', 'sidebar.newProject'),
  section('new-project/:draftId', 'sidebar.newProject'),
  listed(
    section('delegation', 'delegation.title'),
    Inbox,
    ['rail', 'palette'],
    'delegation délégation inbox boîte à décider questions reviews',
    'task.read',
  ),
  listed(
    section('pipelines', 'pipelines.title'),
    Workflow,
    EVERYWHERE,
    'workflow workflows pipeline pipelines agent automation automatisation orchestration ia ai',
    'pipelines',
  ),
  section('pipelines/:runId', 'pipelines.runPage.title'),
  listed(
    section('knowledge', 'sidebar.knowledge'),
    BookOpen,
    EVERYWHERE,
    'knowledge base documents savoir',
    'knowledge',
  ),
  listed(
    section('team', 'team.title'),
    UsersRound,
    EVERYWHERE,
    'team equipe members membres agents inviter invite',
    'team',
  ),
  listed(section('ai-activity', 'aiActivity.title'), Activity, ['palette'], 'ai activité intelligence artificielle'),
  section('settings/agents/:agentId', 'pageTitle.agent'),
  section('settings/tool-access', 'agent.toolAccess.profilesTitle'),
  listed(section('settings/plugins', 'plugins.title'), Plug, MENUS, 'plugins extensions integrations'),
  listed(section('settings/skills', 'skills.title'), Sparkles, MENUS, 'skills compétences'),
  section('settings/pipelines', 'pipelines.title'),
  section('settings/pipelines/:runId', 'pipelines.runPage.title'),
  listed(
    section('settings', 'wsSettings.title'),
    FolderCog,
    MENUS,
    'workspace membres members equipe agents settings paramètres',
  ),
  listed(
    at('framed', '/settings', 'settings.title'),
    Settings,
    MENUS,
    'profil mot de passe 2fa compte langue language settings paramètres',
    undefined,
    'cmdPalette.accountSettings',
  ),
  listed(
    at('framed', '/o/:orgSlug/settings', 'orgSettings.title', 'organization'),
    Building2,
    ['palette'],
    'organisation equipe org adresse url slug lien',
  ),
  at('framed', '/feedback', 'feedback.mine'),
  at('framed', '/feedback/:id', 'feedback.yourComment', 'feedback.mine'),
  listed(at('admin', '/super-admin', 'pageTitle.superAdmin'), ShieldCheck, ['rail', 'drawer'], ''),
  at('signedIn', '/'),
]

/** An address that has its guard, title and place in the lists here. */
export type KnownPath = (typeof TABLE)[number]['path']

/** Every address of the page. One without a screen says so, instead of not being found. */
export const ADDRESSES: readonly Address[] = TABLE
