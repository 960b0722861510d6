/*
 * Lays out the import of instructions: a choice of source, a field for the repository, a button
 * that scans it, and below that the messages and the preview. All state comes from one call of
 * useInstructionImport in ImportTab and is passed down as from, so the parts below only show it
 * and call its methods. Choosing a source or repository turns away from the last preview, a scan
 * brings a new one, and ImportPreview takes over from there.
 */
import { FileSearch } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { ImportPreview } from './ImportPreview.tsx'
import { useInstructionImport, type ImportProps, type InstructionImport } from './instruction-import.ts'

/**
 * The ids are at once the values of from.source and the last part of the text keys for the tabs,
 * so a new one needs both. Their order is the order of the tabs.
 */
const SOURCES = ['workspace', 'public'] as const
/**
 * Shared by the tabs and the panel they control. The panel is labelled by this id with the source
 * behind it, as in instruction-import-source-public, so that has to stay the id of the matching
 * tab.
 */
const PANEL = 'instruction-import-source'

/**
 * One field for either source. Both kinds report each change to the hook, which then drops the
 * preview, so that what is shown cannot belong to another repository than the one in the field.
 */
function Repository({ from }: { from: InstructionImport }) {
  const t = useText()
  if (from.source === 'public')
    return (
      <Input
        id="public-github-repository-url"
        label={t('agent.instructions.import.publicUrl.label')}
        type="url"
        autoCapitalize="none"
        autoCorrect="off"
        spellCheck={false}
        placeholder={t('agent.instructions.import.publicUrl.placeholder')}
        value={from.url}
        onChange={({ target }) => from.typeUrl(target.value)}
      />
    )
  // Until somebody chooses, the value is the first repository of the connection, so a scan can
  // start right away. With none listed it is an empty string, and canScan stays false.
  return (
    <SelectField
      label={t('agent.instructions.import.repository')}
      searchable
      searchPlaceholder={t('agent.instructions.import.searchRepository')}
      emptyMessage={t('agent.instructions.import.noRepository')}
      value={from.repository}
      options={from.connection.repositories.map(({ fullName, visibility }) => ({
        value: fullName,
        label: fullName,
        description: t(visibility === 'private' ? 'github.visibility.private' : 'github.visibility.public'),
      }))}
      onChange={from.chooseRepository}
    />
  )
}

/**
 * The error and the success are independent and can both be seen, as after an import that went
 * through in part. An earlier preview stays while the same repository is scanned again.
 */
function Reading({ from, skills, rules }: Pick<ImportProps, 'skills' | 'rules'> & { from: InstructionImport }) {
  const t = useText()
  return (
    <>
      <form
        className="grid gap-1.5"
        noValidate
        onSubmit={(event) => {
          // Without this the browser would send the form itself and load the page anew. The form
          // also has noValidate, so the browser does not hold back a text that is no full URL; it
          // goes to the scan, whose failure is shown below.
          event.preventDefault()
          // The same condition as on the button, repeated so that no way of submitting starts a
          // scan without a repository or beside running work.
          if (from.canScan) void from.scan()
        }}
      >
        <div className="flex flex-wrap items-end gap-2">
          <div className="min-w-[min(100%,16rem)] flex-1">
            <Repository from={from} />
          </div>
          <Button type="submit" variant="secondary" disabled={!from.canScan} aria-busy={from.running === 'scan'}>
            {from.running === 'scan' ? <Spinner /> : <FileSearch size={14} aria-hidden />}
            {t('agent.instructions.import.scan')}
          </Button>
        </div>
        {from.source === 'public' && (
          <p className="text-xs leading-4 text-muted">{t('agent.instructions.import.publicUrl.hint')}</p>
        )}
      </form>
      {from.error && (
        <Callout tone="error" role="alert">
          {from.error}
        </Callout>
      )}
      {from.success && (
        <Callout tone="success" role="status">
          {from.success}
        </Callout>
      )}
      {from.preview ? (
        <ImportPreview from={from} preview={from.preview} library={skills.library} mayEdit={rules.mayEdit} />
      ) : (
        <PaneEmpty
          icon={<FileSearch aria-hidden />}
          title={t('agent.instructions.import.ready')}
          description={t('agent.instructions.import.readyHint')}
        />
      )}
    </>
  )
}

/** Rules and skills from a repository, each to be read before it becomes an order. */
export function ImportTab(props: ImportProps) {
  const t = useText()
  // Called here and not in Reading, which is unmounted while the connection is loading or missing.
  // A typed address therefore outlives a look at the other tab.
  const from = useInstructionImport(props)
  // The panel tests in this order: still asking, then not connected, then the form. A public
  // source passes both tests, as it needs no connection. The warning shows only after the
  // workspace tab was chosen by hand, since the hook falls back to the public source otherwise.
  const { connection, source } = from
  return (
    <div className="relative min-h-0 flex-1 overflow-y-auto">
      <div className="grid gap-4 p-5">
        <div>
          <SectionHeading title={t('agent.instructions.import.title')} level={3} />
          <p className="text-muted">{t('agent.instructions.import.description')}</p>
        </div>
        <Segments
          label={t('agent.instructions.import.source.label')}
          tabs={SOURCES.map((id) => ({ id, label: t(`agent.instructions.import.source.${id}`) }))}
          current={source}
          onChange={from.chooseSource}
          panelId={PANEL}
        />
        <div id={PANEL} role="tabpanel" aria-labelledby={`${PANEL}-${source}`} className="grid gap-4">
          {source === 'workspace' && connection.isAsking ? (
            <PaneLoading />
          ) : source === 'workspace' && !connection.isConnected ? (
            <Callout tone="warning">
              <p className="font-semibold">{t('agent.instructions.import.notConnected')}</p>
              <p>{t('agent.instructions.import.notConnectedHint')}</p>
              {connection.error && (
                <p role="alert" className="text-error">
                  {connection.error}
                </p>
              )}
            </Callout>
          ) : (
            <Reading from={from} skills={props.skills} rules={props.rules} />
          )}
        </div>
      </div>
    </div>
  )
}
