import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { giveUpRestoring, useRestoring } from '../../../app/services/checkout/takingBack/restoreOrder';
import { Colors } from '../../theme';
import { Loading } from '../../ui/Loading';

/** Covers the list while one of its orders is fetched for the cart. Whoever leaves the screen doesn't want it any more. */
export function RestoringOrder() {
  const { t } = useI18n();
  const isRestoring = useRestoring((state) => state.current !== null);
  useEffect(() => giveUpRestoring, []);
  return isRestoring ? (
    <View aria-busy style={styles.cover}>
      <Loading text={t('orderList.restoring')} />
    </View>
  ) : null;
}

const styles = StyleSheet.create({
  cover: { ...StyleSheet.absoluteFill, zIndex: 1, backgroundColor: Colors.background },
});
