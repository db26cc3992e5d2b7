import type { ReactNode, Ref } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { Colors, Spacing } from '../../theme';
import { AppModal } from '../../ui/AppModal';
import { Button, type IconName } from '../../ui/Button';
import { type dialogRoom, frameIn } from '../../ui/dialogRoom';
import { DialogTitleBar } from '../../ui/DialogTitleBar';

interface FormDialogProps {
  icon: IconName;
  title: string;
  subtitle?: string;
  submitLabel: string;
  submitIcon?: IconName;
  isBusy: boolean;
  room: ReturnType<typeof dialogRoom>;
  width?: number;
  scrollRef?: Ref<ScrollView>;
  onSubmit: () => void;
  /** Stays possible while busy: a slow network must not hold up the next guest. */
  onClose: () => void;
  children: ReactNode;
}

/** A form that stays above the keyboard. */
export function FormDialog({
  icon,
  title,
  subtitle,
  submitLabel,
  submitIcon,
  isBusy,
  room,
  width = 760,
  scrollRef,
  onSubmit,
  onClose,
  children,
}: FormDialogProps) {
  const { t } = useI18n();
  return (
    <AppModal visible onRequestClose={onClose} width={width} {...frameIn(room)}>
      <DialogTitleBar icon={icon} title={title} subtitle={subtitle} onClose={onClose} />
      <ScrollView
        ref={scrollRef}
        style={styles.scroll}
        contentContainerStyle={styles.form}
        keyboardShouldPersistTaps="handled"
      >
        {children}
      </ScrollView>
      <View style={styles.footer}>
        <Button label={t('common.cancel')} look="secondary" disabled={isBusy} onPress={onClose} />
        <Button
          label={submitLabel}
          icon={submitIcon}
          busy={isBusy}
          onPress={onSubmit}
          style={[styles.submit, isBusy ? styles.dimmed : null]}
        />
      </View>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0, flexShrink: 1 },
  form: { gap: 6, paddingTop: Spacing.md, paddingHorizontal: Spacing.lg },
  footer: {
    flexDirection: 'row',
    justifyContent: 'flex-end',
    gap: Spacing.sm + 4,
    paddingVertical: Spacing.sm + 4,
    paddingHorizontal: Spacing.lg,
    borderTopWidth: 1,
    borderTopColor: Colors.borderLight,
  },
  submit: { minWidth: 200 },
  dimmed: { opacity: 0.7 },
});
