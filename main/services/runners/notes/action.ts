/** One tool call of a runner, whatever its own name for it. */
export type LocalToolAction =
  | { kind: 'read' | 'write' | 'edit' | 'delete' | 'list'; path: string }
  | { kind: 'run'; command: string }
  | { kind: 'find_files' | 'search'; pattern: string; path?: string }
  | { kind: 'fetch'; url: string }
  | { kind: 'web_search'; query: string }
  | { kind: 'plan'; todos: unknown[] }
  | { kind: 'delegate'; description: string }
  | { kind: 'command_output' | 'stop_command' }
  | { kind: 'call'; tool: string; server?: string }
  | { kind: 'use'; tool: string }
