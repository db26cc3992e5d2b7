import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, type TextInput, View } from 'react-native';
import { verifyLocationAdminPassword } from '../app/data/restaurant/locations';
import { useI18n } from '../app/i18n/I18nContext';
import { useTenantScope } from '../app/providers/TenantScope';
import { sentenceOf } from '../app/services/failure';
import { Colors, FontSizes, Spacing } from './theme';
import { AppModal } from './ui/AppModal';
import { Button } from './ui/Button';
import { frameIn } from './ui/dialogRoom';
import { DialogTitleBar } from './ui/DialogTitleBar';
import { TextField } from './ui/TextField';
import { useDialogRoom } from './ui/useDialogRoom';
import { useIsLow } from './ui/useIsLow';

interface AdminPasswordDialogProps {
  /** What the password allows. */
  prompt: string;
  confirmLabel: string;
  /** The way out without a password. */
  otherLabel: string;
  onOther: () => void;
  /** May resolve to the reason why it has to be confirmed once more. Until it has, the dialog is busy. */
  onAccepted: () => Promise<string | null> | void;
  onClose: () => void;
}

/** Asks for the leave of whoever runs the location. */
export function AdminPasswordDialog({ prompt, onAccepted, onClose, ...props }: AdminPasswordDialogProps) {
  const { t } = useI18n();
  const { locationId } = useTenantScope();
  const [password, setPassword] = useState('');
  const [error, setError] = useState('');
  const [isChecking, setIsChecking] = useState(false);
  const field = useRef<TextInput>(null);
  const room = useDialogRoom();
  // Below each other, they wouldn't all fit above a small tablet's keyboard.
  const isOneRow = useIsLow() && room.hasKeyboard;

  useEffect(() => {
    // The overlay that stood here before takes the focus along when it goes.
    const timer = setTimeout(() => field.current?.focus(), 50);
    return () => clearTimeout(timer);
  }, []);

  const check = async () => {
    if (isChecking || !locationId) return;
    setIsChecking(true);
    try {
      const isAccepted = await verifyLocationAdminPassword({ locationId, password });
      setError(isAccepted ? ((await onAccepted()) ?? '') : t('orders.detail.incorrectPassword'));
    } catch (failure) {
      setError(sentenceOf(failure, t));
    } finally {
      setIsChecking(false);
    }
  };
  const close = () => {
    if (!isChecking) onClose();
  };

  return (
    <AppModal visible onRequestClose={close} width={isOneRow ? 760 : 520} {...frameIn(room)}>
      <DialogTitleBar icon="lock-closed-outline" title={t('orders.detail.adminAuthTitle')} onClose={close} />
      <View style={styles.body}>
        <Text style={styles.prompt}>{prompt}</Text>
        <View style={isOneRow ? styles.oneRow : styles.rows}>
          <TextField
            ref={field}
            secureTextEntry
            autoCapitalize="none"
            autoComplete="off"
            placeholder={t('orders.detail.adminPasswordPlaceholder')}
            value={password}
            error={error}
            hasErrorLine
            editable={!isChecking}
            onChangeText={(text) => {
              setPassword(text);
              setError('');
            }}
            onSubmitEditing={() => void check()}
            style={isOneRow ? styles.field : null}
          />
          <View style={[styles.buttons, isOneRow ? styles.besideField : null]}>
            <Button
              look="secondary"
              label={props.otherLabel}
              disabled={isChecking}
              onPress={props.onOther}
              style={styles.button}
            />
            <Button
              look="danger"
              label={props.confirmLabel}
              busy={isChecking}
              disabled={!password.trim()}
              onPress={() => void check()}
              style={styles.button}
            />
          </View>
        </View>
      </View>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  body: { gap: Spacing.md, padding: Spacing.lg },
  prompt: { fontSize: FontSizes.md, lineHeight: 23, color: Colors.gray700 },
  rows: { gap: Spacing.md },
  oneRow: { flexDirection: 'row', alignItems: 'flex-start', gap: Spacing.md },
  field: { flex: 2 },
  besideField: { flex: 3 },
  buttons: { flexDirection: 'row', gap: Spacing.md },
  button: { flex: 1, paddingHorizontal: Spacing.md },
});
