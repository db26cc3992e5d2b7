import type { CustomerAddressEntry } from '../../../app/data/types';
import { shouldTriggerAutocomplete } from '../../../app/services/googlePlaces/requests';
import type { AddressSuggestion, AddressSuggestionResult } from '../../../app/services/googlePlaces/types';
import { getAddressPlaceDetails, searchAddressSuggestions } from '../../../app/services/GooglePlacesService';
import { randomUuid as createSessionToken } from '../../../platform/uuid';

/** A picked place: what the suggestion says at first, then all that is known of it. */
export type SelectedAddress = CustomerAddressEntry & { description: string };

export type PanelState = 'idle' | 'loading' | 'ok' | 'empty' | 'error';

export interface Panel {
  state: PanelState;
  /** Kept while the next search runs. */
  suggestions: AddressSuggestion[];
}

export interface AddressFieldHost {
  editable: boolean;
  regionCodes: string[];
  onChangeText?: (text: string) => void;
  onSelectAddress?: (address: SelectedAddress | null) => void;
}

const PAUSE_IN_TYPING_MS = 300;
export const CLOSED: Panel = { state: 'idle', suggestions: [] };

function panelFor({ status, suggestions, ...failure }: AddressSuggestionResult): Panel {
  if (status === 'ok') return { state: suggestions.length > 0 ? 'ok' : 'empty', suggestions };
  if (status === 'missing_key') {
    console.warn('[GooglePlaces] autocomplete skipped: the places key is empty or missing');
    return CLOSED;
  }
  console.warn('[GooglePlaces] autocomplete UI fallback', failure);
  return { state: 'error', suggestions: [] };
}

/** Looks for the address that is being typed. An answer that something newer has overtaken is dropped. */
export class AddressLookup {
  private panel = CLOSED;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private search = new AbortController();
  private details = new AbortController();
  // Searches with one token and the look-up that ends them are paid for as one.
  private sessionToken = createSessionToken();

  private host: AddressFieldHost = { editable: false, regionCodes: [] };

  constructor(private readonly show: (panel: Panel) => void) {}

  /** Answers that come late still go to the host's latest callbacks. */
  serve(host: AddressFieldHost): void {
    this.host = host;
  }

  type(text: string): void {
    this.setText(text, null);
    this.stop();
    if (this.host.editable && shouldTriggerAutocomplete(text)) {
      this.setPanel({ ...this.panel, state: 'loading' });
      this.timer = setTimeout(() => void this.suggest(text), PAUSE_IN_TYPING_MS);
    } else {
      this.setPanel(CLOSED);
    }
  }

  clear(): void {
    this.stop();
    this.sessionToken = createSessionToken();
    this.setPanel(CLOSED);
    this.setText('', null);
  }

  async pick({ placeId, description, mainText }: AddressSuggestion): Promise<void> {
    this.stop();
    this.setPanel(CLOSED);
    const { sessionToken } = this;
    this.sessionToken = createSessionToken();
    this.details = new AbortController();
    const { signal } = this.details;
    const street = mainText || description;
    this.setText(description, { street, formatted: description, description, place_id: placeId });

    const request = { placeId, sessionToken, signal, fallbackDescription: description };
    const address = await getAddressPlaceDetails(request);
    if (signal.aborted || !address) return;
    const text = address.formatted || description;
    this.setText(text, { ...address, description: text });
  }

  closePanel(): void {
    clearTimeout(this.timer);
    this.search.abort();
    this.setPanel(CLOSED);
  }

  /** For a field that goes away, too: nothing reaches its host any more. */
  stop(): void {
    clearTimeout(this.timer);
    this.search.abort();
    this.details.abort();
  }

  private async suggest(input: string): Promise<void> {
    this.search = new AbortController();
    const { signal } = this.search;
    const { sessionToken } = this;
    const { regionCodes } = this.host;
    const result = await searchAddressSuggestions({ input, sessionToken, signal, regionCodes });
    if (!signal.aborted && result.status !== 'aborted') this.setPanel(panelFor(result));
  }

  private setPanel(panel: Panel): void {
    this.panel = panel;
    this.show(panel);
  }

  private setText(text: string, address: SelectedAddress | null): void {
    const { onChangeText, onSelectAddress } = this.host;
    onChangeText?.(text);
    onSelectAddress?.(address);
  }
}
