type ClassPart = string | false | 0 | undefined | null;

export function joinClassNames(...parts: ClassPart[]) {
  return parts.filter(Boolean).join(' ');
}

/** The element "&" stands for the block itself. Modifiers in a list are added as whole class names. */
export function makeBemClassBuilder(block: string) {
  return (element: string, ...modifiers: (ClassPart | readonly ClassPart[])[]) => {
    const base = element === '&' ? block : `${block}__${element}`;
    const rest = modifiers.map((modifier) => {
      if (!modifier) return undefined;
      return typeof modifier === 'string' ? `${base}--${modifier}` : joinClassNames(...modifier);
    });
    return joinClassNames(base, ...rest);
  };
}

export function joinStyles(...declarations: ClassPart[]) {
  return declarations.filter(Boolean).join(';');
}
