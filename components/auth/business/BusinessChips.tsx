import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import type { UserBusiness } from '../../../app/providers/session/userBusinesses';
import { useSession } from '../../../app/providers/SessionProvider';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { Notice } from '../../ui/Notice';

interface BusinessChipsProps {
  /** The id in the field, as text. */
  chosen: string;
  onChoose: (businessId: string) => void;
}

/** The user's businesses, to be tapped instead of typed. */
export function BusinessChips(props: BusinessChipsProps) {
  const userId = useSession().user?.id;
  const [attempt, setAttempt] = useState(0);
  return (
    <View style={styles.area}>
      {userId ? (
        <Choice
          key={`${userId}:${attempt}`}
          {...props}
          userId={userId}
          onRetry={() => setAttempt(attempt + 1)}
        />
      ) : null}
    </View>
  );
}

type ChoiceProps = BusinessChipsProps & { userId: string; onRetry: () => void };

function Choice({ chosen, onChoose, userId, onRetry }: ChoiceProps) {
  const { t } = useI18n();
  const { user, resolveUserBusinesses } = useSession();
  const [businesses, setBusinesses] = useState<UserBusiness[] | 'loading' | 'failed'>('loading');
  useEffect(() => {
    let isShown = true;
    resolveUserBusinesses(userId).then(
      (answer) => isShown && setBusinesses(answer.businesses),
      () => isShown && setBusinesses('failed'),
    );
    return () => {
      isShown = false;
    };
  }, [userId, resolveUserBusinesses]);

  if (businesses === 'loading') return null;
  if (businesses === 'failed' || businesses.length === 0) {
    const text =
      businesses === 'failed'
        ? t('signIn.businessesFailed')
        : t('signIn.noBusinesses', { email: user?.email });
    return (
      <Notice tone="warning" text={text}>
        <Button look="outline" size="small" label={t('common.retry')} onPress={onRetry} />
      </Notice>
    );
  }
  return (
    <>
      <Text style={styles.caption}>{t('auth.enterBusiness.yourBusinesses')}</Text>
      <View style={styles.chips}>
        {businesses.map(({ id, name }) => {
          const isChosen = String(id) === chosen;
          return (
            <Pressable
              key={id}
              accessibilityRole="button"
              accessibilityState={{ selected: isChosen }}
              onPress={() => onChoose(String(id))}
              style={({ pressed }) => [
                styles.chip,
                pressed ? styles.pressed : null,
                isChosen ? styles.chosen : null,
              ]}
            >
              <Text style={[styles.name, isChosen ? styles.chosenName : null]}>
                {name} (#{id})
              </Text>
            </Pressable>
          );
        })}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  // High enough for one row of chips, so that the field below stays where it is when they arrive.
  area: { minHeight: 96, justifyContent: 'flex-end', marginBottom: Spacing.lg },
  caption: {
    marginBottom: Spacing.sm,
    fontSize: FontSizes.sm,
    fontWeight: '700',
    color: Colors.gray600,
  },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm + 2 },
  chip: {
    minHeight: 52,
    justifyContent: 'center',
    paddingHorizontal: Spacing.md + 2,
    borderWidth: 2,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  pressed: { backgroundColor: Colors.gray100 },
  chosen: { borderColor: Colors.primary, backgroundColor: '#FEF2F2' },
  name: { fontSize: FontSizes.md, fontWeight: '600', color: Colors.gray800 },
  chosenName: { color: Colors.primaryDark },
});
