/*
 * Checks how thrown values of many shapes are sorted into three kinds of failure, and how each
 * kind is worded in a language. One table covers the sorting; the other runs the same value
 * through the reason, the clause and the sentence. The Spanish and French dictionaries must be
 * loaded before the second table runs.
 */
import { beforeAll, expect, it } from 'vitest';
import { ensureLocaleLoaded } from '../i18n/dictionaries';
import { translate, type Translate } from '../i18n/translate';
import { clauseOf, Failure, failureOf, reasonOf, sentenceOf } from './failure';
import { EdgeFunctionError, NetworkError, NO_ANSWER } from './supabase/errors';

const NETWORK = new NetworkError();
/**
 * A plain object, not an Error: its code decides the kind, and 'Bad Gateway' must not reach the
 * reader.
 */
const GATEWAY = { code: NO_ANSWER, message: 'Bad Gateway' };

beforeAll(() => Promise.all(['es', 'fr'].map(ensureLocaleLoaded)));

it.each([
  ['a request that was not sent', NETWORK, 'offline'],
  ["a platform's words for it", 'TypeError: Failed to fetch', 'offline'],
  ['a function that was not reached', new EdgeFunctionError('', { code: 'NETWORK_ERROR' }), 'offline'],
  ["a gateway's answer", GATEWAY, 'unanswered'],
  ["the sign-in's own error for that", { name: 'AuthRetryableFetchError', message: '' }, 'unanswered'],
  ['a function that broke off', new EdgeFunctionError('', { code: 'OTHER', status: 500 }), 'unanswered'],
  ['a refusal', new EdgeFunctionError('Declined', { code: 'card_declined', status: 402 }), 'refused'],
  ['nothing at all', undefined, 'refused'],
])('tells %s', (_case, thrown, kind) => expect(failureOf(thrown).kind).toBe(kind));

// Refusals keep the words they came with, whatever the language; a value without words gets the
// translated unknown error.
it.each([
  ['en', NETWORK, 'there is no connection', 'There is no connection.'],
  ['en', GATEWAY, 'there is no answer', 'There is no answer.'],
  ['en', new Error('the order is closed.'), 'the order is closed.', 'The order is closed.'],
  ['en', new Error(''), 'An unknown error occurred.', 'An unknown error occurred.'],
  ['es', NETWORK, 'no hay conexión', 'No hay conexión.'],
  ['es', GATEWAY, 'no hubo respuesta', 'No hubo respuesta.'],
  ['es', new Error('Pedido cerrado'), 'Pedido cerrado', 'Pedido cerrado'],
  ['fr', NETWORK, 'pas de connexion', 'Pas de connexion.'],
  ['fr', GATEWAY, 'le serveur ne répond pas', 'Le serveur ne répond pas.'],
  ['fr', null, 'Une erreur inconnue est survenue.', 'Une erreur inconnue est survenue.'],
])('in "%s" finds words for %s: %s', (language, thrown, reason, sentence) => {
  // Binds the row's language, since the functions call t with a key and parameters alone.
  const t: Translate = (key, params) => translate(key, params, language);
  // Kept by a store since it happened, it reads the same.
  for (const failure of [thrown, failureOf(thrown)]) {
    expect(reasonOf(failure, t)).toBe(reason);
    // The clause has lost its own full stop, so adding one must leave exactly one: 'the order is
    // closed.' does not end in two.
    expect(`${clauseOf(failure, t)}.`).toBe(reason.replace(/\.?$/, '.'));
    expect(sentenceOf(failure, t)).toBe(sentence);
  }
});

// The third argument replaces only a wordless refusal; an offline failure keeps its own text.
it('lets the screen speak for whoever refused without a word', () => {
  expect(sentenceOf(new Failure('refused'), translate, 'common.cancel')).toBe('Cancel');
  expect(sentenceOf(new Failure('offline'), translate, 'common.cancel')).toBe('There is no connection.');
});
