import { type Ref, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { StyleSheet, Text, type StyleProp, type TextInput, View, type ViewStyle } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { shouldTriggerAutocomplete } from '../../app/services/googlePlaces/requests';
import { Colors, FontSizes } from '../theme';
import { ClearableField } from '../ui/ClearableField';
import { type AddressFieldHost, AddressLookup, CLOSED, type PanelState } from './address/AddressLookup';
import { SuggestionPanel } from './address/SuggestionPanel';

/** @public Named here for other programs. */
export type { SelectedAddress } from './address/AddressLookup';

interface AddressAutocompleteInputProps extends Partial<AddressFieldHost> {
  /** The text belongs to the host; what is picked or looked up comes through `onChangeText` as well. */
  value?: string;
  label?: string;
  required?: boolean;
  placeholder?: string;
  /** A text is shown under the field. */
  error?: string | boolean;
  inputRef?: Ref<TextInput>;
  autoFocus?: boolean;
  onFocus?: () => void;
  containerStyle?: StyleProp<ViewStyle>;
  inputContainerStyle?: StyleProp<ViewStyle>;
  maxDropdownHeight?: number;
  onDropdownVisibilityChange?: (isShown: boolean, state: PanelState) => void;
}

const USA = ['us'];

/** A field for an address, typed in full or picked from suggestions. */
export function AddressAutocompleteInput({
  value = '',
  placeholder = '',
  error = false,
  editable = true,
  regionCodes = USA,
  maxDropdownHeight = 220,
  onChangeText,
  onSelectAddress,
  onDropdownVisibilityChange,
  inputRef,
  containerStyle,
  inputContainerStyle,
  ...field
}: AddressAutocompleteInputProps) {
  const { t } = useI18n();
  const host = { editable, regionCodes, onChangeText, onSelectAddress };
  const { panel, lookup } = useAddressLookup(value, host);
  const announce = useEffectEvent((state: PanelState) =>
    onDropdownVisibilityChange?.(state !== 'idle', state),
  );
  useEffect(() => announce(panel.state), [panel.state]);
  return (
    <View style={containerStyle}>
      <ClearableField
        {...field}
        ref={inputRef}
        icon="location-outline"
        value={value}
        placeholder={placeholder}
        error={Boolean(error)}
        editable={editable}
        autoCapitalize="words"
        autoCorrect={false}
        autoComplete="off"
        returnKeyType="done"
        onChangeText={(text) => lookup.type(text)}
        style={inputContainerStyle}
        clearLabel={t('pos.customers.clearAddress')}
        onClear={() => lookup.clear()}
      />
      <View style={styles.below}>
        {error || panel.state === 'idle' ? <Text style={styles.error}>{error}</Text> : null}
        <SuggestionPanel
          panel={panel}
          maxHeight={maxDropdownHeight}
          onPick={(suggestion) => void lookup.pick(suggestion)}
        />
      </View>
    </View>
  );
}

function useAddressLookup(value: string, host: AddressFieldHost) {
  const { editable } = host;
  const [panel, setPanel] = useState(CLOSED);
  const [lookup] = useState(() => new AddressLookup(setPanel));
  useLayoutEffect(() => lookup.serve(host));
  useEffect(() => () => lookup.stop(), [lookup]);
  useEffect(() => {
    if (!editable || !shouldTriggerAutocomplete(value)) lookup.closePanel();
  }, [lookup, editable, value]);
  return { panel, lookup };
}

const styles = StyleSheet.create({
  below: { minHeight: 24 },
  error: { marginTop: 4, fontSize: FontSizes.sm, lineHeight: 20, color: Colors.error },
});
