/*
 * Lets someone pick a mail provider from tiles for the popular ones, a tile that unfolds a
 * searchable list of the others, and a tile for custom servers. The choice itself belongs to the
 * parent and comes back as a prop; only the open state of the list is kept here. Names, domains
 * and warnings are all read from the presets by key.
 */
import { Check } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import {
  isOtherMailProvider,
  mailPreset,
  OTHER_MAIL_PROVIDER_KEYS,
  POPULAR_MAIL_PROVIDER_KEYS,
  type MailProviderChoice,
  type MailProviderKey,
} from '../logic/mail-providers.ts'

interface TileProps {
  title: string
  detail: string
  /**
   * Shown beside the title; a false or undefined value renders nothing.
   */
  badge?: ReactNode
  isChosen: boolean
  /**
   * Set only for a tile that unfolds something. Leaving it undefined makes the tile a plain
   * choice.
   */
  isExpanded?: boolean
  onClick(): void
}

/**
 * A tile is announced either as pressed or as expanded, not both: with isExpanded given, even as
 * false, aria-pressed is left out. The accent colour appears for either state, the check mark only
 * for a chosen tile.
 */
function Tile({ title, detail, badge, isChosen, isExpanded, onClick }: TileProps) {
  return (
    <button
      type="button"
      aria-pressed={isExpanded === undefined ? isChosen : undefined}
      aria-expanded={isExpanded}
      onClick={onClick}
      className={`flex min-w-0 flex-col gap-0.5 rounded-lg border px-3 py-2.5 text-left transition hover:border-line-strong hover:bg-hover ${isChosen || isExpanded ? 'border-accent/40 bg-accent/8' : 'border-line bg-elevated'}`}
    >
      <span className="flex min-h-5 w-full items-center gap-2">
        <span className="min-w-0 truncate font-medium">{title}</span>
        {badge}
        {isChosen && <Check size={14} aria-hidden className="ml-auto shrink-0 text-accent" />}
      </span>
      <span className="w-full truncate text-xs leading-4 text-muted">{detail}</span>
    </button>
  )
}

/**
 * The first few domains as one line of text: a count of 3 turns four domains into 'a, b, c', and a
 * shorter list is shown whole.
 */
const domainsOf = (key: MailProviderKey, count: number) => mailPreset(key).domains.slice(0, count).join(', ')

interface Props {
  provider: MailProviderChoice
  onChoose(provider: MailProviderChoice): void
}

export function ProviderPicker({ provider, onChoose }: Props) {
  const t = useText()
  // Gives the translated warning or undefined, so the same call decides whether there is a badge
  // and what it says.
  const caution = (key: MailProviderKey) =>
    mailPreset(key).status === 'caution' ? t('plugins.install.email.cautionBadge') : undefined
  // The current provider if it comes from the long list, otherwise null. It names the third kind
  // of tile and is the value of the select field.
  const other = provider !== 'custom' && isOtherMailProvider(provider) ? provider : null
  // Choosing opens or closes the list; between two choices people do.
  const [list, setList] = useState({ provider, isOpen: other !== null })
  // Catches a provider changed by the parent: the list opens if the new one belongs in it and
  // closes if not. Storing the provider with the flag makes this run once per change.
  if (list.provider !== provider) setList({ provider, isOpen: other !== null })
  // The list is set here as well, because the adjustment above runs only when the provider
  // changes. With 'custom' chosen and the list unfolded, a second click on custom changes no
  // provider, yet this line still closes the list.
  const choose = (next: MailProviderChoice) => {
    setList({ provider, isOpen: isOtherMailProvider(next) })
    onChoose(next)
  }
  return (
    <div className="grid gap-2">
      <div className="grid grid-cols-2 gap-2 max-sm:grid-cols-1">
        {POPULAR_MAIL_PROVIDER_KEYS.map((key) => (
          <Tile
            key={key}
            title={mailPreset(key).label}
            detail={domainsOf(key, 3)}
            badge={caution(key) && <Badge variant="warning">{caution(key)}</Badge>}
            isChosen={provider === key}
            onClick={() => choose(key)}
          />
        ))}
        <Tile
          title={other ? mailPreset(other).label : t('plugins.install.email.otherProviders')}
          detail={other ? domainsOf(other, 3) : t('plugins.install.email.otherProvidersDescription')}
          badge={!other && <Badge>{t('plugins.install.email.otherProvidersBadge')}</Badge>}
          isChosen={other !== null}
          isExpanded={list.isOpen}
          onClick={() => setList({ provider, isOpen: !list.isOpen })}
        />
        <Tile
          title={t('plugins.install.email.providers.custom')}
          detail={t('plugins.install.email.providers.customDescription')}
          isChosen={provider === 'custom'}
          onClick={() => choose('custom')}
        />
      </div>
      {list.isOpen && (
        <SelectField
          value={other}
          onChange={choose}
          ariaLabel={t('plugins.install.email.otherProviders')}
          options={OTHER_MAIL_PROVIDER_KEYS.map((key) => ({
            value: key,
            label: mailPreset(key).label,
            description: `${domainsOf(key, 4)} · ${mailPreset(key).config.imapHost}`,
            badge: caution(key) ?? mailPreset(key).family,
          }))}
          searchable
          placeholder={t('plugins.install.email.otherProvidersPlaceholder')}
          searchPlaceholder={t('plugins.install.email.otherProvidersSearch')}
          emptyMessage={t('plugins.install.email.otherProvidersNoResults')}
          dropdownMaxHeight={240}
        />
      )}
    </div>
  )
}
