// In this order: what decomposes into a letter and an accent comes after what has a spelling of its own.
const REPLACEMENTS: readonly (readonly [RegExp, string])[] = [
  [/[\u00A0\u202F]/g, ' '],
  [/œ/g, 'oe'],
  [/Œ/g, 'OE'],
  [/æ/g, 'ae'],
  [/Æ/g, 'AE'],
  [/ß/g, 'ss'],
  [/[¿¡]/g, ''],
  [/€/g, 'EUR'],
  [/£/g, 'GBP'],
  [/[\u2014\u2013\u2212·]/g, '-'],
  [/•/g, '*'],
  [/[‘’‚]/g, "'"],
  [/[“”„«»]/g, '"'],
  [/…/g, '...'],
];

/** Spells a text in 7-bit ASCII, the only characters that every receipt printer prints alike. */
export function foldEscPosAscii(text: string | number | null | undefined = ''): string {
  const spelled = REPLACEMENTS.reduce(
    (result, [pattern, replacement]) => result.replace(pattern, replacement),
    String(text ?? ''),
  );
  return spelled.normalize('NFD').replace(/[\u0080-\uFFFF]/g, '');
}
