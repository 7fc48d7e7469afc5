export type LineWriter = ReturnType<typeof makeLineWriter>;

/** Writes text like browsers display it: with single spaces, and without spaces at the start or end of a line. */
export function makeLineWriter() {
  let isAfterBlank = true;
  let lastText: Text | undefined;

  return {
    addText(target: Element, data: string, isPreformatted: boolean) {
      const text = data.replace(/\u00A0/g, ' ');
      const collapsed = text.replace(/\s+/g, ' ');
      const shown = isPreformatted ? text : isAfterBlank ? collapsed.trimStart() : collapsed;
      if (!shown) return;

      const node = new Text(shown);
      target.append(node);
      lastText = isPreformatted ? undefined : node;
      isAfterBlank = /\s$/.test(shown);
    },

    addNode(target: Element, node: Node) {
      target.append(node);
      lastText = undefined;
      isAfterBlank = false;
    },

    endLine() {
      if (lastText) lastText.data = lastText.data.trimEnd();
      lastText = undefined;
      isAfterBlank = true;
    },
  };
}
