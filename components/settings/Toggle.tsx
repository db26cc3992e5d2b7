import { Switch } from 'react-native';
import { Colors } from '../theme';

interface ToggleProps {
  label: string;
  value: boolean;
  disabled?: boolean;
  onColor?: string;
  offColor?: string;
  onChange: (value: boolean) => void;
}

// The browser's switch has a colour of its own for a thumb that is on.
const WEB_THUMB = { activeThumbColor: Colors.white };

export function Toggle({
  label,
  value,
  disabled,
  onColor = Colors.success,
  offColor = Colors.gray300,
  onChange,
}: ToggleProps) {
  return (
    <Switch
      accessibilityLabel={label}
      value={value}
      disabled={disabled}
      onValueChange={onChange}
      trackColor={{ false: offColor, true: onColor }}
      thumbColor={Colors.white}
      {...WEB_THUMB}
    />
  );
}
