/*
 * Splits a system prompt into sections and shows them as foldable panels, with layouts of their
 * own for the plan, the tools and the rules. A preamble stays outside the panels and cannot be
 * folded. Where a section parser finds no items, the content is printed as text, so a prompt in an
 * unexpected format remains readable. Each panel keeps its own fold state, and the tool list keeps
 * its own choice between the short and the full list.
 */
import { Braces, ClipboardList, FileText, Scale, Target, Wrench, type LucideIcon } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { hueStyle, type Hue } from '../../../ui/format/hues.ts'
import {
  parsePlanSection,
  parseRules,
  parseToolList,
  splitPromptSections,
  type PromptSection,
  type PromptSectionKind,
} from './prompt-text.ts'
import { Chip, Chips, Said } from './TraceBlock.tsx'

/**
 * The Record type demands an entry for each section kind, so a kind added to the parser does not
 * compile until it has an icon and a hue here.
 */
const PROMPT_SECTION_STYLES: Record<PromptSectionKind, { icon: LucideIcon; hue: Hue }> = {
  preamble: { icon: FileText, hue: 'violet' },
  objective: { icon: Target, hue: 'emerald' },
  plan: { icon: ClipboardList, hue: 'sky' },
  rules: { icon: Scale, hue: 'amber' },
  tools: { icon: Wrench, hue: 'orange' },
  format: { icon: Braces, hue: 'slate' },
  other: { icon: FileText, hue: 'slate' },
}

function PlanSectionView({ content }: { content: string }) {
  const t = useText()
  const { steps, readFirst } = parsePlanSection(content)
  // Without steps the whole content is printed, and readFirst is not shown separately even if the
  // parser found one.
  if (!steps.length) return <Said>{content}</Said>
  return (
    <div className="grid gap-1.5">
      {steps.map(({ number, description, tools }, at) => (
        // oxlint-disable-next-line react/no-array-index-key -- a prompt never changes
        <div key={at} className="grid grid-cols-[1.5rem_minmax(0,1fr)]">
          <span className="text-faint tabular-nums">{number}</span>
          <div className="grid gap-1">
            {description}
            {tools.length > 0 && (
              <Chips>
                {tools.map((tool) => (
                  <Chip key={tool} isCode>
                    {tool}
                  </Chip>
                ))}
              </Chips>
            )}
          </div>
        </div>
      ))}
      {readFirst && (
        <p className="text-muted">
          {t('pipelines.testRun.labelled', { label: t('pipelines.testRun.readFirst'), value: readFirst })}
        </p>
      )}
    </div>
  )
}

const FIRST_TOOLS = 8
/**
 * Any permission other than these two gets amber, and the chip prints the word itself in each
 * case.
 */
const PERMISSIONS = new Map<string, Hue>([
  ['read', 'blue'],
  ['write', 'violet'],
])

function ToolListSectionView({ content }: { content: string }) {
  const t = useText()
  // The button only ever switches this on. Folding the section unmounts the list, so after
  // unfolding it starts again with the first 8 tools.
  const [showsAll, setShowsAll] = useState(false)
  const tools = parseToolList(content)
  if (!tools.length) return <Said>{content}</Said>
  // With 11 tools the first 8 are shown and the button offers the other 3. Once all are shown the
  // two lengths are equal and the button goes away; with 8 tools or fewer it never appears.
  const shown = showsAll ? tools : tools.slice(0, FIRST_TOOLS)
  return (
    <div className="grid justify-items-start gap-2">
      <ul className="grid w-full grid-cols-[repeat(auto-fill,minmax(min(100%,14rem),1fr))] gap-x-4 gap-y-2">
        {shown.map(({ name, permission, description }, at) => (
          // oxlint-disable-next-line react/no-array-index-key -- a prompt never changes
          <li key={at} className="min-w-0">
            <span className="flex items-center gap-1.5">
              <code className="min-w-0 truncate font-mono text-2xs">{name}</code>
              <Chip hue={PERMISSIONS.get(permission) ?? 'amber'}>{permission}</Chip>
            </span>
            <span className="line-clamp-2 text-muted">{description}</span>
          </li>
        ))}
      </ul>
      {shown.length < tools.length && (
        <button
          type="button"
          onClick={() => setShowsAll(true)}
          className="-ml-1.5 rounded-sm px-1.5 py-0.5 text-accent-text hover:bg-hover"
        >
          {t('pipelines.testRun.moreTools', { count: tools.length - shown.length })}
        </button>
      )}
    </div>
  )
}

function RulesSectionView({ content }: { content: string }) {
  const rules = parseRules(content)
  // The same fallback as for the plan and the tools: no recognised rules means the text as it
  // stands.
  if (!rules.length) return <Said>{content}</Said>
  return (
    <div className="grid gap-1">
      {rules.map(({ number, label, description }, at) => (
        // oxlint-disable-next-line react/no-array-index-key -- a prompt never changes
        <p key={at}>
          {number}. <b className="font-semibold">{label}</b> {description}
        </p>
      ))}
    </div>
  )
}

/**
 * Called as a plain function and only while a panel is open, so it must not use hooks itself;
 * state belongs in the components that it returns. Objectives and sections of kind 'other' end in
 * the last line as plain text, and 'format' does so in a monospaced font.
 */
function bodyOf({ type, content }: PromptSection): ReactNode {
  if (type === 'plan') return <PlanSectionView content={content} />
  if (type === 'tools') return <ToolListSectionView content={content} />
  if (type === 'rules') return <RulesSectionView content={content} />
  return <Said className={type === 'format' ? 'font-mono text-2xs leading-4 text-muted' : ''}>{content}</Said>
}

function PromptSectionPanel({ section }: { section: PromptSection }) {
  const { title, type, content } = section
  const { icon: Icon, hue } = PROMPT_SECTION_STYLES[type]
  // Tools and format start folded, the other kinds open. The type is consulted on mount only, so a
  // later render leaves the user's choice alone.
  const [isOpen, setOpen] = useState(type !== 'tools' && type !== 'format')
  // The heading of a tools section parses the content by itself, because its count has to be
  // visible while the list is folded and not mounted. A count of 0 means that the body will show
  // plain text.
  return (
    <div style={hueStyle(hue)} className="min-w-0 border-l-2 border-(--hue)/40 pl-2">
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
        className="flex w-full items-center gap-1.5 rounded-sm px-1 py-1 text-left hover:bg-hover"
      >
        <FoldMark isOpen={isOpen} />
        <Icon size={14} aria-hidden className="shrink-0 text-(--hue)" />
        <b className="min-w-0 font-semibold wrap-anywhere">{title}</b>
        {type === 'tools' && <span className="ml-auto text-faint tabular-nums">{parseToolList(content).length}</span>}
      </button>
      {isOpen && <div className="px-1 pt-0.5 pb-1.5">{bodyOf(section)}</div>}
    </div>
  )
}

/** What an agent is told about its work, by the headings that it has. */
export function SystemPromptView({ text }: { text: string }) {
  const sections = splitPromptSections(text)
  // Panels need at least one section besides the preamble. Since every is true for an empty list,
  // a text that yields no sections is printed whole as well.
  if (sections.every(({ type }) => type === 'preamble')) return <Said>{text}</Said>
  // The preamble has a fixed key while panels use their position, which relies on there being at
  // most one preamble.
  return (
    <div className="grid gap-2">
      {sections.map((section, at) =>
        section.type === 'preamble' ? (
          <Said key="preamble" className="border-l-2 border-violet/40 pl-3">
            {section.content}
          </Said>
        ) : (
          // oxlint-disable-next-line react/no-array-index-key -- a prompt never changes
          <PromptSectionPanel key={at} section={section} />
        ),
      )}
    </div>
  )
}
