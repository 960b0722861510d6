/*
 * Seeds what lies outside a single customer's work: customer organizations with their people, a
 * model catalog, an audit log and the public assistant with its settings, knowledge, actions and
 * conversations. The tables at the top hold the content, and the seed turns them into rows,
 * deriving ids, dates and states from positions in the lists. Reordering a table therefore changes
 * more than the order. Within a customer the accounts come first, then the organization, the
 * workspace and the memberships, as each step needs what the one before returned. The large seed
 * fills the catalog up to a fixed total.
 */
import type { AiModelCatalogEntry } from '../../renderer/api/admin-records.ts'
import type { PellMessage } from '../../renderer/api/admin-pell.ts'
import { auditLog } from '../people/audit-log.ts'
import { organizationMembers } from '../server/directory.ts'
import { modelCatalog } from '../people/model-catalog.ts'
import { openOrganization, openWorkspace } from '../people/new-workspace.ts'
import { pellActions, pellConfig, pellConversations, pellKnowledge } from '../people/public-pell.ts'
import type { Seed } from '../server/seeds.ts'
import { openAccount } from '../people/sign-up.ts'
import { daysFromNow, PEOPLE, WORKSPACE } from './ids.ts'

/** The rest of the platform, as its administrators see it: other customers, the models, the public assistant. */
const CUSTOMERS = {
  'Harbour Tea': ['Elise Moreau', 'Tobias Kern', 'Priya Nair', 'Sam Whitlock'],
  'Brightwater Clinic': ['Hannah Vogel', 'Omar Haddad', 'Chloé Perrin'],
  'Lindgren & Sons': ['Erik Lindgren', 'Maja Lindgren'],
  'Atelier Nord': ['Camille Roux', 'Julien Petit', 'Inès Garnier', 'Paul Lambert', 'Sarah Cohen'],
  'Copperfield School': ['Rose Amari', 'Daniel Osei', 'Yuki Mori'],
}

/**
 * `released` is an offset in days from now, so a negative number lies in the past.
 */
const MODELS: [name: string, kind: string, status: AiModelCatalogEntry['status'], released: number][] = [
  ['Quillon Large', 'text', 'approved', -120],
  ['Quillon Medium', 'text', 'approved', -200],
  ['Quillon Small', 'text', 'approved', -200],
  ['Quillon Large Preview', 'text', 'pending', -9],
  ['Quillon Picture', 'image', 'approved', -90],
  ['Quillon Motion', 'video', 'pending', -14],
  ['Quillon Ear', 'transcription', 'approved', -160],
  ['Quillon Voice', 'speech', 'disabled', -400],
  ['Quillon Index', 'embedding', 'approved', -310],
  ['Quillon Code', 'code', 'pending', -4],
]

/** What the public assistant can speak with, and others of the same provider. */
const OPENAI_MODELS: [
  modelId: string,
  name: string,
  kind: string,
  status: AiModelCatalogEntry['status'],
  released: number,
][] = [
  ['gpt-5', 'GPT-5', 'text', 'approved', -140],
  ['gpt-4o', 'GPT-4o', 'text', 'approved', -600],
  ['gpt-4o-mini', 'GPT-4o mini', 'text', 'approved', -540],
  ['gpt-5.1', 'GPT-5.1', 'text', 'pending', -12],
  ['gpt-image-1', 'GPT Image 1', 'image', 'approved', -250],
  ['gpt-4o-transcribe', 'GPT-4o Transcribe', 'transcription', 'disabled', -280],
]

/**
 * Looked up by the second word of a model's name. 'Quillon Large Preview' is thus premium like
 * 'Quillon Large', while 'Quillon Picture' finds nothing and becomes 'specialized'.
 */
const TIERS: Record<string, AiModelCatalogEntry['tier']> = { Large: 'premium', Medium: 'standard', Small: 'fast' }

/**
 * Everything after the locale is a keyword, however many there are. The position counts as well:
 * it sets the priority, and the fifth entry is switched off.
 */
const KNOWLEDGE: [title: string, content: string, locale: 'fr' | 'en' | 'all', ...keywords: string[]][] = [
  ['Prices', 'The first workspace is free. Teams pay for each person and month.', 'all', 'price', 'tarif', 'free'],
  ['Data', 'All data stays in Europe. An export is one click away.', 'en', 'data', 'privacy', 'export'],
  ['Données', "Toutes les données restent en Europe. L'export se fait en un clic.", 'fr', 'données', 'export'],
  ['Desktop', 'The desktop program runs on Linux, macOS and Windows.', 'all', 'desktop', 'download'],
  ['Summer offer', 'Three months for the price of two, until the end of August.', 'en', 'offer'],
]
const ACTIONS = [
  ['start', 'Start', 'Commencer', 'register'],
  ['prices', 'See the prices', 'Voir les tarifs', 'pricing'],
  ['talk', 'Talk to us', 'Nous parler', 'contact'],
] as const

type Said = [role: 'user' | 'assistant', content: string, more?: Pick<PellMessage, 'mood' | 'command'>]
/**
 * The first two values are the language and the page, which may be null; all that follow are the
 * messages in the order they were said.
 */
const TALKS: [locale: 'fr' | 'en', pagePath: string | null, ...said: Said[]][] = [
  [
    ...(['en', '/pricing/'] as const),
    ['user', 'Can I try it without a card?'],
    ['assistant', 'Yes. The first workspace is free, and nobody asks for a card.', { mood: 'happy' }],
    ['user', 'And what does a team pay?'],
    [
      'assistant',
      'For each person and month. I have put the table in front of you.',
      { mood: 'curious', command: { name: 'show_section', target: 'plans' } },
    ],
  ],
  [
    ...(['fr', '/fr/'] as const),
    ['user', "Est-ce que ça marche sans connaître l'IA ?"],
    [
      'assistant',
      'Oui. Tu décris ce que tu veux, et je te montre la suite.',
      { mood: 'happy', command: { name: 'start_demo' } },
    ],
  ],
  [
    ...(['en', '/'] as const),
    ['user', 'You are in the way, can you sit down somewhere?'],
    ['assistant', 'Of course. Call me when you need me.', { mood: 'sleepy', command: { name: 'rest' } }],
    ['user', '**Hello?** [click here](https://elsewhere.test) <b>now</b>'],
    ['assistant', 'Here I am again.', { mood: 'surprised', command: { name: 'wake' } }],
  ],
  [
    ...(['fr', null] as const),
    ['user', 'Combien de personnes par espace ?'],
    ['assistant', 'Autant que tu veux.', { mood: 'proud' }],
  ],
]

const seed: Seed = (cloud) => {
  for (const [at, [name, people]] of Object.entries(CUSTOMERS).entries()) {
    // The first person listed becomes the owner. From the fourth on, people have neither a
    // verified address nor a finished onboarding. Creation always lies before onboarding: for the
    // fourth customer's third person, 3 × 23 + 2 × 6 + 2 = 83 days ago against 3 × 9 + 2 = 29. In
    // the address, NFD splits an é into e and its accent, so that only the accent is removed;
    // first names must differ within a customer.
    const [owner, ...others] = people.map((person, number) =>
      openAccount(cloud, {
        name: person,
        email: `${person.split(' ')[0]!.normalize('NFD').replace(/\W/g, '').toLowerCase()}@customer${at + 1}.test`,
        language: at % 3 ? 'en' : 'fr',
        emailVerified: number < 3,
        onboardingCompletedAt: number < 3 ? daysFromNow(-(at * 9 + number)) : null,
        createdAt: daysFromNow(-(at * 23 + number * 6 + 2)),
      }),
    )
    // A run of other characters becomes one hyphen, so 'Lindgren & Sons' gives 'lindgren-sons'. \W
    // also matches accented letters, which would turn into hyphens too.
    const slug = name.toLowerCase().replace(/\W+/g, '-')
    const organization = openOrganization(cloud, owner!, { name, slug })
    openWorkspace(cloud, organization, owner!, { name, slug: 'main', setupCompleted: true })
    // The owner has already been passed to openOrganization, so only the others are added here.
    for (const { id } of others)
      organizationMembers(cloud).add({ organizationId: organization.id, userId: id, role: 'member' })
  }

  for (const [displayName, kind, status, released] of MODELS)
    modelCatalog(cloud).add({
      modelId: displayName.toLowerCase().replaceAll(' ', '-'),
      displayName,
      provider: 'quillon',
      kind,
      status,
      family: 'quillon',
      category: null,
      tier: TIERS[displayName.split(' ')[1]!] ?? 'specialized',
      source: 'discovery',
      releasedAt: daysFromNow(released),
      lastSeenAt: daysFromNow(-1, 4),
    })
  // The family is the first two parts of the id: 'gpt-4o-mini' gives 'gpt-4o', and 'gpt-image-1'
  // gives 'gpt-image'. These entries set no tier, and only text models get a category.
  for (const [modelId, displayName, kind, status, released] of OPENAI_MODELS)
    modelCatalog(cloud).add({
      modelId,
      displayName,
      provider: 'openai',
      kind,
      status,
      family: modelId.split('-', 2).join('-'),
      category: kind === 'text' ? 'chat' : null,
      source: 'discovery',
      releasedAt: daysFromNow(released),
      lastSeenAt: daysFromNow(-1, 4),
    })

  const actions = [
    ['support_access_start', 'workspace', WORKSPACE],
    ['support_access_end', 'workspace', WORKSPACE],
    ['reset_two_factor', 'user', PEOPLE.iris],
    ['agent_tool_proposal_approved', 'tool_proposal', 'proposal-1'],
    ['context_intelligence_gate_changed', 'workspace', WORKSPACE],
  ] as const
  for (let at = 0; at < 30; at++) {
    const [action, targetType, targetId] = actions[at % actions.length]!
    // There are five actions, so every fifth entry is the first action again, and the reason lands
    // on 'support_access_start' alone. With a sixth action in the list, the 5 here would spread it
    // over the others.
    const meta = at % 5 ? null : { reason: 'The customer asked for help with a board.' }
    auditLog(cloud).add({
      action,
      targetType,
      targetId,
      meta,
      adminName: 'Ada Lindqvist',
      createdAt: daysFromNow(-at, 9 + (at % 8)),
    })
  }

  // The model named here is one of the approved text models put into the catalog above; keep the
  // two in step when either changes.
  pellConfig(cloud).add({
    version: 7,
    model: 'gpt-4o-mini',
    enabled: true,
    keyConfigured: true,
    dailyBudgetEur: 2,
    eurPerUsdMicros: 920_000,
    safetyMarginBps: 1500,
    initialBurstPercent: 20,
    inputMicroUsdPerMillion: 400_000,
    outputMicroUsdPerMillion: 1_600_000,
    systemPrompt: 'You are Pell. You are brief, kind and honest, and you only speak about Quillon.',
    welcomeMessages: { fr: 'Bonjour ! Je peux te faire visiter.', en: 'Hello! I can show you around.' },
    fallbackMessages: { fr: 'Je reviens dans un instant.', en: 'I will be back in a moment.' },
    heroCoreEnabled: true,
    heroCoreTooltipMessages: { fr: 'Touche-moi', en: 'Touch me' },
    fairyIntroEnabled: true,
    maxInputChars: 600,
    maxOutputTokens: 350,
    maxMessagesPerConversation: 24,
    allowedOrigins: ['https://quillon.example'],
  })
  // Priorities fall by five from 10 to -10. The fifth entry, the summer offer, is kept but
  // disabled.
  for (const [at, [title, content, locale, ...keywords]] of KNOWLEDGE.entries())
    pellKnowledge(cloud).add({ title, content, locale, keywords, enabled: at < 4, priority: 10 - at * 5 })
  // The tuple has the English label before the French one, and the place in the list becomes the
  // position.
  for (const [position, [slug, labelEn, labelFr, path]] of ACTIONS.entries())
    pellActions(cloud).add({
      slug,
      labelFr,
      labelEn,
      position,
      kind: 'link',
      anchor: null,
      descriptionFr: null,
      descriptionEn: null,
      url: `https://quillon.example/${path}`,
      enabled: true,
    })
  // Nine rounds through the four talks, two conversations to a day, the oldest 17 days ago.
  for (let at = 0; at < 36; at++) {
    const [locale, pagePath, ...said] = TALKS[at % TALKS.length]!
    const createdAt = daysFromNow(-Math.floor(at / 2), 8 + (at % 10))
    // Messages follow one another by 20 seconds, so the fourth is a minute after the first. Their
    // ids contain the conversation's number as well as the line, since the same talk is used nine
    // times. The count is taken from the list itself and can't drift from it.
    pellConversations(cloud).add({
      createdAt,
      locale,
      pagePath,
      messageCount: said.length,
      messages: said.map(([role, content, more], line) => ({
        id: `line-${at}-${line}`,
        role,
        content,
        ...more,
        createdAt: new Date(Date.parse(createdAt) + line * 20_000).toISOString(),
      })),
    })
  }
}

/**
 * Eight kinds and three statuses have no common divisor, so cycling through both by the same
 * number yields all 24 pairs.
 */
const KINDS = ['text', 'image', 'video', 'audio', 'speech', 'embedding', 'code', 'search']
const STATUSES = ['approved', 'pending', 'disabled'] as const
const MANY_MODELS = 2000

/** A catalog in which nobody finds anything by scrolling. */
export const large: Seed = (cloud) => {
  // Starts at the present size, which makes 2,000 the total and not the number added. With the 16
  // models above as the only rows, the first new one is 'model-16'. A catalog that is already that
  // large gets nothing.
  for (let at = modelCatalog(cloud).all().length; at < MANY_MODELS; at++)
    modelCatalog(cloud).add({
      modelId: `model-${at}`,
      displayName: `Model ${at}`,
      provider: 'openai',
      kind: KINDS[at % KINDS.length]!,
      status: STATUSES[at % STATUSES.length]!,
      family: `family-${at % 40}`,
      category: null,
      source: 'discovery',
      releasedAt: daysFromNow(-(at % 900)),
      lastSeenAt: daysFromNow(-1, 4),
    })
}

export default seed
