/** Screen readers choose their voice by this attribute, and browsers their Chinese glyphs. */
export function setDocumentLanguage(language: string) {
  document.documentElement.lang = language;
}
