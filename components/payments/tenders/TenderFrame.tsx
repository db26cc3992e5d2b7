import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { AppModal } from '../../ui/AppModal';
import type { IconName } from '../../ui/Button';
import { IconButton } from '../../ui/IconButton';

interface TenderFrameProps {
  icon: IconName;
  title: string;
  width: number;
  onClose: () => void;
  children: ReactNode;
}

/** The frame of the dialogs that take one tender. */
export function TenderFrame({ icon, title, width, onClose, children }: TenderFrameProps) {
  const { t } = useI18n();
  return (
    <AppModal visible onRequestClose={onClose} width={width}>
      <View style={styles.header}>
        <View style={styles.circle}>
          <Ionicons name={icon} size={22} color={Colors.primary} />
        </View>
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        <IconButton icon="close" label={t('common.close')} onPress={onClose} />
      </View>
      {children}
    </AppModal>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm + 4,
    paddingVertical: Spacing.sm + 2,
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.md,
    borderBottomWidth: 1,
    borderBottomColor: Colors.borderLight,
  },
  circle: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.primaryLight,
  },
  title: { flex: 1, fontSize: FontSizes.xl, fontWeight: '700', color: Colors.gray900 },
});
