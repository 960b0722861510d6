/*
 * Loads the mail rules and mail accounts of a workspace, shows the rules that belong to the
 * current project, and offers creating, switching and removing them. The rules live in one query
 * cache entry: the query fills it, and every change writes the server's outcome back into it
 * through the live list, so that the filtered view follows without a refetch. While a rule of this
 * project is still importing, the query repeats itself. Switching and removing report failures
 * through a shared error line, whereas creating leaves its failure to the caller.
 */
import { useQuery } from '@tanstack/react-query'
import type { MailAutoLinkRule } from '../../../api/mail-records.ts'
import { deleteMailRule, listMailRules, setMailRuleEnabled } from '../../../api/mail-rules.ts'
import { listMailAccounts } from '../../../api/mail.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { createMailRuleOnce } from '../../../shell/projects/mail-rule-once.ts'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { changeOnce, newestIn, removeOnce } from '../../../ui/forms/change-once.ts'
import { useProjectData } from '../../projects/public.ts'

type Rules = readonly MailAutoLinkRule[]

const KIND = 'senderAutoLink'
/** Nothing tells how far the search for earlier mail has come. */
const WATCH_MS = 3000

/**
 * Only the first backfill counts. A rule with an empty list gives undefined here, which matches
 * neither status, so it is not importing.
 */
export const isImporting = ({ backfills: [latest] }: MailAutoLinkRule) =>
  latest?.status === 'queued' || latest?.status === 'running'

/**
 * Makes an updater for the cached list. A known rule keeps its position and any field that the
 * answer lacks; an unknown one goes to the end.
 */
const put = (rule: MailAutoLinkRule) => (rules: Rules) =>
  rules.some(({ id }) => id === rule.id)
    ? rules.map((known) => (known.id === rule.id ? { ...known, ...rule } : known))
    : [...rules, rule]

/** The senders whose mail goes to this project. */
export function useMailRules() {
  const t = useText()
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const { can } = usePermissions()
  // The key names no project because the entry holds the rules of the whole workspace. Whatever
  // reads it for this project has to filter.
  const queryKey = ['mail-link-rules', orgSlug, wsSlug]
  const isOfProject = ({ kind, project }: MailAutoLinkRule) => kind === KIND && project.id === projectId
  const mayRead = can('plugin.read')
  const rules = useQuery({
    queryKey,
    queryFn: (): Promise<Rules> => listMailRules(orgSlug, wsSlug),
    refetchOnMount: 'always',
    enabled: mayRead,
    // Gives the interval only while an import runs here; otherwise the value is falsy and the
    // polling stops.
    refetchInterval: ({ state }) => state.data?.some((rule) => isOfProject(rule) && isImporting(rule)) && WATCH_MS,
  })
  const accounts = useQuery({
    queryKey: ['mailboxes-for-rules', orgSlug, wsSlug],
    queryFn: () => listMailAccounts(orgSlug, wsSlug),
    refetchOnMount: 'always',
    enabled: mayRead,
  })
  const list = useLiveList<Rules>(queryKey)
  const read = newestIn(list, () => listMailRules(orgSlug, wsSlug))
  const busy = useBusyIds()
  const { message: failure, show: setFailure } = useErrorLine()
  // Clears the old failure, marks the rule as busy and turns a rejection into the error line, so
  // callers need not catch one from the work.
  const changing = (id: string, fallback: TextKey, work: () => Promise<unknown>) => {
    setFailure('')
    return busy.during(id, () => work().catch((reason: unknown) => setFailure(safeErrorMessage(reason, t(fallback)))))
  }
  // Loading depends on the read permission, since a query that is not enabled stays pending and
  // would otherwise look like endless loading.
  return {
    mayRead,
    mayEdit: can('plugin.configure'),
    rules: rules.data?.filter(isOfProject),
    accounts: accounts.data,
    isLoading: mayRead && (rules.isPending || accounts.isPending),
    rulesError: failure || (rules.error ? safeErrorMessage(rules.error, t('mail.autoLink.rulesError')) : ''),
    accountsError: accounts.error ? safeErrorMessage(accounts.error, t('automation.mail.accountsError')) : '',
    reload() {
      setFailure('')
      return Promise.all([rules.refetch(), accounts.refetch()])
    },
    isBusy: busy.isBusy,
    async create(rule: Omit<Parameters<typeof createMailRuleOnce>[2], 'projectId'>) {
      const made = await createMailRuleOnce(orgSlug, wsSlug, { ...rule, projectId })
      // A backfill that came with the answer is put into the rule, so that isImporting can see it
      // before the next read.
      list.change(put({ ...made.rule, backfills: made.backfill ? [made.backfill] : made.rule.backfills }))
    },
    toggle: ({ id, enabled }: MailAutoLinkRule) =>
      changing(id, 'mail.autoLink.updateError', () =>
        changeOnce(async () => list.change(put(await setMailRuleEnabled(orgSlug, wsSlug, id, !enabled))), {
          read,
          // Done means that the stored value differs from the one that was switched: for a rule
          // that was enabled, once the list shows it disabled.
          isDone: (all) => all.some((rule) => rule.id === id && rule.enabled !== enabled),
        }),
      ),
    remove: ({ id }: MailAutoLinkRule) =>
      changing(id, 'mail.autoLink.deleteError', async () => {
        await removeOnce(id, () => deleteMailRule(orgSlug, wsSlug, id), read)
        // Runs only after the removal has succeeded, so a refused one leaves the rule in the list.
        list.change((all) => all.filter((rule) => rule.id !== id))
      }),
  }
}

export type MailRulesDesk = ReturnType<typeof useMailRules>
