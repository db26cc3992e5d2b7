import { Text, View } from 'react-native';
import { useI18n } from '../app/i18n/I18nContext';
import { DialogHeader } from './alerts/DialogHeader';
import { dialogStyles, FAINT_RED } from './alerts/dialogStyles';
import { Colors } from './theme';
import { AppModal } from './ui/AppModal';
import { Button, type IconName } from './ui/Button';

interface ConfirmModalProps {
  visible: boolean;
  title: string;
  message: string;
  confirmText?: string;
  cancelText?: string;
  onConfirm: () => void;
  onCancel: () => void;
  isDestructive?: boolean;
  iconName?: IconName;
  iconColor?: string;
  iconBgColor?: string;
}

/** A yes-or-no decision. Its caller owns the visible flag and closes it. */
export function ConfirmModal({
  visible,
  title,
  message,
  confirmText,
  cancelText,
  onConfirm,
  onCancel,
  isDestructive = true,
  iconName = 'trash-outline',
  iconColor = isDestructive ? Colors.error : Colors.primary,
  iconBgColor = isDestructive ? FAINT_RED : 'rgba(220, 38, 38, 0.1)',
}: ConfirmModalProps) {
  const { t } = useI18n();
  return (
    <AppModal visible={visible} onRequestClose={onCancel} cardStyle={dialogStyles.card} testID="confirm">
      <DialogHeader icon={iconName} iconColor={iconColor} circleColor={iconBgColor} title={title} />
      <Text style={[dialogStyles.message, dialogStyles.messageArea]}>{message}</Text>
      <View style={dialogStyles.buttons}>
        <Button
          label={cancelText ?? t('common.cancel')}
          look="secondary"
          onPress={onCancel}
          style={dialogStyles.button}
        />
        <Button
          label={confirmText ?? t('common.yesConfirm')}
          look={isDestructive ? 'danger' : 'primary'}
          onPress={onConfirm}
          style={dialogStyles.button}
        />
      </View>
    </AppModal>
  );
}
