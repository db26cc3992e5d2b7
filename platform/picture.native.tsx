import { Image, StyleSheet } from 'react-native';
import type { PictureProps } from './picture';

/** Decoded in the size that is shown: a menu of photographs in full size would take hundreds of megabytes. */
export const Picture = ({ uri, onError }: PictureProps) => (
  <Image
    source={{ uri }}
    resizeMethod="resize"
    resizeMode="cover"
    fadeDuration={0}
    onError={onError}
    style={styles.fill}
  />
);

const styles = StyleSheet.create({ fill: { width: '100%', height: '100%' } });
