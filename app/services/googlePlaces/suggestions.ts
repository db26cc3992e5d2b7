import { at, firstText, joined, listAt } from '../../shared/fields';
import type { AddressSuggestion } from './types';

const LIMIT = 5;

export function normalizeAutocompleteSuggestions(answer: unknown, limit = LIMIT): AddressSuggestion[] {
  return collect(listAt(answer, 'suggestions'), limit, (entry) => {
    const prediction = at(entry, 'placePrediction');
    const text = at(prediction, 'text', 'text');
    return {
      placeId: firstText(at(prediction, 'placeId')),
      description: firstText(text),
      mainText: firstText(at(prediction, 'structuredFormat', 'mainText', 'text'), text),
      secondaryText: firstText(at(prediction, 'structuredFormat', 'secondaryText', 'text')),
    };
  });
}

/** Takes the legacy service's predictions, alone or inside its answer. */
export function normalizeLegacyAutocompletePredictions(answer: unknown, limit = LIMIT): AddressSuggestion[] {
  const predictions = Array.isArray(answer) ? answer : listAt(answer, 'predictions');
  return collect(predictions, limit, (prediction) => {
    const description = firstText(at(prediction, 'description'));
    return {
      placeId: firstText(at(prediction, 'place_id'), at(prediction, 'placeId')),
      description,
      mainText: firstText(at(prediction, 'structured_formatting', 'main_text'), description),
      secondaryText: firstText(at(prediction, 'structured_formatting', 'secondary_text')),
    };
  });
}

function collect(
  entries: readonly unknown[],
  limit: number,
  read: (entry: unknown) => AddressSuggestion,
): AddressSuggestion[] {
  return entries
    .map((entry) => {
      const suggestion = read(entry);
      const description = suggestion.description || joined([suggestion.mainText, suggestion.secondaryText]);
      return { ...suggestion, description, mainText: suggestion.mainText || description };
    })
    .filter(({ placeId, description }) => placeId && description)
    .slice(0, limit);
}
