/**
 * Turns the language name of a code block into a title for display. Each title lists its
 * lower-case names, and `CODE_LANGUAGE_NAMES` turns that round for direct lookup.
 */
const TITLES = {
  JavaScript: ['js', 'javascript'],
  TypeScript: ['ts', 'typescript'],
  Python: ['python', 'py'],
  Go: ['go'],
  Rust: ['rust'],
  FunC: ['func'],
  C: ['c'],
  'C++': ['c++', 'cpp'],
  Fortran: ['fortran', 'f90', 'f'],
  Java: ['java'],
  SQL: ['sql'],
  Swift: ['swift'],
  'Objective-C': ['objective-c'],
  Kotlin: ['kotlin'],
  Ruby: ['ruby', 'rb'],
  PHP: ['php'],
  Perl: ['perl'],
  Bash: ['bash'],
  Shell: ['sh'],
  Markdown: ['markdown'],
  'C#': ['c#', 'cs'],
  JSON: ['json'],
  YAML: ['yaml', 'yml'],
  Solidity: ['solidity', 'sol'],
  TL: ['tl'],
};

const CODE_LANGUAGE_NAMES = new Map(
  Object.entries(TITLES).flatMap(([title, names]) => names.map((name): [string, string] => [name, title])),
);

/** Returns the title for a block of code in this language. */
export function getCodeLanguageName(language: string) {
  // `CPP` is looked up as `cpp` and gives `C++`; an unlisted language comes back as it was
  // written.
  return CODE_LANGUAGE_NAMES.get(language.toLowerCase()) ?? language;
}
