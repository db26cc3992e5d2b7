import { describe, expect, it } from 'vitest';
import en from './en';
import es from './es';
import { extraTexts } from './extra';
import fr from './fr';

function textsOf(node: unknown, path = ''): [string, string][] {
  if (typeof node === 'string') return [[path, node]];
  return Object.entries(node as object).flatMap(([name, child]) =>
    textsOf(child, path ? `${path}.${name}` : name),
  );
}

const placeholders = (text: string) => (text.match(/\{\{.*?\}\}/g) ?? []).toSorted();
const english = new Map([...textsOf(en), ...textsOf(extraTexts.en)]);

describe('dictionaries', () => {
  it.each([
    ['en', en],
    ['es', es],
    ['fr', fr],
  ] as const)('%s fills every text with the values that its callers pass', (language, dictionary) => {
    const texts = [...textsOf(dictionary), ...textsOf(extraTexts[language])];
    const wrong = texts.filter(
      ([key, text]) =>
        !text.trim() || String(placeholders(text)) !== String(placeholders(english.get(key) ?? '')),
    );
    expect(wrong).toEqual([]);
  });

  it('has both texts of every plural pair', () => {
    const stems = (suffix: string) =>
      [...english.keys()].filter((key) => key.endsWith(suffix)).map((key) => key.slice(0, -suffix.length));
    expect(stems('_one')).toEqual(stems('_other'));
  });
});
