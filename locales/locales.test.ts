import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { describe, expect, it } from 'vitest';
import en from './en';
import enExtra from './en/extra';
import es from './es';
import esExtra from './es/extra';
import fr from './fr';
import frExtra from './fr/extra';

function textsOf(node: unknown, path = ''): [string, string][] {
  if (typeof node === 'string') return [[path, node]];
  return Object.entries(node as object).flatMap(([name, child]) =>
    textsOf(child, path ? `${path}.${name}` : name),
  );
}

const english = new Map([...textsOf(en), ...textsOf(enExtra)]);
const spanish = new Map([...textsOf(es), ...textsOf(esExtra)]);
const french = new Map([...textsOf(fr), ...textsOf(frExtra)]);

type Rule = (text: string, original: string) => boolean;
const count = (text: string, mark: string) => text.split(mark).length - 1;
const sameCount =
  (mark: string): Rule =>
  (text, original) =>
    count(text, mark) === count(original, mark);

const everywhere: Record<string, Rule> = {
  'is written': (text) => text.trim() !== '',
  'shows the values that its callers pass': (text, original) =>
    String(text.match(/\{\{.*?\}\}/g)) === String(original.match(/\{\{.*?\}\}/g)),
  'has the lines of the original': sameCount('\n'),
  'has its three full stops': sameCount('...'),
  'writes money as the register does': (text) => !/\d,\d\d|(\d|\}\})\s?\$/.test(text),
  'uses plain spaces, apostrophes and dashes': (text) => !/[\u00a0\u202f’‘…–—]/.test(text),
};

const inSpanish: Record<string, Rule> = {
  ...everywhere,
  'opens questions and exclamations': (text) =>
    count(text, '?') === count(text, '¿') && count(text, '!') === count(text, '¡'),
  'has no space before a mark': (text) => !/\s[:;?!]/.test(text),
  'keeps straight quotation marks': (text, original) =>
    sameCount('"')(text, original) && !/[«»“”]/.test(text),
  'writes "y" for "&"': (text) => !text.includes('&'),
  'asks nothing that "Cancelar" seems to confirm': (text) => !asksAboutItsOwnButton(text, es.common.cancel),
  'says tú': (text) => !/\b(usted|Ingrese|Inténtelo|Revise|Seleccione)\b/.test(text),
};

/** Who wants to cancel would press the button that says so, and it means the opposite. */
const asksAboutItsOwnButton = (text: string, button: string) =>
  text.includes('?') && text.toLowerCase().includes(button.toLowerCase());

// An address with its port, and the pattern of a time.
const CODE = /\{\{ip\}\}:\{\{port\}\}|HH:mm/g;

/** Without the amount that some buttons show. */
const frenchNames = new Set([...french.values()].map((text) => text.replace(/ \{\{\w+\}\}$/, '')));

const inFrench: Record<string, Rule> = {
  ...everywhere,
  'has a space before a high mark': (text) => !/\S[:;?!]/.test(text.replaceAll(CODE, '')),
  'quotes with guillemets': (text) => !/["“”]|«\S|\S»/.test(text) && count(text, '«') === count(text, '»'),
  'asks nothing that "Annuler" seems to confirm': (text) => !asksAboutItsOwnButton(text, fr.common.cancel),
  'quotes only what stands on the register': (text) =>
    [...text.matchAll(/« ([^{]*?) »/g)].every(([, name]) => frenchNames.has(name)),
  'says vous': (text) => !/(?<!\p{L})(tu|ton|tes|toi)(?!\p{L})/iu.test(text),
};

function breaking(texts: Map<string, string>, rules: Record<string, Rule>) {
  return [...texts].flatMap(([key, text]) =>
    Object.entries(rules)
      .filter(([, holds]) => !holds(text, english.get(key) ?? ''))
      .map(([rule]) => `${key}: ${rule}`),
  );
}

/** Codes, units, names, and words that are the same in both languages. */
const SAME_IN_SPANISH = `
  common.error
  common.subtotal
  common.total
  common.web
  common.pos
  common.paymentMethods.pos
  common.diet.halal
  common.diet.keto
  pos.customers.poweredByGoogle
  pos.customers.aptLabel
  pos.customers.aptPlaceholder
  orders.receipt.tel
  orders.receipt.subtotal
  orders.receipt.grandTotal
  dispatch.stats.avgTimeMinutes
  dispatch.ordersPanel.orderDistanceChip
  dispatch.orderModal.subtotalLabel
  dispatch.orderModal.totalLabel
  reports.datePresets.datePlaceholder
  reports.sales.pdf
  reports.sales.excel
  reports.sales.terminalCount
  reports.drivers.milesShort
  reports.audit.avgMinutes
  reports.completionSources.pos_kds_done
  reports.toasts.lanFallback
  reports.printService.telPrefix
  reports.printService.subtotalLabel
  reports.printService.totalLabel
  reports.printService.terminalUpper
  settings.stripe.defaultReaderLabel
  settings.stripe.internetTab
  settings.stripe.bluetoothTab
  settings.stripe.usbTab
  settings.printer.jobMeta
  settings.ota.runtimeVersionValue
  tour.modules.ordersCreate.duration
  tour.modules.payments.duration
  tour.modules.ordersUpdate.duration
  tour.modules.cancelRefund.duration
  tour.modules.dispatch.duration
  tour.modules.closeShift.duration
  tour.interactives.splitPayment.ticketLabel
  tour.interactives.splitPayment.totalLabel
  tour.interactives.dispatchGate.ticketLabel
  printJob.hiddenBytes
`;
const SAME_IN_FRENCH = `
  common.ok
  common.info
  common.restaurant
  common.note
  common.total
  common.date
  common.type
  common.actions
  common.source
  common.web
  common.pos
  common.table
  common.paymentMethods.pos
  common.weekdays.short.sa
  common.diet.halal
  common.diet.keto
  nav.tabs.pos
  nav.tabs.dispatch
  pos.modifiers.maxCount
  pos.customers.poweredByGoogle
  pos.customers.aptLabel
  pos.customers.aptPlaceholder
  payments.cash.exactBill
  dispatch.stats.avgTimeMinutes
  dispatch.ordersPanel.orderDistanceChip
  reports.datePresets.datePlaceholder
  reports.sales.pdf
  reports.sales.excel
  reports.sales.terminalCount
  reports.drivers.milesShort
  reports.audit.avgMinutes
  reports.completionSources.pos_kds_done
  reports.toasts.lanFallback
  reports.printService.terminalUpper
  settings.versionBadge
  settings.language.activeBadge
  settings.terminal.notifications
  settings.stripe.defaultReaderLabel
  settings.stripe.internetTab
  settings.stripe.bluetoothTab
  settings.stripe.usbTab
  settings.printer.portValue
  settings.printer.portLabel
  settings.ota.binaryVersionValue
  settings.ota.runtimeVersionValue
  tour.ui.interactiveTag
  tour.modules.ordersCreate.duration
  tour.modules.payments.duration
  tour.modules.ordersUpdate.duration
  tour.modules.cancelRefund.duration
  tour.modules.dispatch.shortTitle
  tour.modules.dispatch.duration
  tour.modules.closeShift.duration
  tour.interactives.splitPayment.ticketLabel
  tour.interactives.splitPayment.totalLabel
  vehicles.scooter
  settingsTab.channels.production
`;

describe('dictionaries', () => {
  it.each([
    ['Spanish', spanish, inSpanish, SAME_IN_SPANISH],
    ['French', french, inFrench, SAME_IN_FRENCH],
  ])('%s has every text, written by its rules', (_name, texts, rules, same) => {
    expect([...texts.keys()]).toEqual([...english.keys()]);
    expect(breaking(texts, rules)).toEqual([]);
    const untranslated = [...texts].filter(([key, text]) => text === english.get(key)).map(([key]) => key);
    expect(untranslated).toEqual(same.trim().split(/\s+/));
  });

  it('has both texts of every plural pair', () => {
    const stems = (suffix: string) =>
      [...english.keys()].filter((key) => key.endsWith(suffix)).map((key) => key.slice(0, -suffix.length));
    expect(stems('_one')).toEqual(stems('_other'));
  });
});

/** A colon after an inserted text, where a sentence or the template ends. */
const OWN_COLON = /\$\{[^`]*\}\)?:(?: |`)/;

describe('code', () => {
  it('leaves a label and its colon to the function that knows how the language writes them', () => {
    const files = ['app/services', 'app/store', 'components', 'services'].flatMap((folder) =>
      readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => join(folder, file)),
    );
    const lines = files
      .filter((file) => /(?<!\.test)\.tsx?$/.test(file))
      .flatMap((file) => readFileSync(file, 'utf8').split('\n'));
    expect(lines.length).toBeGreaterThan(10_000);
    expect(lines.filter((line) => line.includes('`') && OWN_COLON.test(line))).toEqual([]);
  });
});
