import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';
import { Colors } from '../theme';

/** The box of something that can be ticked; what stands beside it takes the tap. */
export const CheckMark = ({ checked }: { checked: boolean }) => (
  <View style={[styles.box, checked ? styles.checked : null]}>
    {checked ? <Ionicons name="checkmark" size={18} color={Colors.white} /> : null}
  </View>
);

const styles = StyleSheet.create({
  box: {
    width: 24,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: Colors.gray400,
    borderRadius: 6,
    backgroundColor: Colors.white,
  },
  checked: { borderColor: Colors.primary, backgroundColor: Colors.primary },
});
