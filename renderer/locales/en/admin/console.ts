const texts = {
  'admin.common.dropOff': '-{{pct}}% drop',
  'admin.common.noData': 'No data',
  'admin.common.noDataAvailable': 'No data available',
  'admin.common.noDataPeriod': 'No data for this period',
  'admin.common.showMore': 'Show {{count}} more',
  'admin.common.value': 'Value',
  'admin.common.value2': 'Value 2',
  'admin.organizations.detailTitle': 'Organization',
  'admin.period.1y': '1 year',
  'admin.period.30d': '30 days',
  'admin.period.7d': '7 days',
  'admin.period.90d': '90 days',
  'admin.period.label': 'Period of the figures',
  'admin.status.active': 'Active',
  'admin.status.agentToolProposalApproved': 'Proposal approved',
  'admin.status.agentToolProposalCreated': 'Proposal made',
  'admin.status.agentToolProposalExecuted': 'Proposal carried out',
  'admin.status.agentToolProposalRejected': 'Proposal declined',
  'admin.status.atRisk': 'At risk',
  'admin.status.completed': 'Completed',
  'admin.status.deleteUser': 'Account deleted',
  'admin.status.disabled': 'Switched off',
  'admin.status.dormant': 'Dormant',
  'admin.status.failed': 'Failed',
  'admin.status.healthy': 'Healthy',
  'admin.status.inactive': 'Inactive',
  'admin.status.resetTwoFactor': 'Two-factor sign-in reset',
  'admin.status.running': 'Running',
  'admin.status.supportAccessEnd': 'Support access ended',
  'admin.status.supportAccessStart': 'Support access begun',
  'admin.users.detailTitle': 'User',
  'admin.workspaces.detailTitle': 'Workspace',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
