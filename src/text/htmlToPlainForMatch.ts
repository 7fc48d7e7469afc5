/** The text of the message input as what watches the typing wants it: in lines, with all other tags still in it. */
export function htmlToPlainForMatch(html: string) {
  return html
    .replace(/&nbsp;|\u00A0/g, ' ')
    .replace(/<br ?\/?>/gi, '\n')
    .replace(/<\/?div>/gi, '')
    .replace(/\n$/, '');
}
