import { ScrollView, Text, View } from 'react-native';
import { useI18n } from '../app/i18n/I18nContext';
import { DialogHeader } from './alerts/DialogHeader';
import { dialogStyles, FAINT_RED } from './alerts/dialogStyles';
import { Colors } from './theme';
import { AppModal } from './ui/AppModal';
import { Button, type IconName } from './ui/Button';

export interface AlertChoice {
  text: string;
  style?: 'destructive' | 'cancel';
  onPress?: () => void;
}

interface AlertModalProps {
  visible: boolean;
  title: string;
  message: string;
  confirmText?: string;
  onConfirm: () => void;
  isDestructive?: boolean;
  iconName?: IconName;
  /** Shown in place of the single button. */
  choices?: AlertChoice[] | null;
  onChoice?: (choice: AlertChoice) => void;
  /** The system's back action while choices are shown. */
  onDismiss?: () => void;
}

// Outlined, so that it can't be taken for the red main choice beside it.
const CHOICE_LOOKS = { destructive: 'dangerOutline', cancel: 'secondary' } as const;

export function AlertModal({
  visible,
  title,
  message,
  confirmText,
  onConfirm,
  isDestructive = false,
  iconName = 'information-circle-outline',
  choices,
  onChoice,
  onDismiss,
}: AlertModalProps) {
  const { t } = useI18n();
  return (
    <AppModal
      visible={visible}
      onRequestClose={choices && onDismiss ? onDismiss : onConfirm}
      cardStyle={dialogStyles.card}
      testID="alert"
    >
      <DialogHeader
        icon={iconName}
        iconColor={isDestructive ? Colors.error : Colors.primary}
        circleColor={isDestructive ? FAINT_RED : 'rgba(0, 122, 255, 0.1)'}
        title={title}
      />
      <ScrollView style={[dialogStyles.messageArea, dialogStyles.longMessage]} bounces={false}>
        <Text style={dialogStyles.message}>{message}</Text>
      </ScrollView>
      <View style={dialogStyles.buttons}>
        {choices ? (
          choices.map((choice) => (
            <Button
              key={choice.text}
              label={choice.text}
              look={choice.style ? CHOICE_LOOKS[choice.style] : 'primary'}
              onPress={() => onChoice?.(choice)}
              style={dialogStyles.button}
            />
          ))
        ) : (
          <Button
            label={confirmText ?? t('common.ok')}
            look={isDestructive ? 'danger' : 'primary'}
            onPress={onConfirm}
            style={dialogStyles.button}
          />
        )}
      </View>
    </AppModal>
  );
}
