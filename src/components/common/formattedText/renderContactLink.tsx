import Vexel, { type VexelNode } from '../../../framework';

/** In a window of its own: the page would count as left while another program takes the address. */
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
