import type { Id } from '../../data/types';
import { comparable } from '../../shared/fields';
import type { NumberLike } from '../../shared/numbers';
import { lineOf } from './deliveryAddress';
import { toCartOrderType } from './orderType';
import type { Handover, HandoverFact } from './types';

/** As orders say it. */
export interface HandoverSource {
  fulfillmentType: string;
  customerId: Id | null;
  deliveryAddress: unknown;
  tableNumber: NumberLike;
  fulfillmentTime: string | null;
  deliveryInstructions: string | null;
}

export function handoverOf(order: HandoverSource): Handover {
  const type = toCartOrderType(order.fulfillmentType);
  const time = order.fulfillmentTime;
  return {
    type,
    customer: comparable(order.customerId),
    address: type === 'delivery' ? comparable(lineOf(order.deliveryAddress)) : '',
    table: type === 'dine-in' ? comparable(order.tableNumber) : '',
    time: time ? String(Date.parse(time)) : '',
    note: comparable(order.deliveryInstructions),
  };
}

/** What each fact goes with: a delivery has no table, and one guest's food must not go to another's door. */
const LEADERS = new Map<HandoverFact, readonly HandoverFact[]>([
  ['type', []],
  ['customer', ['type']],
  ['address', ['type', 'customer']],
  ['table', ['type']],
  ['time', []],
  ['note', []],
]);
const leadersOf = (fact: HandoverFact) => LEADERS.get(fact) ?? [];

/** What two have made of the same order: what was changed here stays, and all else is as others say it. */
export function compareHandovers(before: Handover, mine: Handover, theirs: Handover) {
  const differs = (fact: HandoverFact) => mine[fact] !== theirs[fact];
  const isNews = (fact: HandoverFact) => differs(fact) && theirs[fact] !== before[fact];
  return {
    /** What others have changed, without what follows from it. */
    changed: [...LEADERS.keys()].filter((fact) => isNews(fact) && !leadersOf(fact).some(isNews)),
    isTheirs: (fact: HandoverFact) => {
      const decisive = [...leadersOf(fact), fact].find(differs);
      return decisive !== undefined && mine[decisive] === before[decisive];
    },
  };
}
