import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { useSession } from '../../app/providers/SessionProvider';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { keepReading } from './keepReading';
import { getProfileInitials, refreshProfile } from './profile';
import { SettingsSection } from './SettingsSection';

export function ProfileSection() {
  const { t, formatRole } = useI18n();
  const { user, userProfile } = useSession();
  const { name, email, role } = userProfile ?? {};
  const shownRole = (role || 'staff').toLowerCase();
  useEffect(() => (user ? keepReading(() => refreshProfile(user)) : undefined), [user]);
  return (
    <SettingsSection icon="person-outline" title={t('settings.profile.sectionTitle')}>
      <View style={styles.row}>
        <View style={styles.avatar}>
          <Text style={styles.initials}>{getProfileInitials(name)}</Text>
        </View>
        <View style={styles.texts}>
          <Text style={styles.name}>{name || t('settings.profile.unknownUser')}</Text>
          <Text style={styles.email}>{email || t('settings.profile.noEmail')}</Text>
        </View>
        <View style={[styles.role, shownRole === 'admin' && styles.admin]}>
          <Text style={[styles.roleText, shownRole === 'admin' && styles.adminText]}>
            {formatRole(shownRole)}
          </Text>
        </View>
      </View>
    </SettingsSection>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  avatar: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.primaryLight,
  },
  initials: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.primary },
  texts: { flex: 1 },
  name: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray900 },
  email: { fontSize: FontSizes.sm, color: Colors.gray500 },
  role: {
    paddingHorizontal: Spacing.md - 4,
    paddingVertical: 5,
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.gray100,
  },
  admin: { backgroundColor: Colors.primary },
  roleText: { fontSize: FontSizes.sm, fontWeight: '700', color: Colors.gray700 },
  adminText: { color: Colors.white },
});
