/** What a recording or an import has made stays what it is: nothing else can be shown as one. */
export const isTypeFixed = (docType: string) => docType === 'meeting' || docType === 'spreadsheet'
