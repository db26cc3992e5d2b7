// A lint rule: an import names the file that declares the thing, not one that only hands it on. Those files are for other
// programs; here they would give each thing two addresses, and make half of the app load for one name.
import { existsSync, readFileSync } from 'node:fs';
import { dirname, resolve } from 'node:path';

const ENDINGS = ['.ts', '.tsx', '/index.ts', '/index.tsx'];
const LISTED = /^export (?:type )?\{([^}]*)\}(?: from '\.[^']+')?;/gm;
const ENTRY = /(?:type )?(\w+)(?: as (\w+))?/g;
const ALL_HANDED_ON = /^export (?:type )?\* from '(\.[^']+)';/gm;
const DECLARED =
  /^(?:export )?(?:async |abstract )?(?:const|let|function\*?|class|interface|type|enum) (\w+)/gm;

const pathOf = (importer, address) => {
  const path = resolve(dirname(importer), address);
  return ENDINGS.map((ending) => path + ending).find((file) => existsSync(file));
};

const read = new Map();
function exportsOf(file) {
  const known = read.get(file);
  if (known) return known;
  const text = readFileSync(file, 'utf8');
  const declared = new Set([...text.matchAll(DECLARED)].map(([, name]) => name));
  const listed = [...text.matchAll(LISTED)].flatMap(([, list]) => [...list.matchAll(ENTRY)]);
  const found = {
    declared,
    // A list may also give something that is declared here another name.
    handedOn: new Set(
      listed.filter(([, name]) => !declared.has(name)).map(([, name, alias = name]) => alias),
    ),
    all: [...text.matchAll(ALL_HANDED_ON)].map(([, address]) => pathOf(file, address)).filter(Boolean),
  };
  read.set(file, found);
  return found;
}

const has = (file, name) => {
  const { declared, handedOn, all } = exportsOf(file);
  return declared.has(name) || handedOn.has(name) || all.some((next) => has(next, name));
};

function isHandedOn(file, name) {
  const { declared, handedOn, all } = exportsOf(file);
  return !declared.has(name) && (handedOn.has(name) || all.some((next) => has(next, name)));
}

const rule = {
  create: (context) => ({
    ImportDeclaration({ source, specifiers }) {
      const file = source.value.startsWith('.') && pathOf(context.filename, source.value);
      if (!file) return;
      for (const specifier of specifiers) {
        const name = specifier.type === 'ImportSpecifier' && specifier.imported.name;
        if (!name || !isHandedOn(file, name)) continue;
        const message = `${source.value} only hands "${name}" on: import it from the file that declares it.`;
        context.report({ node: specifier, message });
      }
    },
  }),
};

export default { meta: { name: 'register' }, rules: { 'one-address': rule } };
