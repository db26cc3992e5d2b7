import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, type TextInput, View } from 'react-native';
import { verifyLocationAdminPassword } from '../app/data/ordersRepo';
import { useI18n } from '../app/i18n/I18nContext';
import { useTenantScope } from '../app/providers/TenantScope';
import { reasonOf } from '../app/services/checkout/notices';
import { Colors, FontSizes, Spacing } from './theme';
import { AppModal } from './ui/AppModal';
import { Button } from './ui/Button';
import { DialogTitleBar } from './ui/DialogTitleBar';
import { TextField } from './ui/TextField';

interface AdminPasswordDialogProps {
  orderNumber: number;
  onAccepted: () => void;
  /** Empties the cart only. */
  onKeepOrder: () => void;
  onClose: () => void;
}

export function AdminPasswordDialog({
  orderNumber,
  onAccepted,
  onKeepOrder,
  onClose,
}: AdminPasswordDialogProps) {
  const { t } = useI18n();
  const { locationId } = useTenantScope();
  const [password, setPassword] = useState('');
  const [error, setError] = useState('');
  const [isChecking, setIsChecking] = useState(false);
  const field = useRef<TextInput>(null);

  useEffect(() => {
    // The overlay that stood here before takes the focus along when it goes.
    const timer = setTimeout(() => field.current?.focus(), 50);
    return () => clearTimeout(timer);
  }, []);

  const check = async () => {
    if (isChecking || !locationId) return;
    setIsChecking(true);
    try {
      if (await verifyLocationAdminPassword({ locationId, password })) onAccepted();
      else setError(t('orders.detail.incorrectPassword'));
    } catch (failure) {
      setError(reasonOf(failure, t));
    } finally {
      setIsChecking(false);
    }
  };
  return (
    <AppModal visible onRequestClose={onClose} width={520}>
      <DialogTitleBar
        icon="lock-closed-outline"
        title={t('orders.detail.adminAuthTitle')}
        onClose={onClose}
      />
      <View style={styles.body}>
        <Text style={styles.prompt}>{t('orders.detail.adminPromptCancel', { id: orderNumber })}</Text>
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
        />
        <View style={styles.buttons}>
          <Button
            look="secondary"
            label={t('cart.emptyCartOnly')}
            disabled={isChecking}
            onPress={onKeepOrder}
            style={styles.button}
          />
          <Button
            look="danger"
            label={t('pos.cart.cancelOrderTitle')}
            busy={isChecking}
            disabled={!password.trim()}
            onPress={() => void check()}
            style={styles.button}
          />
        </View>
      </View>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  body: { gap: Spacing.md, padding: Spacing.lg },
  prompt: { fontSize: FontSizes.md, lineHeight: 23, color: Colors.gray700 },
  buttons: { flexDirection: 'row', gap: Spacing.md },
  button: { flex: 1, paddingHorizontal: Spacing.md },
});
