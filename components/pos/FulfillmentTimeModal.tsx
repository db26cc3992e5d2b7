import type { WorkingHours } from '../../app/shared/hours';
import type { Location } from '../../app/data/types';

export interface FulfillmentTimeModalProps {
  visible: boolean;
  onClose: () => void;
  /** Takes the chosen instant as an ISO text. */
  onSelectTime: (time: string) => void;
  workingHours?: WorkingHours | WorkingHours[] | null;
  /** The location that is ordered from, or a list that begins with it. */
  locations?: Location | Location[] | null;
  /** Whose opening hours hold: "delivery", "pickup" or "standard". */
  fulfillmentType?: string;
}

/** Chooses when an order is to be ready. */
export default function FulfillmentTimeModal(_props: FulfillmentTimeModalProps) {
  return null;
}
