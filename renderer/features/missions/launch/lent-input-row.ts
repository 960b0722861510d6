// Loaded alone by those who borrow the row: this feature's own screens have it at once.
export { WorkflowInputRow as default } from './WorkflowInputRow.tsx'
