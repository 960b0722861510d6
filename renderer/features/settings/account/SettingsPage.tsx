/*
 * Puts the account settings together: a frame with the list of sections, the content of the chosen
 * one, and the token dialogs. The section id picks the content from a table, except for the danger
 * section, which brings its own cards. The tokens, the open panel and the fresh codes are held
 * above the sections and handed down, so changing the section doesn't unmount their state.
 */
import { ArrowLeft, Settings } from 'lucide-react'
import type { ReactNode } from 'react'
import type { SessionUser } from '../../../api/session-user.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useText } from '../../../core/i18n.ts'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { useSection } from '../frame/sections.ts'
import { SettingsFrame } from '../frame/SettingsFrame.tsx'
import { SettingsSectionCard } from '../frame/SettingsSectionCard.tsx'
import { useAccountPanel } from './account-panel.ts'
import { AccountDangerSection } from './AccountDangerSection.tsx'
import { useFreshCodes } from './fresh-codes.ts'
import { PasswordSection } from './PasswordSection.tsx'
import { PreferencesSection } from './PreferencesSection.tsx'
import { ProfileSection } from './ProfileSection.tsx'
import { ACCOUNT_SECTION_META as meta, ACCOUNT_SETTINGS_SECTIONS, parseAccountSettingsSection } from './sections.tsx'
import { TokenDialogs } from './TokenDialogs.tsx'
import { isApiTokenExpired, useApiTokens } from './tokens.ts'
import { TokensSection } from './TokensSection.tsx'
import { TwoFactorSection } from './TwoFactorSection.tsx'

function AccountSettings({ user }: { user: SessionUser }) {
  const t = useText()
  const [section, open] = useSection(parseAccountSettingsSection)
  // One source for three places: the count in the password section, the list of tokens and the
  // dialogs that change it.
  const data = useApiTokens()
  const panel = useAccountPanel(data)
  const [freshCodes, setFreshCodes] = useFreshCodes()

  // Functions and not elements, so only the chosen section is built. The type demands an entry for
  // each section except `danger`, so a new section without content doesn't compile.
  const contents: Record<Exclude<typeof section, 'danger'>, () => ReactNode> = {
    compte: () => <ProfileSection user={user} />,
    preferences: () => <PreferencesSection user={user} />,
    // Expired tokens are left out of the count: five tokens with two expired give 3. Without a
    // list the count is 0, and the password form shows its general note.
    securite: () => (
      <PasswordSection
        user={user}
        activeTokens={data.tokens?.filter((token) => !isApiTokenExpired(token)).length ?? 0}
      />
    ),
    '2fa': () => <TwoFactorSection user={user} panel={panel} freshCodes={freshCodes} onFreshCodes={setFreshCodes} />,
    tokens: () => (
      <TokensSection data={data} onCreate={() => panel.open('create-token')} onRevoke={panel.askToRevoke} />
    ),
  }
  return (
    <SettingsFrame
      title={t('settings.title')}
      detail={t('settings.subtitle')}
      icon={<Settings aria-hidden />}
      actions={
        <ButtonLink variant="ghost" to="/">
          <ArrowLeft size={14} aria-hidden />
          {t('sidebar.cockpit')}
        </ButtonLink>
      }
      sections={ACCOUNT_SETTINGS_SECTIONS.map((id) => ({ ...meta[id], id, label: t(meta[id].label) }))}
      current={section}
      onChoose={open}
    >
      {section === 'danger' ? (
        <AccountDangerSection user={user} panel={panel} />
      ) : (
        <SettingsSectionCard
          title={t(section === '2fa' ? 'settings.twoFaTitle' : meta[section].label)}
          icon={meta[section].icon}
          iconColor={meta[section].tint}
        >
          {contents[section]()}
        </SettingsSectionCard>
      )}
      <TokenDialogs panel={panel} data={data} />
    </SettingsFrame>
  )
}

/** The signed-in person's own settings. */
export default function SettingsPage() {
  const { user } = useAuth()
  // The key mounts everything anew when another account signs in, so nothing typed for the former
  // one is carried over. Without a user nothing is rendered.
  return user && <AccountSettings key={user.id} user={user} />
}
