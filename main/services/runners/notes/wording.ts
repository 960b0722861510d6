/** What a mission's card says of a runner's tool calls; these texts are made in the main process and stored in the cloud. */
type Verb = readonly [verb: string, withoutTarget: string]

/**
 * Both languages must fill every field, so a phrase added here does not type-check until each has
 * it.
 */
interface Wording {
  /**
   * The first text is followed by a space and the target, the second stands alone when the target
   * is empty. The keys match the action kinds that are passed on as they are, so renaming one
   * means renaming the kind too.
   */
  verbs: Record<
    'read' | 'write' | 'edit' | 'delete' | 'list' | 'run' | 'find_files' | 'search' | 'fetch' | 'web_search',
    Verb
  >
  /**
   * A function, since the marks and the spacing inside them differ by language.
   */
  quote: (text: string) => string
  inFolder: string
  /**
   * Carries its own spacing, because it is joined to its neighbours without any.
   */
  colon: string
  plan: string
  /**
   * Used when no step is in progress; the count of completed steps may follow it.
   */
  planUpdate: string
  delegates: string
  delegatesSomething: string
  commandOutput: string
  stopsCommand: string
  calls: string
  uses: string
  failed: string
  /**
   * Stands before the number inside the brackets, after the word for failure: `(failed, exit 2)`.
   */
  exitCode: string
}

/** French has a space that does not break inside its quotation marks and before a colon. */
const NBSP = '\u00a0'

export const ENGLISH: Wording = {
  verbs: {
    read: ['Reads', 'Reads a file'],
    write: ['Writes', 'Writes a file'],
    edit: ['Edits', 'Edits a file'],
    delete: ['Deletes', 'Deletes a file'],
    list: ['Lists', 'Lists a folder'],
    run: ['Runs', 'Runs a command'],
    find_files: ['Looks for files matching', 'Looks for files'],
    search: ['Searches for', 'Searches the code'],
    fetch: ['Opens', 'Opens a web page'],
    web_search: ['Searches the web for', 'Searches the web'],
  },
  // The marks are part of the text that tests compare, so straight quotes would not match.
  quote: (text) => `“${text}”`,
  inFolder: 'in',
  colon: ': ',
  plan: 'Plan',
  planUpdate: 'Updates its plan',
  delegates: 'Delegates',
  delegatesSomething: 'Delegates a subtask',
  commandOutput: 'Reads the output of a command',
  stopsCommand: 'Stops a command',
  calls: 'Calls',
  uses: 'Uses',
  failed: 'failed',
  exitCode: 'exit',
}

/**
 * Chosen only for the language `fr`. The web search has the same text twice, as the phrase reads
 * well with and without a query.
 */
export const FRENCH: Wording = {
  verbs: {
    read: ['Lit', 'Lit un fichier'],
    write: ['Écrit', 'Écrit un fichier'],
    edit: ['Modifie', 'Modifie un fichier'],
    delete: ['Supprime', 'Supprime un fichier'],
    list: ['Liste', 'Liste un dossier'],
    run: ['Lance', 'Lance une commande'],
    find_files: ['Cherche les fichiers', 'Cherche des fichiers'],
    search: ['Cherche', 'Cherche dans le code'],
    fetch: ['Consulte', 'Consulte une page web'],
    web_search: ['Cherche sur le web', 'Cherche sur le web'],
  },
  quote: (text) => `«${NBSP}${text}${NBSP}»`,
  inFolder: 'dans',
  colon: `${NBSP}: `,
  plan: 'Plan',
  planUpdate: 'Met à jour son plan',
  delegates: 'Délègue',
  delegatesSomething: 'Délègue une sous-tâche',
  commandOutput: 'Lit la sortie d’une commande',
  stopsCommand: 'Arrête une commande',
  calls: 'Appelle',
  uses: 'Utilise',
  failed: 'échec',
  exitCode: 'code',
}

export type { Wording }
