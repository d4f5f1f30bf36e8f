/** Only a web page has a language attribute. */
export function setDocumentLanguage(_language: string) {}
