/**
 * Turns the HTML of the message input into lines of text, and keeps all
 * other tags. For code that looks for patterns while the user is typing.
 */
export function htmlToPlainForMatch(html: string) {
  return html
    .replace(/&nbsp;|\u00A0/g, ' ')
    .replace(/<br ?\/?>/gi, '\n')
    .replace(/<\/?div>/gi, '')
    .replace(/\n$/, '');
}
