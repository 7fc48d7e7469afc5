import Vexel, { type VexelNode } from '../../../framework';

/**
 * The link opens in a new window. Otherwise, the browser would treat the page as left when it passes the address to
 * another program.
 */
export function renderContactLink(type: string, url: string, content: VexelNode) {
  return (
    <a
      href={url}
      target="_blank"
      rel="noopener noreferrer"
      className="text-entity-link"
      dir="auto"
      data-entity-type={type}
    >
      {content}
    </a>
  );
}
