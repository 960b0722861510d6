import type { ThreadRow, WellKnownFolder } from '../mail/mail.ts'
import type { SeedPlace } from './plan.ts'
import type { Both } from './project-lines.ts'

export interface MailLine {
  subject: Both
  from: keyof typeof SENDERS
  /** Whose turn it was, and what they wrote; the newest comes last. */
  said: [who: 'they' | 'we', ...text: Both][]
  hoursAgo: number
  at?: keyof Pick<SeedPlace, 'web' | 'app' | 'customers' | 'dispute'>
  folder?: WellKnownFolder
  isUnread?: true
  /** A newsletter: a page with pictures from elsewhere and one that came along. */
  isHtml?: true
  files?: ('contract' | 'photo' | 'table')[]
  more?: Partial<ThreadRow>
}

export const SENDERS = {
  harbor: { name: 'Sofia Harbor', email: 'sofia@harbor-ceramics.test' },
  payments: { name: 'Jonas Weil', email: 'jonas.weil@tallypay.test' },
  lawyer: { name: 'Ms Hale', email: 'hale@hale-partners.test' },
  carrier: { name: 'Northwind Deliveries', email: 'claims@northwind.test' },
  customer: { name: 'Emil Brandt', email: 'emil.brandt@mailbox.test' },
  reader: { name: 'Chloé Martin', email: 'chloe.martin@courriel.test' },
  hosting: { name: 'Cloudberry Hosting', email: 'no-reply@cloudberry.test' },
  news: { name: 'Shopkeepers Weekly', email: 'news@shopkeepers.test' },
  prize: { name: 'YOU HAVE WON', email: 'winner@lottery.test' },
}

export const MAIL: MailLine[] = [
  {
    subject: ['Fees for the new checkout', 'Frais du nouveau panier'],
    from: 'payments',
    hoursAgo: 1,
    at: 'web',
    isUnread: true,
    files: ['table'],
    more: { isPinned: true, importance: 'high' },
    said: [
      [
        'they',
        'Hello! Our fees are 1.4 % per payment. Shall I prepare the contract?',
        'Bonjour ! Nos frais sont de 1,4 % par paiement. Je prépare le contrat ?',
      ],
      [
        'we',
        'Thank you. We decide this week. Is there a discount from 2,000 payments a month?',
        'Merci. Nous décidons cette semaine. Y a-t-il une remise dès 2 000 paiements par mois ?',
      ],
      [
        'they',
        'There is: 1.2 % from then on. The table is attached. I need an answer by Friday to keep the date.',
        'Oui : 1,2 % à partir de là. Le tableau est joint. Il me faut une réponse avant vendredi pour tenir la date.',
      ],
    ],
  },
  {
    subject: ['Which pictures may I send?', 'Quelles photos puis-je envoyer ?'],
    from: 'harbor',
    hoursAgo: 3,
    at: 'web',
    isUnread: true,
    files: ['photo'],
    said: [
      [
        'they',
        'Dear team,\n\nthe new bowls are out of the kiln! One picture is attached. Do you need them lying down or upright?\n\nSofia',
        'Chère équipe,\n\nles nouveaux bols sortent du four ! Une photo est jointe. Vous les faut-il couchés ou debout ?\n\nSofia',
      ],
    ],
  },
  {
    subject: ['Your claim about deliveries 1 and 2', 'Votre réclamation : livraisons 1 et 2'],
    from: 'carrier',
    hoursAgo: 6,
    at: 'dispute',
    files: ['contract'],
    more: { followUpStatus: 'flagged' },
    said: [
      [
        'we',
        'Delivery 1 came nine days late, delivery 2 was incomplete. Please confirm the credit.',
        'La livraison 1 est arrivée neuf jours trop tard, la livraison 2 était incomplète. Merci de confirmer l’avoir.',
      ],
      [
        'they',
        'We do not see a fault on our side. Please find our contract attached.',
        'Nous ne voyons aucune faute de notre part. Notre contrat est joint.',
      ],
    ],
  },
  {
    subject: ['Re: Timeline', 'Re : Chronologie'],
    from: 'lawyer',
    hoursAgo: 27,
    at: 'dispute',
    said: [
      ['we', 'Here is the timeline that you asked for.', 'Voici la chronologie que vous avez demandée.'],
      [
        'they',
        'Thank you. I am away until Monday and will answer then. Please delete nothing until it is settled.',
        'Merci. Je suis absente jusqu’à lundi et répondrai ensuite. Ne supprimez rien d’ici là.',
      ],
    ],
  },
  {
    subject: ['My parcel has not come', 'Mon colis n’est pas arrivé'],
    from: 'customer',
    hoursAgo: 5,
    at: 'customers',
    isUnread: true,
    said: [
      [
        'they',
        'Hello, I ordered a blue cup nine days ago and nothing has come. Can you look where it is? Emil',
        'Bonjour, j’ai commandé une tasse bleue il y a neuf jours et rien n’est arrivé. Pouvez-vous regarder où elle est ? Emil',
      ],
    ],
  },
  {
    subject: ['The app closed and my letter was gone', 'L’application s’est fermée et ma lettre a disparu'],
    from: 'reader',
    hoursAgo: 20,
    at: 'app',
    said: [
      [
        'they',
        'I turned a photo twice and everything was gone. That was an hour of writing!',
        'J’ai tourné une photo deux fois et tout a disparu. Une heure d’écriture !',
      ],
      [
        'we',
        'We are sorry. We know the fault now and mend it this week.',
        'Nous sommes désolés. Nous connaissons le défaut et le réparons cette semaine.',
      ],
    ],
  },
  {
    subject: ['Your certificate ends in 30 days', 'Votre certificat expire dans 30 jours'],
    from: 'hosting',
    hoursAgo: 30,
    isUnread: true,
    said: [
      [
        'they',
        'The certificate of your shop ends in 30 days. You need to do nothing if it renews by itself.',
        'Le certificat de votre boutique expire dans 30 jours. Rien à faire s’il se renouvelle tout seul.',
      ],
    ],
  },
  {
    subject: ['Ten small shops that do it well', 'Dix petites boutiques qui font bien les choses'],
    from: 'news',
    hoursAgo: 9,
    isHtml: true,
    isUnread: true,
    said: [
      [
        'they',
        'What people read before they buy, and what they skip.',
        'Ce que les gens lisent avant d’acheter, et ce qu’ils sautent.',
      ],
    ],
  },
  {
    subject: ['Is a basket with five steps too long?', 'Un panier en cinq étapes, est-ce trop long ?'],
    from: 'news',
    hoursAgo: 177,
    isHtml: true,
    said: [
      [
        'they',
        'Three readers tell how they halved theirs.',
        'Trois lecteurs racontent comment ils l’ont réduit de moitié.',
      ],
    ],
  },
  {
    subject: ['You are the one millionth visitor', 'Vous êtes le millionième visiteur'],
    from: 'prize',
    hoursAgo: 50,
    folder: 'junkemail',
    said: [['they', 'CLICK HERE to get your prize.', 'CLIQUEZ ICI pour recevoir votre lot.']],
  },
  {
    subject: ['Offer for printing a catalogue', 'Offre pour imprimer un catalogue'],
    from: 'harbor',
    hoursAgo: 300,
    folder: 'archive',
    at: 'web',
    said: [
      [
        'they',
        'A friend of mine prints. Five hundred would cost 900.',
        'Une amie imprime. Cinq cents coûteraient 900.',
      ],
    ],
  },
  {
    subject: ['Old invitation', 'Ancienne invitation'],
    from: 'reader',
    hoursAgo: 700,
    folder: 'deleteditems',
    said: [['they', 'Come to our summer party!', 'Venez à notre fête d’été !']],
  },
]

/** Questions of the same kind that fill the inbox, each with an order's number. */
export const QUESTIONS: { subject: Both; text: Both }[] = [
  {
    subject: ['Order {n}: another address', 'Commande {n} : autre adresse'],
    text: ['Could you send order {n} to my office instead?', 'Pourriez-vous envoyer la commande {n} à mon bureau ?'],
  },
  {
    subject: ['Order {n}: one cup is broken', 'Commande {n} : une tasse est cassée'],
    text: ['One cup of order {n} came without its handle.', 'Une tasse de la commande {n} est arrivée sans anse.'],
  },
  {
    subject: ['Order {n}: thank you!', 'Commande {n} : merci !'],
    text: ['Order {n} is here and it is lovely.', 'La commande {n} est là et elle est superbe.'],
  },
  {
    subject: ['Invoice for order {n}', 'Facture de la commande {n}'],
    text: [
      'Could I have an invoice for order {n} with my company on it?',
      'Puis-je avoir une facture de la commande {n} au nom de ma société ?',
    ],
  },
]
