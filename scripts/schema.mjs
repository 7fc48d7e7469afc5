// Adds the constructor ids to the protocol's schema texts, and writes the types of its classes.
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { importTypeScript } from './importTypeScript.mjs';
import { root } from './packages.mjs';

const folder = join(root, 'src/api/kordex');
const { fillConstructorIds, generateApiTypes } = await importTypeScript('scripts/schemaTypes.ts');

const schemas = ['protocol', 'api'].map((name) => {
  const path = join(folder, `schema/${name}.tl`);
  const schema = fillConstructorIds(readFileSync(path, 'utf8'));
  writeFileSync(path, schema);
  return schema;
});
writeFileSync(join(folder, 'tl/api.generated.ts'), generateApiTypes(schemas));
