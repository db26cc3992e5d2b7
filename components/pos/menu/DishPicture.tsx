import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import type { MenuProduct } from '../../../app/context/products/types';
import { Picture } from '../../../platform/picture';
import { Colors } from '../../theme';

interface DishPictureProps {
  product: Pick<MenuProduct, 'image_url' | 'imgs'>;
  /** Gives the size, which holds before the picture has come. */
  style: StyleProp<ViewStyle>;
}

export const pictureOf = ({ image_url, imgs }: DishPictureProps['product']) => image_url || imgs?.[0];

export function DishPicture({ product, style }: DishPictureProps) {
  const uri = pictureOf(product);
  const [brokenUri, setBrokenUri] = useState<string>();
  return (
    <View style={[styles.frame, style]}>
      {uri && uri !== brokenUri ? (
        // Another dish's picture would stay until its own has come.
        <Picture key={uri} uri={uri} onError={() => setBrokenUri(uri)} />
      ) : (
        <Ionicons name="image-outline" size={26} color={Colors.gray300} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { alignItems: 'center', justifyContent: 'center', backgroundColor: Colors.gray100 },
});
